/*
 * Follows one siege from its preparation through the fight to the result, with codes to begin and
 * end it. The pictures depend on the stage of the siege, so the order and length of the waits
 * matter.
 */
#include "kq/interact/InteractInfo.h"
#include "tour/Tour.h"

namespace {

void enterCode(const char* code)
{
	InteractInfo::getInstance().enterCouponCode(code).send();
}

const TourStop siege([](Tour& tour) {
	tour.play("lv60-busy");
	enterCode("begin ACTIVITY_BATTLE_CHANGAN 1");
	tour.wait(5);
	tour.tap("activityChangAn");
	tour.waitForScene("SceneGuildPrepare");
	tour.wait(5);
	tour.picture("SceneGuildPrepare before the siege");
	// Bridges the time between the picture before the siege and those during it.
	tour.wait(70);
	tour.tap("Btn_Under");
	tour.wait(1);
	tour.picture("SceneGuildPrepare during the siege");
	tour.tap("Btn_Personal");
	tour.wait(0.5);
	tour.picture("SceneGuildPrepare with the ranks of the members");
	tour.tap("btnAttend");
	tour.wait(0.5);
	tour.picture("GuildBattleAttendLayer of a siege");
	tour.tap("T_Bnt_Cancel");
	tour.wait(0.5);
	tour.tap("Btn_On");
	tour.tap("war");
	tour.waitForScene("SceneGuildFughtFight");
	tour.wait(10);
	tour.picture("SceneGuildFughtFight during the siege");
	// Ends the siege by command, so the result comes without waiting for the siege to run its
	// course.
	enterCode("end ACTIVITY_BATTLE_CHANGAN");
	tour.waitFor("GuildFightResultLayer");
	tour.wait(1);
	tour.picture("GuildFightResultLayer after the siege");
	tour.tap("T_Btn_SpecialResurrection");
	tour.waitForScene("SceneGuildPrepare");
	tour.wait(2);
	tour.picture("SceneGuildPrepare after the siege");
});

} // namespace

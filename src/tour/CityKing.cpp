/*
 * Follows a war for the city from the empty emperor's page through preparation, one fight and the
 * finals, and back to the emperor's page. Codes begin and end the war, and between them the tour
 * mostly waits for the war's own timing. A step that is moved would meet another stage of the war.
 */
#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractInfo.h"
#include "tour/Tour.h"

namespace {

void enterCode(const char* code)
{
	InteractInfo::getInstance().enterCouponCode(code).send();
}

// Expects GuildFightSituationLayer to be open already, and leaves it open for the next page.
void showPage(Tour& tour, const char* button, const std::string& name)
{
	tour.tap(button);
	tour.wait(0.5);
	tour.picture("GuildFightSituationLayer with " + name);
}

const TourStop cityKing([](Tour& tour) {
	tour.play("lv60-busy");
	openScreen("GuildFightEmperorLayer");
	tour.wait(1);
	tour.picture("GuildFightEmperorLayer before the first war");
	enterCode("begin ACTIVITY_BATTLE_STRIVE 1");
	tour.tap("GuildFightEmperorLayer/T_Btn_Back");
	// The city announces the war, and takes no taps until then.
	tour.wait(4);
	openScreen("GuildFightEmperorLayer");
	tour.wait(1);
	tour.picture("GuildFightEmperorLayer before a war");
	tour.tap("Btn_Begin");
	tour.waitForScene("SceneCityKingPrepare");
	tour.wait(5);
	tour.picture("SceneCityKingPrepare before the first round");
	tour.tap("btnBounty");
	tour.wait(0.5);
	tour.picture("GuildBountyLayer during a war");
	tour.tap("GuildBountyLayer/T_Btn_Cancel");
	tour.wait(0.5);
	tour.tap("btnAttend");
	tour.wait(0.5);
	tour.tap("Btn_Hostile");
	tour.wait(0.5);
	tour.picture("GuildBattleAttendLayer with the opponents");
	tour.tap("GuildBattleAttendLayer/T_Bnt_Cancel");
	// No tap leads into the fight: the invitation appears during this wait, and the scene then
	// changes by itself.
	tour.wait(50);
	tour.picture("SceneCityKingPrepare with an invitation");
	tour.waitForScene("SceneCityKingFight");
	tour.wait(5);
	tour.picture("SceneCityKingFight during a war");
	// This wait carries the limit of 90 for the fight to end, and the next one makes sure of the
	// scene.
	tour.waitFor("SceneCityKingPrepare", 90);
	tour.waitForScene("SceneCityKingPrepare");
	// Looks again at intervals of 1 and goes on when the panel is gone, or at once if it is not
	// shown.
	while (tour.shown("Panel_Time")) {
		tour.wait(1);
	}
	tour.picture("SceneCityKingPrepare after the first round");
	tour.tap("btnGrand");
	tour.wait(0.5);
	tour.picture("GuildBattlelogLayer after the first round");
	tour.tap("GuildBattlelogLayer/T_Btn_Cancel");
	// Cuts the remaining rounds short, so that the finals can be pictured.
	enterCode("end ACTIVITY_BATTLE_STRIVE");
	tour.wait(3);
	tour.picture("SceneCityKingPrepare after the last turn");
	tour.tap("btnSituation");
	tour.wait(0.5);
	tour.picture("GuildFightSituationLayer with the finals");
	showPage(tour, "CheckBox_1", "the short list");
	showPage(tour, "CheckBox_2", "the first turn");
	// The main scene returns without a tap, and the emperor's page is opened again only then.
	tour.waitForScene("SceneMain");
	openScreen("GuildFightEmperorLayer");
	tour.wait(1);
	tour.picture("GuildFightEmperorLayer after a war");
});

} // namespace

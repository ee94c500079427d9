/*
 * Three stops show a guild to its president, to a founder and to an applicant. All open
 * GuildLayer, and the account decides what can be done there. Each tap needs the screen that an
 * earlier one has opened, so the steps can't change places.
 */
#include "tour/Tour.h"

namespace {

// The president of a guild.
const TourStop guild([](Tour& tour) {
	tour.play("lv60-busy");
	tour.open("GuildLayer");
	tour.wait(1.5);
	tour.picture("GuildLayer");
	tour.tap("T_Btn_Edit");
	tour.wait(1);
	tour.type("Panel_EditContainer", "每日捐献，人人有责。周二晚上八点五十分围攻长安，一个都不能少！");
	tour.picture("GuildNoticeEdit");
	tour.tap("GuildNoticeEdit/T_Btn_Commit");
	tour.wait(1);
	tour.picture("GuildMessageLayer");
	tour.tap("T_Btn_ApplyAdministrat");
	tour.wait(1);
	tour.picture("GuildApplyAdministratLayer");
	tour.tap("Button_Conditions");
	tour.wait(1);
	tour.picture("GuildSetConditionLayer");
	// The screens close in the reverse order of their opening. Both have a T_Btn_Cancel, so the
	// path says which one is meant.
	tour.tap("GuildSetConditionLayer/T_Btn_Cancel");
	tour.wait(0.5);
	tour.tap("GuildApplyAdministratLayer/T_Btn_Cancel");
	tour.wait(0.5);
	tour.tap("T_Btn_GuildAdministrat");
	tour.wait(1);
	tour.picture("GuildAdministratLayer");
	tour.tap("T_Btn_Administrat");
	tour.wait(1);
	tour.picture("GuildMemberList for a new president");
	// The same list opens again from another button below, so this one has to go first.
	tour.tap("GuildMemberList/T_Btn_Cancel");
	tour.wait(0.5);
	tour.tap("T_Btn_Transfer");
	tour.wait(1);
	tour.picture("GuildMemberList");
	tour.tapText("管理");
	tour.wait(1);
	tour.tap("T_Panel_Duties_2/T_Draw_5");
	tour.picture("GuildAllocateBox");
});

// A lord without a guild, who founds one.
const TourStop founder([](Tour& tour) {
	tour.play("lv20");
	tour.open("GuildLayer");
	tour.wait(1.5);
	tour.tap("T_Btn_Apply");
	tour.wait(1);
	tour.picture("GuildApplyLayer");
	tour.tap("T_Btn_CreatGuild");
	tour.wait(1);
	tour.type("GuildNameContainer", "桃园结义");
	tour.picture("GuildCreatLayer");
	tour.tap("GuildCreatLayer/T_Btn_Commit");
	// The new guild has to be founded before GuildLayer can show it, which takes longer than
	// opening a screen.
	tour.wait(3);
	tour.picture("GuildLayer of a new guild");
});

// A lord whom the leaders of a guild accept.
const TourStop member([](Tour& tour) {
	tour.play("lv20");
	tour.open("GuildLayer");
	tour.wait(1.5);
	tour.tap("T_Btn_Apply");
	// The leaders need some time to answer. The dialog with their answer is then confirmed, and
	// GuildMainLayer shows that the lord has been let in.
	tour.wait(25);
	tour.agree();
	tour.waitFor("GuildMainLayer");
	tour.wait(1.5);
	tour.picture("GuildLayer of a member");
});

} // namespace

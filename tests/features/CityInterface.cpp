/*
 * Plays the city's main screen against a practice server, tapping buttons and reading what is
 * visible. enter signs an account in, builds the screen through show and hands back the server's
 * record of the player. A test changes that record or pushes a message, waits for the screen to
 * catch up, and then compares texts, toasts and groups of buttons. Calling show again stands for
 * coming back to the city, which tells what the screen remembers from what it works out anew.
 */
#include "kq/component/frame/Windows.h"
#include "kq/layer/city/BeforeFight.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/util/Constants.h"
#include "kq/util/EventManager.h"
#include "practice/Snapshot.h"
#include "tests/Play.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMBeforeFight.h"
#include "vtk/em/EMChatType.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Slot.h"

#include "engine/Director.h"

using engine::Value;

namespace {

// The interface over the city.
class CityInterface : public Play {
protected:
	// The reference leads to the server's own record, so assigning to it in a test changes what
	// the server knows without any request from the client. play comes first because the screen
	// shows the player who is signed in.
	practice::Player& enter(const std::string& account)
	{
		play(account);
		show();
		return server.player(account);
	}

	// As after a fight.
	void show()
	{
		hud = createScreen("MainUILayer");
		windows::openOnly(hud, 0);
		frames();
	}

	// The buttons of a group that the player sees, from left to right or from top to bottom.
	std::vector<std::string> buttons(const char* group)
	{
		// Hidden children are dropped here, so a list says what the player can see and not what
		// the group contains.
		std::vector<const engine::Node*> seen;
		for (const engine::NodePtr& button : control(group).children()) {
			if (shown(std::string(group) + "/" + button->name)) {
				seen.push_back(button.get());
			}
		}
		// The key x - y grows to the right and also as y falls. One sort therefore orders a row
		// from the left and a column from the top, and no group has to say which of the two it is.
		std::ranges::sort(
		    seen, {}, [](const engine::Node* button) { return button->worldPosition().x - button->worldPosition().y; });
		std::vector<std::string> names;
		for (const engine::Node* const button : seen) {
			names.push_back(button->name);
		}
		return names;
	}
	using Names = std::vector<std::string>;

	// The message is either plain text or a list of records whose texts the client joins;
	// CountsUnreadMessages sends both forms.
	void say(int em_chatType, Value message)
	{
		server.push(
		    "pushChatMessage",
		    {Value::record({{"em_chatType", em_chatType}, {"send_user_name", "张飞"}, {"msg", std::move(message)}})});
		wait(0.2);
	}

	void setBattle(int em_activity, int em_activitystage, int secondsLeft)
	{
		server.push("pushSynActivityStatus", {em_activity, em_activitystage, secondsLeft});
		wait(0.2);
	}

	engine::NodePtr hud;
};

} // namespace

TEST_F(CityInterface, ShowsThePlayer)
{
	practice::Player& player = enter("lv10");
	EXPECT_EQ(text("T_Text_Name"), player.name);
	EXPECT_EQ(text("T_UserLV"), "Lv.10");
	player.level = 11;
	player.vip = 3;
	wait(0.2);
	EXPECT_EQ(text("T_UserLV"), "Lv.11");
	EXPECT_EQ(text("textVip"), "3");
	EXPECT_EQ(text("textfight"), std::to_string(practice::fightValueOf(player)));
	EXPECT_TRUE(shown("T_Text_Name"));
	engine::director().setFrameSize(engine::Size{853, 640});
	wait(1);
	EXPECT_FALSE(shown("T_Text_Name")) << "the money needs the place";
}

TEST_F(CityInterface, HasButtonsForOpenFeaturesOnly)
{
	practice::Player& player = enter("lv10");
	EXPECT_EQ(buttons("panelRight"), (Names{"btnFairy", "btnBar", "btnDungeons"}));
	EXPECT_EQ(buttons("systemPanelLeft"), (Names{"btnRole", "btnSkills", "btnHero", "btnEquip"}));
	EXPECT_EQ(buttons("Panel_reward"), (Names{"btnChat", "btnReward", "btnList", "btnAnnouncement"}));
	// At this level the row has four buttons, at level 80 it has six. btnControl has to move up to
	// the last one that is there, 70 units on, with one unit of tolerance.
	const double last = control("btnEquip").worldPosition().x;
	EXPECT_NEAR(control("btnControl").worldPosition().x - last, 70, 1) << "there is a gap";
	tap("btnNext");
	frames();
	EXPECT_EQ(toast(), "完成任务[宛城夜袭]后开放(10级)");
	player.mails.clear();
	wait(1.1);
	EXPECT_FALSE(exists("btnReward/Panel_Attention_Icon"));
	player.mails = {{.id = 1}};
	wait(1.1);
	EXPECT_TRUE(exists("btnReward/Panel_Attention_Icon"));
}

TEST_F(CityInterface, HidesSomeButtonsFromBeginners)
{
	practice::Player& player = enter("lv1");
	EXPECT_EQ(buttons("Panel_reward"), (Names{"btnChat", "btnList"}));
	// A higher level alone adds nothing to this group: a second later there are still two buttons.
	// The four appear once show has built the screen again.
	player.level = 6;
	wait(1);
	EXPECT_EQ(buttons("Panel_reward").size(), 2);
	show();
	EXPECT_EQ(buttons("Panel_reward").size(), 4);
}

TEST_F(CityInterface, AnnouncesNewFeatures)
{
	practice::Player& player = enter("lv10");
	// A hidden screen stands for a conversation. The new mission arrives while it is hidden, so
	// the announcement has to be held back and not lost.
	hud->setVisible(false);
	player.mission = {14, EMMissionStatus::ACCEPTABLE};
	wait(2);
	EXPECT_FALSE(exists("MainScene_FunctionOpen")) << "the player is talking to somebody";
	hud->setVisible(true);
	wait(1.1);
	EXPECT_TRUE(exists("MainScene_FunctionOpen"));
	EXPECT_EQ(buttons("panelRight"), (Names{"btnFairy", "btnBar", "btnDungeons"}));
	// This tap must neither go through nor be kept for later. After three seconds the announcement
	// is over, the new button is in its place, and HeroesLayer still hasn't opened.
	tap("btnHero");
	wait(3);
	EXPECT_FALSE(exists("HeroesLayer")) << "nothing can be tapped during the announcement";
	EXPECT_FALSE(exists("MainScene_FunctionOpen"));
	EXPECT_EQ(buttons("panelRight"), (Names{"btnFairy", "btnBar", "btnPvp", "btnDungeons"}));
	wait(3);
	EXPECT_FALSE(exists("MainScene_FunctionOpen")) << "announced twice";
	tap("btnPvp");
	wait(0.2);
	EXPECT_TRUE(exists("ArenaLayer"));
}

TEST_F(CityInterface, FoldsItsButtonsAway)
{
	enter("lv80");
	EXPECT_TRUE(buttons("systemSocial").empty());
	const Names guild{"btnEmperor", "btnChangAn", "btnGuild"};
	tap("btnSocial");
	wait(0.4);
	EXPECT_EQ(buttons("systemSocial"), guild);
	const engine::Point place = control("btnHero").worldPosition();

	// The second tap comes while the buttons are still folding and must be ignored. If it counted,
	// they would be open again at the check; instead it takes the third tap to bring them back,
	// and btnHero must then stand exactly where it was.
	tap("btnControl");
	wait(0.2);
	tap("btnControl");
	wait(0.6);
	EXPECT_TRUE(buttons("systemSocial").empty());
	EXPECT_TRUE(buttons("systemPanelLeft").empty());
	EXPECT_EQ(buttons("systemPanelUp"), Names{"btnDailyMission"});
	tap("btnControl");
	wait(0.4);
	EXPECT_EQ(buttons("systemPanelLeft").size(), 6);
	EXPECT_EQ(control("btnHero").worldPosition(), place);

	tap("btnSocial");
	wait(0.4);
	show();
	EXPECT_EQ(buttons("systemSocial"), guild) << "the guild's buttons stay open";
}

TEST_F(CityInterface, ShowsTimedBattlesWhileTheyLast)
{
	enter("lv30");
	EXPECT_EQ(buttons("Panel_Timed"), Names{"T_Panel_Giving"});
	// The countdown ends in 30 minutes, but the button counts to the end of the battle, an hour
	// later. After about ten seconds that leaves 01:29:50, and comparing five characters keeps the
	// seconds out of it.
	server.push("pushUpdateMeleeStatus", {EMActivitystage::COUNTDOWN, server.now() + 30 * 60});
	wait(0.5);
	// The three seconds are long over when the button is read. It stays at 00:00:00 until another
	// stage is pushed, as the clock alone doesn't end this battle.
	setBattle(EMActivity::ACTIVITY_BATTLE_STRIVE, EMActivitystage::RUNNING, 3);
	wait(9);
	EXPECT_EQ(buttons("Panel_Timed"), (Names{"T_Panel_Giving", "btnMelee", "activitySupremacy"}));
	EXPECT_EQ(text("btnMelee/T_Text_Time").substr(0, 5), "01:29") << "until the end of the battle";
	EXPECT_EQ(text("activitySupremacy/T_Text_Time"), "00:00:00");
	tap("btnMelee");
	EXPECT_EQ(toast(), "35级开放");

	show();
	wait(1);
	EXPECT_FALSE(exists("MainScene_FunctionOpen")) << "the player knows of them";
	EXPECT_EQ(buttons("Panel_Timed").size(), 3);
	// The two battles go in different ways: this one by its ENDING stage, the melee because its
	// two seconds run out during the wait.
	setBattle(EMActivity::ACTIVITY_BATTLE_STRIVE, EMActivitystage::ENDING, 0);
	server.push("pushUpdateMeleeStatus", {EMActivitystage::RUNNING, server.now() + 2});
	wait(4.5);
	EXPECT_EQ(buttons("Panel_Timed"), Names{"T_Panel_Giving"});
}

TEST_F(CityInterface, LeadsIntoTheSiegeOfChangAn)
{
	enter("lv80");
	tap("btnSocial");
	wait(0.4);
	tap("btnChangAn");
	wait(0.3);
	EXPECT_EQ(question(), "活动尚未开启,每周二20:50开启");
	agree();
	// refuse sets the server's answer to the next request. An ordinary error ends in a toast and
	// no question, while the finalist hint further down makes the client ask for the finalists,
	// exactly once.
	server.refuse("enterBattleChanganPreScene", EMError::GUILD_NOT_MEMBER);
	tap("btnChangAn");
	wait(0.3);
	EXPECT_NE(toast(), "");
	EXPECT_EQ(question(), "");
	server.refuse("enterBattleChanganPreScene", EMError::GUILD_BATTLE_CITY_FINALIST_HINT);
	tap("btnChangAn");
	wait(0.3);
	EXPECT_EQ(server.asked("queryBattleCityFinalist"), 1);
}

TEST_F(CityInterface, CountsUnreadMessages)
{
	enter("lv10");
	EXPECT_FALSE(shown("T_Text_Number"));
	say(EMChatType::WORLD, Value::list({Value::record({{"text", "燕人"}}), Value::record({{"text", "在此"}})}));
	EXPECT_EQ(text("T_Text_Number"), "1");
	// The two pieces are joined behind the sender's name. Tapping the line doesn't mark it as
	// read, since the next message brings the number to 2.
	tapText("[张飞]:燕人在此");
	say(EMChatType::SYSTEM, "更新");
	EXPECT_EQ(text("T_Text_Number"), "2");
	// Private messages have a count of their own that takes precedence. Two others are unread, yet
	// the number becomes 1, in green.
	say(EMChatType::USER, "喝酒吗");
	EXPECT_EQ(text("T_Text_Number"), "1");
	EXPECT_EQ(control("T_Text_Number").textColor(), Constants::COLOR_GREEN);
	wait(2);
	EXPECT_FALSE(shown("ChatSimpleBox"));
	// Sixty messages of one kind pass the limit, so the number has to stop at 50.
	for (int i = 0; i < 60; ++i) {
		say(EMChatType::GUILD, "杀");
	}
	EXPECT_EQ(text("T_Text_Number"), "50");
	tap("btnChat");
	wait(0.3);
	EXPECT_TRUE(exists("ChatLayer"));
	EXPECT_FALSE(control("T_Image_Attenti").isVisible());
}

TEST_F(CityInterface, OffersBetterEquipment)
{
	practice::Player& player = enter("lv30");
	// The first two kinds have five qualities each, one behind the other.
	const auto find = [&](int id) {
		packed::Slot* free = nullptr;
		// Once a free slot is found, the condition keeps it, so the piece goes into the first
		// empty one. The bag needs at least one empty slot.
		for (packed::Slot& slot : player.items) {
			free = free || slot.em_properties != 0 ? free : &slot;
		}
		*free = {{.em_properties = EMProperties::EQUIP, .id = id, .quality = 1}};
		wait(0.3);
	};
	const int worn = player.usedEquips[1]->id;
	find(1);
	EXPECT_FALSE(exists("T_Btn_Equip")) << "it is worse";
	// Putting the poorest piece on the lord turns the one he wore before into an improvement,
	// whatever the account started with.
	player.usedEquips[1]->id = 1;
	wait(0.2);
	find(worn);
	ASSERT_TRUE(exists("T_Btn_Equip"));
	tap("T_Btn_Equip");
	wait(0.3);
	EXPECT_FALSE(exists("T_Btn_Equip"));
	EXPECT_EQ(player.usedEquips[1]->id, worn);

	// The same offer is made twice more and withdrawn for different reasons: here the lord gets an
	// equal piece by other means, below the bag is emptied.
	player.usedEquips[1]->id = 1;
	wait(0.2);
	find(worn);
	EXPECT_TRUE(exists("T_Btn_Equip"));
	player.usedEquips[1]->id = worn;
	wait(0.2);
	EXPECT_FALSE(exists("T_Btn_Equip")) << "the lord wears something as good";

	player.usedEquips[1]->id = 1;
	wait(0.2);
	find(worn);
	EXPECT_TRUE(exists("T_Btn_Equip"));
	for (packed::Slot& slot : player.items) {
		slot = {};
	}
	wait(0.3);
	EXPECT_FALSE(exists("T_Btn_Equip")) << "the piece is gone";

	// The piece arrives while the bag counts as opened. With nothing worn in its place even id 1
	// would be an improvement, so its absence shows that it was marked as seen. The flag is
	// cleared before show, so that it can't be what hides the button.
	SharedValues::getInstance().package_opened = true;
	*player.usedEquips[1] = {};
	find(1);
	SharedValues::getInstance().package_opened = false;
	show();
	EXPECT_FALSE(exists("T_Btn_Equip")) << "the player has seen it in the bag";
}

TEST_F(CityInterface, TracksTheMainMission)
{
	practice::Player& player = enter("lv10");
	EXPECT_EQ(text("TaskName"), "宛城夜袭(可接受)");
	EXPECT_EQ(text("TaskTarget"), "通关副本-宛城夜袭");
	EXPECT_TRUE(shown("T_Icon_NPC"));
	int taps = 0;
	EventManager::getInstance().addEventListener(EventManager::MISSION_GUIDE_TOUCH, [&taps] { ++taps; });
	tap("Panel_TaskReminders");
	tap("btnMissionGuide");
	EXPECT_EQ(taps, 2);

	player.mission = {13, EMMissionStatus::ACCEPTED_UNFINISH};
	wait(0.2);
	EXPECT_EQ(text("TaskName"), "宛城夜袭(未完成)");
	EXPECT_FALSE(shown("T_Icon_NPC"));
	player.mission = {14, EMMissionStatus::LEVEL_NOT_ENOUGH};
	wait(0.2);
	EXPECT_EQ(text("TaskName"), "小沛突围(11级开放)");
	// Mission 0 means that there is none left to track. The panel goes, but the guide button
	// stays.
	player.mission = {0, EMMissionStatus::LEVEL_NOT_ENOUGH};
	wait(0.2);
	EXPECT_FALSE(shown("Panel_TaskReminders"));
	EXPECT_TRUE(shown("btnMissionGuide"));
}

TEST_F(CityInterface, ReturnsToWhereAFightWasStarted)
{
	enter("lv60");
	SharedValues& shared = SharedValues::getInstance();
	// The screen has to open within the call, as nothing waits between it and the check.
	const auto opens = [&](int em_beforeFight, const char* screen) {
		shared.BeforeFightViewType = em_beforeFight;
		autoOpenBeforeFightView();
		return exists(screen);
	};
	EXPECT_FALSE(opens(EMBeforeFight::COPY, "MissionMainLayer")) << "the player follows the main mission";
	shared.isClickMission = false;
	EXPECT_TRUE(opens(EMBeforeFight::COPY, "MissionMainLayer"));
	EXPECT_TRUE(opens(EMBeforeFight::ELITE_COPY, "EliteMissionMainLayer"));
	EXPECT_TRUE(opens(EMBeforeFight::STYLE, "StyleFightAndWakeLayer"));
}

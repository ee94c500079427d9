/*
 * Walks through the city scene: missions, the figures in the street, news of the guild and what
 * greets the player on his return. The tests change the player's record on the server, wait for
 * the change to arrive and then check what is visible. Figures are recognised by their skeletons
 * and persons by the names above them. Several cases cut the connection or leave the scene
 * halfway, since the city has to agree with the server afterwards.
 */
#include "kq/dm/BeautyDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/scene/SceneManager.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMBeforeFight.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Mission.h"
#include "vtk/packed/Stage.h"
#include "vtk/packed/StarSpirit.h"

#include "host/ZKCreatureDisplayAPI.h"
#include "host/ZKGameDataCache.h"

#include "engine/Controls.h"
#include "engine/Director.h"

#include <algorithm>
#include <functional>
#include <set>

using engine::Node;

namespace {

class InCity : public Play {
protected:
	// The extra second lets the city finish before anything is tapped or counted.
	void enter(const std::string& account = "lv1")
	{
		play(account);
		wait(1);
	}

	// This works only while the city is the running scene, because the layer is used without
	// checking that it was found.
	static bool showsInterface() { return engine::director().runningScene()->find("MainUILayer")->isVisible(); }

	practice::Player& player(const std::string& account = "lv1") { return server.player(account); }

	// Calls the function for everything in the scene that can be seen.
	static void visit(const Node& node, const std::function<void(const Node&)>& call)
	{
		// A hidden node also hides everything below it, so its children are skipped even if they
		// are visible themselves.
		if (node.isVisible() && node.opacity() > 0) {
			call(node);
			for (const engine::NodePtr& child : node.children()) {
				visit(*child, call);
			}
		}
	}

	// The skeletons of all figures in the city.
	static std::multiset<std::string> figures()
	{
		// Several figures can share a skeleton. A multiset keeps each of them, so sizes and counts
		// stay exact.
		std::multiset<std::string> all;
		visit(*engine::director().runningScene(), [&all](const Node& node) {
			if (const auto* const figure = dynamic_cast<const CreatureFigure*>(&node)) {
				all.insert(figure->skeleton());
			}
		});
		return all;
	}

	// Where the person with this name is in the window.
	static double placeOf(const std::string& name)
	{
		// This value means that nobody of that name is visible. Callers compare with -5000, which
		// leaves room for people outside the window.
		double place = -10000;
		// Only the first child of the scene is searched, so the same name elsewhere on the screen
		// isn't mistaken for a person.
		visit(*engine::director().runningScene()->children().front(), [&](const Node& node) {
			if (const auto* const title = dynamic_cast<const engine::Text*>(&node); title && title->text() == name) {
				place = title->worldPosition().x;
			}
		});
		return place;
	}

	void followMission() { tap("btnMissionGuide"); }
};

using Lines = std::vector<std::string>;

} // namespace

TEST_F(InCity, ANewPlayerDoesTheFirstMission)
{
	enter();
	followMission();
	ASSERT_TRUE(waitFor("DialogueUI"));
	EXPECT_FALSE(showsInterface());
	EXPECT_EQ(text("T_RoleName"), "刘备");
	EXPECT_EQ(hearOut(), (Lines{"黄巾四起，百姓流离。可愿随我起兵？", "义不容辞！"}));
	wait(1);
	EXPECT_FALSE(exists("DialogueUI"));
	EXPECT_TRUE(showsInterface());
	EXPECT_EQ(player().mission, (packed::Mission{1, EMMissionStatus::ACCEPTED_UNFINISH}));

	followMission();
	ASSERT_TRUE(waitFor("MissionMainLayer"));
	tap("T_Btn_Back");
	// This result completes the first mission. The wait gives the client time to learn of it
	// before the next tap.
	player().pves.add({1, 3});
	wait(0.5);

	// He is tapped himself. The next mission is his, too.
	const int coin = player().coin;
	tapText("刘备");
	ASSERT_TRUE(waitFor("DialogueUI"));
	EXPECT_EQ(hearOut().front(), "有壮士相助，大事可成！");
	EXPECT_EQ(player().coin, coin + 5400);
	// The talk about the reward passes directly into the one for the next mission. Hearing out
	// both leaves mission 2 accepted without another tap.
	ASSERT_TRUE(exists("DialogueUI"));
	EXPECT_EQ(hearOut().front(), "广宗被围，正需有人驰援。");
	wait(1);
	EXPECT_TRUE(showsInterface());
	EXPECT_EQ(player().mission, (packed::Mission{2, EMMissionStatus::ACCEPTED_UNFINISH}));
}

TEST_F(InCity, HeroesWhoJoinAfterAMissionAreCelebrated)
{
	enter("lv4");
	player("lv4").mission = {3, EMMissionStatus::FINISHED_UNREWARD};
	wait(0.5);
	followMission();
	ASSERT_TRUE(waitFor("DialogueUI"));
	// The celebration appears without a tap in the talk. It is closed before the rest of the talk
	// is heard.
	EXPECT_TRUE(waitFor("TipsRecruit_Hero"));
	wait(5);
	tapAt({480, 320});
	EXPECT_FALSE(exists("TipsRecruit_Hero"));
	hearOut();
}

TEST_F(InCity, AMissionMayNeedAHigherLevel)
{
	enter("lv4");
	player("lv4").mission = {6, EMMissionStatus::LEVEL_NOT_ENOUGH};
	wait(0.5);
	followMission();
	wait(6);
	EXPECT_FALSE(exists("DialogueUI"));
	tap("T_Btn_Commit");
	wait(0.3);

	// Only the level is changed. The server has to notice by itself that the mission has become
	// acceptable.
	player("lv4").level = 5;
	wait(0.5);
	EXPECT_EQ(player("lv4").mission.em_missionStatus, EMMissionStatus::ACCEPTABLE);
	followMission();
	EXPECT_TRUE(waitFor("DialogueUI"));
}

TEST_F(InCity, AfterTheLastMissionTheCampaignRemains)
{
	enter("lv80");
	// Missions are numbered without gaps from 1, so their count is also the number of the last
	// one. After its reward the number is 0, and the guide leads to the campaign.
	player("lv80").mission = {PubModel::getInstance().getAllMission().size(), EMMissionStatus::FINISHED_UNREWARD};
	wait(0.5);
	followMission();
	ASSERT_TRUE(waitFor("DialogueUI"));
	hearOut();
	wait(1);
	EXPECT_TRUE(showsInterface());
	EXPECT_EQ(player("lv80").mission.id, 0);
	followMission();
	EXPECT_TRUE(waitFor("MissionMainLayer"));
}

// What the player sees is what the server says, even if the connection is lost or the server refuses.
TEST_F(InCity, AFailedRequestLeavesTheMissionAsItIs)
{
	enter();
	server.refuse("acceptMission", EMError::INFO_MISSION_CANT_ACCEPT);
	followMission();
	ASSERT_TRUE(waitFor("DialogueUI"));
	// The refusal is reported while the talk has hardly begun, so the request doesn't wait for the
	// end of the talk. The talk still runs to its end and the interface returns.
	wait(0.2);
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::INFO_MISSION_CANT_ACCEPT));
	hearOut();
	wait(1);
	EXPECT_TRUE(showsInterface());

	followMission();
	ASSERT_TRUE(waitFor("DialogueUI"));
	server.setSilent(true);
	hearOut();
	EXPECT_FALSE(exists("DialogueUI")) << "the same talk must not begin again";
}

TEST_F(InCity, AMissionIsAcceptedEvenIfTheConnectionIsLostMeanwhile)
{
	enter();
	followMission();
	// The server falls silent right after the tap, before the talk opens. The mission must be
	// accepted once the connection is back, without the player starting again.
	server.setSilent(true);
	ASSERT_TRUE(waitFor("DialogueUI"));
	server.disconnectClients();
	server.setSilent(false);
	reconnect();
	EXPECT_EQ(player().mission, (packed::Mission{1, EMMissionStatus::ACCEPTED_UNFINISH}));
}

TEST_F(InCity, AMissionIsNotAcceptedAgainIfOnlyTheAnswerIsLost)
{
	enter();
	followMission();
	// The request still gets through here and only its answer is lost. After reconnecting, the
	// client has to see that the mission is already accepted, so the server counts a single
	// request.
	server.disconnectClients(1);
	ASSERT_TRUE(waitFor("DialogueUI"));
	wait(1);
	ASSERT_EQ(question(), LocaleGlobal::ConnectFail);
	agree();
	wait(1);
	EXPECT_EQ(player().mission, (packed::Mission{1, EMMissionStatus::ACCEPTED_UNFINISH}));
	EXPECT_EQ(server.asked("acceptMission"), 1);
}

TEST_F(InCity, TheLordWalksWhereThePlayerTapsAndTheCameraFollows)
{
	enter();
	const double width = engine::director().windowSize().width;
	const double middle = width / 2;
	EXPECT_NEAR(placeOf(player().name), middle, 5);
	const double before = placeOf("刘备");
	tapAt({width - 100, 200});
	wait(4);
	EXPECT_NEAR(placeOf(player().name), middle, 5);
	// The lord stays in the middle, so the street moves by the distance he walks. In a window 960
	// wide that is 960 - 100 - 480 = 380 to the left.
	EXPECT_NEAR(placeOf("刘备"), before - (width - 100 - middle), 5);
	// At the end of the street the camera stays.
	for (int i = 0; i < 10; ++i) {
		tapAt({width - 20, 200});
		wait(2);
	}
	EXPECT_GT(placeOf(player().name), width - 100);
}

TEST_F(InCity, TheFiguresFollowThePlayersRecord)
{
	enter();
	practice::Player& lord = player();
	const PubModel& design = PubModel::getInstance();
	const auto& costume = *design.heroFashions.first();
	const auto& beauty = *design.beauties.first();
	const auto before = figures();
	lord.usedheroFashion = costume.id;
	lord.beauty_follower = beauty.id;
	lord.starSpirits[1]->level = 3;
	wait(0.5);
	const auto after = figures();
	// Three skeletons are new but only two figures. The costume replaces the lord's own skeleton,
	// while the beauty and the spirit come in addition.
	EXPECT_EQ(after.size(), before.size() + 2);
	for (const std::string& skeleton : {costume.skeleton, beauty.skeleton, std::string("nvjingling")}) {
		EXPECT_EQ(after.count(skeleton), before.count(skeleton) + 1) << skeleton;
	}
	lord.beauty_follower = 0;
	wait(0.5);
	EXPECT_EQ(figures().size(), before.size() + 1);
}

TEST_F(InCity, PlayersWhoAreOnlineSeeEachOther)
{
	PlainClient guanyu(server);
	// Guan Yu is online before the city is built, so he has to be in it from the start.
	guanyu.signIn("lv40-guanyu");
	enter();
	EXPECT_GT(placeOf(server.player("lv40-guanyu").name), -5000);
	const engine::Value others = guanyu.ask("loadMainSceneUserVOs")["user"];
	EXPECT_EQ(std::ranges::count(others.items(), player().name, [](const auto& other) { return other["user_name"]; }),
	          1);
}

TEST_F(InCity, OtherPlayersCanBeHidden)
{
	enter();
	const auto neighbours = player().world.players();
	ASSERT_GT(neighbours.size(), 5);
	for (const practice::Player* neighbour : neighbours) {
		EXPECT_GT(placeOf(neighbour->name), -5000) << neighbour->name;
	}
	const auto everybody = figures().size();
	ZKGameDataCache::getInstance().setOtherRoleVisible(false);
	wait(0.1);
	// At least six figures have to vanish, matching the more than five neighbours above. The lord
	// and the people of the city remain.
	EXPECT_LT(figures().size(), everybody - 5);
	// The setting is in a shared object, so it has to be switched on again.
	ZKGameDataCache::getInstance().setOtherRoleVisible(true);
	wait(0.1);
	EXPECT_EQ(figures().size(), everybody);
}

TEST_F(InCity, TheGuildsNewsAreTold)
{
	enter();
	// The order matters: agreeing to the last message opens the guild's layer, which is checked
	// after the loop. The first pair names its type so that the others can be plain braces.
	for (const auto& [push, news] : {std::pair("pushUpdateNewMemberApplyRefuse", LocaleGlobal::RefuseByGuildLeader),
	                                 {"pushUpdateKickMember", LocaleGlobal::RemoveByGuildLeader},
	                                 {"pushUpdateQuitGuild", LocaleGlobal::MemberQuitGuild},
	                                 {"pushUpdateTransferGuild", LocaleGlobal::YouComeToBeLeader},
	                                 {"pushUpdateDismissGuild", LocaleGlobal::GuildDismiss},
	                                 {"pushUpdateNewMemberApplyAgree", LocaleGlobal::JoinGuildSuccess}}) {
		server.push(push);
		wait(0.3);
		EXPECT_EQ(question(), news);
		agree();
	}
	EXPECT_TRUE(waitFor("GuildLayer"));
}

TEST_F(InCity, GreetsThePlayerWithWhatHasHappenedElsewhere)
{
	enter();
	SharedValues& shared = SharedValues::getInstance();
	// The values are read when the city is entered. So the player has to leave, and they are set
	// while he is elsewhere.
	SceneManager::relpaceScene("SceneOfTests");
	wait(1);
	shared.is_hit_superMysteryShop = true;
	shared.showFightAdvance = true;
	SceneManager::relpaceScene("SceneMain");
	wait(4);
	tap("AdvanceRecommandLayer/T_Btn_Cancel");
	tap("T_Btn_Go");
	EXPECT_TRUE(waitFor("FuliMainLayer"));
	EXPECT_FALSE(exists("TipsMerchant"));

	// The first visit has used up this value, so it is set again. This time the merchant's tip
	// lies over the arena, which opens because the last fight was one of that kind.
	shared.is_hit_superMysteryShop = true;
	shared.BeforeFightViewType = EMBeforeFight::PVP;
	SceneManager::relpaceScene("SceneMain");
	wait(4);
	tap("TipsMerchant/T_Btn_Close");
	tap("ArenaLayer/T_Btn_Record");
	EXPECT_TRUE(exists("ArenaResultLayer"));
}

// Pushes and replies arrive while the city is being built, and the player may leave it again at any moment.
TEST_F(InCity, CanBeLeftWhileItIsBuilt)
{
	enter();
	// The numbers stop the building of the city at different stages. Each time a changed record
	// and a guild message arrive just before the scene goes.
	for (const int frames : {1, 30, 60, 95, 110, 130}) {
		SceneManager::relpaceScene("SceneMain");
		// The loop variable hides the method of the same name, so the method needs this-> in
		// front.
		this->frames(frames);
		player().level += 1;
		server.push("pushUpdateKickMember");
		SceneManager::relpaceScene("SceneOfTests");
		wait(0.5);
	}
	// A last visit runs to its end, to show that the interrupted ones have left nothing behind
	// that prevents it.
	SceneManager::relpaceScene("SceneMain");
	wait(4);
	EXPECT_TRUE(exists("SceneMain"));
}

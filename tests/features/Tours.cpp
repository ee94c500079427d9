/*
 * Checks tours from their start to the collected reward: prices, the timing of the way, the
 * caravans on the map, robberies and reports. The fixture prepares lords directly in the practice
 * server's records, and the tests then act through requests, taps or a PlainClient and move the
 * clock with pass(). The way itself is also checked without a client, by building Journey from a
 * record. Visit turns the fixture into an object, so that one test can close the program and open
 * it again on the same folder.
 */
#include "practice/answers/Tours.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/interact/InteractSearch.h"
#include "kq/interact/InteractUser.h"
#include "kq/rules/Tours.h"
#include "practice/answers/TourTeams.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "tests/TemporaryFolder.h"
#include "vtk/em/EMCountry.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/Skill.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/StarSpirit.h"
#include "vtk/vo/SearchTourSimpleVO.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Lists.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <string>

using engine::Value;
using practice::Player;

namespace {

class Tours : public Play {
public:
	explicit Tours(const std::filesystem::path& folder = {}) : Play(2, folder) {}

	// Sets up a team with the beauty of this number and one of the lord's heroes.
	static void setUpTeam(Player& lord, int team, int beauty)
	{
		// Beauty 1 goes with the second hero and beauty 2 with the third, because begin() + beauty
		// counts from 0. Teams with different beauties therefore share no hero either.
		practice::TourTeam& members = lord.of<practice::TourTeams>().all.at(team - 1);
		members.beauties[0] = lord.beauty[beauty]->id;
		members.mainHeroes[0] = (lord.heroes.begin() + beauty)->id;
	}
	// Anybody can rob the next caravans of this lord.
	static void makeHelpless(Player& lord)
	{
		lord.level = 1;
		lord.skills = {};
		lord.usedEquips = {};
		lord.usedWears = {};
		lord.usedCimelias = {};
		lord.hero_style = {};
		lord.starSpirits = {};
		for (packed::Hero& hero : lord.heroes) {
			hero.exp = 0;
			hero.em_heroQuality = 1;
		}
		for (packed::Beauty& beauty : lord.beauty) {
			beauty.lingerTimes = 0;
		}
	}
	static std::string beautyName(int beauty)
	{
		return InteractUser::getInstance().getLevelBeautyDM(beauty)->beautyDM->name;
	}
	// Taps a button of a row in the list of other caravans.
	void tapRow(int row, std::string_view button)
	{
		engine::Node& list = control("ScrollView_Liking");
		// The button is searched for inside the row, because its name occurs in other rows too.
		const engine::Rect place = engine::control(*list.children().at(row - 1), button).worldBounds();
		tapAt({place.x + place.width / 2, place.y + place.height / 2});
	}
	std::size_t shownCarts()
	{
		std::size_t count = 0;
		for (int country = 1; country <= 4; ++country) {
			count += std::ranges::count_if(
			    control("Panel_Tame_" + std::to_string(country)).children(),
			    [](const auto& child) { return dynamic_cast<UIEffect*>(child.get()) && child->isVisible(); });
		}
		return count;
	}
};

TEST_F(Tours, StartForTheirPriceOnceForEachTeam)
{
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	Player& lord = server.player("lv40-guanyu");
	const auto start = [&guanyu](int senior, int team, int route = 0, int avoidWar = 0) {
		return guanyu.ask("userStartToSearch", {senior, team, route, avoidWar})["em_error"].integer();
	};
	// One ordinary tour takes the 20000 coins, and avoiding war takes 60 of the 70 yuanbao, so 0
	// and 10 are left. The refusals before it cost nothing. Afterwards team 1 is refused for being
	// on the road, even though coins are missing as well, and team 2 can no longer be paid for.
	lord.coin = 20000;
	lord.money = 70;
	EXPECT_EQ(start(0, 1), EMError::SEARCH_START_NOT_ENOUGH_BEAUTY_OR_HERO);
	setUpTeam(lord, 1, 1);
	setUpTeam(lord, 2, 2);
	EXPECT_EQ(start(0, 5), EMError::PARAM_ERROR);
	EXPECT_EQ(start(0, 1, 5), EMError::PARAM_ERROR);
	EXPECT_EQ(start(0, 1, EMCountry::WU, 1), EMError::SUCCESS);
	EXPECT_EQ(lord.coin, 0);
	EXPECT_EQ(lord.money, 10);
	EXPECT_EQ(start(0, 1), EMError::SEARCH_START_TEAM_IN_TOUR);
	EXPECT_NE(start(0, 2), EMError::SUCCESS);
	EXPECT_EQ(lord.searchTourNum, 1);
}

TEST(Journey, FollowsFromTheRecord)
{
	// The record gives the time left in the current country as seen at time 1000, so the questions
	// below use the same clock.
	const auto journey = [](int country, int leftTime, bool onlyLine) {
		return Journey::of(SearchTourSimpleVO(Value::record(
		                       {{"currentLine", country}, {"leftTime", leftTime}, {"onlyLine", onlyLine}})),
		                   1000);
	};
	// A whole journey leads through Qun, Wu, Shu and Wei with 300 in each, 1200 together. With 100
	// left in Wu, Shu and Wei add 600, so 700 are left and 500 / 1200 = 5/12 is done. With 120
	// left in Shu, 420 remain and 780 / 1200 = 0.65 is done. A journey with onlyLine spends the
	// full 1200 in one country, so 600 left is half.
	const struct {
		Journey journey;
		int left;
		double progress;
	} cases[] = {
	    {journey(EMCountry::WU, 100, false), 700, 5.0 / 12},
	    {journey(EMCountry::SHU, 120, false), 420, 0.65},
	    {journey(EMCountry::QUN, 300, false), 1200, 0},
	    {journey(EMCountry::QUN, 0, false), 900, 0.25},
	    {journey(EMCountry::WEI, 0, false), 0, 1},
	    {journey(EMCountry::QUN, 600, true), 600, 0.5},
	    {journey(EMCountry::WU, 0, true), 0, 1},
	};
	for (const auto& [tour, left, progress] : cases) {
		EXPECT_EQ(tour.timeLeft(1000), left);
		EXPECT_DOUBLE_EQ(tour.progress(1000), progress);
	}
	const Journey whole = journey(EMCountry::QUN, 300, false);
	// Qun ends at 1000 + 300. The moment 1300 already belongs to Wu, which then has its full 300
	// left, and long after the end the last country remains.
	EXPECT_EQ(whole.country(1299), EMCountry::QUN);
	EXPECT_EQ(whole.country(1300), EMCountry::WU);
	EXPECT_EQ(whole.timeLeftInCountry(1300), 300);
	EXPECT_EQ(whole.country(5000), EMCountry::WEI);
	EXPECT_EQ(journey(EMCountry::WU, 300, true).country(1299), EMCountry::WU);
}

TEST_F(Tours, ShowTheOwnCaravansOnTheirWay)
{
	play("lv40");
	Player& lord = server.player("lv40");
	lord.coin = 100000;
	lord.money = 100;
	setUpTeam(lord, 1, 1);
	setUpTeam(lord, 3, 2);
	// Team 3 starts before team 1, so that the order on the map can be told apart from the order
	// of the team numbers.
	InteractSearch::getInstance().userStartToSearch(0, 3, 0, 0).send();
	wait(1);
	pass(400);
	InteractSearch::getInstance().userStartToSearch(0, 1, EMCountry::SHU, 0).send();
	wait(1);
	open("NewExploreLayer2");
	wait(1);
	EXPECT_EQ(text("T_Text_1"), beautyName(2)) << "the first to start stands first";
	EXPECT_EQ(text("T_Text_2"), beautyName(1));
	EXPECT_EQ(text("T_Text_3"), "----");
	EXPECT_FALSE(shown("Image_Complete_1"));
	// 400 of 1200 is a third. The tolerance of one percent stands for 12, which covers the waits
	// in between.
	EXPECT_NEAR(control("Panel_Explore/T_loading_ProgressBar").percent(), 100.0 * 400 / 1200, 1);
	const std::size_t all = shownCarts();
	EXPECT_GT(all, 2) << "other lords are on the road, too";
	for (const practice::Tour& tour : lord.world.of<practice::Tours>().all) {
		EXPECT_NE(tour.companion.lord, tour.owner);
	}
	tap("Btn_HideTeam");
	EXPECT_EQ(shownCarts(), 2);
	tap("Btn_AccordingTame");
	EXPECT_EQ(shownCarts(), all);
	tap("CheckBox_Tame_2");
	EXPECT_FALSE(shown("Panel_Explore"));
	EXPECT_EQ(text("Panel_ExploreRMB/T_Text_Name_1"), LocaleGlobal::Area_3);
	// The first caravan is now at 400 + 805 = 1205 and has arrived, while the second has 805 of
	// its 1200 behind it.
	pass(805);
	EXPECT_TRUE(shown("Image_Complete_1"));
	EXPECT_FALSE(shown("Image_Complete_2"));
}

// The player is the owner of a caravan that somebody else robs, and then robs him in turn.
TEST_F(Tours, CanBeRobbed)
{
	server.neighbours = 0;
	play("lv40");
	Player& lord = server.player("lv40");
	PlainClient guanyu(server);
	guanyu.signIn("lv80-guanyu");
	Player& robber = server.player("lv80-guanyu");
	for (Player* const owner : {&lord, &robber}) {
		owner->coin = 100000;
		owner->money = 1000;
		setUpTeam(*owner, 1, 1);
	}
	InteractSearch::getInstance().userStartToSearch(0, 1, 0, 0).send();
	open("NewExploreLayer2");
	wait(1);
	EXPECT_FALSE(shown("Image_Mark"));

	const auto rob = [&] { return guanyu.ask("robSearchTeam", {lord.id, 1}); };
	const int energy = robber.energy.amount;
	const int coin = robber.coin;
	const Value robbery = rob();
	EXPECT_TRUE(robbery["robSuccess"].flag());
	// The reward grows with the robber's level, not the owner's: at level 80 it is 9000 + 7 * 50 *
	// 80 = 37000.
	EXPECT_EQ(unpack<packed::Item>(robbery["rewards"])[0].count, 9000 + 7 * 50 * robber.level);
	EXPECT_EQ(robber.coin, coin + 9000 + 7 * 50 * robber.level);
	EXPECT_EQ(robber.energy.amount, energy - 6);
	EXPECT_EQ(rob()["em_error"], EMError::SEARCH_ROB_FAIL_IN_ATTACK_CD);
	wait(2);
	EXPECT_EQ(text("T_Btn_4/T_Text_Number"), "1");
	// The pause of 60 makes a further attack possible. After three successes the tour itself is
	// protected, so the fourth attempt fails even though the pause has passed.
	for (int attack = 2; attack <= 3; ++attack) {
		pass(60);
		EXPECT_TRUE(rob()["robSuccess"].flag());
	}
	pass(60);
	EXPECT_EQ(rob()["em_error"], EMError::SEARCH_ROB_FAIL_TOUR_PROTECT);

	tap("T_Btn_2");
	wait(0.1);
	EXPECT_EQ(toast(), LocaleGlobal::No_Other_Tour);
	// This caravan sets out while its lord is still strong, and the next one after he has been
	// made helpless. The order matters, because below one robbery has to fail and another has to
	// succeed.
	guanyu.ask("userStartToSearch", {1, 1, 0, 0});
	makeHelpless(robber);
	setUpTeam(robber, 2, 2);
	guanyu.ask("userStartToSearch", {0, 2, 0, 0});
	// Enough for two attempts at 6 each. The failed one costs energy too, so the third finds none
	// left.
	lord.energy.amount = 12;
	wait(1);
	tap("T_Btn_2");
	wait(0.5);
	tapRow(2, "T_Btn_Rob");
	wait(0.5);
	EXPECT_TRUE(shown("Panel_Failure"));
	tap("ExploreRobResultLayer/T_Btn_Begin");
	wait(0.5);
	const int before = lord.coin;
	tapRow(1, "T_Btn_View");
	wait(0.5);
	tap("CheckBox_Tame_2");
	tap("ExploreCarInfoLayer/T_Btn_Begin");
	wait(0.5);
	EXPECT_TRUE(shown("Panel_Successful"));
	EXPECT_EQ(text("ExploreRobResultLayer/T_Text_Number"), std::to_string(lord.coin - before));
	tap("ExploreRobResultLayer/T_Btn_Begin");
	wait(0.5);
	tap("ExploreCarInfoLayer/T_Btn_Begin");
	wait(0.5);
	EXPECT_NE(question(), "") << "more energy is offered";
	expectSameRecords();
}

// One run of the client, with a practice server that goes on where the last one ended.
class Visit : public Tours {
public:
	// The server's clock is ahead by the time for which the program was closed.
	explicit Visit(const std::filesystem::path& folder, int closedFor = 0) : Tours(folder)
	{
		server.neighbours = 0;
		server.setAhead(closedFor);
		play("lv40");
	}
	// The test framework requires a body. An empty one lets a test create a Visit as an ordinary
	// object.
	void TestBody() override {}
	Player& lord() { return server.player("lv40"); }
	int number(std::string_view label) { return std::stoi(text(label)); }

	// The changes that the player's reports tell of, by tour and kind of event. Attacks count as kind 0.
	std::map<int, std::map<int, int>> readReports()
	{
		Value reports;
		// The listener is in place before the tap that asks for the reports, and removes itself
		// after one answer. It writes to a local variable, so the answer has to come within the
		// wait below.
		InteractSearch::getInstance().addEventListener(InteractSearch::SEARCH_QUERYSEARCHTEAMREPORTSRESPONSE,
		                                               [&reports](const Event& reply) {
			                                               reports = reply["reports"];
			                                               return Event::Remove;
		                                               });
		tap("T_Btn_4");
		wait(0.5);
		std::map<int, std::map<int, int>> sums;
		for (const Value& report : reports.items()) {
			const bool isAttack = report["enermyId"].number() > 0;
			const auto kind = static_cast<int>(isAttack ? 0 : report["triggerEvent"].integer());
			sums[report["tourId"].toInt()][kind] += report["changeNum"].toInt();
		}
		return sums;
	}
};

// What the player reads and takes after the tours must match what has happened, also while the program was closed.
TEST(ToursOverTime, BringWhatTheReportsTell)
{
	const TemporaryFolder folder;
	std::string robber;
	{
		Visit first(folder);
		first.lord().coin = 100000;
		for (int team = 1; team <= 4; ++team) {
			Visit::setUpTeam(first.lord(), team, team);
			InteractSearch::getInstance().userStartToSearch(0, team, 0, 0).send();
			first.wait(0.2);
		}
		EXPECT_EQ(first.lord().coin, 20000);
		PlainClient guanyu(first.server);
		guanyu.signIn("lv80-guanyu");
		robber = first.server.player("lv80-guanyu").name;
		const Value caravans = guanyu.ask("queryUserDetailSearchTeams", {first.lord().id})["teams"];
		ASSERT_EQ(caravans.size(), 4);
		// Lists in a Value count from 1, so this robs the second caravan. The loop at the end
		// expects the robbery at tour 2.
		EXPECT_TRUE(guanyu.ask("robSearchTeam", {first.lord().id, caravans[2]["tourId"]})["robSuccess"].flag());
	}
	{
		// The first visit has ended with its block, and the folder carries its state over. After
		// 800 of 1200 the bar stands near 67 percent, and the 410 that follow bring the caravans
		// home.
		Visit next(folder, 800);
		next.open("NewExploreLayer2");
		next.wait(1.5);
		EXPECT_NEAR(next.control("Panel_Explore/T_loading_ProgressBar").percent(), 67, 2);
		EXPECT_EQ(next.text("T_Btn_4/T_Text_Number"), "1");
		EXPECT_FALSE(next.shown("Image_Complete_1"));
		next.pass(410);

		// Not const, because operator[] adds a 0 for a kind of event that a tour did not have.
		auto reported = next.readReports();
		// The second of four tours ends in the middle.
		dynamic_cast<engine::ScrollView&>(next.control("ScrollView_Liking")).scrollToPercent(45);
		next.frames();
		next.tapText("【" + robber + "】");
		next.wait(0.5);
		EXPECT_EQ(next.text("ChatInfoSelectLayer/T_Text_Name"), robber);
		next.tap("ChatInfoSelectLayer/T_Btn_Cancel");
		next.wait(0.5);
		next.tap("ExploreSearchReportLayer/T_Btn_Cancel");
		next.wait(0.5);
		EXPECT_FALSE(next.shown("Image_Mark"));
		for (int tour = 1; tour <= 4; ++tour) {
			// Those that have been collected leave their places to the others.
			EXPECT_TRUE(next.shown("Image_Complete_1"));
			next.tap("CheckBox_Tame_1");
			next.wait(0.5);
			const int coins = next.number("T_Text_Money_4");
			EXPECT_EQ(next.number("T_Text_Money_1"), reported[tour][1]);
			EXPECT_EQ(next.number("T_Text_Goodwill_1"), reported[tour][3]);
			// Kind 1 adds coins, while kinds 4 and 5 and the attacks under 0 take them away. With
			// sums of 500, 200, 100 and 9000 the result would be 60000 + 500 - 200 - 100 - 9000 =
			// 51200.
			EXPECT_EQ(coins, 60000 + reported[tour][1] - reported[tour][4] - reported[tour][5] - reported[tour][0]);
			EXPECT_EQ(next.text("T_Text_Rob"), tour == 2 ? "1" : "0");
			const int before = next.lord().coin;
			next.tap("T_Btn_Revenge");
			next.wait(0.5);
			EXPECT_GE(next.lord().coin, before + coins);
			EXPECT_FALSE(next.shown("T_Btn_Revenge"));
			next.tap("ExploreTourResultLayer/T_Btn_Cancel");
			next.wait(0.5);
		}
		EXPECT_EQ(next.text("T_Text_1"), "----");
		// Tour 1 has been collected, so finishing it again must neither bring up a message nor
		// change the records.
		InteractSearch::getInstance().finishSearchTour(1).send();
		next.wait(0.5);
		EXPECT_TRUE(next.question().empty());
		next.expectSameRecords();
	}
}

} // namespace

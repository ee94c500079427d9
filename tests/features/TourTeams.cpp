/*
 * Checks how a lord's tour teams are filled, saved and sent out, from taps in the client down to
 * the records of the practice server. The tests write starting values straight into the server's
 * Player, drive the layers by taps with waits between them, and then compare labels, questions and
 * toasts with the record. Where a second player or a malformed request is needed, a PlainClient
 * speaks to the same server without layers. The helpers count teams, members and cells from 1,
 * while the arrays inside a team start at 0.
 */
#include "practice/answers/TourTeams.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/vo/LineUp.h"
#include "practice/Guilds.h"
#include "practice/answers/Tours.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMChatType.h"
#include "vtk/em/EMCountry.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>

using engine::Value;
using practice::Player;
using practice::TourTeam;

namespace {

class TourTeams : public Play {
protected:
	// The reference leads into the server's own record, so tests both prepare a team and read the
	// saved one through it. Team 1 is all[0], and at() throws for a number without a team.
	static TourTeam& teamOf(Player& lord, int number) { return lord.of<practice::TourTeams>().all.at(number - 1); }
	// Fills just the first place for beauties and for main heroes. The team's number also picks
	// the members, so team 1 gets beauty 1 and hero 1, team 2 gets beauty 2 and hero 2, and nobody
	// is in both.
	static void setUpTeam(Player& lord, int number)
	{
		teamOf(lord, number).beauties[0] = lord.beauty[number]->id;
		teamOf(lord, number).mainHeroes[0] = lord.heroes[number]->id;
	}
	static std::string nameOf(int beautyId)
	{
		return InteractUser::getInstance().getLevelBeautyDMById(beautyId)->beautyDM->name;
	}
	void tapCell(std::string_view list, int number)
	{
		tapAt(control(list).children().at(number - 1)->worldBounds().centre());
		wait(0.1);
	}
	std::size_t cells(std::string_view list) { return control(list).children().size(); }

	void manage()
	{
		open("ExploreTeamManageLayer");
		wait(0.5);
	}
	// Opens the picker of beauties or heroes for the shown team.
	void pick(int place)
	{
		tap("T_Panel_HeroContainer_" + std::to_string(place));
		wait(1);
	}
	void confirm(std::string_view button)
	{
		tap(button);
		wait(0.5);
	}

	static void enterSameGuild(std::initializer_list<Player*> players)
	{
		// The first player founds the guild, so the list must not be empty. The check below passes
		// over players who already belong to it.
		practice::Guild& guild = practice::foundGuild(**players.begin(), "桃园");
		for (Player* const player : players) {
			if (player->guild_id != guild.id) {
				enterGuild(*player, guild);
			}
		}
	}

	// As the map opens it.
	void prepareTour()
	{
		open("NewExploreLayer2");
		wait(0.5);
		tap("T_Btn_1");
		wait(0.5);
	}
};

constexpr const char* beauties = "ExploreBeautySelect/T_HeroList_Container";
constexpr const char* heroes = "ExploreHeroesSelect/T_FormationContainer";

TEST_F(TourTeams, AreFilledByPickersAndSaved)
{
	play("lv40");
	Player& lord = server.player("lv40");
	setUpTeam(lord, 2);
	manage();
	EXPECT_EQ(text("T_Text_1"), "----");
	EXPECT_EQ(text("T_Text_2"), nameOf(lord.beauty[2]->id));

	pick(1);
	const std::size_t free = cells(beauties);
	EXPECT_EQ(free, std::ranges::count(lord.beauty, 1, &packed::Beauty::called) - 1) << "one is in the other team";
	tapCell(beauties, 1);
	confirm("ExploreBeautySelect/T_Btn_Back");
	EXPECT_EQ(text("T_Text_1"), "----") << "the picker was left without a choice";
	pick(1);
	for (int number = 1; number <= std::min<int>(4, free); ++number) {
		tapCell(beauties, number);
	}
	tapCell(beauties, 1);
	tapCell(beauties, 1);
	confirm("T_Btn_Commit");
	const std::string leader = text("T_Text_1");
	EXPECT_NE(leader, "----");

	pick(4);
	// The picker leaves out own[1], who belongs to team 2, so cells 1, 2 and 3 are own[0], own[2]
	// and own[3]. The first tap fills main place 1 and the second its partner. Choosing formation
	// place 3 sends the last tap there, so main place 2 stays empty: {own[0], 0, own[3]}, with
	// own[2] as partners[0].
	tapCell(heroes, 1);
	tapCell(heroes, 2);
	tap("ExploreHeroesSelect/Panel_FomationChoose_3");
	tapCell(heroes, 3);
	confirm("Bnt_Yes");
	EXPECT_EQ(teamOf(lord, 1).beauties[0], 0) << "nothing is saved yet";
	tap("T_Btn_Begin");
	wait(0.5);
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::SUCCESS));
	const TourTeam& team = teamOf(lord, 1);
	EXPECT_EQ(nameOf(team.beauties[0]), leader);
	const auto own = lord.heroes.begin();
	EXPECT_EQ(team.mainHeroes, (std::array{own[0].id, 0, own[3].id})) << "the second hero is in the other team";
	EXPECT_EQ(team.partners[0], own[2].id);
	EXPECT_EQ(text("T_Text_1"), leader);
	expectSameRecords();
}

TEST_F(TourTeams, AskBeforeChangesAreDropped)
{
	play("lv40");
	Player& lord = server.player("lv40");
	setUpTeam(lord, 1);
	setUpTeam(lord, 2);
	manage();
	const std::string before = text("T_Text_1");
	// Finds the leader's cell by rebuilding the picker's list: called beauties in the client's
	// order, without the one in team 2. If the leader is third among them, find gives offset 2 and
	// cell 3 is tapped. She is chosen already, so the tap removes her, and the commit leaves that
	// change unsaved.
	const auto dismissLeader = [&] {
		std::vector<int> offered;
		for (const auto& beauty : InteractUser::getInstance().getAllLevelBeautyDMs()) {
			if (beauty->isCalled && beauty->id != lord.beauty[2]->id) {
				offered.push_back(beauty->id);
			}
		}
		pick(1);
		tapCell(beauties, std::ranges::find(offered, lord.beauty[1]->id) - offered.begin() + 1);
		confirm("T_Btn_Commit");
	};
	dismissLeader();
	EXPECT_EQ(text("T_Text_1"), "----");
	tap("Btn_Tame_2");
	tap("Btn_Tame_1");
	EXPECT_EQ(text("T_Text_1"), "----") << "the buttons only show the other team";
	tap("CheckBox_Tame_2");
	EXPECT_EQ(question(), LocaleGlobal::EXPLORE_TEAM_NOT_SAVED);
	wait(0.5);
	// Cancelling drops the change but still goes on to team 2: the old leader is back in the label
	// and the second box is selected.
	tap("T_Btn_Cancel");
	wait(0.5);
	EXPECT_EQ(text("T_Text_1"), before);
	EXPECT_TRUE(control("CheckBox_Tame_2").isSelected());
	tap("CheckBox_Tame_1");
	dismissLeader();
	tap("CheckBox_Tame_2");
	// Agreeing saves team 1 and stays with it, so its leader in the record becomes 0. With nothing
	// unsaved, the next tap on the second box asks nothing.
	agree();
	wait(0.5);
	EXPECT_TRUE(control("CheckBox_Tame_1").isSelected());
	EXPECT_EQ(teamOf(lord, 1).beauties[0], 0);
	tap("CheckBox_Tame_2");
	EXPECT_EQ(question(), "");
}

TEST_F(TourTeams, AreNotOverwrittenBeforeTheyAreKnown)
{
	play("lv40");
	setUpTeam(server.player("lv40"), 1);
	server.refuse("searchTeams", EMError::FAILED);
	manage();
	EXPECT_EQ(question(), LocaleEMError::label(EMError::FAILED));
	agree();
	tap("T_Btn_Begin");
	wait(0.5);
	// A save sent before the teams had arrived would replace the stored team. The label below
	// shows that the stored team did reach the client in the end.
	EXPECT_EQ(server.asked("saveSearchTeam"), 0);
	EXPECT_EQ(text("T_Text_1"), nameOf(server.player("lv40").beauty[1]->id));
}

TEST_F(TourTeams, TakeOnlyMembersWhoAreFree)
{
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	Player& lord = server.player("lv40-guanyu");
	const auto first = lord.heroes.begin();
	const auto save = [&guanyu](int team, Value beauties, Value mainHeroes, Value partners = Value::list()) {
		return guanyu.ask("saveSearchTeam", {team, beauties, mainHeroes, partners})["em_error"].integer();
	};
	const Value none = Value::list({0, 0, 0});
	const int beauty = lord.beauty[1]->id;
	// A team may have gaps: the hero keeps the second place with 0 on both sides. The refusals
	// below rely on this beauty and hero being taken.
	EXPECT_EQ(save(1, Value::list({beauty, 0, 0}), Value::list({0, first->id, 0})), EMError::SUCCESS);
	EXPECT_EQ(teamOf(lord, 1).mainHeroes[1], first->id);
	// The rows cover teams 0 and 5, a beauty or hero who is already in team 1, and a beauty given
	// twice. While beauty 250 is reported as a wrong parameter, hero 30000 gets the code for
	// heroes that do not exist.
	const struct {
		int team;
		Value beauties;
		Value mainHeroes;
		Value partners;
		int refusal;
	} refused[] = {
	    {0, none, none, none, EMError::PARAM_ERROR},
	    {5, none, none, none, EMError::PARAM_ERROR},
	    {2, Value::list({beauty}), none, none, EMError::PARAM_ERROR},
	    {1, Value::list({beauty, beauty}), none, none, EMError::PARAM_ERROR},
	    {2, none, Value::list({first->id}), none, EMError::PARAM_ERROR},
	    {2, none, none, Value::list({first->id}), EMError::PARAM_ERROR},
	    {2, Value::list({250}), none, none, EMError::PARAM_ERROR},
	    {2, none, Value::list({30000}), none, EMError::HERO_NOT_EXIST},
	    // The second partner comes at level 45.
	    {2, none, Value::list({first[1].id}), Value::list({0, first[2].id}), EMError::NOT_ENOUGH_LEVEL},
	};
	for (const auto& [team, beauties, mainHeroes, partners, refusal] : refused) {
		EXPECT_EQ(save(team, beauties, mainHeroes, partners), refusal) << team << beauties << mainHeroes << partners;
	}
	// The last row held a free main hero beside the refused partner. His absence here shows that a
	// refused team leaves no part of itself in the record.
	EXPECT_EQ(teamOf(lord, 2).mainHeroes, (std::array{0, 0, 0}));

	const Value teams = guanyu.ask("userPreToSearchTour")["searchTeams"];
	ASSERT_EQ(teams.size(), 4);
	// Lists in a Value count from 1, so teams[1] is the first team, but the unpacked vector counts
	// from 0.
	EXPECT_EQ(unpack<packed::Id>(teams[1]["battleBeautys"])[0].id, beauty);
	EXPECT_EQ(teams[4]["teamIndex"], 4);
}

TEST_F(TourTeams, SetOutWhenEverythingIsPaid)
{
	play("lv40");
	Player& lord = server.player("lv40");
	// One coin and one yuanbao short of the price, which is 20000 for an ordinary tour and 60 for
	// avoiding war. Both are topped up after their shortage has been shown.
	lord.coin = 19999;
	lord.money = 59;
	setUpTeam(lord, 1);
	teamOf(lord, 2).mainHeroes[0] = lord.heroes[2]->id;
	prepareTour();
	tap("ExploreStartLayer/T_Btn_Begin");
	wait(0.5);
	EXPECT_TRUE(exists("ItemUnEnough")) << "coins are missing";
	tap("ItemUnEnough/T_Btn_Commit");
	wait(0.5);
	lord.coin = 20000;
	wait(0.5);
	tap("Panel_Options/T_Btn_Choose");
	wait(0.5);
	// The second tap replaces the first, so the route becomes Wu, as the question and the saved
	// plan confirm.
	tap("CheckBox_Wei");
	tap("CheckBox_Wu");
	tap("ExploreSearchRoute/T_Btn_Begin");
	wait(0.5);
	tap("T_CheckBox_AvoidWar");
	tap("ExploreStartLayer/T_Btn_Begin");
	wait(0.5);
	EXPECT_NE(question(), "") << "yuanbao are missing";
	tap("T_Btn_Cancel");
	wait(0.5);
	lord.money = 60;
	wait(0.5);
	tap("CheckBox_Tame_2");
	tap("ExploreStartLayer/T_Btn_Begin");
	wait(0.5);
	EXPECT_EQ(question(), LocaleGlobal::TEAMBEAUTYNOTSET);
	agree();
	tap("CheckBox_Tame_1");
	tap("ExploreStartLayer/T_Btn_Begin");
	wait(0.5);
	const std::string name = nameOf(lord.beauty[1]->id);
	EXPECT_EQ(question(), "是否选择车队【" + name + "车队】,路线【吴国领地】,进行普通游历（元宝免战）");
	agree();
	wait(0.5);
	EXPECT_EQ(question(), LocaleGlobal::TEAMTOURBEGIN);
	agree();
	EXPECT_FALSE(exists("ExploreStartLayer"));
	EXPECT_EQ(server.asked("userCancelToSearchTour"), 1);
	EXPECT_EQ(text("NewExploreLayer2/T_Text_1"), name) << "the map shows the new caravan";
	const practice::Tour& tour = lord.world.of<practice::Tours>().all.back();
	EXPECT_EQ(tour.owner, lord.id);
	EXPECT_EQ(tour.plan.route, EMCountry::WU);
	EXPECT_TRUE(tour.plan.avoidsWar);
	EXPECT_EQ(lord.coin + lord.money, 0);

	tap("T_Btn_1");
	wait(0.5);
	EXPECT_TRUE(shown("Image_Travel_1"));
	EXPECT_FALSE(control("ExploreStartLayer/T_Btn_Begin").isEnabled());
	tap("CheckBox_Tame_2");
	EXPECT_TRUE(control("ExploreStartLayer/T_Btn_Begin").isEnabled());
	expectSameRecords();
}

TEST_F(TourTeams, SetOutOnceIfTheAnswerIsLost)
{
	play("lv40");
	Player& lord = server.player("lv40");
	// Enough for two tours, so a second charge would go through and leave 10000 instead of 30000.
	lord.coin = 50000;
	setUpTeam(lord, 1);
	setUpTeam(lord, 2);
	prepareTour();
	tap("ExploreStartLayer/T_Btn_Begin");
	wait(0.5);
	// The server starts the tour, but its answer does not arrive. After the second agreement the
	// client must learn of that same tour, without another one being started or paid for.
	loseAnswerTo("userStartToSearch");
	agree();
	wait(0.5);
	agree();
	wait(1);
	EXPECT_EQ(question(), LocaleGlobal::TEAMTOURBEGIN);
	agree();
	EXPECT_FALSE(exists("ExploreStartLayer"));
	EXPECT_EQ(lord.searchTourNum, 1);
	EXPECT_EQ(lord.coin, 30000);
}

// Both players help each other with their senior tours.
TEST_F(TourTeams, RideTogether)
{
	server.neighbours = 0;
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	play("lv40");
	Player& lord = server.player("lv40");
	Player& other = server.player("lv40-guanyu");
	// A senior tour can be paid with these 50 yuanbao and no coins, so the 50000 coins found later
	// are the reward for helping.
	for (Player* const player : {&lord, &other}) {
		player->coin = 0;
		player->money = 50;
		setUpTeam(*player, 1);
	}
	const auto heroesOf = [](const practice::TourGuard& guard) { return guard.heroes[0].id; };

	guanyu.ask("userPreToSearchTour");
	guanyu.ask("userSendInviteSearch");
	wait(0.5);
	open("ChatLayer", EMChatType::GUILD, false);
	wait(0.5);
	EXPECT_FALSE(exists("Btn_Join")) << "only members of the same guild are asked";
	tap("ChatLayer/T_Btn_Cancel");
	enterSameGuild({&other, &lord});
	guanyu.ask("userSendInviteSearch");
	wait(0.5);
	open("ChatLayer", EMChatType::GUILD, false);
	wait(0.5);
	tap("Btn_Join");
	wait(0.5);
	EXPECT_EQ(question(), LocaleGlobal::JOINTEAMTOURSUCCESS);
	EXPECT_EQ(text("T_Text_GainDetail"), "铜币 x 50000");
	agree();
	EXPECT_EQ(lord.coin, 50000);
	EXPECT_EQ(lord.helpSearchNum, 1);
	tap("Btn_Join");
	wait(0.3);
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::SEARCH_JOIN_FAIL_TEAM_FULL));
	guanyu.listen();
	const auto push =
	    std::ranges::find(guanyu.heard, "pushNoticeUserAddFriendInfoToSearchWindow", &PlainClient::Heard::name);
	ASSERT_NE(push, guanyu.heard.end());
	EXPECT_EQ(push->values["friendId"], lord.id);
	EXPECT_EQ(push->values["friendFight"], lord.fightValue());
	EXPECT_EQ(guanyu.ask("userStartToSearch", {1, 1, 0, 0})["em_error"], EMError::SUCCESS);
	guanyu.send("userCancelToSearchTour");
	// This refers to the live list, so back() is guanyu's tour here and the lord's own tour
	// further down.
	const auto& tours = lord.world.of<practice::Tours>().all;
	EXPECT_EQ(heroesOf(tours.back().companion), lord.usedHeroes.begin()->id);
	EXPECT_EQ(guanyu.ask("friendAskHelpUserToSearch", {lord.id})["em_error"], EMError::SEARCH_JOIN_FAIL_TIMEOUT);
	tap("ChatLayer/T_Btn_Cancel");

	prepareTour();
	EXPECT_FALSE(shown("Panel_FriendsTeam"));
	tap("T_Btn_Senior");
	tap("Panel_FriendsTeam/T_Btn_Choose");
	wait(0.5);
	EXPECT_EQ(toast(), LocaleGlobal::searchInviteSent);
	EXPECT_FALSE(shown("Panel_FriendsTeam/T_Btn_Choose"));
	// The invitation must outlive the broken connections: the player's client carries on after a
	// question, and a new PlainClient can still accept for guanyu.
	server.disconnectClients();
	wait(0.5);
	agree();
	wait(1);
	PlainClient returned(server);
	returned.signIn("lv40-guanyu");
	EXPECT_EQ(returned.ask("friendAskHelpUserToSearch", {lord.id})["em_error"], EMError::SUCCESS);
	wait(0.5);
	EXPECT_EQ(text("T_Text_Power_2"), std::to_string(other.fightValue()));
	tap("T_Btn_Ordinary");
	EXPECT_FALSE(shown("T_Text_Power_2"));
	tap("T_Btn_Senior");
	EXPECT_TRUE(shown("T_Text_Power_2"));
	tap("ExploreStartLayer/T_Btn_Begin");
	wait(0.5);
	agree();
	wait(0.5);
	agree();
	EXPECT_EQ(tours.back().owner, lord.id);
	EXPECT_EQ(heroesOf(tours.back().companion), other.usedHeroes.begin()->id);
	EXPECT_EQ(other.coin, 50000);
	EXPECT_EQ(lord.of<practice::TourTeams>().companion, 0) << "the next tour begins without a friend";
	expectSameRecords();
}

// Lords without a client take the place of friends.
TEST_F(TourTeams, FindCompanyAmongNeighbours)
{
	play("lv40");
	Player& lord = server.player("lv40");
	lord.coin = 0;
	setUpTeam(lord, 1);
	prepareTour();
	tap("T_Btn_Senior");
	tap("Panel_FriendsTeam/T_Btn_Choose");
	pass(10);
	EXPECT_TRUE(shown("Panel_Hero_7"));
	EXPECT_NE(text("T_Text_Power_2"), "");
	tap("ExploreStartLayer/T_Btn_Cancel");
	wait(0.5);
	// Now the roles are reversed: somebody in this guild asks for help, and the lord, who has 0
	// coins, earns the 50000.
	enterGuild(lord, lord.world.of<practice::Guilds>().all.front());

	pass(300);
	open("ChatLayer", EMChatType::GUILD, false);
	wait(0.5);
	tap("Btn_Join");
	wait(0.5);
	EXPECT_EQ(question(), LocaleGlobal::JOINTEAMTOURSUCCESS);
	EXPECT_EQ(lord.coin, 50000);
}

} // namespace

/*
 * Plays the guilds' war for the city, from the bare rules of turns and places up to whole matches
 * between two accounts. The CityKing fixture runs the full client for lv60 and a PlainClient for
 * his opponent, which sends requests by hand and so can report false results or fall silent. Most
 * tests go through begin, enterSquare, an invitation, a duel and the return to the square, while
 * pass and wait move the time on. The order matters: the guilds must be on the short list before
 * the war opens, and a duel needs somebody from both guilds in the square.
 */
#include "practice/answers/CityKing.h"
#include "kq/component/frame/Windows.h"
#include "kq/rules/CityKing.h"
#include "practice/Guilds.h"
#include "practice/answers/CityKingDuels.h"
#include "practice/answers/CityKingWar.h"
#include "practice/answers/GuildWars.h"
#include "tests/PlainClient.h"
#include "tests/features/WeeklyWar.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMGameSceneType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"
#include "vtk/em/EMStriveBattleMatchType.h"
#include "vtk/em/EMStriveMatchResultType.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"
#include "engine/Events.h"

#include <algorithm>
#include <set>

using cityKing::Page;
using engine::Value;

namespace {

constexpr int champions = EMStriveBattleMatchType::CHAMPION_MATCH;
constexpr int square = EMGameSceneType::BATTLE_STRIVE_SCENE;
constexpr int elite = EMStriveBattleMatchType::ELITE_MATCH;

// The ids follow the ranking, 101 for the first guild and 104 for the fourth, so a list of ids can
// be read as a list of ranks.
practice::CityKingWar warOf(int guilds)
{
	practice::CityKingWar war;
	for (int rank = 1; rank <= guilds; ++rank) {
		war.guilds.push_back({.id = 100 + rank});
	}
	return war;
}

// Two guilds of samples, and two in which somebody plays. In the first turn, the player's own guild meets that of
// guanyu.
class CityKing : public Play {
protected:
	void begin()
	{
		play("lv60");
		beginWar();
	}

	// Separate from begin for the test that first looks at the city without a guild. A failed
	// ASSERT leaves just this function, and the test goes on.
	void beginWar()
	{
		foundGuilds();
		ASSERT_TRUE(practice::openCityKing(player().world, 1));
	}

	void foundGuilds()
	{
		own = found("lv60");
		guanyu.signIn("lv60-guanyu");
		const int other = found("lv60-guanyu");
		// The list is in order of rank, and the first turn pairs the first guild with the last.
		// With two samples it becomes own, sample, sample, other, so own meets other. Any other
		// order would set the player against a guild in which nobody answers.
		std::vector<int>& list = player().world.of<practice::ShortList>().guilds;
		for (const practice::Guild& guild : player().world.of<practice::Guilds>().all) {
			if (guild.id != own && guild.id != other) {
				list.push_back(guild.id);
			}
		}
		list.insert(list.begin(), own);
		list.push_back(other);
	}

	void enterSquare()
	{
		openScreen("GuildFightEmperorLayer");
		wait(1);
		tap("Btn_Begin");
		waitForScene("SceneCityKingPrepare");
	}

	// The client asks before it connects again, and once more if the scene changes in the meantime.
	void loseConnection()
	{
		server.disconnectClients();
		wait(1);
		// One agreement may not be enough, so this goes by what the server sees and repeats until
		// the player is online there.
		while (!player().online()) {
			agree();
			wait(1);
		}
	}

	// The opponent enters the square, too. Both are cut off before the duel begins.
	void fightAgainst(const std::string& account)
	{
		PlainClient opponent(server);
		opponent.signIn(account);
		EXPECT_EQ(opponent.ask("enterPreStriveBattleScene")["error"], EMError::SUCCESS);
		// The opponent is invited only as time passes, so the loop moves it on second by second
		// and stops at the push. loseConnection then cuts off both, and only the player comes
		// back: the opponent's client ends with this function, so no result arrives from that
		// side.
		while (!hears(opponent, "pushInviteUserToEnterStriveFightScene")) {
			pass(1);
		}
		loseConnection();
		waitForScene("SceneCityKingFight");
	}

	void waitForScore(const std::string& score)
	{
		// The limit of 200 steps turns a score that isn't reached into a failed check showing the
		// actual one, instead of a test that hangs.
		for (int seconds = 0; seconds < 200 && text("BG_Blue/T_Text_record") != score; ++seconds) {
			pass(1);
		}
		EXPECT_EQ(text("BG_Blue/T_Text_record"), score);
	}

	void endFight(std::string_view event)
	{
		// Stands in for the fight itself by reporting its end to the scene. The cast throws if
		// another scene is running, so wait for SceneCityKingFight first.
		dynamic_cast<ZKGameScene&>(*engine::director().runningScene()).end(event, {});
		wait(0.5);
	}

	static bool hears(PlainClient& client, std::string_view push)
	{
		client.listen();
		return std::ranges::count(client.heard, push, &PlainClient::Heard::name) > 0;
	}

	practice::Player& player() { return server.player("lv60"); }

	// How many times stronger the lord's opponent would be in a round against this guild. 0 if he has none.
	double strengthAgainst(const practice::Player& lord, int guild)
	{
		// The lord must be among the blue duellists, since his entry is used without a check; the
		// caller sends everybody into the square beforehand. An opponent's id that belongs to no
		// player gives 0. Otherwise 1200 against his 1000 gives 1.2.
		const auto duels = practice::pairUp(lord.world, {.red = guild, .blue = lord.guild_id});
		const auto own = std::ranges::find(duels, lord.id, [](const auto& duel) { return duel.blue.user_id; });
		const practice::Player* const opponent = server.players.withId(own->red.user_id);
		return opponent ? opponent->fightValue() / static_cast<double>(lord.fightValue()) : 0;
	}

	int found(const std::string& account)
	{
		practice::Player& president = server.player(account);
		const int id = practice::foundGuild(president, account).id;
		// Fresh members can't take part, as TellsWhoCanTakePart shows. A time of 0 makes the
		// president a member of long standing.
		president.membership.joinedAt = 0;
		return id;
	}

	int own = 0;
	PlainClient guanyu{server};
};

std::vector<int> idsOf(const std::vector<practice::CityKingGuild>& guilds)
{
	std::vector<int> ids;
	for (const practice::CityKingGuild& guild : guilds) {
		ids.push_back(guild.id);
	}
	return ids;
}

} // namespace

TEST(CityKingMatches, GivesEachGuildThePlaceThatItHasWon)
{
	// Without points the better rank wins, so the places must repeat the ranking for all sizes
	// from 4 to 16, including those that don't fill every match.
	for (int guilds = 4; guilds <= 16; ++guilds) {
		SCOPED_TRACE(guilds);
		practice::CityKingWar war = warOf(guilds);
		for (int turn = 1; turn <= war.turns(); ++turn) {
			war.beginTurn(turn);
			// Nobody scores, so the better one of the siege wins.
			war.endTurn(turn);
		}
		EXPECT_EQ(idsOf(war.places()), idsOf(war.guilds));
	}

	practice::CityKingWar war = warOf(4);
	war.beginTurn(1);
	// Blue is the lower guild of the pair, here 104 against 101. 104 and 102 win the first turn
	// and meet for the first place, which goes to 102 as the better rank. The losers 101 and 103
	// meet for the third, which goes to 101. That gives 102, 104, 101, 103.
	war.matches[0].blueScore = 1; // the fourth beats the first
	war.endTurn(1);
	war.beginTurn(2);
	war.endTurn(2);
	EXPECT_EQ(idsOf(war.places()), (std::vector{102, 104, 101, 103}));
}

TEST(CityKingMatches, OpensThePagesOfThePastTurns)
{
	struct Case {
		int guilds;
		int turn;
		Page first;
		const char* pages; // those that there are; "-" for those that can't be opened yet
	};
	// Four guilds need two turns, so they have no page for a second fight: "12-" during the first
	// turn, "124" during the last. Two guilds go straight to the final. In the last case the turn
	// lies beyond the war, and not even the short list is open.
	constexpr Case cases[] = {
	    {0, 0, Page::ShortList, "1-"},    {2, 1, Page::FinalFight, "14"},     {4, 0, Page::ShortList, "1--"},
	    {4, 1, Page::FirstFight, "12-"},  {4, 2, Page::FinalFight, "124"},    {5, 0, Page::ShortList, "1---"},
	    {9, 1, Page::FirstFight, "12--"}, {16, 2, Page::SecondFight, "123-"}, {16, 3, Page::FinalFight, "1234"},
	    {4, 3, Page::ShortList, "---"},
	};
	for (const Case& each : cases) {
		SCOPED_TRACE(std::to_string(each.guilds) + " guilds, turn " + std::to_string(each.turn));
		EXPECT_EQ(cityKing::firstPage(each.guilds, each.turn), each.first);
		std::string pages;
		for (const Page page : {Page::ShortList, Page::FirstFight, Page::SecondFight, Page::FinalFight}) {
			if (cityKing::hasPage(page, each.guilds)) {
				pages += cityKing::isOpen(page, each.guilds, each.turn) ? std::to_string(static_cast<int>(page)) : "-";
			}
		}
		EXPECT_EQ(pages, each.pages);
	}
	// The only turn of a small elite is on two pages.
	EXPECT_EQ(cityKing::turnOn(Page::FirstFight, elite, 9), 1);
	// 0 says that no turn belongs on this page.
	EXPECT_EQ(cityKing::turnOn(Page::SecondFight, elite, 9), 0);
	EXPECT_EQ(cityKing::turnOn(Page::FinalFight, elite, 9), 1);
	// Each match decides two places. The fourth of the champions is about 7 and 8, after three
	// pairs; the elite comes behind eight champions, so its first match is about 9.
	EXPECT_EQ(cityKing::placeOf(elite, 1), 9);
	EXPECT_EQ(cityKing::placeOf(champions, 4), 7);
}

// This holds for lords of all levels, whether they have founded a guild or joined one. Some of their opponents are
// weaker, and some are stronger.
TEST_F(CityKing, IsFoughtByLordsOfAboutTheSameStrength)
{
	server.neighbours = 100; // as in the game
	std::vector<practice::Player*> lords;
	for (const std::string account : {"lv25", "lv40", "lv60", "lv80", "lv25-new", "lv40-new", "lv60-new", "lv80-new"}) {
		// The client is gone at the end of the statement. Signing in is enough for the server to
		// have the account.
		PlainClient(server).signIn(account);
		lords.push_back(&server.player(account));
	}
	practice::World& world = lords[0]->world;
	std::vector<practice::Guild>& guilds = world.of<practice::Guilds>().all;
	const int ownGuild = guilds[0].id;
	// Read before the lords found guilds of their own, so the range below covers the guilds that
	// were there from the start, without the first, which the "-new" lords join. It counts on ids
	// that follow one another.
	const int lastGuild = guilds.back().id;
	for (practice::Player* lord : lords) {
		if (lord->account.ends_with("-new")) {
			practice::enterGuild(*lord, guilds[0]);
		} else {
			practice::foundGuild(*lord, lord->account);
		}
	}
	// Sends the sample players in as well, since without them the lords would find no opponents.
	for (practice::Player* player : world.players()) {
		practice::enterSquare(*player, square);
	}
	for (const practice::Player* lord : lords) {
		SCOPED_TRACE(lord->account);
		std::vector<double> opponents;
		for (int guild = ownGuild + 1; guild <= lastGuild; ++guild) {
			for (int round = 0; round < 10; ++round) {
				opponents.push_back(strengthAgainst(*lord, guild));
			}
		}
		// The bounds are about each other's inverse, so stronger and weaker opponents are treated
		// alike. With five guilds there are 50 rounds, of which at least 37 must be close and
		// between 5 and 45 against somebody weaker. A round without an opponent gives 0, which
		// counts as weaker but not as close.
		const auto close = std::ranges::count_if(opponents, [](double times) { return times > 0.67 && times < 1.5; });
		const auto weaker = std::ranges::count_if(opponents, [](double times) { return times < 1; });
		EXPECT_GE(close, std::ssize(opponents) * 3 / 4);
		EXPECT_GE(weaker, std::ssize(opponents) / 10);
		EXPECT_LE(weaker, std::ssize(opponents) * 9 / 10);
	}
}

TEST_F(CityKing, GivesNoSideAnAdvantage)
{
	server.neighbours = 100;
	guanyu.signIn("lv60-guanyu");
	practice::World& world = server.player("lv60-guanyu").world;
	for (practice::Player* player : world.players()) {
		practice::enterSquare(*player, square);
	}
	int red = 0;
	int blue = 0;
	const std::vector<practice::Guild>& guilds = world.of<practice::Guilds>().all;
	// Neighbours in the ranking meet again and again, and change their colours each time.
	for (std::size_t match = 0; match < 20 * guilds.size(); ++match) {
		// match / 2 picks the pair and match % 2 the colours: matches 0 and 1 are both between
		// guilds 0 and 1, with the sides swapped, and 2 and 3 between guilds 1 and 2. The
		// remainder lets the last guild meet the first. In 20 matches per guild, each pair meets
		// ten times in either colouring, so a stronger guild favours neither side.
		int one = guilds[match / 2 % guilds.size()].id;
		int other = guilds[(match / 2 + 1) % guilds.size()].id;
		if (match % 2 == 1) {
			std::swap(one, other);
		}
		practice::CityKingWar war{.matches = {{.red = one, .blue = other}}};
		war.matches[0].duels = practice::pairUp(world, war.matches[0]);
		practice::fightOut(world, war, 100);
		red += war.matches[0].pointsOf(false);
		blue += war.matches[0].pointsOf(true);
	}
	EXPECT_NEAR(red, blue, 0.2 * blue);
}

TEST_F(CityKing, IsADrawIfBothDuellistsReportAVictory)
{
	begin();
	enterSquare();
	guanyu.ask("enterPreStriveBattleScene");
	pass(60);
	ASSERT_TRUE(hears(guanyu, "pushInviteUserToEnterStriveFightScene"));
	EXPECT_NE(text("T_Text_Prompt").find(server.player("lv60-guanyu").name), std::string::npos);
	// Going to the duel means leaving the square, which a PlainClient has to do by itself.
	guanyu.send("leavePreStriveBattleScene");
	waitForScene("SceneCityKingFight");
	guanyu.send("striveOneSideMatchEnd", {1, 1, EMStriveMatchResultType::MATCH_SUCCESS});
	// Only the first result counts, and only for the right match.
	guanyu.send("striveOneSideMatchEnd", {1, 1, EMStriveMatchResultType::MATCH_FAILURE});
	// Both sides now claim the victory, so neither gets a point. If the later report of a defeat
	// had replaced the first one, the player's side would lead by 1 to 0.
	endFight(GAME_OVER_WIN);
	waitForScene("SceneCityKingPrepare");
	pass(90);
	EXPECT_EQ(text("BG_Blue/T_Text_record"), "0");
	EXPECT_EQ(text("BG_Red/T_Text_record"), "0");
	tap("btnGrand");
	wait(0.5);
	EXPECT_TRUE(shown("ScrollView_Items/Image_Draw_1"));
}

TEST_F(CityKing, IsLostByThoseWhoLeaveTheirDuel)
{
	begin();
	enterSquare();
	guanyu.ask("enterPreStriveBattleScene");
	pass(60);
	guanyu.send("leavePreStriveBattleScene");
	waitForScene("SceneCityKingFight");
	wait(1);
	// Quitting counts as a defeat, though the player's client hasn't sent a result of the fight.
	// BG_Red is the side of guanyu's guild here.
	engine::events().dispatch(ZK_GAME_EVENT_GAME_QUIT);
	waitForScene("SceneCityKingPrepare");
	wait(3);
	EXPECT_FALSE(shown("Panel_Prompt")) << "he isn't invited again";
	guanyu.send("striveOneSideMatchEnd", {1, 1, EMStriveMatchResultType::MATCH_SUCCESS});
	pass(90);
	EXPECT_EQ(text("BG_Red/T_Text_record"), "1");

	// His opponent closes the game during the next one, and comes back.
	guanyu.ask("enterPreStriveBattleScene");
	while (!hears(guanyu, "pushInviteUserToEnterStriveFightScene")) {
		pass(1);
	}
	// To the server this looks like a client that was closed and started again: out to the duel,
	// then back in the square. The duel is still running, so there must be no second invitation,
	// and the player's victory counts.
	guanyu.send("leavePreStriveBattleScene");
	guanyu.ask("enterPreStriveBattleScene");
	guanyu.ask("loadPreSceneUsers", {square});
	EXPECT_FALSE(hears(guanyu, "pushInviteUserToEnterStriveFightScene"));
	waitForScene("SceneCityKingFight");
	endFight(GAME_OVER_WIN);
	waitForScene("SceneCityKingPrepare");
	waitForScore("1");
}

TEST_F(CityKing, TellsTheMembersHowTheirMatchesGo)
{
	using Kind = EMAlertType;
	begin();
	std::set<int> news;
	// 800 seconds are enough for both turns and the end. guanyu stays out of the square all the
	// time, so the news must reach members wherever they are.
	for (int seconds = 0; seconds < 800; seconds += 10) {
		pass(10);
		guanyu.listen();
		for (const PlainClient::Heard& push : guanyu.heard) {
			if (push.name == "pushAlerts") {
				news.insert(push.values["em_alertType"].toInt());
			}
		}
		guanyu.heard.clear();
	}
	EXPECT_TRUE(news.contains(Kind::GUILDFIGHT_HUANGCHENG_TURNX_START));
	EXPECT_TRUE(news.contains(Kind::GUILDFIGHT_HUANGCHENG_TURNFINAL_START));
	EXPECT_TRUE(news.contains(Kind::GUILDFIGHT_HUANGCHENG_END));
	// Comparing the two with NE demands exactly one of them: a match that is both won and lost
	// fails, and so does one without any news.
	EXPECT_NE(news.contains(Kind::GUILDFIGHT_HUANGCHENG_TURNX_WIN),
	          news.contains(Kind::GUILDFIGHT_HUANGCHENG_TURNX_FAIL));
	EXPECT_NE(news.contains(Kind::GUILDFIGHT_HUANGCHENG_TURNFINAL_WIN),
	          news.contains(Kind::GUILDFIGHT_HUANGCHENG_TURNFINAL_FAIL));
}

// In each stage somebody loses the connection.
TEST_F(CityKing, GoesOnForThoseWhoLoseTheConnection)
{
	begin();
	enterSquare();
	guanyu.ask("enterPreStriveBattleScene");
	EXPECT_EQ(text("T_Panel_attend/T_Text_Number"), "(1/1)");

	// While they wait
	loseConnection();
	EXPECT_TRUE(isInSquare(player(), square));
	// The cut hits both clients, but guanyu has nobody to agree to a new connection. His guild's
	// name stays on the screen, as the match goes on without him.
	EXPECT_FALSE(isInSquare(server.player("lv60-guanyu"), square));
	EXPECT_EQ(text("BG_Red/T_Text_Name"), "lv60-guanyu");
	EXPECT_TRUE(shown("Panel_Time"));

	// Between the invitation and the duel. His opponent never reports a result.
	fightAgainst("lv60-guanyu");
	// One report is enough if the other side stays silent.
	endFight(GAME_OVER_WIN);
	waitForScene("SceneCityKingPrepare");
	waitForScore("1");

	// Nobody is there on the other side, so there is no duel.
	waitForScore("2");
	tap("btnGrand");
	wait(0.5);
	// The second round is logged as one without an opponent, yet it brings a point like the
	// victory in the first.
	EXPECT_TRUE(shown("ScrollView_Items/Image_NotMatch_2"));
	EXPECT_TRUE(shown("ScrollView_Items/Image_Victory_1"));
	tap("GuildBattlelogLayer/T_Btn_Cancel");

	// After a lost duel
	fightAgainst("lv60-guanyu");
	endFight(GAME_OVER_LOSE);
	tapAtOnce({480, 300});
	wait(0.5);
	EXPECT_TRUE(exists("CityKingFailedLayer")) << "it can be read";
	loseConnection();
	waitForScene("SceneCityKingPrepare");
	pass(5);
	EXPECT_TRUE(isInSquare(player(), square));
	// The third round is lost, so the match is won with the same two points as before. Waiting for
	// the picture of the victory and not for the score makes sure that the match is really over.
	for (int seconds = 0; seconds < 200 && !shown("BG_Blue/Image_Victory"); ++seconds) {
		pass(1);
	}
	EXPECT_EQ(text("BG_Blue/T_Text_record"), "2");
	EXPECT_TRUE(shown("BG_Blue/Image_Victory"));

	// At the end
	practice::endCityKing(player().world);
	EXPECT_TRUE(std::ranges::any_of(player().world.neighbours(), [](const practice::Player* other) {
		return other->lastOnline > 0;
	})) << "whoever was in the square was online";
	// The war is over, so the new connection has to lead to the city and not back into the square.
	loseConnection();
	waitForScene("SceneMain");
	PlainClient witness(server);
	witness.signIn("lv60-guanyu");
	const Value places = witness.ask("queryAllFightRank")["ranks"];
	openScreen("GuildFightEmperorLayer");
	wait(1);
	for (int place = 1; place <= 3; ++place) {
		const std::string panel = "Panel_CompetitorIcon_" + std::to_string(place);
		EXPECT_EQ(text(panel + "/T_Text_LegionName"), places[place]["guildName"].text());
	}
	EXPECT_FALSE(shown("Btn_Begin"));
	const auto isReward = [](const practice::Mail& mail) { return mail.em_reward == EMReward::BATTLE_STRIVE_RANK; };
	// The ASSERT also protects the next step, which uses the mail without checking that there is
	// one.
	ASSERT_EQ(std::ranges::count_if(player().mails, isReward), 1);
	const practice::Goods& goods = std::ranges::find_if(player().mails, isReward)->goods;
	EXPECT_EQ(std::ranges::count(goods, static_cast<int>(EMProperties::MONEY), &packed::Item::em_properties), 1)
	    << "one sum for the member and the president";
	expectSameRecords();
}

TEST_F(CityKing, TellsWhoCanTakePart)
{
	const auto openHub = [this] {
		openScreen("GuildFightEmperorLayer");
		wait(1);
		tap("Qualification");
		wait(0.5);
	};
	const auto closeHub = [this] {
		tap("GuildBattleQualifationLayer/T_Btn_Cancel");
		wait(0.5);
		tap("GuildFightEmperorLayer/T_Btn_Back");
		// The city may announce the war.
		wait(4);
	};
	play("lv60");
	openHub();
	EXPECT_TRUE(shown("Panel_Content_2")) << "he has no guild";
	EXPECT_TRUE(shown("Text_Schedule"));
	EXPECT_TRUE(shown("Panel_CompetitorIcon_4")) << "nobody has won yet";
	closeHub();

	beginWar();
	openHub();
	EXPECT_FALSE(shown("Panel_Content_2") || shown("Panel_Content_3") || shown("Panel_Content_4"));
	EXPECT_TRUE(shown("Btn_Begin"));
	EXPECT_EQ(text("T_Text_Time").substr(0, 6), "00:00:");
	closeHub();

	// A member who has just joined can't enter, though his guild is on the list.
	player().membership.joinedAt = server.now();
	openHub();
	EXPECT_FALSE(shown("Btn_Begin"));
	closeHub();

	// found sets the time of joining back to 0, so what keeps him out now is the guild alone: it
	// was founded after the list was made.
	player().guild_id = found("lv60");
	openHub();
	EXPECT_TRUE(shown("Panel_Content_3")) << "his new guild isn't on the short list";
	closeHub();
}

TEST_F(CityKing, SharesTheBountyAmongThoseWhoHaveFought)
{
	begin();
	enterSquare();
	player().money = 250;
	tap("btnBounty");
	wait(0.5);
	EXPECT_EQ(text("T_Text_RMB"), "20");
	server.refuse("contributeGuildFee", EMError::FAILED);
	tap("Btn_RMB");
	wait(0.3);
	EXPECT_EQ(text("T_Text_RMB"), "20") << "the price stays after a refusal";
	// Each payment raises the price by 20, so four of them cost 20 + 40 + 60 + 80 = 200 and leave
	// 50 of the 250. The fifth would cost 100.
	for (int price = 20; price <= 80; price += 20) {
		EXPECT_EQ(text("T_Text_RMB"), std::to_string(price));
		tap("Btn_RMB");
		wait(0.3);
	}
	EXPECT_EQ(player().money, 50);
	tap("Btn_RMB");
	wait(0.3);
	// The refused request and the four payments make five. The last tap isn't sent at all, because
	// the client sees that the money is too little.
	EXPECT_EQ(server.asked("contributeGuildFee"), 5) << "he can't pay the last one";
	EXPECT_EQ(text("T_Text_Money"), "200");

	practice::endCityKing(player().world);
	// Found by its text, as the end of the war sends other mails too. Nobody else has entered the
	// square, so the whole 200 comes back to him.
	const auto share = std::ranges::find(player().mails, LocaleGlobal::guildBounty, &practice::Mail::description);
	ASSERT_NE(share, player().mails.end());
	EXPECT_EQ(share->goods[0].count, 200);
}

// Also while nobody plays.
TEST_F(CityKing, IsHeldOnThursdays)
{
	server.neighbours = 60; // four guilds
	play("lv60");
	expectWeeklyWar(*this, player().world, 4, EMFunction::activitySupremacy, practice::isCityKingOn);
	guanyu.signIn("lv60-guanyu");
	EXPECT_EQ(guanyu.ask("queryAllFightRank")["ranks"].size(), 4);
}

// A new world has had both wars already, but its first player doesn't hear of them.
TEST_F(CityKing, IsNoNewsAfterwards)
{
	server.neighbours = 60;
	// Set before the first account signs in, because the past wars belong to the making of the
	// world.
	server.of<practice::Calendar>().isFollowed = true;
	guanyu.signIn("lv60-guanyu");
	for (int seconds = 0; seconds < 3; ++seconds) {
		pass(1);
		guanyu.listen();
	}
	// The four places below prove that the war did take place, so the silence isn't due to a war
	// that was left out.
	EXPECT_EQ(std::ranges::count(guanyu.heard, "pushAlerts", &PlainClient::Heard::name), 0);
	EXPECT_EQ(guanyu.ask("queryAllFightRank")["ranks"].size(), 4);
}

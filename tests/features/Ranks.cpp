/*
 * Checks the rankings and the details that players see of one another. The game client signs in to
 * a practice server, PlainClients add further players, and the tests change the records on the
 * server before a screen asks for them. What the screen then shows is compared with those records
 * or with values worked out from them. Some tests do without the screen and compare the server's
 * answers, or the titles that go with a number, directly.
 */
#include "kq/component/hero/PlayerCard.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/arena/ArenaCompetitorDetialLayer.h"
#include "kq/rules/Lords.h"
#include "kq/util/Titles.h"
#include "practice/Guilds.h"
#include "practice/SamplePlayer.h"
#include "practice/Snapshot.h"
#include "practice/answers/Melee.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMEquip.h"
#include "vtk/em/EMRankType.h"
#include "vtk/em/EMWear.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/DailyMission.h"
#include "vtk/packed/Slot.h"
#include "vtk/vo/RankUserVO.h"

#include "engine/Director.h"

#include <set>

namespace {

using engine::Node;

class Ranks : public Play {
protected:
	// Opens the screen and waits for the answer to its request, so that the rows can be read
	// afterwards. The number chooses the ranking to begin with.
	void openRankings(int em_rankType = 0)
	{
		open("RankMainLayer", em_rankType, "蜀汉");
		wait(0.5);
	}

	// The row of the table that shows this text, or null.
	Node* row(const std::string& text)
	{
		// The table is taken to be the first child of the panel, with the rows as its children.
		// The name stands in T_Text_1_2 of a row, and the comparison is exact.
		const auto& rows = control("Panel_Entry").children().front()->children();
		const auto found = std::ranges::find_if(
		    rows, [&text](const engine::NodePtr& each) { return engine::control(*each, "T_Text_1_2").text() == text; });
		// The pointer doesn't own the row. Another ranking can replace the rows, so the tests look
		// the row up again instead of keeping it.
		return found == rows.end() ? nullptr : found->get();
	}

	void openDetails(int user_id)
	{
		showPlayerCard(*engine::director().runningScene(), user_id);
		wait(0.5);
	}
};

} // namespace

TEST_F(Ranks, ShowWhatAnotherPlayerWears)
{
	play("lv60");
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	practice::Player& other = server.player("lv40-guanyu");
	// Going down to 0 first drops the pieces the sample player wears; five new, empty places
	// follow. Resizing to 5 alone would keep the old pieces.
	other.usedEquips.resize(0);
	other.usedEquips.resize(5);
	*other.usedEquips[EMEquip::WU_QI_ADD_ATTACK_PHYSICS] = *server.player("lv60").usedEquips[1];
	other.usedEquips[EMEquip::WU_QI_ADD_ATTACK_PHYSICS]->level = 30;
	// Seven cities stand for the title that is expected in T_Text_Reputation.
	other.gcldCityCount = 7;

	openDetails(other.id);
	EXPECT_EQ(text("T_Text_ID"), other.name);
	EXPECT_EQ(text("T_Text_LV"), "40");
	EXPECT_EQ(text("T_Text_Power"), std::to_string(other.fightValue()));
	EXPECT_EQ(text("T_Text_Reputation"), "中郎将");
	EXPECT_TRUE(shown("T_Text_Guild_1"));
	EXPECT_FALSE(shown("T_Text_Guild"));

	// The third panel is shown and the fourth isn't, so three heroes are listed.
	EXPECT_TRUE(shown("Panel_Props_3"));
	EXPECT_FALSE(shown("Panel_Props_4"));
	tap("Panel_Props_1");
	wait(0.5);
	EXPECT_TRUE(exists("HeroDetailLayer"));
	EXPECT_TRUE(text("HeroDetailLayer/T_Hero_Name").starts_with(text("T_Text_Name_1")));
	tap("HeroDetailLayer/T_Btn_Back");
	wait(1);

	tap("CheckBox_5");
	// The 30 is the level given to the weapon above; the copied piece could have had another one.
	EXPECT_TRUE(text("T_Text_Lv_1").starts_with("Lv.30/"));
	EXPECT_FALSE(shown("Panel_Props_2")) << "he wears nothing but this weapon";
	tap("Panel_Props_1");
	wait(0.5);
	EXPECT_FALSE(shown("EquipDetail/T_BtnStrengthen"));
	tap("EquipDetail/T_Btn_Cancel");
	wait(0.5);

	// The next request shows what has changed.
	tap("RoleRankInfo/T_Btn_Cancel");
	wait(0.5);
	other.usedWears = {};
	openDetails(other.id);
	tap("CheckBox_4");
	EXPECT_TRUE(shown("Text_Nothing"));
}

TEST_F(Ranks, TellOthersAllThatMakesTheLordStrong)
{
	play("lv60");
	const User& lord = InteractUser::getInstance().record();
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	// The second player asks for the first one by id, so the details come from the server and not
	// from the client's own record.
	const RankUserVO details(guanyu.ask("getUserDetailedMessage", {lord.id})["rankUserVO"]);
	const RolePropertiesVO seen(lords::decodeRole(details, true));
	// The fighting strength is reached in three ways: from the details by decodeRole, from the
	// client's own record by RoleProp, and as the number the server sends. All three have to
	// agree, or players would see different strengths for the same lord.
	EXPECT_EQ(seen.fightValue, RoleProp::getRoleProperties().fightValue);
	EXPECT_EQ(details.user_fightValue, seen.fightValue);
	EXPECT_EQ(details.user_heroRingHeroId, lord.usedheroFashion);
	EXPECT_EQ(details.user_usedWears, lord.usedWears);
	EXPECT_EQ(details.user_usedEquips, lord.usedEquips);
}

TEST_F(Ranks, ShowTheBeautyWhoIsHardestToWin)
{
	play("lv60");
	practice::Player& player = server.player("lv60");
	// Without any lingering no beauty is shown, though the player may have some.
	for (packed::Beauty& beauty : player.beauty) {
		beauty.lingerTimes = 0;
	}
	openDetails(player.id);
	tap("CheckBox_2");
	EXPECT_TRUE(shown("Text_Nothing"));
	tap("RoleRankInfo/T_Btn_Cancel");
	wait(0.5);

	// Fifty lingerings raised the magic attack by 3 each, and four by 5.
	*player.beauty[1] = {.id = 1, .em_heroQuality = 41, .lingerTimes = 54, .called = 1};
	openDetails(player.id);
	tap("CheckBox_2");
	EXPECT_EQ(text("T_Text_BeautyName"), "大乔+1");
	EXPECT_EQ(text("T_Text_Grade"), "紫色");
	// The 54 lingerings are split at 50: 50 * 3 + 4 * 5 = 150 + 20 = 170.
	EXPECT_EQ(text("T_Text_1"), "+170");
}

TEST_F(Ranks, ShowALordOfTheLadderBesideThePlayer)
{
	play("lv60");
	// This lord is no player of the server. The panel gets a snapshot of the record, so the
	// changes below have to come before the panel is made.
	practice::PlayerRecord other = practice::samplePlayer(40, server.design());
	other.name = "关羽";
	other.vip = 0;
	other.usedEquips.resize(0);
	other.usedEquips.resize(5);
	*other.usedEquips[EMEquip::WU_QI_ADD_ATTACK_PHYSICS] = server.player("lv60").usedEquips.begin()[1];
	*other.usedWears[EMWear::XIANGLIAN] = {};
	const auto panel = engine::make<ArenaCompetitorDetialLayer>(ArenaCompetitorDetialLayer::Competitor,
	                                                            practice::snapshotOf(other), true);
	panel->name = "Detail";
	open(panel);
	wait(0.5);
	EXPECT_EQ(text("Detail/T_Value_Name"), "关羽");
	EXPECT_EQ(text("T_Value_Combat"), std::to_string(practice::fightValueOf(other)));
	EXPECT_FALSE(shown("Detail/T_Value_VIP"));
	// Tells whether a place holds something: a button for an empty place doesn't take touches. The
	// same buttons serve accessories and equipment, so the answer depends on the tab that is open.
	const auto isTaken = [this](int slot) { return control("T_btnEquip_" + std::to_string(slot)).takesTouches(); };
	// The necklace was emptied above, which leaves button 3 without touches, while its neighbour
	// still opens the details.
	EXPECT_FALSE(isTaken(3));
	EXPECT_TRUE(isTaken(4));
	tap("T_btnEquip_4");
	wait(0.5);
	EXPECT_TRUE(exists("WearDetail"));
	tap("WearDetail/T_Btn_Cancel");
	wait(0.5);

	tap("T_Btn_Equipment");
	// Now the buttons stand for the equipment, where the copied weapon is the only piece.
	EXPECT_TRUE(isTaken(1));
	EXPECT_FALSE(isTaken(2));

	// The next fill returns to the accessories.
	panel->setCompetitorDetial(ArenaCompetitorDetialLayer::Player, {}, false);
	// Button 3 takes touches again, because the panel now shows the player, who wears something
	// there.
	EXPECT_TRUE(isTaken(3));
	EXPECT_TRUE(shown("Detail/T_Value_VIP"));
	EXPECT_FALSE(shown("Detail/Panel_Shade"));
}

TEST_F(Ranks, TellThatAPlayerIsUnknown)
{
	play("lv60");
	// No player has the id 1. The refusal shows as a message, and no empty card may stay behind.
	openDetails(1);
	EXPECT_EQ(toast(), "失败");
	EXPECT_FALSE(exists("RoleRankInfo"));
}

TEST_F(Ranks, ListThePlayersOfTheServer)
{
	play("lv60");
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	practice::Player& other = server.player("lv40-guanyu");
	other.gcldCityCount = 14;
	// Five times for each task gives this player daily points; the other one gets none and must be
	// missing from the activity ranking below.
	for (packed::DailyMission& task : other.dailyMission) {
		task.times = 5;
	}
	server.player("lv60").gcldCityCount = 15;

	openRankings();
	ASSERT_TRUE(row(other.name));
	EXPECT_EQ(engine::control(*row(other.name), "T_Text_1_4").text(), std::to_string(other.fightValue()));
	// Opening the screen may ask for its first ranking once, not twice.
	EXPECT_EQ(server.asked("findFightValueRank"), 1);

	tap("T_Btn_Choose_5");
	wait(0.5);
	EXPECT_EQ(text("T_Text_1_4"), "掠地数");
	ASSERT_TRUE(row(other.name));
	EXPECT_EQ(engine::control(*row(other.name), "T_Text_1_3").text(), "骠骑将军");
	EXPECT_TRUE(shown("T_Panel_MyRanking_1"));

	// A tap on the row opens the details of this player.
	tapAt(row(other.name)->worldBounds().centre());
	wait(0.5);
	EXPECT_EQ(text("T_Text_ID"), other.name);
	tap("RoleRankInfo/T_Btn_Cancel");
	wait(0.5);

	tap("T_Btn_Choose_6");
	wait(0.5);
	EXPECT_TRUE(row(other.name));
	EXPECT_FALSE(row(server.player("lv60").name)) << "he has done nothing today";
}

TEST_F(Ranks, TellNeighboursApart)
{
	// Set before the sign-in, so that the player meets a world with this many neighbours.
	server.neighbours = 300;
	PlainClient guanyu(server);
	guanyu.signIn("lv2-guanyu");
	// Counts how many different values a column has. The set drops repetitions: 7, 7, 9 count as
	// 2. Neighbours made all alike would give 1.
	const auto countValues = [&](const char* request, const char* list, const char* column) {
		std::set<std::int64_t> values;
		const engine::Value rows = guanyu.ask(request)[list];
		for (const engine::Value& row : rows.items()) {
			values.insert(row[column].integer());
		}
		return values.size();
	};
	EXPECT_GT(countValues("findBeautyRank", "beautyRankList", "fuckTimes"), 30);
	EXPECT_GT(countValues("findBeautyRank", "beautyRankList", "beautyId"), 5);
	EXPECT_GT(countValues("findGodRank", "rankDatas", "activeNum"), 8);
	EXPECT_GT(countValues("findGCLDRank", "rankDatas", "cityNum"), 4);
	EXPECT_GT(countValues("findGuildRank", "rankDatas", "vitality"), 8);
	std::set<int> costumes;
	for (const practice::Player* neighbour : server.player("lv2-guanyu").world.neighbours()) {
		costumes.insert(neighbour->usedheroFashion);
	}
	EXPECT_GT(costumes.size(), 8);
}

TEST_F(Ranks, OrderGuildsByTheColumnsThatPlayersSee)
{
	PlainClient guanyu(server);
	guanyu.signIn("lv60-busy");
	PlainClient zhangfei(server);
	zhangfei.signIn("lv80-busy");
	practice::Guild& older = *guildOf(server.player("lv60-busy"));
	// This guild gets more experience but hardly any vitality. It has to come after the other one,
	// so experience alone doesn't decide the order.
	older.exp += 100;
	older.vitality = 1;
	const engine::Value rows = guanyu.ask("findGuildRank")["rankDatas"];
	EXPECT_EQ(rows[1]["guildName"], guildOf(server.player("lv80-busy"))->name);
	EXPECT_EQ(rows[2]["guildName"], older.name);
}

TEST_F(Ranks, ShowAnEmptyTableAfterARefusal)
{
	play("lv60");
	openRankings();
	EXPECT_FALSE(shown("Text_Nothing"));
	server.refuse("findGodRank", EMError::PARAM_ERROR);
	tap("T_Btn_Choose_4");
	wait(0.5);
	// The rows of the ranking shown before must go as well, or they would pass for the ranking
	// that was refused.
	EXPECT_TRUE(control("Panel_Entry").children().front()->children().empty());
	EXPECT_FALSE(shown("T_Panel_MyRanking_1"));

	// Those without a guild are told so.
	tap("T_Btn_Choose_2");
	wait(0.5);
	EXPECT_TRUE(shown("T_Text_NoAssociation"));
}

TEST_F(Ranks, ArriveAfterTheConnectionWasLost)
{
	play("lv60");
	openRankings();
	// The server has to be silent before the tap, so that the request is still unanswered when the
	// connection breaks. It must speak again before the client reconnects.
	server.setSilent(true);
	tap("T_Btn_Choose_5");
	server.disconnectClients();
	server.setSilent(false);
	reconnect();
	// The rows arrive without a second tap, so the open request has outlived the connection.
	EXPECT_TRUE(row(server.player("lv60").name));
}

TEST_F(Ranks, BeginWithTheRankingThatAScreenAsksFor)
{
	play("lv60");
	server.player("lv60").of<practice::MeleeRecord>().kills = 12;
	openRankings(EMRankType::MeleeRank);
	EXPECT_EQ(text("T_Text_Combat"), "12");
	EXPECT_TRUE(row(server.player("lv60").name));
	tap("RankMainLayer/T_Btn_Back");
	wait(1);
	// This ranking stands alone: its title is on the first button, and there is no second one to
	// choose.
	openRankings(EMRankType::HurtPetRank);
	EXPECT_EQ(text("T_Btn_Choose_1"), "神兽伤害排行榜");
	EXPECT_FALSE(shown("T_Btn_Choose_2"));
}

TEST_F(Ranks, KnowTheTitlesOfTheSiege)
{
	play("lv60");
	EXPECT_EQ(Utils::getSiegeName(0), "校尉");
	EXPECT_EQ(Utils::getSiegeName(3), "都尉");
	EXPECT_EQ(Utils::getSiegeName(15), "大将军");
	EXPECT_EQ(Utils::getSiegeName(99), "大将军") << "there is no higher title";
	// Numbers above the list get the last title, but those below it get dashes. In the other list
	// 0 has no title either.
	EXPECT_EQ(Utils::getSiegeName(-1), "--");
	EXPECT_EQ(Utils::getPvpRankName(4), "万人之敌");
	EXPECT_EQ(Utils::getPvpRankName(0), "--");
}

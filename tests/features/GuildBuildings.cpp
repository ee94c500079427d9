/*
 * Plays a guild's president through the layers for the beast, skills, shop, donations and ranking.
 * A test works on two sides: it taps and reads labels in the client, and it reads or writes the
 * practice server's own records through `player` and `guild()`. The waits give the client time to
 * catch up with the server. `visit` has to come first, because it sets `player`. A `PlainClient`
 * asks the server without any layer, which shows what the server itself refuses, while
 * `server.asked` tells whether a tap led to a request at all.
 */
#include "kq/dm/GuildShopsDM.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/PubModel.h"
#include "practice/Guilds.h"
#include "practice/Item.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/DailyMission.h"
#include "vtk/packed/GuildSkill.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"

#include <algorithm>

using engine::Value;
using practice::Guild;
using practice::Player;

namespace {

// The player is the president of a guild of level 5.
class GuildBuildings : public Play {
protected:
	// Signs in, sets the numbers that the tests count from and opens a layer. The contribution of
	// 1000 is the base of later expectations such as 1030 after three trainings.
	void visit(const std::string& tab)
	{
		play("lv60-busy");
		player = &server.player("lv60-busy");
		player->vip = 0;
		player->membership.contribution = 1000;
		open(tab);
		wait(1);
	}

	// Looks the guild up anew at each call, so it needs the `player` that `visit` sets.
	Guild& guild() const { return *guildOf(*player); }

	// Another player enters the guild.
	Player& join(PlainClient& client, const std::string& account)
	{
		// The account has to be signed in before its record is fetched. `enterGuild` then changes
		// the server's state directly, without an application or a president's consent. The
		// reference returned is the server's record, so a test can go on to write to it.
		client.signIn(account);
		Player& member = server.player(account);
		enterGuild(member, guild());
		return member;
	}

	int timesDone(int em_dailyMission) const
	{
		// The mission must be in the player's list, because the result of the search is
		// dereferenced without a check.
		return std::ranges::find(player->dailyMission, em_dailyMission, &packed::DailyMission::em_dailyMission)->times;
	}

	void endFight(double damage)
	{
		// The cast throws if the running scene is no fight, so wait for the fight's scene before
		// calling this.
		dynamic_cast<ZKGameScene&>(*engine::director().runningScene()).end(GAME_OVER_TIMEUP, {{60, 40}, 0, damage});
	}

	Player* player = nullptr;
};

} // namespace

TEST_F(GuildBuildings, LetMembersTrainTheBeast)
{
	visit("GuildMonsterLayer");
	const int exp = guild().petExp;
	EXPECT_EQ(text("Panel_FreeTimes/T_Value_Times"), "3");
	// Uses up the free trainings. The sums below hold for three of them, as the label says: each
	// brings 10 contribution and 10 experience, so 1000 becomes 1030.
	for (int free = PubDesignGlobal::GUILD_TIMES_FREE_TRAIN_PET; free > 0; --free) {
		tap("T_Btn_Train");
		wait(0.5);
	}
	EXPECT_EQ(player->membership.contribution, 1030);
	EXPECT_EQ(guild().petExp, exp + 30);
	// The daily mission stands at 1 although the beast was trained three times.
	EXPECT_EQ(timesDone(EMDailyMission::GUILD_BOSS_TRAIN), 1);
	EXPECT_FALSE(shown("Panel_FreeTimes"));

	// Exactly the price of one paid training: the first leaves 0, and the second fails for lack of
	// money.
	player->money = 10;
	tap("T_Btn_Train");
	agree();
	wait(0.5);
	EXPECT_EQ(player->money, 0);
	EXPECT_EQ(player->membership.contribution, 1040);
	tap("T_Btn_Train");
	agree();
	wait(0.1);
	EXPECT_EQ(toast(), LocaleGlobal::lackMoney);
	// Three free trainings and a paid one. The training that the player could not pay for never
	// became a request.
	EXPECT_EQ(server.asked("trainPet"), 4);

	// The beast has reached the highest level that its house allows.
	guild().petHouseLevel = 1;
	// That is 4500, or 100 * (1 + 2 + ... + 9). It fits levels that take 100 times their number,
	// so the beast stands at the very start of level 10, with 0 of 1000.
	guild().petExp = 50 * 10 * 9;
	player->money = 10;
	wait(0.5);
	tap("T_Btn_Train");
	agree();
	wait(0.5);
	EXPECT_EQ(text("T_Text_Level"), LocaleGlobal::LEVELS + std::string("10"));
	EXPECT_EQ(text("T_Value_EXP"), "0/1000");
	// The member still gets his 10 for the training, though the beast's experience stays at
	// 0/1000.
	EXPECT_EQ(player->membership.contribution, 1050);

	// `dayEnds` gives a reference. Moving the end of the day to this moment lets the server begin
	// a new day during the wait.
	player->world.dayEnds() = server.now();
	wait(2);
	EXPECT_EQ(text("Panel_FreeTimes/T_Value_Times"), "3") << "a new day";
}

// Not every server pushes the membership after each change.
TEST_F(GuildBuildings, ShowWhatHasChangedWithoutAPush)
{
	// Without this message the layers must learn the new numbers in another way. Each part below
	// changes something by a tap and then looks at the label that depends on it.
	server.missingPushes = {"pushUpdateUserGuild"};
	visit("GuildMonsterLayer");
	tap("T_Btn_Train");
	wait(0.5);
	EXPECT_EQ(text("Panel_FreeTimes/T_Value_Times"), "2");

	open("GuildSkillLayer");
	wait(0.5);
	const auto& skill = *player->membership.skills[1];
	// A copy, because `skill` refers to the server's record, which changes with the tap.
	const int level = skill.level;
	tap("T_Btn_SkillStudy");
	wait(0.5);
	EXPECT_EQ(skill.level, level + 1);
	EXPECT_TRUE(text("Panel_Skil/T_Value_Level").starts_with(std::to_string(level + 1) + "/"));

	// One purchase now exhausts the offer for this player. It is set before the layer opens, so
	// that the shop starts out with it.
	guild().stock[1]->most = 1;
	open("GuildShopLayer");
	wait(1);
	tap("Btn_Reward");
	wait(1);
	EXPECT_TRUE(shown("T_Panel_SoldOut"));
}

TEST_F(GuildBuildings, PayForTheDamageToTheBeast)
{
	visit("GuildMonsterLayer");
	// The connection breaks when the server has counted the fight, and again at its end.
	loseAnswerTo("startGuildPet");
	tap("T_Btn_Challenge");
	wait(0.5);
	wait(8);
	agree();
	waitForScene("SceneMonster");
	// The lost answer must not cost an attempt: the fight was asked for once and counted once, and
	// still the client got into its scene.
	EXPECT_EQ(server.asked("startGuildPet"), 1);
	EXPECT_EQ(player->membership.attackPetTimes, 1);
	EXPECT_EQ(timesDone(EMDailyMission::GUILD_BOSS), 1);

	const int coin = player->coin;
	wait(1);
	// Cuts the connection just before the fight ends, so that the report of the damage runs into
	// the break.
	server.disconnectClients();
	endFight(250000);
	wait(8);
	agree();
	wait(1);
	// Measured from the coins at the start of the fight. A reward paid twice after the
	// reconnection would show up here.
	const int earned = player->coin - coin;
	EXPECT_EQ(earned, PubDesignGlobal::guild_boss_reward(15, 250000, 60));
	EXPECT_EQ(text("T_Value_Money"), std::to_string(earned));
	EXPECT_EQ(player->membership.contribution, 1010);
	wait(2);
	tapAt({20, 20});
	waitForScene("SceneMain");
	waitFor("GuildLayer");

	PlainClient guanyu(server);
	// Far more than the player's 250000, which puts this member first.
	join(guanyu, "lv40-guanyu").membership.totalHitPetAttack = 1e8;
	const Value ranking = guanyu.ask("findHurtPetRank");
	EXPECT_EQ(ranking["myRank"], 1);
	// Members who have done no damage are listed, too, so the number of rows is the number of
	// members.
	EXPECT_EQ(ranking["rankDatas"].size(), membersOf(player->world, player->guild_id).size()) << "all fight it";
	const auto& rows = ranking["rankDatas"].items();
	const auto own = std::ranges::find(rows, Value(player->id), [](const Value& row) { return row["userId"]; });
	ASSERT_NE(own, rows.end());
	EXPECT_EQ((*own)["hurt"], 250000);

	// With the attempts used up, the client refuses by itself: the count of requests stays at 1.
	player->membership.attackPetTimes = PubDesignGlobal::GUILD_FIGHT_PET_MAX_TIME;
	open("GuildMonsterLayer");
	wait(1);
	tap("T_Btn_Challenge");
	EXPECT_EQ(toast(), LocaleGlobal::MAXGUILDMOSTER);
	EXPECT_EQ(server.asked("startGuildPet"), 1);
}

TEST_F(GuildBuildings, RiseByThePresidentsOrders)
{
	visit("GuildSkillLayer");
	guild().templeLevel = 4;
	// Exactly the price of the step from 4 to 5, as the empty fund shows afterwards.
	guild().wealth = 48000;
	tap("T_Btn_GuildSkillLVUP");
	wait(0.5);
	EXPECT_EQ(toast(), LocaleGlobal::SKILLTEMPLEUP);
	EXPECT_EQ(guild().templeLevel, 5);
	EXPECT_EQ(guild().wealth, 0);
	EXPECT_EQ(text("T_Value_Level"), "5");
	EXPECT_EQ(text("T_Value_Fund"), "0");
	// Now money is no obstacle. The temple has reached 5, the level of the guild, and the tap
	// sends no second request.
	guild().wealth = 1000000;
	tap("T_Btn_GuildSkillLVUP");
	EXPECT_EQ(toast(), LocaleGlobal::NOTENOUGHGUILDMONEY(99200, 6)) << "no building is ahead of its guild";
	EXPECT_EQ(server.asked("upgradeTemple"), 1);

	PlainClient guanyu(server);
	Player& member = join(guanyu, "lv40-guanyu");
	// Asked without the layer, so it is the server that checks the rank of the member, whatever
	// buttons a client shows.
	for (const char* const building : {"upgradeShop", "upgradeTemple", "upgradePetHouse"}) {
		EXPECT_EQ(guanyu.ask(building)["em_error"], EMError::GUILD_NOT_ADMIN);
	}
	// Swaps the two offices in the server's records. The open layer has to hide the president's
	// panel, and the request that was refused above now succeeds.
	std::swap(player->membership.guildJob, member.membership.guildJob);
	wait(0.5);
	EXPECT_FALSE(shown("T_Panel_Chairman"));
	EXPECT_EQ(guanyu.ask("upgradeShop")["em_error"], EMError::SUCCESS);
}

TEST_F(GuildBuildings, RiseByOneLevelWithADoubleTap)
{
	visit("GuildSkillLayer");
	guild().templeLevel = 2;
	// The guild could afford more than one level, and level 5 of the guild leaves room for it.
	// Only the handling of the double tap keeps the temple at 3.
	guild().wealth = 1000000;
	// The second tap comes 0.15 seconds after the first.
	for (const double pause : {0.15, 1.0}) {
		tapAtOnce("T_Btn_GuildSkillLVUP");
		wait(pause);
	}
	EXPECT_EQ(guild().templeLevel, 3);
}

TEST_F(GuildBuildings, TeachSkillsThatCountAtOnce)
{
	visit("GuildSkillLayer");
	auto& skills = player->membership.skills;
	skills[5]->level = 9;
	// Chosen to fail by one at the second lesson: the first costs 40 and leaves 79, and the next
	// costs 80.
	player->membership.contribution = 119;
	wait(0.5);
	tapText("强体 Lv.9");
	EXPECT_EQ(text("Panel_Skil/T_SkillName"), "强体");
	EXPECT_EQ(text("T_Value_ContributeCost"), "40");
	const double before = RoleProp::getRoleProperties().fightValue;
	tap("T_Btn_SkillStudy");
	wait(0.5);
	EXPECT_EQ(skills[5]->level, 10);
	EXPECT_EQ(player->membership.contribution, 79);
	EXPECT_EQ(text("T_Value_ContributeCost"), "80");
	EXPECT_GT(RoleProp::getRoleProperties().fightValue, before);
	// Client and server each work out the fight value, and both must arrive at the same number
	// after the lesson.
	EXPECT_EQ(RoleProp::getRoleProperties().fightValue, player->fightValue());
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	const Value details = guanyu.ask("getUserDetailedMessage", {player->id})["rankUserVO"];
	// Other players see the new level, too, in the packed details that the server sends about this
	// player.
	EXPECT_EQ(unpackAt<packed::GuildSkill>(details["user_guild_properties"], 5).level, 10);

	tap("T_Btn_SkillStudy");
	EXPECT_EQ(toast(), LocaleGlobal::NOTENOUGHCONTRIBUTION);
	skills[5]->level = 75;
	wait(0.5);
	tap("T_Btn_SkillStudy");
	EXPECT_EQ(toast(), LocaleGlobal::MAXSKILLLEVEL);
	// The skill keeps its level of 75, but with a lower temple the tap gets a different refusal.
	// The contribution is raised so that a lack of it can't be the reason.
	guild().templeLevel = 3;
	player->membership.contribution = 1000;
	wait(0.5);
	tap("T_Btn_SkillStudy");
	EXPECT_EQ(toast(), LocaleGlobal::NOTENOUGHSKILL);
	// Just the first lesson reached the server. The client turned down the other three by itself.
	EXPECT_EQ(server.asked("learnGuildSkill"), 1);
	// This account has signed in but has not entered a guild.
	EXPECT_EQ(guanyu.ask("learnGuildSkill", {1})["em_error"], EMError::GUILD_NOT_MEMBER);
}

TEST_F(GuildBuildings, SellFromTheStockOfTheGuildAndToEachMember)
{
	visit("GuildShopLayer");
	const auto& offers = server.design().getAllGuildShops();
	EXPECT_TRUE(std::ranges::is_sorted(offers, {}, [](const auto& offer) { return offer->guild_level; }))
	    << "what a shop sells are the first offers";
	// The second offer has a stock for all members.
	constexpr int shared = 2;
	// `left` is what remains for the whole guild, while `most` below limits what one member may
	// buy.
	guild().stock[shared]->left = 2;
	guild().stock[1]->most = 1;
	const int price = itemOf(*offers[1]->Consume).count;
	player->membership.contribution = 5000;
	wait(1);
	// Offers are numbered from 1, the cells of the container from 0.
	const auto note = [this](int offer) {
		return engine::control(*control("T_ItemUnitContainer").children()[offer - 1], "T_Text_Number").text();
	};
	EXPECT_EQ(note(1), std::string(LocaleGlobal::PERSONTIMESLEFT) + "1" + LocaleGlobal::TIMES);
	EXPECT_EQ(note(shared), std::string(LocaleGlobal::GUILDTIMESLEFT) + "2" + LocaleGlobal::TIMES);
	// The bare name finds the button of the first cell. Another cell's button has to be looked up
	// inside that cell.
	tap("Btn_Reward");
	wait(1);
	EXPECT_EQ(player->membership.contribution, 5000 - price);
	EXPECT_TRUE(shown("T_Panel_SoldOut"));
	EXPECT_EQ(note(1), std::string(LocaleGlobal::PERSONTIMESLEFT) + "0" + LocaleGlobal::TIMES);

	// Somebody else buys the last one while the player looks at it.
	PlainClient guanyu(server);
	join(guanyu, "lv40-guanyu").membership.contribution = 5000;
	for (int left = 2; left > 0; --left) {
		EXPECT_EQ(guanyu.ask("Guild.buyShopItem", {guild().shopKey, shared})["em_error"], EMError::SUCCESS);
	}
	// The reference is used again after the new day, so the layer has to keep its cells and
	// refresh them in place.
	engine::Node& cell = *control("T_ItemUnitContainer").children()[shared - 1];
	tapAt(engine::control(cell, "Btn_Reward").worldBounds().centre());
	wait(1);
	// The purchase came too late: it costs nothing, and the cell turns to sold out.
	EXPECT_EQ(player->membership.contribution, 5000 - price);
	EXPECT_TRUE(engine::control(cell, "T_Panel_SoldOut").isVisible());

	// Kept from before the new day. The server then refuses this old key, even for an offer that
	// is in stock again.
	const int key = guild().shopKey;
	player->world.dayEnds() = server.now();
	wait(2);
	EXPECT_EQ(guanyu.ask("Guild.buyShopItem", {key, 1})["em_error"], EMError::GUILD_SHOP_ITEMS_EXPIRED);
	EXPECT_FALSE(engine::control(cell, "T_Panel_SoldOut").isVisible());
	tap("Btn_Reward");
	wait(1);
	EXPECT_EQ(player->membership.contribution, 5000 - 2 * price) << "the player buys with the new key";

	// One point short of the price.
	player->membership.contribution = price - 1;
	wait(0.5);
	tap("Btn_Reward");
	EXPECT_EQ(toast(), LocaleGlobal::NOTENOUGHCONTRIBUTION);
}

TEST_F(GuildBuildings, GrowByDonations)
{
	visit("GuildContributionLayer");
	guild().wealth = 0;
	// Leaves the player's own donation as the first entry of the list.
	guild().log.clear();
	const int exp = guild().exp;
	// Enough for one large donation and nothing after it. 1000 coins make one point: 200000 coins
	// bring 200 contribution, 200 experience and 200 for the fund, while the list names the coins.
	player->coin = 200000;
	player->money = 9;
	wait(0.5);
	EXPECT_EQ(text("Label_58"), "200");
	tap("T_Btn_MoneyContribute_2");
	wait(1);
	EXPECT_EQ(player->coin, 0);
	EXPECT_EQ(player->membership.contribution, 1200);
	EXPECT_EQ(guild().exp, exp + 200);
	EXPECT_EQ(text("T_Value_Fund"), "200");
	EXPECT_EQ(text("T_ContributeList/T_MemberName"), player->name);
	EXPECT_EQ(text("T_ContributeList/T_Amount"), "200000");
	EXPECT_EQ(timesDone(EMDailyMission::GUILD_GIVE), 1);

	tap("T_Btn_MoneyContribute_1");
	wait(0.5);
	EXPECT_TRUE(exists("ItemUnEnough"));
	tap("ItemUnEnough/T_Btn_Commit");
	wait(0.5);
	tap("T_Btn_RMBContribute_1");
	wait(0.3);
	EXPECT_EQ(question(), LocaleGlobal::tip_goto_recharge);
	// The two later taps ended in dialogs about the shortage and sent nothing.
	EXPECT_EQ(server.asked("donateCoin"), 1);
	EXPECT_EQ(server.asked("donateMoney"), 0);

	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	EXPECT_EQ(guanyu.ask("donateCoin", {10000})["em_error"], EMError::GUILD_NOT_MEMBER);
}

TEST_F(GuildBuildings, BringTheGuildUpInTheRanking)
{
	// Must be set before `visit` signs in. So many neighbours bring more guilds than one page
	// holds, which the assertion below makes sure of.
	server.neighbours = 160;
	visit("GuildMessageLayer");
	tap("T_Panel_Chairman/T_Btn_GuildList");
	wait(0.5);
	const auto& guilds = player->world.of<practice::Guilds>();
	ASSERT_GT(guilds.all.size(), PubDesignGlobal::DEAFAULT_GUILD_PAGE_COUNT);
	const auto ranked = guilds.ranked();
	// Positions count from 0 and ranks from 1.
	const auto rank = std::ranges::find(ranked, player->guild_id, &Guild::id) - ranked.begin() + 1;
	const auto firstRow = [this](const char* label) { return text(std::string("Container/") + label); };
	EXPECT_EQ(text("Panel_Mine/T_Value_Ranker"), std::to_string(rank));
	EXPECT_EQ(text("Panel_Mine/T_Text_LeaderName"), player->name);
	EXPECT_EQ(firstRow("T_Text_GuildName"), ranked[0]->name);

	// Holds for one request: the first tap leaves the page at 1, and the same tap then succeeds.
	server.refuse("loadGuildInfoList", EMError::FAILED);
	tap("T_Btn_Next");
	wait(0.5);
	EXPECT_EQ(text("T_PageCurrent"), "1");
	tap("T_Btn_Next");
	wait(0.5);
	EXPECT_EQ(text("T_PageCurrent"), "2");
	// Ten guilds fill a page, so the second one begins with rank 11, at position 10.
	EXPECT_EQ(firstRow("T_Value_Ranker"), "11");
	EXPECT_EQ(firstRow("T_Text_GuildName"), ranked[10]->name);
	EXPECT_EQ(text("Panel_Mine/T_Value_Ranker"), std::to_string(rank));
	tap("T_Btn_Next");
	EXPECT_EQ(question(), LocaleGlobal::REACHEND);
	// The first page, the refused request and the second page. Tapping on at the end of the list
	// asks for nothing.
	EXPECT_EQ(server.asked("loadGuildInfoList"), 3);
}

/*
 * Turns payments, fights and the passing of days into growth for a guild and contribution for its
 * members, who spend that contribution on skills. Levels, experience, wealth and stock are shared
 * and lie in the guild, while skills and the daily counters belong to each player's membership.
 * Where something has to be paid, the payment comes first, and the guild and the counters change
 * only if it succeeds. A fight with the beast takes two requests, one that uses up an attempt and
 * one that reports the damage. Each day the stock is renewed and the counters are cleared.
 */
#include "engine/NearestInt.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/GuildSkillDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Attempts.h"
#include "kq/rules/Guilds.h"
#include "kq/rules/Levels.h"
#include "practice/Guilds.h"
#include "practice/Judge.h"
#include "practice/Server.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMGuildLog.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using engine::Value;

// What members do for their guild, and what they get for it: donations, the beast, skills and the shop.
namespace practice {

namespace {

// Serves for gains and costs alike. A fraction is cut off, so 7.9 counts as 7.
packed::Item contribution(double count)
{
	return {.em_properties = EMProperties::GUILD_CONTRIBUTION, .count = static_cast<int>(count)};
}

// Donations

template <int em_properties>
Reply donate(Player& player, int amount)
{
	Guild* const guild = guildOf(player);
	if (!guild) {
		return EMError::GUILD_NOT_MEMBER;
	}
	const Donation donation = Donation::of(em_properties, amount);
	// An amount that would earn less than one contribution is refused before anything is paid.
	if (donation.contribution < 1) {
		return EMError::PARAM_ERROR;
	}
	const Reply reply =
	    player.give({contribution(donation.contribution)}, {{.em_properties = em_properties, .count = amount}});
	// The guild gets its share only once the player has paid.
	if (reply.code) {
		return reply;
	}
	engine::increase(guild->exp, static_cast<int>(donation.exp));
	engine::increase(guild->wealth, static_cast<int>(donation.wealth));
	engine::increase(guild->vitality, static_cast<int>(donation.vitality));
	guild->note(em_properties == EMProperties::COIN ? EMGuildLog::CONTRIBUTE_COIN : EMGuildLog::CONTRIBUTE_MONEY,
	            player, amount);
	player.count(EMDailyMission::GUILD_GIVE);
	return reply;
}

// Buildings

struct Building {
	// Points to the field of Guild that holds this building's level, so that one upgrade function
	// serves all three buildings.
	int Guild::*level;
	double (*cost)(double level);
	int em_guildLog;
};

constexpr Building petHouse{&Guild::petHouseLevel, PubDesignGlobal::guild_upgrade_pet_house_wealth_cost,
                            EMGuildLog::UPGRADE_PET_HOUSE};
constexpr Building temple{&Guild::templeLevel, PubDesignGlobal::guild_upgrade_temple_wealth_cost,
                          EMGuildLog::UPGRADE_WUXUE};
constexpr Building shop{&Guild::shopLevel, PubDesignGlobal::guild_upgrade_shop_wealth_cost, EMGuildLog::UPGRADE_SHOP};

int upgrade(const Player& president, const Building& building)
{
	Guild* const guild = guildOf(president);
	if (!guild || president.membership.guildJob != EMGuildMemberJob::president) {
		return EMError::GUILD_NOT_ADMIN;
	}
	// A reference into the guild, so ++level below raises the building itself. The cost is that of
	// the level before the upgrade.
	int& level = guild->*building.level;
	const int wealth = static_cast<int>(building.cost(level));
	// No building may pass the guild's own level, so the repeated upgrades in grow come to an end
	// however great the wealth is.
	if (level >= guild->level()) {
		return EMError::GUILD_LEVEL_NOT_ENOUGH;
	}
	if (guild->wealth < wealth) {
		return EMError::NOT_ENOUGH_GUILD_WEALTH;
	}
	guild->wealth -= wealth;
	++level;
	guild->note(building.em_guildLog, president);
	return EMError::SUCCESS;
}

// Members without a client donate and fight the beast every day, and presidents without one build whatever their guild
// can pay.
void grow(const World& world, Guild& guild)
{
	constexpr int givenAtEachLevel = 6;
	for (Player* member : membersOf(world, guild.id)) {
		if (member->hasClient()) {
			continue;
		}
		// A member of level 30 adds 6 * 30 = 180 to each of the three values. This comes before
		// building, so the day's gifts can already be spent below.
		const int given = givenAtEachLevel * member->level;
		engine::increase(guild.exp, given);
		engine::increase(guild.wealth, given);
		engine::increase(guild.vitality, given);
		member->membership.totalHitPetAttack += dailyDamageToBeast(*member);
	}
	const Player& president = presidentOf(world, guild);
	// The order decides where scarce wealth goes: the shop is raised as far as possible, then the
	// temple, then the pet house.
	for (const Building& building : {shop, temple, petHouse}) {
		while (!president.hasClient() && upgrade(president, building) == EMError::SUCCESS) {
		}
	}
}

// The beast

int beastLevel(const Guild& guild)
{
	return Utils::getGuildBeastLevel(guild.petExp).level;
}

// A better house lets the beast grow further.
int highestBeastLevel(const Guild& guild)
{
	return std::min(static_cast<int>(PubDesignGlobal::guild_pet_max_level(guild.petHouseLevel)),
	                static_cast<int>(PubDesign::GUILD_MONSTER_MAX_LV));
}

Reply train(Player& player, bool isPaid)
{
	Guild* const guild = guildOf(player);
	if (!guild) {
		return EMError::GUILD_NOT_MEMBER;
	}
	const double allowedByVip = player.timesAllowed(EmVipRight::train_pet_num);
	if (!isPaid && freeTrainingsLeft(player.membership.feedTimes, allowedByVip) <= 0) {
		return EMError::GUILD_FREE_TRAIN_PET_TIMES_MAX;
	}
	// A free training takes the same path with a price of 0.
	const Reply reply =
	    player.give({contribution(PubDesign::GUILD_TRAIN_PET_CONTRIBUTION_GET)},
	                {{.em_properties = EMProperties::MONEY, .count = isPaid ? PubDesign::GUILD_MONEY_TRAIN_PET : 0}});
	if (reply.code) {
		return reply;
	}
	++player.membership.feedTimes;
	// At the highest level the beast gains nothing more, but the player still gets his
	// contribution and the training still counts.
	if (beastLevel(*guild) < highestBeastLevel(*guild)) {
		guild->petExp += PubDesign::GUILD_TRAIN_PET_EXP_GET;
	}
	player.count(EMDailyMission::GUILD_BOSS_TRAIN);
	return reply;
}

Reply fightBeast(Player& player)
{
	if (!guildOf(player)) {
		return EMError::GUILD_NOT_MEMBER;
	}
	if (beastFightsLeft(player.membership.attackPetTimes) <= 0) {
		return EMError::GUILD_ATTACK_PET_TIME_OUT;
	}
	// Counted at the start, so a fight whose damage is never reported still uses up an attempt.
	++player.membership.attackPetTimes;
	player.count(EMDailyMission::GUILD_BOSS);
	return beginFight(player, {"logGuildPet", {}}, {}, {}).code;
}

Reply rewardDamage(Player& player, double damage)
{
	constexpr int perFight = 10;
	constexpr double most = 1e9;
	return endFight(player, {"logGuildPet", {}}, {}, [&]() -> Reply {
		const Guild* const guild = guildOf(player);
		// Keeps the damage between 0 and 1e9: -5 and NaN give 0, and 3e9 gives 1e9.
		const double dealt = damage > 0 ? std::min(damage, most) : 0;
		// A player who is no longer in a guild when the fight ends is paid as for a beast of level
		// 1.
		const double coin = PubDesignGlobal::guild_boss_reward(guild ? beastLevel(*guild) : 1, dealt, player.level);
		const Goods goods{{.em_properties = EMProperties::COIN, .count = static_cast<int>(coin)},
		                  contribution(perFight)};
		player.membership.totalHitPetAttack += dealt;
		player.deliver(goods);
		return {{"rewards", pack(goods)}};
	});
}

// Skills

Reply learn(Player& player, int number)
{
	const Guild* const guild = guildOf(player);
	if (!guild) {
		return EMError::GUILD_NOT_MEMBER;
	}
	const auto row = player.design().getAllGuildSkills()[number];
	packed::GuildSkill* const skill = player.membership.skills[number];
	if (!row || !skill) {
		return EMError::PARAM_ERROR;
	}
	if (guild->templeLevel < row->guild_level_required || skill->level >= row->max_level) {
		return EMError::GUILD_SKILL_LEVEL_CANT_PASS_GUILD_LEVEL;
	}
	const double cost = PubDesignGlobal::guild_upgrade_temple_skill_contribution_cost(skill->level);
	if (const int refusal = player.trade({contribution(cost)})) {
		return refusal;
	}
	++skill->level;
	return {};
}

// The shop

Reply loadShop(Player& player)
{
	const Guild* const guild = guildOf(player);
	if (!guild) {
		return EMError::GUILD_NOT_MEMBER;
	}
	return {{"shopKey", guild->shopKey}, {"shopItems", pack(guild->stock)}, {"userGuild", membershipRecord(player)}};
}

Reply buy(Player& player, int shopKey, int number)
{
	Guild* const guild = guildOf(player);
	if (!guild) {
		return EMError::GUILD_NOT_MEMBER;
	}
	if (shopKey != guild->shopKey) {
		return EMError::GUILD_SHOP_ITEMS_EXPIRED;
	}
	const auto offer = player.design().getAllGuildShops()[number];
	packed::GuildStock* const stock = guild->stock[number];
	if (!offer || !stock) {
		return EMError::PARAM_ERROR;
	}
	if (offer->guild_level > guild->shopLevel) {
		return EMError::GUILD_LEVEL_NOT_ENOUGH;
	}
	// Extends the list up to this number and never shortens it: 3 entries and number 7 give 7,
	// while 9 entries stay 9. It comes after the check that the number names an offer, which
	// bounds the size, and before the reference below is taken, as resizing may move the entries.
	player.membership.shopBuyFlag.resize(std::max(player.membership.shopBuyFlag.size(), number));
	int& bought = player.membership.shopBuyFlag[number]->state;
	if (stock->left == 0) {
		return EMError::GUILD_SHOP_ITEMS_SOLD_OUT;
	}
	// There are two kinds of limit. Counted goods run out for the whole guild, with no limit for
	// each player, while unlimited ones allow a player stock->most purchases until his counters
	// are cleared.
	if (stock->left == unlimitedStock && bought >= stock->most) {
		return EMError::GUILD_SHOP_USER_BUY_TIME_LIMIT;
	}
	if (const int refusal = player.trade({itemOf(*offer->Consume)}, {itemOf(*offer->Item)})) {
		return refusal;
	}
	++bought;
	// unlimitedStock is a marker and must stay as it is. A real number goes down by one, say from
	// 4 to 3.
	stock->left -= stock->left == unlimitedStock ? 0 : 1;
	player.count(EMDailyMission::SHOP_BUY_ITEM);
	return {{"userGuild", membershipRecord(player)}};
}

const Feature buildings([](Answers& answer) {
	answer.eachDay([](World& world) {
		for (Guild& guild : world.of<Guilds>().all) {
			// Growth comes first, so the stock is renewed with the building levels already raised.
			grow(world, guild);
			guild.renewStock(world.server.design());
		}
	});
	answer.eachDay([](Player& player) {
		player.membership.feedTimes = 0;
		player.membership.attackPetTimes = 0;
		// Forgets all purchases; buy extends the list again as needed.
		player.membership.shopBuyFlag.resize(0);
		// The shop has a new key, also for those of whom nothing else has changed.
		if (player.online() && player.guild_id > 0) {
			player.push("pushUpdateUserGuild", {membershipRecord(player)});
		}
	});

	answer("donateCoin", donate<EMProperties::COIN>);
	answer("donateMoney", donate<EMProperties::MONEY>);

	answer("upgradePetHouse", [](Player& player) -> Reply { return upgrade(player, petHouse); });
	answer("upgradeTemple", [](Player& player) -> Reply { return upgrade(player, temple); });
	answer("upgradeShop", [](Player& player) -> Reply { return upgrade(player, shop); });

	answer("trainPet", train);
	answer("startGuildPet", fightBeast);
	answer("logGuildPet", rewardDamage);
	answer("learnGuildSkill", learn);
	answer("Guild.loadShopItems", loadShop);
	answer("Guild.buyShopItem", buy);
});

} // namespace

} // namespace practice

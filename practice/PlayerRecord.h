#pragma once

#include "engine/Value.h"
#include "practice/Item.h"
#include "practice/Numbered.h"
#include "vtk/Packed.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace practice {

// What comes back by itself, one after the other, until there are enough.
struct Refill {
	int amount = 0;
	std::int64_t next = 0; // when the next one is there; 0 while there are enough

	void settle(std::int64_t now, int most, int interval);
	// In seconds.
	std::int64_t left(std::int64_t now) const { return next > now ? next - now : 0; }
	bool operator==(const Refill&) const = default;
};

// All that the server keeps of a player and the client gets to know, by the names under which it travels.
struct PlayerRecord {
	int id = 0;
	int server_id = 0;
	int em_roleType = 0;
	std::string name;
	int level = 1;
	int exp = 0;
	int vip = 0;
	int vipExp = 0;
	int fightValue = 0;

	int coin = 0;
	int money = 0;
	int moneyBought = 0;
	int heroSoul = 0;
	int soulF = 0;
	int styleSoul = 0;
	int pvpPoint = 0;
	int cimeliaFragment = 0;
	Refill life;
	Refill energy;
	Refill styleTicket;
	int lifeAddedTimes = 0;
	int energyAddedTimes = 0;
	int shakeMoneyTreeTimes = 0;

	// Heroes
	int heroPackNum = 0;
	Numbered<packed::Hero> heroes;
	Numbered<packed::Hero> usedHeroes;
	Numbered<packed::HeroId> affiliateHeros;
	Numbered<packed::HeroStars> heroStars;
	int heroGet1Time = 0;
	int heroGet2Time = 0;
	int coinRaffleTodayTimes = 0;
	int coinRecruitNum = 0;
	int recruitTotalMoney = 0;
	Numbered<packed::HeroId> drawBlessHeroRecord;
	Numbered<packed::StarSpirit> starSpirits;

	// The hero temple
	Numbered<int> hero_style;
	Numbered<packed::StyleLevel> hero_styleLevel;
	Numbered<packed::StyleHero> hero_stylePackage;

	// Things
	int itemPackNum = 0;
	Numbered<Item> items;
	Numbered<Item> usedEquips;
	Numbered<packed::Gem> gems;
	Numbered<packed::Wear> wears;
	Numbered<packed::Wear> usedWears;
	Numbered<int> heroFashions;
	int usedheroFashion = 0;
	int cimeliaPackNum = 0;
	int cimeliaStep = 0;
	Numbered<packed::Cimelia> cimelias;
	Numbered<packed::Cimelia> usedCimelias;
	Numbered<packed::Cimelia> cimeliaCoinPool;
	Numbered<packed::Cimelia> cimeliaMoneyPool;

	// Beauties
	Numbered<packed::Beauty> beauty;
	Numbered<packed::SlimRoom> beauty_slimHouse;
	int beauty_follower = 0;

	// The lord's own way
	Numbered<packed::Skill> skills;
	packed::Mission mission;
	Numbered<int> guide;
	Numbered<int> script;
	int copyId = 1;
	int levelId = 1;
	int eliteCopyId = 1;
	Numbered<packed::Stage> pves;
	Numbered<packed::Chapter> pveRewards;
	Numbered<packed::Stage> elitePves;
	Numbered<packed::EliteAttempts> elitePveTimes;
	Numbered<packed::DailyMission> dailyMission;
	Numbered<int> dailyMissionReward;
	Numbered<int> everyDayTaskGetReward;
	packed::SiegeDay gcldDailyData;
	Numbered<int> gcldGetRewards;
	int gcldCityCount = 0;
	int gcldRaidNum = 0;
	int raidGcldTimes = 0;

	// Others
	int guild_id = 0;
	int pvpTimes = 0;
	int pvpBuyTimes = 0;
	int pvpNextTime = 0;
	int topPvpRank = 0;
	int em_pvpTitle = 0;
	int congratulateNum = 0;
	int searchTourNum = 0;
	int helpSearchNum = 0;

	// Gifts and purchases
	int signs = 0;
	int onlineTime_reward = 0;
	Numbered<packed::LevelPack> levelPacks_reward;
	Numbered<int> sevenDayPacks_reward;
	Numbered<packed::FundDay> sevenFoundRecords;
	bool firstCharge_reward = false;
	packed::MoneyFund moneyFund;
	Numbered<packed::Charge> userChargeRecords;
	Numbered<int> drawGrandTotalRecord;
	Numbered<int> vipBuyGiftDatas;
	Numbered<packed::Purchases> shopItemBuyTimes;

	struct Push {
		std::string_view name;
		std::vector<engine::Value> values;
	};

	// As the client gets it when the player comes in.
	engine::Value travelling(std::int64_t now) const;
	// What a client must hear that still knows what was before.
	std::vector<Push> changesSince(const PlayerRecord& before, std::int64_t now) const;

	bool operator==(const PlayerRecord&) const = default;
};

} // namespace practice

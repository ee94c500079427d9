#include "practice/answers/CapitalSiege.h"
#include "practice/Server.h"
#include "tests/economy/Life.h"

namespace {

// He storms the capital for as long as he has time. His guild gets its rewards for the other war without him.
const DailyHabit habit("capital", [](Life& life) {
	const practice::Player& lord = life.lord();
	if (lord.guild_id == 0 || !practice::isCapitalSiegeOn(lord.world) || !life.isFirstToday("capital")) {
		return;
	}
	constexpr double minute = 60;
	constexpr double damageInMinute = 0.4; // for each point of his fight value
	life.does("enterBattleChanganPreScene", {}, minute);
	if (life.does("enterBattleFightScene", {}, 5 * minute)) {
		life.tell("hurtCityDamage", {damageInMinute * 5 * life.fightValue()});
		life.tell("leaveBattleFightScene", {false});
	}
});

} // namespace

#pragma once

#include "engine/Single.h"

#include <array>
#include <cstdint>

// Whether a battle in this stage (EMActivitystage) is about to begin or has begun.
bool isBattleOn(std::int64_t em_activitystage);

// A battle of many players that takes place at a fixed time of the week.
struct TimedBattle {
	int em_function;
	int em_activity;
	int minutes; // how long it lasts

	int em_activitystage = 0;
	// When it will be over, on the server's clock.
	std::int64_t end = 0;
	// The city has told the player that it begins.
	bool isAnnounced = false;

	bool isOn() const { return isBattleOn(em_activitystage); }
	std::int64_t secondsLeft() const;
};

// The melee, the siege of the capital and the war for the city king, as the server has last reported them.
class TimedBattles {
public:
	static TimedBattles& getInstance() { return engine::single<TimedBattles>(); }
	TimedBattles();

	// Asks the server for the stages of all battles. Later, it tells those who are connected when a stage changes.
	static void load();

	const std::array<TimedBattle, 3>& all() const { return battles; }
	// Null if the feature is no such battle.
	TimedBattle* find(int em_function);
	// Other activities are ignored.
	void update(int em_activity, int em_activitystage, std::int64_t secondsLeft);

private:
	std::array<TimedBattle, 3> battles;
};

#pragma once

#include "host/Warrior.h"

#include "engine/Geometry.h"

#include <functional>
#include <type_traits>
#include <vector>

// Fights are simulated in steps of this length, in seconds.
inline constexpr double fightStep = 1.0 / 30;

// A warrior on the field.
struct Fighter : Warrior {
	enum class State { Standing, Walking, Striking, Stunned, Fallen };
	static constexpr int nobody = -1;

	int id = nobody; // the index in the list of fighters
	bool isOwn = false;
	// The feet. The y axis leads into the depth of the field.
	engine::Point at;
	bool looksLeft = false;
	State state = State::Standing;
	double hp = 0;

	int target = nobody;
	// The place beside the target, so that its attackers don't stand in each other's way.
	int place = nobody;
	// Whom a striking fighter strikes, who needn't be his target, and what he uses; null for a normal strike.
	int struck = nobody;
	const FightSkill* skill = nullptr;
	double strikeTime = 0;

	// The remaining seconds; over at 0 or below.
	double rest = 0;
	std::vector<double> cooling; // of each skill
	double stunned = 0;
	double shielded = 0;
	double shield = 0; // added to the defence

	bool hasFallen() const { return state == State::Fallen; }
	bool isBuilding() const { return rank == Rank::Building; }
	// Makes the opponent the target. A new one needs a new place.
	void turnTo(int opponent);
};

// Growing lists move their fighters, which keeps `skill` valid.
static_assert(std::is_nothrow_move_constructible_v<Fighter>);

// Where the fighters stand, whom they attack, and how they get there.
class FightField {
public:
	static constexpr engine::Rect ground{40, 0, 880, 220};

	std::vector<Fighter> fighters;

	// A troop enters in a wedge, the player's from the left.
	void add(const Troop& troop, bool isOwn);

	// The opponent whom the fighter should attack among those who meet the condition, preferably his target. Null while
	// there is none on the ground.
	const Fighter* chooseTarget(const Fighter& fighter, const std::function<bool(const Fighter&)>& condition) const;
	static bool reaches(const Fighter& fighter, const Fighter& target);
	// Whether a skill that is used against the target hits another fighter, too.
	static bool isInArea(const FightSkill& skill, const Fighter& user, const Fighter& target, const Fighter& other);

	// These functions move a fighter by one step.
	void approach(Fighter& fighter, const Fighter& target);
	static void keepDistance(Fighter& archer, const Fighter& target);
	static void regroup(Fighter& fighter);
	// Returns true on arrival.
	static bool walk(Fighter& fighter, engine::Point to, double pace = 1);

	static void pushBack(Fighter& fighter, const Fighter& by);
	// Moves those apart who stand too close to each other, by one step. Whoever walks gets through any crowd.
	void spread();

private:
	int freePlace(const Fighter& fighter, const Fighter& target) const;
};

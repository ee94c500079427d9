#pragma once

#include "host/FightCombat.h"
#include "host/FightWaves.h"

#include <cstdint>
#include <optional>
#include <vector>

// A fight as pure numbers, without nodes and without a clock. With the same seed and orders it takes the same course at
// any frame rate. The scene that shows it reads the fighters after each call of `advance`.
class Fight {
public:
	Fight(FightPlan plan, std::uint64_t seed);
	Fight(const Fight&) = delete;
	Fight& operator=(const Fight&) = delete;

	// Runs the steps that are due and returns what happened in them.
	const std::vector<FightEvent>& advance(double seconds);

	// Orders for the lord. Without one, he fights on his own if he is automatic. Otherwise he only strikes those who
	// come near.
	void setAutomatic(bool automatic) { isAutomatic = automatic; }
	bool needsOrders() const { return !isAutomatic; }
	void go(engine::Point to);
	// Without an id, he attacks whoever is nearest. After the opponent has fallen, he goes on with the next.
	void attack(int opponent = Fighter::nobody);
	// The lord uses one of his skills as soon as it can hit somebody.
	void useSkill(int skill);

	// For fights that ask for opponents. They enter after those who joined before.
	void join(const Troop& opponents) { waves.add(opponents); }
	void noMoreOpponents() { waves.noMoreOpponents(); }

	// After a lost fight, the lord gets up with these properties, and his heroes with him.
	void revive(const CreatureSheet& lord);

	const std::vector<Fighter>& fighters() const { return combat.field.fighters; }
	const Fighter& lord() const { return fighters().front(); }
	void setLordHp(double hp) { combat.field.fighters.front().hp = hp; }
	// Sets the hit points of the castle that many players attack at the same time.
	void setCastleHp(double hp, double full);

	double time() const { return combat.time; }
	// 0 for none.
	double timeLimit() const { return plan.timeLimit; }
	int wave() const { return waves.number(); }
	int waveCount() const { return waves.count(); }
	bool knowsLastWave() const { return plan.growth == 0 && !waves.mayAsk(); }
	// Hits of the player's side in quick succession, now and at best.
	int combo() const { return hits; }
	int bestCombo() const { return mostHits; }
	// The damage to opponents who can't be felled.
	double damage() const { return countedDamage; }

private:
	enum class Order { None, Go, Attack };
	struct WantedSkill {
		int number;
		// Whether the lord walks to somebody for it. Where he has been sent since, he waits for those who come near.
		bool approaches = true;
	};
	using Kind = FightEvent::Kind;

	void step();
	void callOpponents();
	void act(Fighter& fighter);
	bool useWantedSkill(Fighter& lord);
	void obey(Fighter& lord);
	void react(FightEvent event);
	void flee(const Fighter& leader);
	std::optional<Kind> result() const;

	const FightPlan plan;
	FightWaves waves;
	FightCombat combat;
	double due = 0;
	bool isOver = false;
	double sinceRequest = 0;

	Order order = Order::None;
	engine::Point goal;
	// The skills that the player has tapped, until they are used.
	std::vector<WantedSkill> wantedSkills;
	bool isAutomatic = false;

	double sinceHit = 0;
	int hits = 0;
	int mostHits = 0;
	double countedDamage = 0;
};

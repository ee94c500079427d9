/*
 * Plays the melee from the first request to the last. The habit starts a fight on the server, and
 * MeleeFight then simulates it locally, step by step, in answer to the events of the simulation.
 * Opponents come from a queue that the server's reply fills first and that is topped up when it
 * runs dry. Each fallen opponent is reported at once, the end of the fight only after the loop.
 */
#include "tests/economy/Life.h"

#include "host/Fight.h"
#include "host/FightSetup.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/rules/Duelists.h"
#include "practice/answers/Melee.h"
#include "vtk/dp/GCLDCityData.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <deque>
#include <iterator>

using engine::Value;

namespace {

// One fight, as the client plays it.
class MeleeFight {
public:
	// The members are set up in the order of their declaration. planFor() runs before the object
	// is complete, which is why it is static and gets the life as an argument. The fight's id also
	// seeds the simulation.
	MeleeFight(Life& life, const Value& start)
	    : life(life), fight(planFor(life, start["additionTimes"].number() * PubDesignGlobal::CHAOS_BUY_PRO_RATE),
	                        static_cast<std::uint64_t>(start["copyUnId"].integer())),
	      waiting(start["targetUsers"].items().begin(), start["targetUsers"].items().end()), id(start["copyUnId"])
	{
	}

	void run()
	{
		bool isOver = false;
		fight.setAutomatic(true);
		while (!isOver) {
			for (const FightEvent& event : fight.advance(0.1)) {
				using Kind = FightEvent::Kind;
				const bool fell = event.kind == Kind::Fell;
				if (event.kind == Kind::NeedsOpponents) {
					sendNext();
				} else if (fell && isOpponent(fight.fighters()[event.who])) {
					// The count goes up before it is sent, so the first victory is reported as 1.
					// It passes 0 seconds because the length of the whole fight is passed at the
					// end.
					life.does("finishOnceMeleeRound", {true, ++kills, id}, 0);
				}
				// Once set, this stays set, but the remaining events of the same step are still
				// handled.
				isOver = isOver || event.kind == Kind::Won || event.kind == Kind::Lost || event.kind == Kind::TimeUp;
			}
		}
		life.does("finishMeleeAllRounds", {false}, fight.time());
	}

private:
	// Fallen fighters of any other rank don't count as victories.
	static bool isOpponent(const Fighter& fighter) { return !fighter.isOwn && fighter.rank == Warrior::Rank::Lord; }

	static FightPlan planFor(Life& life, double boost)
	{
		// The role's properties are computed from the client's record, so this has to come first.
		// Hit points and attacks are then changed before troopOf() makes the troop.
		life.updateRecord();
		FightPlan plan = planOf({"daluandou1"});
		plan.asksForOpponents = true;
		ZKGameScene::Role own{RoleProp::getRoleProperties(), RoleProp::getPartners()};
		setHp(own, own.record.hp * PubDesignGlobal::CHAOS_OWN_HP_RATE);
		raiseAttacks(own, boost);
		plan.own = troopOf(own.record, own.partners);
		return plan;
	}

	void sendNext()
	{
		if (waiting.empty()) {
			// A refused request counts as an empty list, so the fight learns that there are no
			// more opponents instead of waiting for them.
			const auto next = life.ask("receiveNextFiveTargets", {}, 0);
			std::ranges::copy(next ? (*next)["targetUsers"].items() : Value().items(), std::back_inserter(waiting));
		}
		if (waiting.empty()) {
			return fight.noMoreOpponents();
		}
		const ZKGameScene::Role opponent = opponentFrom(GCLDCityData(waiting.front()));
		fight.join(troopOf(opponent.record, opponent.partners));
		waiting.pop_front();
	}

	Life& life;
	Fight fight;
	std::deque<Value> waiting;
	const Value id;
	int kills = 0;
};

// A boost costs little and brings one or two victories in each fight.
const DailyHabit habit("melee", [](Life& life) {
	// The boost has to come before the start, whose reply holds the number from which planFor()
	// raises the attacks.
	if (life.lord().of<practice::MeleeRecord>().boosts == 0) {
		life.does("promoteAttack", {0});
	}
	if (const auto start = life.ask("startFight")) {
		MeleeFight(life, *start).run();
	}
});

} // namespace

/*
 * Runs a fight against a queue of opponents that is refilled while the fight goes on. The host
 * asks for opponents with an event; sendOpponents takes them from the front of the queue, and
 * receiveNext appends the server's next batch at the back. Each kill raises a total that is sent
 * right away. When the fight ends, the outcome is reported, and the closing layer appears once the
 * server has accepted it.
 */
#include "kq/interact/InteractMelee.h"
#include "kq/model/HandlerCache.h"
#include "kq/rules/Duelists.h"
#include "kq/scene/fight/FightScene.h"
#include "vtk/dp/GCLDCityData.h"
#include "vtk/em/EMBeforeFight.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <deque>

using engine::Value;

namespace {

// The melee: one player after the other comes in, as the server sends them, until the lord falls or nobody is left.
class SceneChaosFight : public FightScene {
public:
	// The boost of all attacks, in percent, and what the server has told at the start.
	SceneChaosFight(int boost, const Value& targetUsers, const Value& copyUnId);

private:
	void addFighters() override;
	void sendOpponents();
	void receiveNext();
	void countKill();
	void reportKills() const;
	void onWin() override { finish(true); }
	void onLose() override { finish(false); }
	void finish(bool won);

	const int boost;
	const Value copyUnId;
	// Opponents the host hasn't received yet, in the server's order. If the scene starts with
	// none, the first request of the host fetches some.
	std::deque<Value> waiting;
	// Set by the reply that brings the last batch. Its opponents may still be waiting, so this
	// alone doesn't mean that nobody is left.
	bool lastRound = false;
	int killCount = 0;
};

SceneChaosFight::SceneChaosFight(int boost, const Value& targetUsers, const Value& copyUnId)
    : FightScene({.stageType = ZK_STAGE_TYPE_CHAOS, .em_beforeFight = EMBeforeFight::CHAOS},
                 Value::list({"daluandou1"})),
      boost(boost), copyUnId(copyUnId), waiting(targetUsers.items().begin(), targetUsers.items().end())
{
	listen(ZK_GAME_EVENT_LOAD_CHAOS_ROLES, [this] { sendOpponents(); });
	listen(ZK_GAME_EVENT_CHAOS_KILLROLE, [this] { countKill(); });
}

void SceneChaosFight::addFighters()
{
	Role own = player();
	setHp(own, own.record.hp * PubDesignGlobal::CHAOS_OWN_HP_RATE);
	// Hit points and attacks are changed before chaos receives the player's side.
	raiseAttacks(own, boost);
	chaos(own, boost);
	addSpirit();
}

void SceneChaosFight::sendOpponents()
{
	constexpr std::size_t atOnce = 3;
	// Both conditions are needed. An empty queue may only mean that the next batch is still on its
	// way, and after the last batch there can be opponents left to send.
	if (waiting.empty() && lastRound) {
		return noMoreOpponents();
	}
	for (std::size_t sent = 0; sent < atOnce && !waiting.empty(); ++sent) {
		addRoleProperties(opponentFrom(GCLDCityData(waiting.front())));
		waiting.pop_front();
	}
	// Refills early, so that the next batch can arrive during the fight. With five waiting, three
	// go out, two remain, and more are requested.
	if (waiting.size() < atOnce && !lastRound) {
		receiveNext();
	}
}

void SceneChaosFight::receiveNext()
{
	// The fight continues during the request, so there is neither a spinner nor a message. The
	// request is repeated until it is answered, because without new opponents the melee couldn't
	// go on.
	ask(InteractMelee::getInstance().receiveNextFiveTargets(), {.onSuccess =
	                                                                [this](const Event& reply) {
		                                                                lastRound = reply["lastRound"].flag();
		                                                                std::ranges::copy(reply["targetUsers"].items(),
		                                                                                  std::back_inserter(waiting));
	                                                                },
	                                                            .refusal = Refusal::Silence,
	                                                            .mustArrive = true,
	                                                            .showsSpinner = false});
}

// Every total is sent at once, so that the server knows of all victories before it hears of the end.
void SceneChaosFight::countKill()
{
	// One handler is enough for the whole fight, since it reads killCount when it runs. Another
	// one for each kill would send the same total several times after a reconnect.
	if (++killCount == 1) {
		HandlerCache::getInstance().add([this] { reportKills(); }, engine::Node::life());
	}
	reportKills();
}

void SceneChaosFight::reportKills() const
{
	// Sends the total and not the increase, so a report that got lost is made up for by the next
	// one.
	InteractMelee::getInstance().finishOnceMeleeRound(true, killCount, copyUnId).send();
}

void SceneChaosFight::finish(bool won)
{
	// Victory and defeat lead to the same layer, which shows how many opponents have fallen.
	report(InteractMelee::getInstance().finishMeleeAllRounds(won),
	       [this](const Event&) { addChild(createScreen("MeleeOverLayer", killCount)); });
}

} // namespace

static const ScreenEntry<SceneChaosFight, int, Value, Value> entry("SceneChaosFight", 40, Value::list(), 1);

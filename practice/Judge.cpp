#include "practice/Judge.h"

#include "kq/dm/EquipDM.h"
#include "kq/model/PubModel.h"
#include "practice/Server.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/Slot.h"

#include <algorithm>
#include <utility>

namespace practice {

namespace {

bool isPossible(const FightResult& result, const FightRecord& fight)
{
	// The client divides, so the number may not be exact.
	constexpr double tolerance = 0.01;
	constexpr double blessing = 5;
	return result.time >= 0 && result.combo >= 0 && result.hp >= 0 &&
	       result.hp <= 100 + blessing * fight.blessings + tolerance;
}

// Whether all items are among the drops, each at most as often as it was dropped. They are compared as they are sent,
// because a drop can have more properties than that.
bool wereDropped(const Goods& items, Goods drops)
{
	return std::ranges::all_of(items, [&drops](const packed::Item& item) {
		const auto dropped = std::ranges::find(drops, packed::write(item), packed::write<packed::Item>);
		const bool isThere = dropped != drops.end();
		if (isThere) {
			drops.erase(dropped);
		}
		return isThere;
	});
}

// The best piece of this kind (EMEquip) that the player wears or carries. Better ones have higher ids.
int bestPieceOf(const Player& player, int em_equip)
{
	int best = 0;
	const auto look = [&](const packed::Slot& slot) {
		const auto row = slot.em_properties == EMProperties::EQUIP ? player.design().getEquip(slot.id) : nullptr;
		best = row && row->em_equip == em_equip ? std::max(best, slot.id) : best;
	};
	std::ranges::for_each(player.usedEquips, look);
	std::ranges::for_each(player.items, look);
	return best;
}

// Whether the client knows of the latest fight.
struct FightStart {
	bool isEntered = false;
	// It has signed in again without having entered the fight.
	bool isMissed = false;
};

const Feature starts([](Answers& answer) {
	answer.greeting([](Player& player) {
		FightStart& start = player.of<FightStart>();
		start.isMissed = !start.isEntered && !player.fight.isOver();
	});
	// Each fight scene sends this first.
	answer("logBeforeFight", [](Player& player) { player.of<FightStart>().isEntered = true; });
	answer("logAfterFight", [](Player&) {});
});

} // namespace

Goods lootOf(const Player& player, const Rows<DropDM>& drops)
{
	Goods loot = rollDrops(drops, player.server.dice);
	std::erase_if(loot, [&player](const packed::Item& item) {
		const auto row = item.em_properties == EMProperties::EQUIP ? player.design().getEquip(item.id) : nullptr;
		return row && item.id <= bestPieceOf(player, row->em_equip);
	});
	return loot;
}

Reply beginFight(Player& player, FightRecord::Key key, const Goods& price, Goods drops)
{
	if (const int refusal = player.trade(price)) {
		return refusal;
	}
	player.fight = {.key = std::move(key), .drops = std::move(drops)};
	player.of<FightStart>() = {};
	return {{"rewards", pack(player.fight.drops)}};
}

std::optional<Reply> repeatStart(Player& player, const FightRecord::Key& key)
{
	// A fight that seems to be missed can be over: the client may have entered it, but lost the connection before it
	// could tell.
	const bool isWaiting = player.fight.key == key && !player.fight.isOver();
	if (!isWaiting || !std::exchange(player.of<FightStart>().isMissed, false)) {
		return std::nullopt;
	}
	return Reply{{"rewards", pack(player.fight.drops)}};
}

Reply endFight(Player& player, const FightRecord::Key& key, const FightResult& result,
               const std::function<Reply()>& settle)
{
	FightRecord& fight = player.fight;
	if (fight.key != key) {
		return EMError::PVE_NO_START_LOG;
	}
	if (!fight.reply) {
		const auto records = unpack<packed::Item>(result.pickedUp);
		const Goods items(records.begin(), records.end());
		if (!isPossible(result, fight)) {
			return EMError::CHEATING_SUSPECTS;
		}
		if (!wereDropped(items, fight.drops)) {
			return EMError::FIGHT_DROP_INVALID;
		}
		player.deliver(items);
		fight.reply = settle ? settle().values : engine::Value::record();
		if (!fight.reply["rewards"]) {
			fight.reply.set("rewards", pack(items));
		}
	}
	Reply reply;
	reply.values = fight.reply;
	return reply;
}

Reply endVictory(Player& player, bool won, const FightRecord::Key& key, const FightResult& result,
                 const std::function<Reply()>& settle)
{
	return won ? endFight(player, key, result, settle) : EMError::PARAM_ERROR;
}

} // namespace practice

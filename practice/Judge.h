#pragma once

#include "practice/Answers.h"
#include "practice/FightRecord.h"

#include <functional>
#include <optional>

// The rules for the results of all fights. The client simulates them, so the server checks what can be checked: that
// the fight was begun and paid for, that its numbers are possible, and that the player only has what was dropped.
//
//	answer("startPve", [](Player& player, int stage) {
//		return beginFight(player, {"logPve", {stage}}, price, drops);
//	});
//	answer("logPve", [](Player& player, int stage, bool won, double time, double combo, double hp, Value pickedUp) {
//		return endVictory(player, won, {"logPve", {stage}}, {time, combo, hp, pickedUp}, [&] { return enter(...); });
//	});
namespace practice {

struct FightResult {
	double time = 0;
	double combo = 0;
	// The hit points in percent of what the lord usually has. Blessings can raise it above 100.
	double hp = 0;
	engine::Value pickedUp;
};

// What a fight brings the player of these drops. Equipment that isn't better than his own stays away, because nothing
// would take it from his bag.
Goods lootOf(const Player& player, const Rows<DropDM>& drops);
// Replies with the drops. The player keeps those that he picks up.
Reply beginFight(Player& player, FightRecord::Key key, const Goods& price, Goods drops);
// If the reply to the start of this fight was lost with the connection, returns it once more, so that nobody pays for a
// fight that he hasn't seen. Call it before anything is paid or counted.
std::optional<Reply> repeatStart(Player& player, const FightRecord::Key& key);
// Gives the player what he has picked up. `settle` does the rest, once for each fight, and returns the other values of
// the reply. These may contain rewards, which the client then shows in place of what was picked up.
Reply endFight(Player& player, const FightRecord::Key& key, const FightResult& result,
               const std::function<Reply()>& settle = nullptr);
// The same for fights of which clients only report victories. A reported defeat is refused.
Reply endVictory(Player& player, bool won, const FightRecord::Key& key, const FightResult& result,
                 const std::function<Reply()>& settle);

} // namespace practice

/*
 * Draws enchantments for each of the five slots until a request fails, keeping only draws that
 * raise the fight value. Afterwards it sweeps one elite stage to refill the stones.
 */
#include "tests/economy/Life.h"

#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/Enchantments.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int slots = 5;

// Draws as long as he can pay for it, and keeps what makes him stronger.
void enchant(Life& life, int slot)
{
	practice::Player& lord = life.lord();
	while (life.does("enchantEquip", {true, slot, false, false, false})) {
		if (lord.newEnchantments.slot == slot) {
			// The draw is worn just long enough to measure it, since fightValue is worked out from
			// the player's current state. The old pair must be back before isSaveEnchant reports
			// the choice.
			packed::Enchantments& worn = *lord.equipEnchantments[slot];
			const double before = life.fightValue();
			const packed::Enchantments old = std::exchange(worn, lord.newEnchantments.pair);
			const bool isBetter = life.fightValue() > before;
			worn = old;
			life.does("isSaveEnchant", {isBetter});
		}
	}
}

// Sweeps an elite stage, if possible the one whose stones he has the fewest of.
void fetchStones(Life& life)
{
	const practice::Player& lord = life.lord();
	std::vector<std::pair<int, int>> stages;
	for (const auto& chapter : life.design().copys) {
		const int id = chapter->id;
		for (const packed::Item& found : practice::goodsOf(chapter->elite_level->drops)) {
			if (found.em_properties == EMProperties::PROP && found.id >= EMProp::ADD_ATTACK_MAGIC_FUMO_STONE &&
			    found.id <= EMProp::ADD_HP_FUMO_STONE && id <= lord.eliteCopyId) {
				stages.emplace_back(life.propsOf(found.id), id);
			}
		}
	}
	// Pairs sort by stones owned and then by stage, and any_of stops at the first sweep that
	// succeeds. With {3, 12} and {0, 20}, stage 20 is tried first.
	std::ranges::sort(stages);
	std::ranges::any_of(stages, [&life](const auto& stage) { return life.does("raidElitePve", {stage.second, 1}); });
}

const DailyHabit habit("enchanting", [](Life& life) {
	for (int slot = 1; slot <= slots; ++slot) {
		enchant(life, slot);
	}
	fetchStones(life);
});

} // namespace

/*
 * Looks after the five worn pieces of equipment: it puts on better ones from the bag, raises them
 * step by step, and fills their holes with gems. New pieces come first, so that material goes into
 * what he wears from then on. Gems come last, as the number of holes depends on the quality that a
 * piece has by then.
 */
#include "tests/economy/Life.h"

#include "kq/dm/CopyDM.h"
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Slot.h"
#include "vtk/pub/PubQuality.h"

#include <algorithm>

namespace {

// Serves both as the number of slots and as the distance between the id of a piece and that of its
// next stage: id 3 would be followed by 8.
constexpr int pieces = 5;

void wearNewPieces(Life& life)
{
	practice::Player& lord = life.lord();
	for (int place = 1; place <= lord.items.size(); ++place) {
		const packed::Slot piece = *lord.items[place];
		const auto row = piece.em_properties == EMProperties::EQUIP ? life.design().getEquip(piece.id) : nullptr;
		// A higher id counts as better. The worn piece is read again for each place, so a later
		// one must beat what was just put on.
		if (row && lord.level >= row->required_level && piece.id > lord.usedEquips[row->em_equip]->id) {
			life.tell("changeEquip", {place});
		}
	}
}

// Goes back to a stage that has what the next piece is made of. Returns false if he has enough of it.
bool fetchMaterial(Life& life, const EquipAdvanceDM& stage)
{
	for (const packed::Item& cost : practice::goodsOf(stage.costs)) {
		const auto hasIt = [&cost](const auto& level) {
			return std::ranges::count(practice::goodsOf(level->drops), cost.id, &packed::Item::id) > 0;
		};
		if (life.propsOf(cost.id) >= cost.count) {
			continue;
		}
		// If no stage drops this material, the search goes on with the next cost.
		for (const auto& chapter : life.design().copys) {
			const auto level = std::ranges::find_if(chapter->levels, hasIt);
			if (level != chapter->levels.end()) {
				return life.does("raidPve", {(*level)->id, 1});
			}
		}
	}
	return false;
}

// Always the cheapest step, which is that of the piece with the lowest level.
void strengthen(Life& life)
{
	practice::Player& lord = life.lord();
	constexpr double quickTap = 0.3;
	for (bool goesOn = true; goesOn;) {
		std::vector<int> slots{1, 2, 3, 4, 5};
		std::ranges::sort(slots, {}, [&](int slot) { return lord.usedEquips[slot]->level; });
		// Stops at the first slot where a step succeeds, then sorts again, since the levels have
		// changed. When no slot allows a step, the loop ends.
		goesOn = std::ranges::any_of(slots, [&](int slot) {
			const packed::Slot& piece = *lord.usedEquips[slot];
			const auto stage = life.design().getequipAdvance(piece.id);
			// Below the required level a piece is only upgraded, and never beyond the lord's own
			// level. Once there, it advances if a next stage exists, or else he raids for the
			// material.
			return stage && (piece.level < stage->requireStrengthLevel
			                     ? piece.level < lord.level && life.does("upgradeEquip", {slot}, quickTap)
			                     : life.design().getEquip(piece.id + pieces) &&
			                           (life.does("advanceEquip", {slot}) || fetchMaterial(life, *stage)));
		});
	}
}

void setGems(Life& life)
{
	practice::Player& lord = life.lord();
	// Walks over a copy, because composing changes the gems that he owns.
	for (const packed::Gem& gem : std::vector(lord.gems.begin(), lord.gems.end())) {
		const auto row = life.design().getequipStone(gem.id);
		const auto better = life.design().getequipStone(gem.id + 1);
		if (row && better && better->em_equip == row->em_equip && gem.count >= 3) {
			life.does("autoComposeGem", {gem.id + 1});
		}
	}
	for (int slot = 1; slot <= pieces; ++slot) {
		const int holes = static_cast<int>(PubQuality::max_gem_hole_count(lord.usedEquips[slot]->quality));
		for (int hole = 1; hole <= holes; ++hole) {
			const int set = lord.usedEquips[slot]->gems.at(hole - 1);
			int best = 0;
			for (const packed::Gem& gem : lord.gems) {
				const auto row = life.design().getequipStone(gem.id);
				best = row && gem.count > 0 && row->em_equip == slot ? std::max(best, gem.id) : best;
			}
			// A filled hole must be emptied first; if that fails, the new gem isn't set.
			if (best > set && (set == 0 || life.does("removeGem", {slot, hole}))) {
				life.does("embedGem", {slot, hole, best});
			}
		}
	}
}

const DailyHabit habit("smithy", [](Life& life) {
	wearNewPieces(life);
	strengthen(life);
	setGems(life);
});

} // namespace

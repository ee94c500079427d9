/*
 * Answers the requests that change what the lord wears, and those that compose gems and props.
 * Most requests name a slot of usedEquips, but change and changeRing take a slot of the bag and
 * swap its content with what is worn. Strengthening, advancing and embedding check first, then pay
 * through Player::trade, and write to the slot only after it has returned 0, so a refused request
 * leaves the piece alone. The auto requests repeat a plain handler until it refuses.
 */
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Recipes.h"
#include "practice/Answers.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/Slot.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubQuality.h"

#include <algorithm>
#include <utility>

namespace practice {

namespace {

// The highest level at the piece's stage; 0 if the lord doesn't wear a piece in this slot.
int highestLevel(const Player& player, int slot)
{
	const packed::Slot* const piece = player.usedEquips[slot];
	const auto stage = piece ? player.design().getequipAdvance(piece->id) : nullptr;
	return stage ? stage->requireStrengthLevel : 0;
}

Reply strengthen(Player& player, int slot)
{
	const int highest = highestLevel(player, slot);
	// A result above 0 also proves that the slot holds a piece, so the code below can dereference
	// it.
	if (highest == 0) {
		return EMError::PARAM_ERROR;
	}
	const int level = player.usedEquips[slot]->level;
	if (level >= highest) {
		return EMError::MAX_LEVEL_LIMIT;
	}
	// A piece can't outgrow the lord: at player level 20, a piece at 19 still rises to 20, but one
	// at 20 is refused.
	if (level >= player.level) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	// Both prices depend on the level before the rise.
	const double coin = PubDesignGlobal::equip_upgrade_coin_required(level);
	const double stones = PubDesignGlobal::equip_upgrade_prop_required(level);
	if (const int refusal = player.trade({{.em_properties = EMProperties::COIN, .count = static_cast<int>(coin)},
	                                      {.em_properties = EMProperties::PROP,
	                                       .id = EMProp::EQUIP_BREAK_QIANGHUASHI,
	                                       .count = static_cast<int>(stones)}})) {
		return refusal;
	}
	++player.usedEquips[slot]->level;
	player.count(EMDailyMission::EQUIP_UPGRADE);
	return {};
}

// At its highest level, a piece can be turned into the one of the next stage, which keeps the gems.
Reply advance(Player& player, int slot)
{
	const int highest = highestLevel(player, slot);
	if (highest == 0) {
		return EMError::PARAM_ERROR;
	}
	const packed::Slot& piece = *player.usedEquips[slot];
	if (piece.level < highest) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	const PubModel& design = player.design();
	const auto next = LevelEquipDM(design.getEquip(piece.id), slot, piece).nextPiece();
	if (!next) {
		return EMError::MAX_ADVANCE_LIMIT;
	}
	// The new piece is built aside while the old one stays in its slot, because the gems and the
	// price are still read from the old one.
	packed::Slot better{newEquip(next->id, design)};
	better.gems = piece.gems;
	if (const int refusal = player.trade(goodsOf(design.getequipAdvance(piece.id)->costs))) {
		return refusal;
	}
	*player.usedEquips[slot] = better;
	player.count(EMDailyMission::EQUIP_ADVANCE);
	return {};
}

packed::Item oneGem(int id)
{
	return {.em_properties = EMProperties::EQUIP_GEM, .id = id, .count = 1};
}

// An EMError if the lord doesn't wear the piece, or if it has fewer holes.
int checkHole(const Player& player, int slot, int hole)
{
	// Holes count from 1 but gems is indexed from 0, hence the hole - 1 in the callers.
	const packed::Slot* const piece = player.usedEquips[slot];
	if (!piece || hole < 1 || hole > std::ssize(piece->gems)) {
		return EMError::PARAM_ERROR;
	}
	// If the quality allows two holes, hole 3 is refused here although gems has a place for it.
	return hole > PubQuality::max_gem_hole_count(piece->quality) ? EMError::NOT_ENOUGH_QUALITY : EMError::SUCCESS;
}

Reply embed(Player& player, int slot, int hole, int gem)
{
	if (const int refusal = checkHole(player, slot, hole)) {
		return refusal;
	}
	const packed::Slot& piece = *player.usedEquips[slot];
	const auto row = player.design().getequipStone(gem);
	// A gem fits one kind of equipment, which must be that of the piece.
	if (!row || row->em_equip != player.design().getEquip(piece.id)->em_equip) {
		return EMError::PARAM_ERROR;
	}
	if (piece.gems.at(hole - 1) > 0) {
		return EMError::EQUIP_HAS_GEM;
	}
	if (const int refusal = player.trade({oneGem(gem)})) {
		return refusal;
	}
	player.usedEquips[slot]->gems.at(hole - 1) = gem;
	return {};
}

Reply remove(Player& player, int slot, int hole)
{
	if (const int refusal = checkHole(player, slot, hole)) {
		return refusal;
	}
	// The hole is read and emptied in one step. An empty hole yields 0, stays empty and leads to
	// GEM_NOT_EXIST.
	const int gem = std::exchange(player.usedEquips[slot]->gems.at(hole - 1), 0);
	return gem > 0 ? player.trade({}, {oneGem(gem)}) : EMError::GEM_NOT_EXIST;
}

// The kind of goods is a template argument so that each instance has the signature that repeatedly
// expects.
template <int em_properties>
Reply compose(Player& player, int id)
{
	const Goods recipe = Utils::getRecipe(em_properties, id);
	// Without this check, an id that has no recipe would be traded for an empty price, and
	// repeatedly would have nothing to stop it.
	if (recipe.empty()) {
		return EMError::PARAM_ERROR;
	}
	return player.trade(recipe, {{.em_properties = em_properties, .id = id, .count = 1}});
}

// As often as the player can pay for it. The reply is that to the first time.
template <Reply (*action)(Player&, int)>
Reply repeatedly(Player& player, int argument)
{
	const Reply first = action(player, argument);
	bool goesOn = !first.code;
	// The loop relies on the action refusing at some point, as strengthen does at its limits and
	// compose when the ingredients run out. If the goods last for three times, the action runs
	// four times, and the fourth refusal is dropped.
	while (goesOn) {
		goesOn = !action(player, argument).code;
	}
	return first;
}

// What the lord has worn until then comes into the bag. Its gems move into the new piece; those that find no free hole
// there return to the player.
Reply change(Player& player, int slot)
{
	packed::Slot* const piece = player.items[slot];
	const auto row =
	    piece && piece->em_properties == EMProperties::EQUIP ? player.design().getEquip(piece->id) : nullptr;
	// The kind of the piece decides where it is worn; the request names just its place in the bag.
	packed::Slot* const worn = row ? player.usedEquips[row->em_equip] : nullptr;
	if (!worn) {
		return EMError::PARAM_ERROR;
	}
	if (worn->em_properties == EMProperties::EQUIP && row->required_level > player.level) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	// Zeros from lastHole on belong to holes that the quality doesn't open, so the search must end
	// there. With two open holes, one of them taken, and three gems worn, the first gem moves over
	// and the other two become spare.
	const auto lastHole = piece->gems.begin() + static_cast<int>(PubQuality::max_gem_hole_count(piece->quality));
	Goods spare;
	for (int& gem : worn->gems) {
		const auto hole = std::find(piece->gems.begin(), lastHole, 0);
		if (gem > 0 && hole == lastHole) {
			spare.push_back(oneGem(gem));
		} else if (gem > 0) {
			*hole = gem;
		}
		// The old piece goes into the bag without gems; otherwise they would exist twice.
		gem = 0;
	}
	// This swaps the contents of the two slots, not the pointers, so it has to wait until the gems
	// have been moved.
	std::swap(*piece, *worn);
	player.deliver(spare);
	return {};
}

constexpr int ringSlot = PubDesignGlobal::MAX_USED_EQUIP_PACK_NUM;

// The ring that the lord has worn until then comes into the bag.
Reply changeRing(Player& player, int slot)
{
	packed::Slot* const ring = player.items[slot];
	if (!ring || ring->em_properties != EMProperties::HERO_RING) {
		return EMError::PARAM_ERROR;
	}
	// The ring's slot may not exist yet, so the list is resized before the slot is dereferenced.
	player.usedEquips.resize(ringSlot);
	std::swap(*ring, *player.usedEquips[ringSlot]);
	return {};
}

Reply takeOffRing(Player& player)
{
	const packed::Slot* const worn = player.usedEquips[ringSlot];
	if (!worn || worn->em_properties != EMProperties::HERO_RING) {
		return EMError::PARAM_ERROR;
	}
	// The slot is cleared after the trade, so the ring stays on if the trade is refused.
	if (const int refusal = player.trade({}, {*worn})) {
		return refusal;
	}
	*player.usedEquips[ringSlot] = {};
	return {};
}

const Feature smithy([](Answers& answer) {
	answer("upgradeEquip", strengthen);
	answer("autoUpgradeEquip", repeatedly<strengthen>);
	answer("advanceEquip", advance);
	answer("embedGem", embed);
	answer("removeGem", remove);
	answer("composeGem", compose<EMProperties::EQUIP_GEM>);
	answer("autoComposeGem", repeatedly<compose<EMProperties::EQUIP_GEM>>);
	answer("composeSkillProp", compose<EMProperties::PROP>);
	answer("autoComposeSkillProp", repeatedly<compose<EMProperties::PROP>>);
	answer("changeEquip", change);
	answer("changeHeroRing", changeRing);
	answer("takeOffHeroRing", takeOffRing);
});

} // namespace

} // namespace practice

/*
 * Draws new enchantments for a piece of equipment that the player wears, in two steps. First
 * enchant takes the price and keeps the drawn pair with its slot in player.newEnchantments; then
 * choose puts that pair on the piece or drops it. For a piece without enchantments, enchant calls
 * choose itself.
 */
#include "kq/rules/Enchanting.h"

#include "kq/dm/EquipDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Enchantments.h"
#include "vtk/packed/Slot.h"
#include "vtk/pub/PubPropType.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <utility>
#include <vector>

namespace practice {

namespace {

constexpr int slots = 5;

// The two properties of a slot are of different kinds.
packed::Enchantment draw(engine::Random& dice, int highest, int otherKind)
{
	// Kinds without a value at level 1 are left out, so they can't be drawn.
	std::vector<int> kinds;
	std::ranges::copy_if(EMPropType::ems(), std::back_inserter(kinds), [=](int kind) {
		return kind != otherKind && PubPropType::equip_enchant_propValue(kind, 1) > 0;
	});
	dice.shuffle(kinds);
	// The lower of two throws, so that better levels are rarer.
	const auto level = std::min(dice.whole(1, highest), dice.whole(1, highest));
	// With a highest level of 10, level 10 needs two tens, one chance in 100, while level 1 comes
	// up in 19 of 100.
	return {kinds.front(), static_cast<int>(level)};
}

// Ends the choice between the old and the new pair.
Reply choose(Player& player, bool takesNew)
{
	// The pending pair is taken out whichever way the player decides, so one draw can't be put on
	// twice.
	const packed::NewEnchantments drawn = std::exchange(player.newEnchantments, {});
	packed::Enchantments* const worn = player.equipEnchantments[drawn.slot];
	if (!worn) {
		return EMError::PARAM_ERROR;
	}
	*worn = takesNew ? drawn.pair : *worn;
	return {};
}

// Draws the properties that aren't locked. Where there were none, the player has nothing to choose.
Reply enchant(Player& player, bool, int slot, bool isFirstLocked, bool isSecondLocked, bool isMoney)
{
	const packed::Slot* const worn = player.usedEquips[slot];
	const auto row = worn && worn->em_properties == EMProperties::EQUIP ? player.design().getEquip(worn->id) : nullptr;
	if (!row || slot > slots) {
		return EMError::PARAM_ERROR;
	}
	// The list needs an entry for each slot before the one for this slot is dereferenced below.
	player.equipEnchantments.resize(slots);
	const LevelEquipDM piece(row, slot, *worn, *player.equipEnchantments[slot]);
	const int locks = isFirstLocked + isSecondLocked;
	// At most one property can be locked, and only where there are some already.
	if (locks > 1 || (locks > 0 && !piece.isEnchanted())) {
		return EMError::PARAM_ERROR;
	}
	if (const int refusal = player.trade(enchantingPrice(piece, locks, isMoney))) {
		return refusal;
	}
	const auto& [oldFirst, oldSecond] = piece.enchantments.properties;
	packed::Enchantments pair;
	auto& [first, second] = pair.properties;
	engine::Random& dice = player.server.dice;
	const int highest = piece.getMaxEnchantLevel();
	// The first property has to avoid the old second one only if that stays. The second is drawn
	// afterwards, because it must differ from the first whether that was kept or drawn.
	first = isFirstLocked ? oldFirst : draw(dice, highest, isSecondLocked ? oldSecond.em_propType : 0);
	second = isSecondLocked ? oldSecond : draw(dice, highest, first.em_propType);
	player.newEnchantments = {slot, pair};
	if (!piece.isEnchanted()) {
		choose(player, true);
	}
	return {{"enchantments", pack(std::array{pair})}};
}

const Feature enchanting([](Answers& answer) {
	answer("enchantEquip", enchant);
	answer("isSaveEnchant", choose);
});

} // namespace

} // namespace practice

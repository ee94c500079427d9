#include "kq/dm/EquipDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Enchantments.h"
#include "vtk/packed/Slot.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubPropType.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <utility>

namespace practice {

namespace {

constexpr int slots = 5;

// The two properties of a slot are of different kinds.
packed::Enchantment draw(engine::Random& dice, int highest, int otherKind)
{
	std::vector<int> kinds;
	std::ranges::copy_if(EMPropType::ems(), std::back_inserter(kinds), [=](int kind) {
		return kind != otherKind && PubPropType::equip_enchant_propValue(kind, 1) > 0;
	});
	dice.shuffle(kinds);
	// The lower of two throws, so that better levels are rarer.
	const auto level = std::min(dice.whole(1, highest), dice.whole(1, highest));
	return {kinds.front(), static_cast<int>(level)};
}

// Yuanbao replace the coins and stones, but don't pay for the lock.
Goods priceOf(const LevelEquipDM& piece, bool hasLock, bool isMoney)
{
	using Design = PubDesignGlobal;
	const auto amount = [](double value) { return static_cast<int>(value); };
	const double lock = hasLock ? Design::enchant_lock1_money_need() : 0;
	Goods price{{.em_properties = EMProperties::MONEY,
	             .count = amount(lock + (isMoney ? Design::EQUIP_ENCHANT_USE_MONEY_NEED : 0))}};
	if (!isMoney) {
		price.push_back({.em_properties = EMProperties::COIN, .count = amount(piece.GetEnchantNeedCoins())});
		price.push_back({.em_properties = EMProperties::PROP,
		                 .id = piece.getEMProp(),
		                 .count = amount(piece.getEnchantPropNeed())});
	}
	return price;
}

// Ends the choice between the old and the new pair.
Reply choose(Player& player, bool takesNew)
{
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
	player.equipEnchantments.resize(slots);
	const packed::Enchantments* const old = row ? player.equipEnchantments[slot] : nullptr;
	const bool hasLock = isFirstLocked || isSecondLocked;
	if (!old || (isFirstLocked && isSecondLocked) || (hasLock && *old == packed::Enchantments())) {
		return EMError::PARAM_ERROR;
	}
	const LevelEquipDM piece(row, slot, *worn);
	if (const int refusal = player.trade(priceOf(piece, hasLock, isMoney))) {
		return refusal;
	}
	packed::Enchantments pair;
	auto& [first, second] = pair.properties;
	engine::Random& dice = player.server.dice;
	const int highest = piece.getMaxEnchantLevel();
	first =
	    isFirstLocked ? old->properties[0] : draw(dice, highest, isSecondLocked ? old->properties[1].em_propType : 0);
	second = isSecondLocked ? old->properties[1] : draw(dice, highest, first.em_propType);
	player.newEnchantments = {slot, pair};
	if (*old == packed::Enchantments()) {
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

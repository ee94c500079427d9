/*
 * Decides when equipment is marked: for a worn piece that can be strengthened or take a gem, and
 * for skill books or gems that can be composed. The feature's rule combines the three tabs, and
 * each tab asks the rule for single pieces or recipes that screens can use too. Pieces in the bag
 * don't count for the tabs.
 */
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/LevelGemsDM.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Rules.h"
#include "kq/rules/Recipes.h"
#include "vtk/em/EMProp.h"
#include "vtk/packed/Item.h"
#include "vtk/pub/PubQuality.h"

#include <algorithm>
#include <array>
#include <ranges>

namespace {

bool anyWorn(bool (*rule)(const LevelEquipDM&))
{
	return std::ranges::any_of(dots::player().getUsedEquips(), [rule](const EquipPtr& equip) { return rule(*equip); });
}

} // namespace

bool dots::equipment()
{
	return isOpen(EMFunction::equip) && (equipUpgrade() || equipInlay() || equipCompose());
}

bool dots::equipUpgrade()
{
	return anyWorn(canUpgrade);
}

// At the highest level, the next step turns the piece into a better one.
bool dots::canUpgrade(const LevelEquipDM& equip)
{
	if (!isOpen(EMFunction::hero_strengthen) || !equip.GetValueNext()) {
		return false;
	}
	// With a required level of 20, a piece at level 20 is judged by the costs of its advance
	// alone, and one at 19 by the player's level, coin and stones below.
	if (equip.level >= equip.getRequireStrengthLevel()) {
		return std::ranges::all_of(PubModel::getInstance().getequipAdvance(equip.id)->costs,
		                           [](const auto& cost) { return canPay(*cost); });
	}
	return equip.level < record().level && equip.GetStrengthNeedCoins() <= record().coin &&
	       equip.GetStrengthNeedProps() <= player().getPropCount(EMProp::EQUIP_BREAK_QIANGHUASHI);
}

bool dots::equipInlay()
{
	return anyWorn(canInlay);
}

bool dots::canInlay(const LevelEquipDM& equip)
{
	if (!isOpen(EMFunction::equip_xiangqian)) {
		return false;
	}
	const int holes = static_cast<int>(PubQuality::max_gem_hole_count(equip.quality));
	const auto fits = [&equip](const auto& entry) {
		return entry.second.count > 0 && entry.second.dm->em_equip == equip.em_equip;
	};
	// Only the holes that the quality allows are counted: with 2 holes, stones 7, 0, 0 leave one
	// free, but 7, 8, 0 leave none.
	return std::ranges::count(equip.StoneId | std::views::take(holes), 0) > 0 &&
	       std::ranges::any_of(player().getGems(), fits);
}

bool dots::equipCompose()
{
	return isOpen(EMFunction::equip_hecheng) && (composeBooks() || composeGems());
}

bool dots::composeBooks()
{
	const auto isPossible = [](int em_prop) { return canCompose(EMProperties::PROP, em_prop); };
	return std::ranges::any_of(std::array{EMProp::ZHONGJI_SKILLBOOK, EMProp::GAOJI_SKILLBOOK, EMProp::SUPER_SKILLBOOK},
	                           isPossible);
}

bool dots::composeGems()
{
	// A gem is composed into the one with the next id, so owning gem 101 asks for the recipe of
	// 102.
	return std::ranges::any_of(player().getGems() | std::views::keys,
	                           [](int gem) { return canCompose(EMProperties::EQUIP_GEM, gem + 1); });
}

bool dots::canCompose(int em_properties, int id)
{
	const auto recipe = Utils::getRecipe(em_properties, id);
	// An empty recipe has to be refused explicitly, because all_of is true for an empty range.
	return !recipe.empty() && std::ranges::all_of(recipe, [](const packed::Item& cost) { return canPay(cost); });
}

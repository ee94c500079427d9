#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Rules.h"
#include "vtk/em/EMProp.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubQuality.h"

#include <algorithm>
#include <ranges>

using Design = PubDesignGlobal;

namespace {

bool anyWorn(bool (*rule)(const LevelEquipDM&))
{
	return std::ranges::any_of(dots::player().getUsedEquips(), [rule](const EquipPtr& equip) { return rule(*equip); });
}

// What the next better skill book is composed of.
struct SkillBooks {
	int em_prop;
	int count;
	int coin;
};

constexpr SkillBooks skillBooks[] = {
    {EMProp::CHUJI_SKILLBOOK, Design::SKILL_COMPOSE_ZHONGJI_SKILLBOOK_NEED_CHUJI_COUNT,
     Design::SKILL_COMPOSE_ZHONGJI_SKILLBOOK_NEED_COIN_COUNT},
    {EMProp::ZHONGJI_SKILLBOOK, Design::SKILL_COMPOSE_GAOJI_SKILLBOOK_NEED_ZHONGJI_COUNT,
     Design::SKILL_COMPOSE_GAOJI_SKILLBOOK_NEED_COIN_COUNT},
    {EMProp::GAOJI_SKILLBOOK, Design::SKILL_COMPOSE_SUPER_SKILLBOOK_NEED_GAOJIJI_COUNT,
     Design::SKILL_COMPOSE_SUPER_SKILLBOOK_NEED_COIN_COUNT},
};

bool canComposeBook(const SkillBooks& books)
{
	return books.coin <= dots::record().coin.number() && dots::player().getPropCount(books.em_prop) >= books.count;
}

bool canComposeGem(const std::pair<const int, LevelGemsDM>& entry)
{
	const auto& [gem, count] = entry.second;
	return count >= Design::GEM_COMPOSE_COUNT &&
	       Design::compose_stone_coin_cost(gem->level.number()) <= dots::record().coin.number();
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
	const auto advance = PubModel::getInstance().getequipAdvance(equip.id);
	if (advance && equip.level >= advance->requireStrengthLevel.number()) {
		return std::ranges::all_of(advance->costs, [](const auto& cost) { return canPay(*cost); });
	}
	return equip.level < record().level.number() && equip.GetStrengthNeedCoins() <= record().coin.number() &&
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
	return std::ranges::count(equip.StoneId | std::views::take(holes), 0) > 0 &&
	       std::ranges::any_of(player().getGems(), fits);
}

bool dots::equipCompose()
{
	return isOpen(EMFunction::equip_hecheng) &&
	       (std::ranges::any_of(skillBooks, canComposeBook) || std::ranges::any_of(player().getGems(), canComposeGem));
}

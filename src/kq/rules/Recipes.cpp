/*
 * Works out the cost of composing: skill books have a table, while gems are judged by the place of
 * their id within its pack. Both branches fill the same count and coin, and a count that stays 0
 * means that there is no recipe.
 */
#include "kq/rules/Recipes.h"

#include "kq/rules/Gems.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <iterator>

using Design = PubDesignGlobal;

namespace {

struct SkillBook {
	int em_prop;
	int count; // of lesser books
	int coin;
};

constexpr SkillBook skillBooks[] = {
    {EMProp::ZHONGJI_SKILLBOOK, Design::SKILL_COMPOSE_ZHONGJI_SKILLBOOK_NEED_CHUJI_COUNT,
     Design::SKILL_COMPOSE_ZHONGJI_SKILLBOOK_NEED_COIN_COUNT},
    {EMProp::GAOJI_SKILLBOOK, Design::SKILL_COMPOSE_GAOJI_SKILLBOOK_NEED_ZHONGJI_COUNT,
     Design::SKILL_COMPOSE_GAOJI_SKILLBOOK_NEED_COIN_COUNT},
    {EMProp::SUPER_SKILLBOOK, Design::SKILL_COMPOSE_SUPER_SKILLBOOK_NEED_GAOJIJI_COUNT,
     Design::SKILL_COMPOSE_SUPER_SKILLBOOK_NEED_COIN_COUNT},
};

} // namespace

std::vector<packed::Item> Utils::getRecipe(int em_properties, int id)
{
	int count = 0;
	int coin = 0;
	if (em_properties == EMProperties::PROP) {
		const auto* const book = std::ranges::find(skillBooks, id, &SkillBook::em_prop);
		if (book != std::end(skillBooks)) {
			count = book->count;
			coin = book->coin;
		}
	} else if (em_properties == EMProperties::EQUIP_GEM) {
		// Each pack holds gemLevels ids in a row, so the remainder is the level of the next lesser
		// gem. It is 0 for the first gem of a pack, which has no lesser one.
		const int lesserLevel = id > 0 && id <= Design::MAX_GEM_PACK_NUM ? (id - 1) % gemLevels : 0;
		if (lesserLevel > 0) {
			count = Design::GEM_COMPOSE_COUNT;
			coin = static_cast<int>(Design::compose_stone_coin_cost(lesserLevel));
		}
	}
	if (count == 0) {
		return {};
	}
	// The lesser thing is taken to be the one with the id just below, for books too.
	return {{.em_properties = em_properties, .id = id - 1, .count = count},
	        {.em_properties = EMProperties::COIN, .count = coin}};
}

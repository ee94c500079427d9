/*
 * Pairs properties with the percentages that raise them and uses the same table both ways: to add
 * a percentage to a total, and to find the property behind a percentage.
 */
#include "kq/component/hero/LordProperties.h"

#include "kq/vo/RolePropertiesVO.h"
#include "vtk/em/EMPropType.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

struct Pair {
	int em_propType;
	int percent;
};

constexpr Pair pairs[] = {
    {EMPropType::HP, EMPropType::HP_PERCENT},
    {EMPropType::ATTACK_PHYSICS, EMPropType::ATTACK_PHYSICS_PERCENT},
    {EMPropType::DEFENCE_PHYSICS, EMPropType::DEFENCE_PHYSICS_PERCENT},
    {EMPropType::ATTACK_MAGIC, EMPropType::ATTACK_MAGIC_PERCENT},
    {EMPropType::DEFENCE_MAGIC, EMPropType::DEFENCE_MAGIC_PERCENT},
    {EMPropType::SHUANGBEI, EMPropType::SHUANGBEI_PERCENT},
    {EMPropType::WUSHI, EMPropType::WUSHI_PERCENT},
    {EMPropType::ZHUOYUE, EMPropType::ZHUOYUE_PERCENT},
    {EMPropType::LUCKY, EMPropType::LUCKY_PERCENT},
};

} // namespace

double shownProperty(const RolePropertiesVO& lord, int em_propType)
{
	const auto found = std::ranges::find(pairs, em_propType, &Pair::em_propType);
	const double added = found == std::end(pairs) ? 0 : lord.getRoleProp(found->percent);
	// Percentages are fractions: 999 with 0.1 gives 1098.9, shown as 1098. A property without a
	// pair is rounded down too, so 0.3 would become 0.
	return std::floor(lord.getRoleProp(em_propType) * (1 + added));
}

int basicProperty(int em_propType)
{
	const auto found = std::ranges::find(pairs, em_propType, &Pair::percent);
	return found == std::end(pairs) ? em_propType : found->em_propType;
}

#include "kq/dm/SkillDM.h"
#include "kq/dm/SkillLevelDM.h"
#include "kq/dm/WearDM.h"
#include "kq/model/reddots/Rules.h"
#include "kq/util/Wears.h"
#include "vtk/em/EMQuality.h"

#include <algorithm>

namespace {

bool isBetter(const WashedWearDM& wear, const WashedWearDM& worn)
{
	const double levels = wear.wearDM->requireLevel.number() - worn.wearDM->requireLevel.number();
	const double quality = wear.wearDM->quality.number();
	const double wornQuality = worn.wearDM->quality.number();
	if (levels >= 0 && quality >= wornQuality && (levels > 0 || quality > wornQuality)) {
		return true;
	}
	if (quality <= EMQuality::GREEN || wornQuality <= EMQuality::GREEN) {
		return false;
	}
	// The extra properties decide. As long as the worn accessory lacks some, any other one may be worth a look.
	const int worst = Utils::getWorstQualityInWearProps(worn);
	return worst == 0 || (levels >= 0 && worst < Utils::getBestQualityInWearProps(wear));
}

} // namespace

// Whether the bag holds a better accessory than the lord wears.
bool dots::wears()
{
	const auto& worn = player().getUsedWears();
	return std::ranges::any_of(player().getWears(), [&worn](const auto& entry) {
		const WashedWearDM& wear = *entry.second;
		const auto rival = worn.find(static_cast<int>(wear.wearDM->em_wear.integer()));
		return wear.wearDM->requireLevel.number() <= record().level.number() &&
		       (rival == worn.end() || isBetter(wear, *rival->second));
	});
}

bool dots::skills()
{
	return std::ranges::any_of(player().getLevelSkillDMs(), canLearn);
}

bool dots::canLearn(const LevelSkillDM& skill)
{
	const SkillDM& row = *skill.skillDM;
	const auto next = row.levels[skill.level + 1];
	const auto canPayWith = [&next](int em_properties) {
		return std::ranges::any_of(next->required, [em_properties](const auto& cost) {
			return cost->em_properties == em_properties && canPay(*cost);
		});
	};
	return row.advLevel.number() < LevelSkillDM::advances && skill.level < row.maxLevel.number() && next &&
	       next->level_required.number() <= record().level.number() && canPayWith(EMProperties::COIN) &&
	       canPayWith(EMProperties::PROP);
}

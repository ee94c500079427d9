/*
 * Works out how many lingerings a beauty's qualities allow and which bonuses they bring. The
 * limits add up from tier to tier, and a lingering belongs to the first quality whose total
 * reaches its number.
 */
#include "kq/dm/LevelBeautyDM.h"

#include "kq/dm/BeautyDM.h"
#include "kq/dm/BeautyQualityDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/rules/Quality.h"
#include "kq/vo/zkLevelCreatureVO.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMPropGroup.h"

#include <algorithm>

LevelBeautyDM::LevelBeautyDM(Found<BeautyDM> row, int beautyIndex, const packed::Beauty& record)
    : beautyDM(std::move(row)), beautyIndex(beautyIndex), id(record.id), emQuality(record.em_heroQuality),
      lingerTimes(std::max(record.lingerTimes, 0)), fragment(record.fragments), isCalled(record.called != 0)
{
}

int LevelBeautyDM::getMaxLingerTimesByEMQuality(int quality) const
{
	int times = 0;
	for (const auto& tier : beautyDM->qualities) {
		const int tierQuality = tier->qualityLevel;
		// Tiers below the quality that the beauty has in the design data don't count, nor do those
		// that rank above the one asked for.
		if (tierQuality >= beautyDM->quality && Utils::compHeroQuality(tierQuality, quality) <= 0) {
			times += tier->maxtimes;
		}
	}
	return times;
}

Rows<PropertiesDM> LevelBeautyDM::getPropertyByCurLingerTime(int time) const
{
	// Lingerings that WHITE allows count as those of GREEN.
	for (const int quality : EMHeroQuality::ems()) {
		// With tiers of 5 and 10 lingerings the totals are 5 and 15, so the sixth lingering falls
		// into the second tier.
		if (quality != EMHeroQuality::WHITE && time <= getMaxLingerTimesByEMQuality(quality)) {
			const auto tier = beautyDM->qualities[quality];
			return tier ? tier->properties : Rows<PropertiesDM>();
		}
	}
	return {};
}

void LevelBeautyDM::addPropertiesTo(zkLevelCreatureVO& sum) const
{
	if (!isCalled) {
		return;
	}
	double left = lingerTimes;
	for (const auto& tier : beautyDM->qualities) {
		// Lingerings fill the tiers in the order of the rows: 12 of them in tiers of 5 and 10
		// count 5 times and 7 times. Once none are left, further tiers add 0.
		const double times = std::min<double>(left, tier->maxtimes);
		for (const auto& property : tier->properties) {
			if (property->em_propGroup == EMPropGroup::BASIC) {
				sum.setEmPropAdd(property->em_propType, property->value * times);
			}
		}
		left -= times;
	}
}

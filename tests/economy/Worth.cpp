/*
 * Estimates what goods are worth, measured in yuanbao, so that different rewards can be compared
 * with a price. A list is the sum of its items, and an item is its count times the worth of a
 * single one, except for whole heroes. Goods without an entry count as 0, which keeps an estimate
 * from failing on them.
 */
#include "tests/economy/Worth.h"

#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMQuality.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubQuality.h"

#include <cmath>

namespace {

// Used for stamina itself and for the pills that restore it, so that both agree: 8 points are
// worth 5.
constexpr double staminaWorth = 0.625;
constexpr double energyWorth = 3;

double worthOfProp(int em_prop)
{
	struct Worth {
		int first;
		int last;
		double worth;
	};
	constexpr Worth scale[] = {
	    {EMProp::CHUJI_SKILLBOOK, EMProp::CHUJI_SKILLBOOK, 2},
	    {EMProp::ZHONGJI_SKILLBOOK, EMProp::ZHONGJI_SKILLBOOK, 8},
	    {EMProp::GAOJI_SKILLBOOK, EMProp::GAOJI_SKILLBOOK, 12},
	    {EMProp::SUPER_SKILLBOOK, EMProp::SUPER_SKILLBOOK, 16},
	    {EMProp::SHUA_XIN_ORDER, EMProp::SHUA_XIN_ORDER, 10},
	    {EMProp::SAO_DANG_QUAN, EMProp::SAO_DANG_QUAN, 2},
	    {EMProp::BEAUTY_HONGYUERZHUI, EMProp::BEAUTY_HANYUBUYAO, 0.05},
	    {EMProp::BEAUTY_BREAK_NVWASHI, EMProp::BEAUTY_BREAK_NVWASHI, 3},
	    {EMProp::TI_LI_DAN, EMProp::TI_LI_DAN, PubDesign::PROP_TI_LI_DAN_LIFE_VALUE * staminaWorth},
	    {EMProp::JING_LI_DAN, EMProp::JING_LI_DAN, PubDesign::PROP_JING_LI_DAN_ENERGY_VALUE * energyWorth},
	    {EMProp::HERO_BREAK_JIN_ZHAN_PHYSICS, EMProp::HERO_BREAK_YUAN_CHENG_MAGIC, 1},
	    {PubDesignGlobal::HERO_BREAK_COMMON_PROP_ID, PubDesignGlobal::HERO_BREAK_COMMON_PROP_ID, 1},
	    {EMProp::EQUIP_BREAK_HEISHI, EMProp::EQUIP_BREAK_SICHOU, 1},
	    {EMProp::EQUIP_BREAK_QIANGHUASHI, EMProp::EQUIP_BREAK_QIANGHUASHI, 0.2},
	};
	// Both ends of a range belong to it, and the first row that fits wins. A range covers all ids
	// between its ends, so it relies on how the props are numbered.
	for (const Worth& row : scale) {
		if (em_prop >= row.first && em_prop <= row.last) {
			return row.worth;
		}
	}
	return 0;
}

double worthOfHeroFragment(int quality)
{
	return quality >= EMQuality::ORANGE ? 8 : quality == EMQuality::PURPLE ? 4 : 1;
}

// Of a single one.
double worthOfEach(const packed::Item& item, const PubModel& design)
{
	switch (item.em_properties) {
	case EMProperties::MONEY: return 1;
	// 2000 coins are worth as much as one yuanbao.
	case EMProperties::COIN: return 1.0 / 2000;
	case EMProperties::HERO_SOUL: return 1.0 / 1500;
	case EMProperties::GUILD_CONTRIBUTION: return 1.0 / 2;
	case EMProperties::PVP_POINT: return 1.0 / 10;
	case EMProperties::STYLE_SOUL: return 1.0 / 10;
	case EMProperties::LIFE: return staminaWorth;
	case EMProperties::ENERGY: return energyWorth;
	case EMProperties::CIMELIA_FRAGMENT: return 3;
	case EMProperties::BEAUTY_FRAGMENT: return 10;
	case EMProperties::PROP: return worthOfProp(item.id);
	// Each level is worth three gems of the level below: 6 at level 1, 18 at level 2 and 54 at
	// level 3.
	case EMProperties::EQUIP_GEM: return 6 * std::pow(3, design.getequipStone(item.id)->level - 1);
	case EMProperties::HERO_FRAGMENT: return worthOfHeroFragment(design.getHero(item.id)->info->quality);
	default: return 0;
	}
}

} // namespace

double worthOf(const packed::Item& item, const PubModel& design)
{
	// A hero is worth the fragments it takes to compose him, whatever the count says. He must be
	// handled here, since the worth of a single item knows no heroes and would give 0.
	if (item.em_properties == EMProperties::HERO) {
		const int quality = design.getHero(item.id)->info->quality;
		return PubQuality::compose_fragment_cost(quality) * worthOfHeroFragment(quality);
	}
	return item.count * worthOfEach(item, design);
}

// An empty list is worth 0.
double worthOf(const practice::Goods& goods, const PubModel& design)
{
	double sum = 0;
	for (const packed::Item& item : goods) {
		sum += worthOf(item, design);
	}
	return sum;
}

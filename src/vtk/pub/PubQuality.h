/*
 * Holds the numbers for each quality as tables that are called with a member of EMQuality, and one
 * function that adds chance to two such tables. Several rows have the same names as those of
 * PubHeroQuality, but that one expects EMHeroQuality. Both take a plain int, so the compiler
 * doesn't notice if the wrong enumeration is used.
 */
#pragma once

#include "engine/Random.h"
#include "vtk/em/EMQuality.h"
#include "vtk/pub/ByMember.h"

// Values that depend on the quality of items, equipment, gems and treasures, from WHITE to ORANGE.
struct PubQuality {
	using Row = ByMember<EMQuality, 5>;

	static constexpr Row max_level{20, 40, 60, 80, 100};
	// Not every row rises with the quality. Here the third has the highest number, so a better
	// quality doesn't imply a higher limit.
	static constexpr Row max_adv_level{0, 3, 15, 7, 7};
	static constexpr Row recruit_same_hero_to_prop_count{0, 4, 8, 10, 12};
	static constexpr Row max_gem_hole_count{0, 1, 2, 3, 4};
	static constexpr Row compose_fragment_cost{0, 10, 25, 45, 95};
	static constexpr Row decompose_hero_fragment_count{0, 10, 15, 30, 50};
	static constexpr Row max_soul_f_quality{0, 100, 150, 1500, 2000};
	static constexpr Row beauty_quality_em_quality_ratio{0.5, 1, 1.5, 2, 2.5};
	static constexpr Row hero_reborn_money_em_quality_ratio{0, 1, 1, 2, 3};
	static constexpr Row hero_sell_coin_em_quality_ratio{0.1, 1, 1, 1, 1};
	static constexpr Row hero_advance_same_hero_required_em_quality_ratio{0, 5, 3, 1, 1};
	static constexpr Row hero_upgrade_coin_required_em_quality_ratio{0, 2, 3, 4, 5};
	static constexpr Row hero_quality_hero_fragment_requires{10, 15, 20, 25, 15};
	static constexpr Row hero_quality_em_quality_ratio{10, 15, 20, 25, 15};
	static constexpr Row hero_style_melting_style_soul_count{10, 50, 200, 1000, 500};
	// A random factor for the value of an extra property.
	static double wear_extra_propertie_quality_ratio(int quality)
	{
		// The lower end and the width of each quality's range. ORANGE with a draw of 0.5 gives 0.9
		// + 0.5 * 0.1 = 0.95.
		constexpr Row lowest{0, 0.2, 0.5, 0.7, 0.9};
		constexpr Row width{0.2, 0.3, 0.2, 0.2, 0.1};
		// Both rows give 0 for other values anyway, but the check also saves the draw from the
		// dice.
		return EMQuality::constains(quality) ? lowest(quality) + engine::dice().real() * width(quality) : 0;
	}
	static constexpr Row equip_enchant_stone_required_em_quality_ratio{1, 1, 1, 1, 1};
	static constexpr Row equip_enchant_coin_required_em_quality_ratio{1, 1, 1, 1, 1};
	static constexpr Row equip_star_coin_required_em_quality_ratio{0, 1, 1, 1, 1};
	static constexpr Row equip_star_stone_required_em_quality_ratio{0, 0, 0, 1, 2};
	// Has fractions, unlike the row for props below, so a price multiplied by it may need
	// rounding.
	static constexpr Row equip_upgrade_coin_required_em_quality_ratio{0, 1, 1.3, 1.8, 2.4};
	static constexpr Row equip_upgrade_prop_required_em_quality_ratio{0, 1, 2, 3, 4};
	static constexpr Row equip_sell_coin_em_quality_ratio{1, 1, 1.2, 1.6, 2.2};
	static constexpr Row hero_propValue_em_quality_ratio{0.1, 0.2, 0.3, 0.4, 0.5};
	static constexpr Row equip_propValue_em_quality_ratio{0.5, 0.8, 1, 1.5, 1.8};
	static constexpr Row equip_enchant_propValue_em_quality_ratio{1.5, 2, 2.5, 3, 3.5};
	static constexpr Row equip_can_quality_level{10, 20, 40, 60, 80};
	static constexpr Row wear_wash_em_quality_ratio{10, 20, 30, 40, 50};
	static constexpr Row wear_sell_em_quality_ratio_coin_get{1, 2, 3, 4, 5};
	// The last step is from 4 to 6, so the ratio can't be replaced by the place of the quality.
	static constexpr Row em_quality_ratio{1, 2, 3, 4, 6};
};

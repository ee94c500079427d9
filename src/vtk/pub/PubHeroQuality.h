/*
 * Holds one table per value, which is called like a function with a quality step. ByMember finds
 * the number by its place, so a step inserted into EMHeroQuality shifts the numbers behind it in
 * every row that isn't extended at the same place.
 */
#pragma once

#include "vtk/em/EMHeroQuality.h"
#include "vtk/pub/ByMember.h"

// Values that depend on the quality step of heroes and beauties, from WHITE to ORANGE_2 in the order of EMHeroQuality.
struct PubHeroQuality {
	using Row = ByMember<EMHeroQuality, 9>;

	static constexpr Row max_level{10, 20, 30, 40, 50, 60, 80, 90, 100};
	// Empty braces fill the row with zeros, so the result is 0 for every step.
	static constexpr Row max_adv_level{};
	static constexpr Row recruit_same_hero_to_prop_count{0, 3, 6, 30, 0, 0, 0, 0, 0};
	static constexpr Row decompose_hero_fragment_count{};
	static constexpr Row max_soul_f_quality{10, 0, 0, 0, 0, 0, 0, 0, 0};
	static constexpr Row hero_reborn_money_em_quality_ratio{};
	static constexpr Row hero_sell_coin_em_quality_ratio{0.1, 0.1, 0.1, 0.1, 0.1, 0.1, 0.1, 0.1, 0.1};
	static constexpr Row hero_advance_same_hero_required_em_quality_ratio{};
	static constexpr Row hero_upgrade_coin_required_em_quality_ratio{};
	static constexpr Row hero_quality_hero_fragment_requires{30, 60, 90, 60, 60, 150, 90, 90, 90};
	// The same numbers as in the row above, but a table of its own, so a change has to be made in
	// both if they are to stay equal.
	static constexpr Row hero_quality_em_quality_ratio{30, 60, 90, 60, 60, 150, 90, 90, 90};
	static constexpr Row beauty_quality_em_quality_ratio{0.5, 1, 1.5, 2, 2.5, 3, 3.5, 4, 4.5};
	static constexpr Row hero_style_melting_style_soul_count{10, 30, 100, 600, 600, 600, 1000, 1000, 1000};
	static constexpr Row hero_propValue_em_quality_ratio{0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.8, 0.9, 1};
};

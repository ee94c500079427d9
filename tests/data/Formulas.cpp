/*
 * Compares the formulas for strength, prices and rewards with fixed results. Most tests fill a
 * table through GIVES, which keeps the text of a call beside its result and the expected number,
 * and hand it to check(). The tables hold arguments on both sides of a step and ids that lead to
 * no entry, so a moved limit or a changed fallback shows up. Random values are tested by their
 * range, and constants by their name.
 */
#include "engine/Engine.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/pub/PubCopyVIPBuyNum.h"
#include "vtk/pub/PubCreatureType.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubFunction.h"
#include "vtk/pub/PubHeroGroup.h"
#include "vtk/pub/PubHeroQuality.h"
#include "vtk/pub/PubPropType.h"
#include "vtk/pub/PubQuality.h"
#include "vtk/pub/PubVip.h"

#include <gtest/gtest.h>

namespace {

// The result is computed while the table is built, so the formulas have already run when check()
// starts. The text serves the failure message alone.
struct Case {
	const char* formula;
	double result;
	double expected;
};

// The # keeps the call as it is written. Commas between the fields of a braced argument don't
// split the macro's arguments, because they stand inside the parentheses of the call. Case is
// built with parentheses, since braces would refuse to narrow an int or bool result to a double.
#define GIVES(formula, expected) Case(#formula, formula, expected)

// The array is taken by reference, so Count is deduced and no length has to be kept in step with
// the table. The comparison is exact: an expected 0.03 must be the very double that the formula
// gives. EXPECT lets the remaining rows run after a failure.
template <std::size_t Count>
void check(const Case (&cases)[Count])
{
	for (const Case& each : cases) {
		EXPECT_EQ(each.result, each.expected) << each.formula;
	}
}

} // namespace

TEST(Formulas, FightValues)
{
	using Global = PubDesignGlobal;
	// The last row adds this share three times. With a share of 0.36 that is 12960 * 2.08 =
	// 26956.8, and the expected 26956 shows that the total drops the fraction.
	const double partner = Global::one_affilicate_hero_add_properties_ratio(50, 0.4);
	// Fields that a row leaves out keep their defaults, so each row for user_total_fightValue
	// names just the values it is about.
	const Case cases[] = {
	    GIVES(Global::hero_fightValue(1, 0.1), 2214),
	    GIVES(Global::hero_fightValue(10, 0.4), 4320),
	    GIVES(Global::hero_fightValue(100, 1), 56160),
	    // One less than the exact result, because the servers compute with doubles, too.
	    GIVES(Global::hero_fightValue(31, 0.3), 7181),
	    GIVES(Global::hero_fightValue(18, 0.6), 7991),
	    GIVES(Global::user_total_fightValue(
	              {.hp = 100, .attack_magic = 10, .attack_physics = 10, .defence_magic = 10, .defence_physics = 10}),
	          800),
	    GIVES(Global::user_total_fightValue({.skillLevels = 20}), 540),
	    GIVES(Global::user_total_fightValue({.wushi = 0.1, .shuangbei = 0.1, .zhuoyue = 0.1, .lucky = 0.1}), 95000),
	    GIVES(Global::user_total_fightValue({.dizziness = 0.1, .undizziness = 0.1, .heroFightValues = 0.75}), 2000),
	    GIVES(Global::user_total_fightValue({.heroFightValues = 12960 * (1 + partner + partner + partner)}), 26956),
	};
	check(cases);
}

TEST(Formulas, PricesAndExperience)
{
	using Global = PubDesignGlobal;
	// Neighbouring arguments guard the steps: equip_upgrade_coin_required rises by 144 in all from
	// 1 to 10, but from 10 to 11 it jumps from 2150 to 3286. A step that moves by one level
	// therefore fails. The row with std::floor accepts any rate from 3/7 up to, but not including,
	// 4/7.
	const Case cases[] = {
	    GIVES(Global::hero_level_exp(1), 101),
	    GIVES(Global::hero_level_exp(2), 106),
	    GIVES(Global::hero_level_exp(10), 498),
	    GIVES(Global::hero_upgrade_coin_required(5, 1), 20),
	    GIVES(Global::hero_upgrade_coin_required(0, 10), 99),
	    GIVES(Global::hero_upgrade_coin_required(0, 50), 5248),
	    GIVES(Global::equip_upgrade_coin_required(1), 2006),
	    GIVES(Global::equip_upgrade_coin_required(10), 2150),
	    GIVES(Global::equip_upgrade_coin_required(11), 3286),
	    GIVES(Global::equip_enchant_coin_required(0, 25), 1500),
	    GIVES(Global::equip_enchant_coin_required(0, 20), 1000),
	    GIVES(Global::equip_enchant_prop_max_level(15), 1.5),
	    GIVES(Global::wear_wash_coin_required(9), 144),
	    GIVES(Global::wear_wash_coin_required(10), 864),
	    GIVES(Global::wear_transfer_prop_coin_cost(19), 8640),
	    GIVES(Global::cimelia_level_exp(50), 2450),
	    GIVES(Global::shake_money_tree_cost_money(9), 10),
	    GIVES(Global::shake_money_tree_cost_money(10), 20),
	    GIVES(Global::shake_money_tree_get_coin(1, 0), 8240),
	    GIVES(Global::shake_money_tree_get_coin(30, 4), 16112),
	    GIVES(Global::money_buy_elite_pve_time(6), 30),
	    GIVES(Global::money_buy_pvp_time(5), 20),
	    GIVES(Global::money_more_life_by_times(1), 50),
	    GIVES(Global::money_more_energy_by_times(4), 150),
	    GIVES(std::floor(7 * Global::gcld_fght_drop_prop_count_rate(1)), 3),
	    GIVES(Global::gcld_fght_drop_prop_count_rate(60), 2),
	    GIVES(Global::guild_level_exp(1), 8000),
	    GIVES(Global::guild_level_exp(2), 24000),
	    GIVES(Global::guild_upgrade_shop_wealth_cost(1), 1600),
	    GIVES(Global::guild_upgrade_temple_skill_contribution_cost(10), 80),
	    GIVES(Global::guild_donate_coin_contribution_get(10000), 10),
	    GIVES(Global::beauty_linger_gift_need(99), 100),
	    GIVES(Global::beauty_linger_coin_need(100), 4000),
	    GIVES(PubCopyVIPBuyNum::cost_money(EMActivityCopy::GONG_CHENG, 2), 180),
	    GIVES(PubCopyVIPBuyNum::cost_money(5, 0), 0),
	};
	check(cases);
}

TEST(Formulas, QualitiesHaveTheirOwnSteps)
{
	// Values without an entry, such as 0 and 6, give 0. PubQuality also gives 0 for PURPLE_1,
	// which is a member of EMHeroQuality but not of EMQuality, so the two classes can't stand in
	// for each other. The ratios needn't rise along the list: PURPLE_2 has 150 and ORANGE 90.
	const Case cases[] = {
	    GIVES(PubHeroQuality::max_level(EMHeroQuality::ORANGE_2), 100),
	    GIVES(PubHeroQuality::max_level(0), 0),
	    GIVES(PubHeroQuality::max_level(6), 0),
	    GIVES(PubHeroQuality::hero_propValue_em_quality_ratio(EMHeroQuality::PURPLE_1), 0.5),
	    GIVES(PubHeroQuality::hero_quality_em_quality_ratio(EMHeroQuality::PURPLE_2), 150),
	    GIVES(PubHeroQuality::hero_quality_em_quality_ratio(EMHeroQuality::ORANGE), 90),
	    GIVES(PubQuality::hero_propValue_em_quality_ratio(EMHeroQuality::PURPLE_1), 0),
	    GIVES(PubQuality::em_quality_ratio(EMQuality::ORANGE), 6),
	};
	check(cases);
}

TEST(Formulas, PropertiesByTheirKind)
{
	using Type = EMPropType;
	using Prop = PubPropType;
	// Which kinds of property count differs between the functions, and a kind that doesn't count
	// gives 0: HIT is 0 in user_propValue but 5 in equip_enchant_propValue, and
	// hero_buff_propValue takes HP_BUFF but not HP. Kinds in percent come out as fractions, so an
	// enchantment of 5 gives 0.05.
	const Case cases[] = {
	    GIVES(Prop::user_propValue(Type::ATTACK_MAGIC, 1), 36),
	    GIVES(Prop::user_propValue(Type::DEFENCE_PHYSICS, 100), 618),
	    GIVES(Prop::user_propValue(Type::HP, 100), 3090),
	    GIVES(Prop::user_propValue(Type::HIT, 100), 0),
	    GIVES(Prop::hero_propValue(Type::HP, 25, 10, 0.3), 52),
	    GIVES(Prop::hero_propValue(Type::HP, 24, 10, 0.3), 48.3),
	    GIVES(Prop::hero_buff_propValue(Type::HP_BUFF, 10, 11, 0.5), 60),
	    GIVES(Prop::hero_buff_propValue(Type::HP, 10, 11, 0.5), 0),
	    GIVES(Prop::hero_skill_propValue(Type::ATTACK_PHYSICS, 10, 0.5), 900),
	    GIVES(Prop::hero_skill_propValue(Type::HP, 10, 0.5), 0),
	    GIVES(Prop::hero_outboundPropValue(Type::HP, 100, 25), 200),
	    GIVES(Prop::equip_propValue(Type::ATTACK_MAGIC, 0, 10), 67),
	    GIVES(Prop::equip_propValue(Type::DEFENCE_PHYSICS, 100, 10), 145),
	    GIVES(Prop::equip_propValue(Type::HP, 0, 10), 223),
	    GIVES(Prop::equip_propValue(Type::HP, 7, 0), 7),
	    GIVES(Prop::equip_propValue(Type::HIT, 100, 10), 0),
	    GIVES(Prop::equip_enchant_propValue(Type::HIT, 5), 5),
	    GIVES(Prop::equip_enchant_propValue(Type::ATTACK_MAGIC_PERCENT, 5), 0.05),
	    GIVES(Prop::cimelia_propValue(Type::HP, 30, 4, 6), 120),
	    GIVES(Prop::cimelia_propValue(Type::HIT, 10, 3, 4), 52),
	    GIVES(Prop::cimelia_propValue(Type::HP_PERCENT, 0.5, 2, 1), 2.5),
	    GIVES(Prop::cimelia_propValue(Type::WUSHI, 10, 2, 3), 240),
	    GIVES(Prop::cimelia_propValue(Type::UNDIZZINESS, 99, 3, 6), 0.03),
	    GIVES(Prop::guild_skill_propValue(Type::HP, 2), 120),
	    GIVES(Prop::level2rate(Type::WUSHI, 2000), 0.1),
	    GIVES(Prop::level2rate(Type::HP, 2000), 0),
	    GIVES(PubCreatureType::star_prop_count(EMCreatureType::YUAN_CHENG_MAGIC, 0), 10),
	    GIVES(PubCreatureType::star_prop_count(EMCreatureType::JIN_ZHAN_PHYSICS, 4), 150),
	    GIVES(PubCreatureType::star_prop_count(7, 0), 0),
	    GIVES(PubCreatureType::break_prop_id(EMCreatureType::YUAN_CHENG_MAGIC), 76),
	    GIVES(PubCreatureType::break_prop_count(0, 150), 0),
	};
	check(cases);
}

TEST(Formulas, CombinationsFeaturesAndVip)
{
	// The bool of hasAnimation is stored as 0 or 1. The group 6, the function 999 and the VIP
	// level 16 must give 0 or false instead of failing.
	const Case cases[] = {
	    GIVES(PubHeroGroup::rate(EMHeroGroup::SAME_COUNTRY, 10, 1, 0.1, 1), 10),
	    GIVES(PubHeroGroup::rate(EMHeroGroup::SAME_COUNTRY, 10, 1, 0.1, 3), 20),
	    GIVES(PubHeroGroup::rate(EMHeroGroup::SAME_QUALITY, 3, 1, 0.4, 3), 24),
	    // The exact result is 63.
	    GIVES(PubHeroGroup::rate(EMHeroGroup::SAME_LEVEL, 7, 35, 0.1, 3), 62),
	    GIVES(PubHeroGroup::rate(6, 7, 35, 0.1, 3), 0),
	    GIVES(PubFunction::getGuide(EMFunction::role_peishi), 16),
	    GIVES(PubFunction::getGuide(EMFunction::melee), 0),
	    GIVES(PubFunction::hasAnimation(EMFunction::role), false),
	    GIVES(PubFunction::hasAnimation(EMFunction::vip), true),
	    GIVES(PubFunction::hasAnimation(999), false),
	    GIVES(PubFunction::getOpenLevel(EMFunction::melee), 35),
	    GIVES(PubVip::star3_reward_count(EMVip::VIP15), 5),
	    GIVES(PubVip::star3_reward_count(16), 0),
	};
	check(cases);
}

TEST(Formulas, RandomValuesStayInTheirRange)
{
	engine::Engine running;
	// Both start outside the expected range, so the first draw replaces them.
	double lowest = 9;
	double highest = 0;
	for (int i = 0; i < 1000; ++i) {
		const double gold = PubDesignGlobal::beauty_slim_hour_money_output();
		lowest = std::min(lowest, gold);
		highest = std::max(highest, gold);
		const double property = PubQuality::wear_extra_propertie_quality_ratio(EMQuality::GREEN);
		// EXPECT_TRUE doesn't print the number by itself, so it is added to the message.
		EXPECT_TRUE(property >= 0.2 && property < 0.5) << property;
	}
	// If the draws are spread evenly from 0.5 to 2.5, one in twenty falls into the lowest tenth
	// and one in twenty into the highest. A thousand draws practically can't miss either, so this
	// also notices a range that has become too narrow.
	EXPECT_TRUE(lowest >= 0.5 && lowest < 0.6) << lowest;
	EXPECT_TRUE(highest > 2.4 && highest < 2.5) << highest;
	// 0 is no quality, so there is nothing to draw and the result is fixed.
	EXPECT_EQ(PubQuality::wear_extra_propertie_quality_ratio(0), 0);
}

TEST(Formulas, ConstantsByName)
{
	// The name is put together from a stem and a number. Step 5 exists and step 6 doesn't, so the
	// end of such a series shows as nullopt rather than as a price of 0.
	EXPECT_EQ(PubDesignGlobal::byName("CIMELIA_MELTING_ONE_COIN_STEP" + std::to_string(5)), 10000);
	EXPECT_EQ(PubDesignGlobal::byName("CIMELIA_MELTING_ONE_COIN_STEP" + std::to_string(6)), std::nullopt);
	EXPECT_EQ(PubDesignGlobal::byName("RATE_FIVE_PROP"), PubDesignGlobal::RATE_FIVE_PROP);
}

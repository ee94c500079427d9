/*
 * Looks up how much of a right a VIP level grants. A constant table ties each right's number to
 * the column of the row that holds it and to the amount that players have anyway. times() searches
 * this table and adds both parts, so a right that lacks an entry there counts as 0.
 */
#include "kq/dm/VipRightDM.h"

#include "vtk/em/EmVipRight.h"
#include "vtk/pub/PubDesign.h"

#include <algorithm>
#include <iterator>

namespace {

struct Right {
	int em_vipRight;
	double VipRightColumns::*column;
	// What players have without any VIP level.
	int basicTimes = 0;
};

// Entries without a third value keep basicTimes at 0, so their column alone decides. The search
// takes the first match, so a right must not be listed twice.
constexpr Right rights[] = {
    {EmVipRight::auto_attack_level, &VipRightColumns::auto_attack_level},
    {EmVipRight::buy_energy_num, &VipRightColumns::buy_energy_num, PubDesign::MAX_BUY_ENERGY_TIMES},
    {EmVipRight::buy_hard_copy_num, &VipRightColumns::buy_hard_copy_num, 1},
    {EmVipRight::buy_life_num, &VipRightColumns::buy_life_num, PubDesign::MAX_BUY_LIFE_TIMES},
    {EmVipRight::buy_money_num, &VipRightColumns::buy_money_num, PubDesign::SHAKE_MONEY_TREE_GENERAL_TIMES},
    {EmVipRight::buy_sport_num, &VipRightColumns::buy_sport_num, PubDesign::MAX_BUY_PVP_TIME},
    {EmVipRight::coin_recruit_num, &VipRightColumns::coin_recruit_num, PubDesign::COST_COIN_RECRUIT_HERO_COMMEN_NUM},
    {EmVipRight::encroaching_double_reward, &VipRightColumns::encroaching_double_reward},
    {EmVipRight::hurt_pet_double_reward, &VipRightColumns::hurt_pet_double_reward},
    {EmVipRight::receive_tickets_num, &VipRightColumns::receive_tickets_num},
    {EmVipRight::train_pet_num, &VipRightColumns::train_pet_num},
    {EmVipRight::buy_value_fund, &VipRightColumns::buy_value_fund},
    {EmVipRight::copyNum, &VipRightColumns::copyNum},
    {EmVipRight::raids_level_10times, &VipRightColumns::raids_level_10times},
    {EmVipRight::a_key_lingering, &VipRightColumns::a_key_lingering},
    {EmVipRight::raids_siege_levels, &VipRightColumns::raids_siege_levels},
    {EmVipRight::reset_siege_levels, &VipRightColumns::reset_siege_levels},
    {EmVipRight::turntable_all_receive, &VipRightColumns::turntable_all_receive},
};

} // namespace

double VipRightDM::times(int em_vipRight) const
{
	// With 2 in the column buy_hard_copy_num, the result is 2 + 1 = 3. The member pointer reads
	// the column from this row.
	const auto* const right = std::ranges::find(rights, em_vipRight, &Right::em_vipRight);
	return right == std::end(rights) ? 0 : this->*right->column + right->basicTimes;
}

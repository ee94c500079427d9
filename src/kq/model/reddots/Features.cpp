/*
 * Finds the red dot rule that belongs to a feature (EMFunction) by searching a fixed table. A
 * feature without an entry gets a rule that returns false, so callers can call the result without
 * a null test.
 */
#include "kq/model/reddots/Dots.h"
#include "vtk/em/EMFunction.h"

#include <algorithm>
#include <iterator>

namespace {

struct FeatureDot {
	int em_function;
	Dot dot;
};

// The guild and society buttons share one rule, which asks whether EMFunction::guild is open, even
// for society.
constexpr FeatureDot buttons[] = {
    {EMFunction::activity, dots::welfareHub},  {EMFunction::bar, dots::recruiting},
    {EMFunction::beauty, dots::beauties},      {EMFunction::cimelia, dots::cimelias},
    {EMFunction::dailytask, dots::dailyTasks}, {EMFunction::equip, dots::equipment},
    {EMFunction::fight, dots::campaign},       {EMFunction::guild, dots::guild},
    {EMFunction::hero, dots::heroes},          {EMFunction::pvp, dots::arena},
    {EMFunction::reward, dots::rewardBox},     {EMFunction::role, dots::wears},
    {EMFunction::seige, dots::siege},          {EMFunction::shilian, dots::trials},
    {EMFunction::skill, dots::skills},         {EMFunction::society, dots::guild},
    {EMFunction::style, dots::styles},
};

} // namespace

Dot dots::ofFeature(int em_function)
{
	const FeatureDot* const button = std::ranges::find(buttons, em_function, &FeatureDot::em_function);
	return button == std::end(buttons) ? [] { return false; } : button->dot;
}

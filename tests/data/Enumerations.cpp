/*
 * Pins down what the enumeration classes answer through their static functions: ems() gives the
 * members in a fixed order, constains() looks for a value and byName() for an exact name. Lists
 * are compared in full, or by size and order for the long one of EMError, so a lost or moved
 * member fails here.
 */
#include "vtk/em/EMError.h"
#include "vtk/em/EMFavorAddVal.h"
#include "vtk/em/EMFuliViewType.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMHuodongViewType.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMPlatformChannel.h"
#include "vtk/em/EMQuality.h"

#include <gtest/gtest.h>

#include <algorithm>

using Values = std::vector<int>;

// The activity and welfare hubs show their tabs in this order.
TEST(Enumerations, KeepTheOrderOfTheList)
{
	EXPECT_EQ(EMMissionStatus::ems(), (Values{11, 0, 1, 2}));
	EXPECT_EQ(EMHeroQuality::ems(), (Values{1, 2, 3, 4, 41, 42, 5, 51, 52}));
	EXPECT_EQ(EMFavorAddVal::ems(), (Values{100, 10, 100, 200, 100, 0, 150, 300, 200}));
	EXPECT_EQ(EMFuliViewType::ems(), (Values{1, 30, 40, 35, 10, 50, 85, 99}));
	EXPECT_EQ(EMHuodongViewType::ems(),
	          (Values{5, 101, 55, 60, 11, 12, 13, 15, 20, 25, 75, 80, 70, 65, 100, 91, 92, 93, 94, 95, 96}));
	const Values codes = EMError::ems();
	EXPECT_EQ(codes.size(), 151u);
	// Reaching the end means that no code is followed by an equal or smaller one, so the codes
	// rise without duplicates.
	EXPECT_EQ(std::ranges::adjacent_find(codes, std::greater_equal()), codes.end());
}

TEST(Enumerations, FindMembersByValueAndExactName)
{
	EXPECT_TRUE(EMGuildMemberJob::constains(0));
	EXPECT_FALSE(EMQuality::constains(0));
	EXPECT_FALSE(EMQuality::constains(EMHeroQuality::PURPLE_1));
	// A fraction must not be cut down to a whole number before the comparison.
	EXPECT_FALSE(EMQuality::constains(1.5));

	EXPECT_EQ(EMPlatformChannel::byName("HUAWEI"), 1000054);
	EXPECT_EQ(EMPlatformChannel::byName("huawei"), std::nullopt);
	EXPECT_EQ(EMFunction::byName("bar_eMRecruit3"), EMFunction::bar_eMRecruit3);
	EXPECT_EQ(EMFunction::byName("bar_eMRecruit5"), std::nullopt);
}

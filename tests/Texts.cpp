/*
 * Compares texts from the two locale classes, some built from values and some constant, with the
 * exact strings expected.
 */
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/LocaleUpdate.h"

#include <gtest/gtest.h>

TEST(Texts, PutValuesIntoTheirPlaces)
{
	// The value given to SayFrom looks like placeholders and an escape, and must come out
	// unchanged; 8.5 must keep its fraction.
	const std::pair<std::string, const char*> cases[] = {
	    {LocaleGlobal::levelUnlock(30), "30级解锁"},
	    {LocaleGlobal::free_times(0), "免费0次"},
	    {LocaleGlobal::discount(8.5), "8.5折"},
	    {LocaleGlobal::RankIndex2("4-8"), "4-8名"},
	    {LocaleGlobal::shenmi_jiangli(3, 5), "通过第3关可获得神秘奖励，VIP5双倍"},
	    {LocaleGlobal::STARTFIGHT_HUANGCHENG_AFTER("关羽", 9), "即将开始与【关羽】的战斗 9秒"},
	    {LocaleGlobal::NOTENOUGHGUILDMONEY(3200, 2), "需要3200公会基金，需要公会达到2级"},
	    {LocaleGlobal::SayFrom("%d{name}\\n"), "%d{name}\\n对您说"},
	    {LocaleGlobal::NOTENOUGH_HUANGCHENG_GUILD,
	     "皇城争霸活动需要4个公会入围才可开启!\n每周参与围攻长安活动前16名的公会可以入围皇城争霸！"},
	    {std::string(LocaleUpdate::tip_unziping) + "7/9", "正在解压缩资源7/9"},
	};
	for (const auto& [text, expected] : cases) {
		EXPECT_EQ(text, expected);
	}
}

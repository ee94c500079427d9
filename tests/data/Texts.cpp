/*
 * Checks the texts that players read: labels with values put into them, labels that don't exist,
 * the texts and codes of replies, and the wording of the data files. The first three tests compare
 * function results with tables of expected values. The last one reads the JSON files from disk and
 * searches them for words that have been given up in favour of others.
 */
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMSearchEventType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/LocaleUpdate.h"
#include "vtk/locale/Refusal.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>

using engine::Value;

TEST(Texts, InsertValues)
{
	// The left side is a std::string even where the label isn't, so the comparison is one of
	// contents and not of pointers.
	const std::pair<std::string, const char*> cases[] = {
	    {LocaleGlobal::levelUnlock(30), "30级解锁"},
	    {LocaleGlobal::free_times(0), "免费0次"},
	    {LocaleGlobal::discount(8.5), "8.5折"},
	    {LocaleGlobal::RankIndex2("4-8"), "4-8名"},
	    {LocaleGlobal::shenmi_jiangli(3, 5), "通过第3关可获得神秘奖励，VIP5双倍"},
	    {LocaleGlobal::STARTFIGHT_HUANGCHENG_AFTER("关羽", 9), "即将开始与【关羽】的战斗 9秒"},
	    {LocaleGlobal::NOTENOUGHGUILDMONEY(3200, 2), "需要3200公会基金，需要公会达到2级"},
	    {LocaleGlobal::SayFrom("%d{name}\\n"), "%d{name}\\n对您说"},
	    {LocaleGlobal::getTourReportDes(EMSearchEventType::MEET_ROB_EVENT, "蜀国领地", 500),
	     "队伍在蜀国领地，【遭遇打劫】损失了500铜币。"},
	    {LocaleGlobal::NOTENOUGH_HUANGCHENG_GUILD,
	     "皇城争霸活动需要4个公会入围才可开启!\n每周参与围攻长安活动前16名的公会可以入围皇城争霸！"},
	    {std::string(LocaleUpdate::tip_unziping) + "7/9", "正在解压缩资源7/9"},
	};
	for (const auto& [text, expected] : cases) {
		EXPECT_EQ(text, expected);
	}
}

TEST(Texts, AreEmptyForMembersWithoutALabel)
{
	// An unknown or unfitting value gives an empty text and no error. Having no job is different:
	// no_job is a member with a label of its own, while an empty value has none.
	const std::pair<std::string, const char*> cases[] = {
	    {LocaleGlobal::getPropertyName(EMPropType::ATTACK_MAGIC_PERCENT), "法攻"},
	    {LocaleGlobal::getPropertyName(EMPropType::UNDIZZINESS), ""},
	    {LocaleGlobal::getPropertiesName(EMProperties::STYLE_TICKET), ""},
	    {LocaleGlobal::tipDropLocation(EMDropLocation::CASH_COW), ""},
	    {LocaleGlobal::GuildJobName(EMGuildMemberJob::no_job), "会员"},
	    {LocaleGlobal::GuildJobName({}), ""},
	    {LocaleGlobal::getGroupName(0), ""},
	    {LocaleGlobal::getGroupName(-1), ""},
	    {LocaleGlobal::getGroupName("1"), ""},
	};
	for (const auto& [text, expected] : cases) {
		EXPECT_EQ(text, expected);
	}
}

TEST(Texts, DescribeResultCodes)
{
	EXPECT_EQ(LocaleEMError::label(EMError::BEAUTY_LINGER_MAX_TIME_LIMIT), "亲密美人次数上限");
	// A text isn't read as a number here, so "0" is as silent as an unknown code or no value at
	// all.
	for (const Value& silent : {Value(EMError::PARAM_ERROR), Value(77), Value("0"), Value()}) {
		EXPECT_EQ(LocaleEMError::label(silent), "") << silent;
	}
	EXPECT_EQ(refusalText(EMError::PACK_FULL), "包裹满");
	// Where there is no text to show for a code, the player gets the general word for failure.
	EXPECT_EQ(refusalText(EMError::GUILD_PERMISSION_NOT_ENOUGH), "失败");

	// A reply may carry its code as em_error or as error, and em_error wins if both are there.
	// Codes may be floating-point numbers, as 50001.0 shows. A text or an unknown number counts as
	// FAILED, but a reply without either field counts as SUCCESS.
	const std::pair<Value, int> replies[] = {
	    {Value::record({{"em_error", 206}}), EMError::PACK_FULL},
	    {Value::record({{"error", 50001.0}}), EMError::GUILD_BATTLE_ACTIVITE_END},
	    {Value::record({{"em_error", 0}, {"error", 1}}), EMError::SUCCESS},
	    {Value::record({{"em_error", "0"}}), EMError::FAILED},
	    {Value::record({{"em_error", 99999}}), EMError::FAILED},
	    {Value::record({{"servers", Value::list()}}), EMError::SUCCESS},
	};
	for (const auto& [reply, code] : replies) {
		EXPECT_EQ(resultCode(reply), code) << reply;
	}
}

// Players should find one word for one thing. The error texts of the servers are fixed and not part of this.
TEST(Texts, HaveOneWordForOneThing)
{
	// The first word of each pair must not occur, and the second is the one to use instead.
	const std::pair<const char*, const char*> words[] = {
	    {"相伴", "缠绵"},         {"将魂", "将灵"}, {"精灵", "星灵"},        {"军费", "赏金"},
	    {"职务", "职位"},         {"喂养", "培养"}, {"商城", "商店"},        {"红颜", "美人"},
	    {"每日任务", "日常任务"}, {"饰品", "配饰"}, {"攻城掠地", "攻城略地"}};
	// The paths are relative, so the test has to start in the folder that contains app. A missing
	// folder makes the iterator throw. Subfolders aren't searched.
	for (const char* folder : {"app/res/UIStudio/UI", "app/res/datas"}) {
		for (const auto& file : std::filesystem::directory_iterator(folder)) {
			if (file.path().extension() != ".json") {
				continue;
			}
			std::ifstream stream(file.path());
			// Reads the whole file, as an empty iterator marks the end of a stream.
			const std::string content{std::istreambuf_iterator<char>(stream), {}};
			for (const auto& [other, word] : words) {
				EXPECT_EQ(content.find(other), std::string::npos) << file.path() << " should say " << word;
			}
		}
	}
}

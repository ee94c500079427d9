/*
 * Fills a guild's card once, in the constructor, from the guild's record, the records of its
 * members and a rank that is handed over separately. The members are sorted by post first, because
 * both the president's name and the order of the rows depend on it.
 */
#include "kq/component/guild/GuildEntry.h"
#include "kq/component/guild/GuildMember.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/rules/Levels.h"
#include "vtk/dp/Guild.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/vo/GuildMemberVO.h"

#include <algorithm>

using engine::Value;

namespace {

// The card of any guild: its level, its place in the war for the city king, its notice and its members.
class GuildRankInfo : public PopUp {
public:
	GuildRankInfo(const Value& record, const Value& memberRecords, int rank);

private:
	ScrollViewAsync rows;
};

GuildRankInfo::GuildRankInfo(const Value& record, const Value& memberRecords, int rank)
    : PopUp("MainScene_Information", "Panel_Information", "T_Btn_Cancel", ClickSound::None)
{
	const Guild guild(record);
	std::vector<GuildMemberVO> members(memberRecords.items().begin(), memberRecords.items().end());
	// Stable, so members with the same post keep the order in which they were given.
	std::ranges::stable_sort(members, {}, [](const GuildMemberVO& member) { return rankOfPost(member.guildJob); });
	control("T_Text_Name").setText(guild.name.text());
	control("T_Text_Lv").setText(std::to_string(Utils::getGuildLevel(guild.exp.number()).level));
	// The limit follows from the guild's experience, like the level above.
	control("T_Text_people").setText(membersOfLimit(std::ssize(members), guild.exp.number()));
	// A rank of 0 or less means that the guild has no place.
	control("T_Text_Ranking").setText(rank > 0 ? std::to_string(rank) : LocaleGlobal::NONOW);
	control("T_Text_Announcement").setText(guild.notice.text());
	// After sorting, looking at the first member is enough. If the list is empty or begins with
	// another post, the text of the layout stays.
	if (!members.empty() && members.front().guildJob == EMGuildMemberJob::president) {
		control("T_Text_President").setText(members.front().user_name.text());
	}
	// The callback holds its own copy of the sorted members, since the local vector ends with the
	// constructor. Places begin at 1, hence place - 1.
	rows.fill(control<engine::ScrollView>("ScrollView_Items"),
	          {static_cast<int>(members.size()), "MainScene_List", "Panel_RewardDetail_0_1",
	           [members](engine::Widget& row, int place) {
		           showMember(row, members[place - 1], {"T_Text_Lv", "T_Text_Name", "T_Text_Power", "T_Text_Title"});
	           }},
	          1, {.spaceY = 4});
}

Value exampleGuild()
{
	return Value::record({{"name", "虎贲军"}, {"exp", 30000}, {"notice", "每天上线，周二周四晚上九点集合！"}});
}

Value exampleMembers()
{
	Value members = Value::list();
	for (int place = 0; place < 12; ++place) {
		// The first five members get the posts 4, 3, 2, 1 and 0, and the remaining seven get 0.
		members.append(Value::record({{"user_id", place},
		                              {"user_name", "赵子龙" + std::to_string(place)},
		                              {"user_level", 60 - place},
		                              {"user_fightValue", 400000 - 9000 * place},
		                              {"guildJob", place < 5 ? 4 - place : 0}}));
	}
	return members;
}

} // namespace

static const ScreenEntry<GuildRankInfo, Value, Value, int> entry("GuildRankInfo", exampleGuild, exampleMembers, 3);

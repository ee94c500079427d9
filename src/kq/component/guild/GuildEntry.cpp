/*
 * Fills the controls of a guild's row and of the page line below a list. A guild's level and its
 * member limit aren't read from the record: both are derived from its experience through
 * Utils::getGuildLevel, so they agree with each other.
 */
#include "kq/component/guild/GuildEntry.h"

#include "kq/rules/Levels.h"
#include "kq/util/Text.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/vo/GuildInfoVO.h"

#include "engine/Widget.h"

using engine::control;

void showGuild(engine::Node& row, const GuildInfoVO& guild, int rank)
{
	const double exp = guild.exp.number();
	control(row, "T_Value_Ranker").setText(std::to_string(rank));
	control(row, "T_Value_Level").setText(std::to_string(Utils::getGuildLevel(exp).level));
	control(row, "T_Text_GuildName").setText(guild.name.text());
	control(row, "T_Text_LeaderName").setText(guild.user_name_admin.text());
	control(row, "T_Text_Vitality").setText(Utils::textOf(guild.vitality));
	control(row, "T_Text_Member").setText(membersOfLimit(guild.userCount.integer(), exp));
}

void showPage(engine::Node& list, int page, int pageCount)
{
	control(list, "T_PageCurrent").setText(std::to_string(page));
	control(list, "T_PageTotal").setText(std::to_string(pageCount));
	const auto allow = [&list](const char* button, bool isPossible) {
		control(list, button).setBright(isPossible);
		control(list, button).setTakesQuickTaps(isPossible);
	};
	// Pages count from 1. On page 1 of 3 only the next arrow is bright; with a single page, or a
	// count of 0, both are grey.
	allow("T_Btn_Pre", page > 1);
	allow("T_Btn_Next", page < pageCount);
}

int memberLimit(double exp)
{
	// Experience gives the level, and the level gives the number of members.
	return static_cast<int>(PubDesignGlobal::guild_member_count(Utils::getGuildLevel(exp).level));
}

std::string membersOfLimit(std::int64_t count, double exp)
{
	return std::to_string(count) + "/" + std::to_string(memberLimit(exp));
}

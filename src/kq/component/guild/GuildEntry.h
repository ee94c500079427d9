#pragma once

#include <cstdint>
#include <string>

namespace engine {
class Node;
}
class GuildInfoVO;

// Shows a guild in a list, with its place in the ranking of all guilds. The row has these controls:
//
//	T_Value_Ranker, T_Value_Level, T_Text_GuildName
//	T_Text_LeaderName     the president
//	T_Text_Vitality
//	T_Text_Member         how many members it has, of those that its level allows
void showGuild(engine::Node& row, const GuildInfoVO& guild, int rank);

// Shows below such a list which page it is. The arrow that leads no further is grey.
void showPage(engine::Node& list, int page, int pageCount);

// How many members a guild with this experience can have.
int memberLimit(double exp);
// For example "18/26".
std::string membersOfLimit(std::int64_t count, double exp);

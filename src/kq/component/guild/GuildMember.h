#pragma once

namespace engine {
class Node;
class Value;
} // namespace engine
class Record;

// A member of a guild in a list. Several kinds of records describe members; all of them have the fields of
// GuildMemberVO that are shown here.

// The controls of a row.
struct MemberLabels {
	const char* level;
	const char* name;
	const char* fightValue;
	// In the colour of the post.
	const char* post;
};
// The player himself sees his current fight value, which the server may not know yet.
void showMember(engine::Node& row, const Record& member, const MemberLabels& labels);

// For sorting by post (EMGuildMemberJob): 1 for the president, and the highest number for members without a post.
int rankOfPost(const engine::Value& em_guildMemberJob);

#pragma once

#include "engine/Value.h"

#include <cstdint>
#include <string>
#include <vector>

// What the siege of the capital and the war for the city king have in common.
namespace practice {

class Player;
class World;

// The squares in which the players of both wars wait (EMGameSceneType). Those who are there hear of everybody who
// enters or leaves. Who loses his connection leaves, too.
void enterSquare(Player& player, int em_gameSceneType);
void leaveSquare(Player& player, int em_gameSceneType);
bool isInSquare(const Player& player, int em_gameSceneType);
// For the end of a war, and before the next one. Those who were there until then count as online until then, which can
// be long ago if the program was closed. The clients leave by themselves, so they are told nothing.
void emptySquare(World& world, int em_gameSceneType, std::int64_t until);

// The guilds that play for the city king, the best one of the latest siege first. Without a siege so far, these are the
// guilds in which somebody plays, and then the strongest others.
struct ShortList {
	std::vector<int> guilds; // by their ids
};
inline constexpr int longestShortList = 16;
std::vector<int> shortList(const World& world);

// Nobody leaves his guild during a war. Returns the EMError for that, or success.
int refusalDuringWars(const World& world);

// Members can't take part in a war on the day on which they join their guild.
bool hasJoinedToday(const Player& player);

// Whether a player without a client comes to a war that opens. Most do, but others stay away each time.
bool comesToWar(const Player& player);

// Each war begins at 21:00 on its day of the week (0 is Sunday). Its square opens ten minutes before that, or later if
// the war was missed. `planned` keeps when the latest war that has been opened or left out begins; `known` is the
// beginning of the one whose state the world has.
void openWeekly(World& world, int weekday, std::int64_t& planned, std::int64_t known,
                bool (*open)(World& world, std::int64_t begins));

// Sends news of this kind (EMAlertType) to all players, or to the members of a guild, if it is recent.
void announce(World& world, std::int64_t happenedAt, int em_alertType, const std::string& name = "", int value = 0);
void announceTo(World& world, std::int64_t happenedAt, int guild_id, int em_alertType, const std::string& name,
                int value = 0, int round = 0);

// The members of a guild, and whether they are in the square: records GuildMemberDetailBattleVO.
engine::Value attendanceRecords(const World& world, int guild_id, int em_gameSceneType);

} // namespace practice

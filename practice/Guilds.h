#pragma once

#include "engine/Value.h"
#include "practice/Numbered.h"
#include "vtk/packed/GuildStock.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class PubModel;

namespace practice {

class Player;
class World;

// What GuildStock::left holds if only each member has a limit.
constexpr int unlimitedStock = 0xFF;

struct GuildApplication {
	int id = 0;
	int user_id = 0;
	std::int64_t time = 0;
};

struct GuildLogEntry {
	int em_guildLog = 0;
	int user_id = 0;
	std::string user_name;
	int logValue = 0;
	std::int64_t time = 0;
};

// A guild of a world. Its members and their posts stand in the players' records: Player::guild_id and
// PlayerRecord::membership.
struct Guild {
	int id = 0;
	std::string name;
	std::string notice;
	int exp = 0;
	int wealth = 0;
	int vitality = 0;
	int petHouseLevel = 1;
	int petExp = 0;
	int templeLevel = 1;
	int shopLevel = 1;
	// One for each offer of the design table. A new day brings a new stock with another key.
	Numbered<packed::GuildStock> stock;
	int shopKey = 1;
	// What applicants need.
	int levelLimit = 1;
	int fightLimit = 1;
	std::vector<GuildApplication> applications;
	std::vector<GuildLogEntry> log; // the oldest first

	int level() const;
	int mostMembers() const;
	void note(int em_guildLog, const Player& player, int logValue = 0);
	void renewStock(const PubModel& design);
};

// All guilds of a world. At the beginning most of the players without a client have one.
struct Guilds {
	std::vector<Guild> all;
	int lastId = 0;
	int lastApplication = 0;

	void begin(World& world);
	// nullptr if there is no such guild. The pointer becomes invalid when a guild is founded or dismissed.
	Guild* withId(int id);
	// In the order of the ranking, which shows the level and the vitality.
	std::vector<const Guild*> ranked() const;
};

// nullptr for players without a guild.
Guild* guildOf(const Player& player);
// The president comes first, then those with the highest contribution.
std::vector<Player*> membersOf(const World& world, int guild_id);
// Each guild has one, since the last member can only leave it by dismissing it.
Player& presidentOf(const World& world, const Guild& guild);
// A damaged file may hold guilds whose members are lost.
void dismissEmptyGuilds(World& world);
// The president and the governors.
bool isLeader(const Player& player);
// How many applications the player can answer. None if he isn't a leader.
int applicationsFor(const Player& player);
// Tells all members who are online, since posts change, too.
void tellApplications(const World& world, const Guild& guild);

// What a member without a client does to the beast of his guild in a day.
int dailyDamageToBeast(const Player& neighbour);

Guild& foundGuild(Player& president, std::string name);
// Founds a guild with members, applicants and the means for new buildings.
void leadGuild(Player& president);
void applyTo(Guild& guild, const Player& applicant);
// Withdraws all applications of the player.
void enterGuild(Player& player, Guild& guild, int em_guildMemberJob = 0);
// Leaves the player without a guild, and the guild without a president if he was the last member.
void leaveGuild(Player& player);
// Sends a push to all members who are online.
void pushToGuild(const World& world, int guild_id, std::string_view push);

// The records Guild and UserGuild, as clients receive them.
engine::Value guildRecord(const World& world, const Guild& guild);
engine::Value membershipRecord(const Player& player);
// The members of a guild, records GuildMemberVO.
engine::Value memberRecords(const World& world, int guild_id);

} // namespace practice

/*
 * Keeps track of who waits in the squares before the two guild wars, opens a war each week and
 * sends its news. Who is in a square is kept as player ids by scene, in state that belongs to the
 * world: enterSquare and leaveSquare change it and tell the others there, while emptySquare clears
 * it silently. A check each second removes players whose client has lost its connection. The other
 * functions settle what both wars have to know, such as which guilds play, who may take part and
 * who attends.
 */
#include "practice/answers/GuildWars.h"

#include "engine/Clock.h"
#include "kq/rules/GameDay.h"
#include "practice/Answers.h"
#include "practice/Guilds.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"
#include "practice/answers/Activities.h"
#include "practice/answers/CapitalSiege.h"
#include "practice/answers/CityKing.h"
#include "practice/answers/News.h"
#include "vtk/em/EMGameSceneType.h"

#include <algorithm>
#include <map>
#include <set>
#include <utility>

using engine::Value;

namespace practice {

namespace {

// The ids of the players in the squares.
struct Squares {
	std::map<int, std::set<int>> players;
};

void tellOthers(const Player& player, int em_gameSceneType, std::string_view push, const Value& value)
{
	// The player himself is skipped, so it makes no difference to him whether he is put into the
	// set before or after this call.
	for (Player* other : player.world.players()) {
		if (other != &player && isInSquare(*other, em_gameSceneType)) {
			other->push(push, {value});
		}
	}
}

// Takes out who is no longer connected.
void clearSquares(World& world)
{
	for (const auto& [em_gameSceneType, players] : world.of<Squares>().players) {
		// Walks over a copy, because leaveSquare erases from this very set. It looks the scene up
		// by a key that exists, so the map of the outer loop doesn't change. Players without a
		// client stay, whatever online() says of them.
		for (const int id : std::set(players)) {
			if (Player& player = *world.server.players.withId(id); player.hasClient() && !player.online()) {
				leaveSquare(player, em_gameSceneType);
			}
		}
	}
}

// The client asks for them when it has built the square, so that it can't miss an invitation any more. Those with a
// client come first, because the player sees only some of them at a time.
Reply loadOthers(Player& player, int em_gameSceneType)
{
	if (em_gameSceneType == EMGameSceneType::BATTLE_STRIVE_SCENE) {
		inviteToDuel(player);
	}
	Value others = Value::list();
	for (const bool hasClient : {true, false}) {
		for (const Player* other : player.world.players()) {
			if (other != &player && other->hasClient() == hasClient && isInSquare(*other, em_gameSceneType)) {
				others.append(walkerRecord(*other));
			}
		}
	}
	return {{"user", others}};
}

std::vector<Value> newsOf(int em_alertType, const std::string& name, int value, int round = 0)
{
	// The client reads these by position: the round is the fifth value and the number that belongs
	// to the news the seventh.
	return {em_alertType, name, 0, 0, round, 0, value, 0};
}

const Feature squares([](Answers& answer) {
	answer.eachSecond(clearSquares);
	answer("loadPreSceneUsers", loadOthers);
});

} // namespace

void enterSquare(Player& player, int em_gameSceneType)
{
	// insert reports false for somebody who is already there, so entering twice is announced once.
	if (player.world.of<Squares>().players[em_gameSceneType].insert(player.id).second) {
		tellOthers(player, em_gameSceneType, "pushNotifyUserEnterInPreScene", walkerRecord(player));
	}
}

void leaveSquare(Player& player, int em_gameSceneType)
{
	if (player.world.of<Squares>().players[em_gameSceneType].erase(player.id) > 0) {
		tellOthers(player, em_gameSceneType, "pushNotifyUserRemoveInPreScene", player.id);
	}
}

bool isInSquare(const Player& player, int em_gameSceneType)
{
	// Uses find and not operator[], so that a question about a scene that nobody has entered adds
	// no empty square.
	const auto& squares = player.world.of<Squares>().players;
	const auto square = squares.find(em_gameSceneType);
	return square != squares.end() && square->second.contains(player.id);
}

void emptySquare(World& world, int em_gameSceneType, std::int64_t until)
{
	auto& players = world.of<Squares>().players[em_gameSceneType];
	for (const int id : std::exchange(players, {})) {
		std::int64_t& lastOnline = world.server.players.withId(id)->lastOnline;
		// The time only moves forward, and the new one is never later than now. If the war ended
		// at 21:30 and it is 22:00, a player last seen at 21:10 gets 21:30, while one last seen at
		// 21:45 keeps his time.
		lastOnline = std::max(lastOnline, std::min(until, world.server.now()));
	}
}

std::vector<int> shortList(const World& world)
{
	std::vector<int> guilds = world.of<ShortList>().guilds;
	if (guilds.empty()) {
		for (const Guild* guild : world.of<Guilds>().ranked()) {
			guilds.push_back(guild->id);
		}
		// Being stable, the partition keeps the order by rank both among the guilds with a client
		// and among the rest.
		std::ranges::stable_partition(guilds, [&world](int id) {
			return std::ranges::any_of(membersOf(world, id), [](const Player* member) { return member->hasClient(); });
		});
	}
	// Without the minimum, resize would fill a shorter list up with guilds of id 0.
	guilds.resize(std::min<std::size_t>(guilds.size(), longestShortList));
	return guilds;
}

int refusalDuringWars(const World& world)
{
	// If both wars are on, the siege decides the error.
	return isCapitalSiegeOn(world) ? EMError::GUILD_BATTLE_CHANGAN_IN_ACTIVITY
	       : isCityKingOn(world)   ? EMError::GUILD_BATTLE_STRIVE_IN_ACTIVITY
	                               : EMError::SUCCESS;
}

bool hasJoinedToday(const Player& player)
{
	const std::int64_t dayEnds = player.world.dayEnds();
	// The end of the day belongs to the next day: who joined exactly at dayEnds hasn't joined
	// today.
	return player.membership.joinedAt >= Utils::daysLater(dayEnds, -1) && player.membership.joinedAt < dayEnds;
}

bool comesToWar(const Player& player)
{
	constexpr int absent = 8; // one in so many
	// Each call rolls anew, so ask once per player and war and keep the answer. Players with a
	// client always get false, without a roll, since they come by themselves.
	return !player.hasClient() && player.server.dice.whole(1, absent) > 1;
}

void openWeekly(World& world, int weekday, std::int64_t& planned, std::int64_t known,
                bool (*open)(World& world, std::int64_t begins))
{
	constexpr int countdown = 10 * 60;
	if (!world.server.of<Calendar>().isFollowed) {
		return;
	}
	const engine::Clock& clock = engine::deviceClock();
	// Looking ten minutes ahead makes a war count as begun as soon as its countdown starts.
	const std::int64_t now = world.server.now() + countdown;
	engine::Calendar latest = clock.calendar(now);
	// Goes back to the latest such weekday. On a Wednesday (3), a war on Saturday (6) gives (3 - 6
	// + 7) % 7 = 4 days; on the day itself it gives 0. Early in a month the day can fall below 1,
	// which clock.seconds has to accept.
	latest.day -= (latest.weekday - weekday + 7) % 7;
	latest.hour = 21;
	latest.minute = 0;
	latest.second = 0;
	// Happens only on the day of the war itself. At 20:49 `now` is 20:59, so last week's war is
	// still the latest; from 20:50 on it is today's.
	if (clock.seconds(latest) > now) {
		latest.day -= 7;
	}
	const std::int64_t begins = clock.seconds(latest);
	// With the present as `planned`, only a war in its countdown can still open, because no other
	// begins later than that.
	if (world.server.isFromWrongClock(planned)) {
		// All wars until now have been opened or left out.
		planned = world.server.now();
	}
	// If the clock was behind, the latest war may be the one that the world knows.
	if (std::exchange(planned, begins) < begins && known != begins) {
		open(world, begins);
	}
}

void announce(World& world, std::int64_t happenedAt, int em_alertType, const std::string& name, int value)
{
	if (isRecent(world, happenedAt)) {
		world.push("pushAlerts", newsOf(em_alertType, name, value));
	}
}

void announceTo(World& world, std::int64_t happenedAt, int guild_id, int em_alertType, const std::string& name,
                int value, int round)
{
	if (isRecent(world, happenedAt)) {
		for (Player* member : membersOf(world, guild_id)) {
			member->push("pushAlerts", newsOf(em_alertType, name, value, round));
		}
	}
}

Value attendanceRecords(const World& world, int guild_id, int em_gameSceneType)
{
	// The client gets these as the numbers 0, 1 and 2, so their order matters.
	enum Status { Offline, Elsewhere, InSquare };
	Value records = Value::list();
	for (const Player* member : membersOf(world, guild_id)) {
		// The square is asked first: a member who waits there counts as present even if he isn't
		// online, as can be the case without a client.
		const Status status = isInSquare(*member, em_gameSceneType) ? InSquare : member->online() ? Elsewhere : Offline;
		records.append(Value::record({{"id", member->id},
		                              {"guild_id", guild_id},
		                              {"user_id", member->id},
		                              {"user_name", member->name},
		                              {"user_level", member->level},
		                              {"user_fightValue", member->fightValue()},
		                              {"totalContribution", member->membership.totalContribution},
		                              {"guildJob", member->membership.guildJob},
		                              {"battleStatus", static_cast<int>(status)}}));
	}
	return records;
}

} // namespace practice

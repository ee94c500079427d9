/*
 * Keeps the players of all worlds in one list, ordered by id, and finds, creates and restores
 * them. New players and neighbours get their id, world, name and role in one add function, which
 * passes them on to a second one that puts them into the list and their world. Restored players go
 * to the second one directly, as their records bring these members along. Lookups that hand out a
 * player touch him first, since the caller may change him.
 */
#include "practice/Players.h"

#include "engine/Text.h"
#include "kq/util/Text.h"
#include "practice/Guilds.h"
#include "practice/SamplePlayer.h"
#include "practice/Server.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/packed/Slot.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace practice {

namespace {

// A random name is one of these followed by a given name. With 20 of each, there are 400 names for
// either sex before numbers are needed.
constexpr const char* families[] = {"赵",   "马",   "黄",   "陆",   "徐",   "郭",   "荀",   "贾",   "程",   "韩",
                                    "诸葛", "司马", "夏侯", "公孙", "上官", "欧阳", "慕容", "令狐", "东方", "南宫"};
constexpr const char* men[] = {"长风", "子义", "伯言", "公明", "文远", "元让", "孟起", "汉升", "逸尘", "翼德",
                               "奉先", "士元", "幼常", "伯约", "青锋", "公瑾", "子敬", "兴霸", "云飞", "破虏"};
constexpr const char* women[] = {"月英", "采薇", "若兰", "清婉", "文姬", "如玉", "云裳", "红袖", "飞燕", "素心",
                                 "灵犀", "婉儿", "念慈", "雪凝", "青鸾", "芷若", "锦瑟", "疏影", "暮雪", "晚晴"};

constexpr int firstId = 10001;

// Whoever asks for a player may change him.
Player* touched(Player& player)
{
	player.touch();
	return &player;
}

template <std::size_t count>
std::string any(engine::Random& dice, const char* const (&names)[count])
{
	return names[dice.whole(0, count - 1)];
}

} // namespace

// A name that DelS would alter is refused, not corrected, so the caller can use the name exactly
// as it was checked.
bool isValidName(std::string_view name, std::size_t longest)
{
	return !name.empty() && engine::characterCount(name) <= longest && Utils::DelS(name) == name;
}

Player* Players::of(const std::string& account, int server_id) const
{
	const auto found = std::ranges::find_if(
	    all, [&](const auto& player) { return player->account == account && player->server_id == server_id; });
	return found == all.end() ? nullptr : touched(**found);
}

Player* Players::withId(int id) const
{
	// The binary search needs ascending ids. New players get the last id plus one, and restore
	// adds them in the order of a sorted map.
	const auto found = std::ranges::lower_bound(all, id, {}, [](const auto& player) { return player->id; });
	return found != all.end() && (*found)->id == id ? touched(**found) : nullptr;
}

bool Players::hasName(const std::string& name) const
{
	return std::ranges::any_of(all, [&](const auto& player) { return player->name == name; });
}

bool Players::hasRoom(int server_id) const
{
	constexpr std::int64_t day = 24 * 60 * 60;
	const std::int64_t yesterday = server.now() - day;
	// Players who are offline keep their place for a day after they were last online. Those
	// without a client don't count.
	return std::ranges::count_if(all, [=](const auto& player) {
		       return player->server_id == server_id && player->hasClient() &&
		              (player->online() || player->lastOnline > yesterday);
	       }) < server.mostLords;
}

Player& Players::create(const Account& account, int server_id, const std::string& name, int em_roleType)
{
	// This has to happen before the player is added, since afterwards the world would no longer be
	// empty.
	if (World& world = server.world(server_id); world.players().empty()) {
		createNeighbours(world, name);
	}
	const int level = account.firstLevel();
	PlayerRecord record = level == 0         ? newPlayer(server.design())
	                      : account.isBusy() ? busyPlayer(level, server.design(), server.now())
	                                         : samplePlayer(level, server.design());
	Player& player = add(account.name, std::move(record), server_id, name, em_roleType);
	// A guild needs a player who already belongs to the world, so this waits until he has been
	// added.
	if (account.isBusy()) {
		leadGuild(player);
	}
	return player;
}

// Half of them are below a third of the highest level. Those of the same level differ by their equipment and by what
// else they have spent their time on.
void Players::createNeighbours(World& world, const std::string& firstPlayer)
{
	constexpr int lowest = 3;
	constexpr int highest = 100;
	PlayerRecord sample;
	engine::Random dice;
	int handicap = 0;
	for (int number = 0; number < server.neighbours; ++number) {
		// Runs from 0 for the first neighbour to 1 for the last. The lower bound of 1 avoids a
		// division by zero when there is just one.
		const double share = number / std::max(server.neighbours - 1.0, 1.0);
		// With 11 neighbours, the sixth has a share of 0.5. Raised to 1.5 that is about 0.354,
		// which gives level 3 + 34 = 37. The last one gets 100.
		const int level = lowest + static_cast<int>((highest - lowest) * std::pow(share, 1.5));
		// Levels never fall from one neighbour to the next, so equal ones are adjacent and can
		// share a sample. The third of a level has a handicap of 2, and his equipment is 2 levels
		// lower.
		handicap = level == sample.level ? handicap + 1 : 0;
		sample = handicap > 0 ? sample : samplePlayer(level, server.design());
		PlayerRecord neighbour = sample;
		for (packed::Slot& piece : neighbour.usedEquips) {
			piece.level = std::max(piece.level - handicap, 0);
		}
		addPassions(neighbour, server.design(), dice);
		const int lord = number % 2 ? EMRoleType::FEMALE : EMRoleType::MALE;
		std::string name = freeName(lord);
		// The first player isn't in the list yet, so freeName can't know that his name is taken.
		while (name == firstPlayer) {
			name = freeName(lord);
		}
		add("", std::move(neighbour), world.server_id, name, lord);
	}
}

void Players::restore(Storage& storage)
{
	std::map<int, Storage::Values> stored = storage.all("player");
	// A player of an older version gets what has been added since.
	const PlayerRecord initial = stored.empty() ? PlayerRecord() : newPlayer(server.design());
	for (auto& [id, values] : stored) {
		const std::string account = values["account"].text();
		// The account isn't part of the record. It has to go before the remaining values are
		// handed to the player.
		values.erase("account");
		PlayerRecord record = initial;
		record.restore(values);
		add(account, std::move(record)).restore(std::move(values));
	}
}

std::string Players::freeName(int em_roleType)
{
	std::string name;
	// After ten tries most names are taken, so a number is added.
	for (int tries = 0; name.empty() || hasName(name); ++tries) {
		name = any(server.dice, families) + any(server.dice, em_roleType == EMRoleType::FEMALE ? women : men) +
		       (tries < 10 ? "" : std::to_string(server.dice.whole(1, 999)));
	}
	return name;
}

Player& Players::add(const std::string& account, PlayerRecord record, int server_id, const std::string& name,
                     int em_roleType)
{
	// The last player has the highest id, so the next number is free: 10001, then 10002, and so
	// on.
	record.id = all.empty() ? firstId : all.back()->id + 1;
	record.server_id = server_id;
	record.name = name;
	record.em_roleType = em_roleType;
	return add(account, std::move(record));
}

Player& Players::add(const std::string& account, PlayerRecord record)
{
	World& world = server.world(record.server_id);
	// The world is looked up before the record is moved away. Each player has his own allocation,
	// so references to him survive the growth of the list.
	Player& player = *all.emplace_back(std::make_unique<Player>(world, account, std::move(record)));
	world.add(player);
	return player;
}

} // namespace practice

/*
 * Spreads news of players' luck in a world and lets others congratulate them, which brings coins
 * to both sides. celebrate stores a numbered entry in the world's Celebrations and pushes that
 * number to the players, and congratulate finds the entry by it. At intervals tellOfOthers makes
 * up such luck for a player without a client.
 */
#include "practice/answers/News.h"

#include "kq/rules/Attempts.h"
#include "practice/Answers.h"
#include "practice/RewardMail.h"
#include "practice/Server.h"
#include "practice/answers/Tavern.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"

#include <algorithm>
#include <set>
#include <vector>

namespace practice {

namespace {

// News with a red envelope.
struct Celebration {
	int id = 0;
	int lord = 0;
	std::set<int> congratulated; // the ids of those who have done so
};

struct Celebrations {
	// Clients take lower numbers for news without an envelope.
	int lastId = 999;
	std::vector<Celebration> latest; // the newest last
};

Reply congratulate(Player& player, int id)
{
	std::vector<Celebration>& latest = player.world.of<Celebrations>().latest;
	const auto celebration = std::ranges::find(latest, id, &Celebration::id);
	if (celebration == latest.end()) {
		return EMError::CONGRATULATE_NOT_EXIST;
	}
	if (celebration->lord == player.id) {
		return EMError::CONGRATULATE_NOT_TO_MYSELF;
	}
	if (!canCongratulate(player.congratulateNum)) {
		return EMError::CONGRATULATE_TODAY_MAX_TIMES;
	}
	// This already records the player, so it must stay the last check. A refusal after it would
	// bar him from this celebration without a gift.
	if (!celebration->congratulated.insert(player.id).second) {
		return EMError::CONGRATULATE_IN_SAME;
	}
	++player.congratulateNum;
	const Goods gift{{.em_properties = EMProperties::COIN, .count = 1000}};
	if (Player& lord = *player.server.players.withId(celebration->lord); lord.hasClient()) {
		sendReward(lord, EMReward::BE_CONGRATULATE, gift, player.name);
	}
	return player.give(gift);
}

// Players without a client have luck in the tavern, too.
struct LuckOfOthers {
	static constexpr int pause = 10 * 60;
	std::int64_t nextAt = 0;

	// With nextAt still at 0, the first news would be due at once.
	void begin(const World& world) { nextAt = world.server.now() + pause; }
};

void tellOfOthers(World& world)
{
	const std::int64_t now = world.server.now();
	std::int64_t& nextAt = world.of<LuckOfOthers>().nextAt;
	// If the clock has been set back, nextAt can lie far ahead. With now at 1000 and nextAt at
	// 5000, it becomes 1600.
	nextAt = std::min(nextAt, now + LuckOfOthers::pause);
	if (now < nextAt) {
		return;
	}
	// Set before the checks below, so a turn without anyone online is skipped and not made up for
	// later.
	nextAt = now + LuckOfOthers::pause;
	const std::vector<Player*> others = world.neighbours();
	const std::vector<int> heroes = rareHeroes(world.server.design());
	if (others.empty() || std::ranges::none_of(world.players(), &Player::online)) {
		return;
	}
	engine::Random dice;
	dice.seed(now);
	celebrate(*others[dice.whole(0, std::ssize(others) - 1)],
	          {.em_alertType = EMAlertType::GET_RARE_HERO,
	           .item = {.em_properties = EMProperties::HERO,
	                    .id = heroes[dice.whole(0, std::ssize(heroes) - 1)],
	                    .quality = EMHeroQuality::PURPLE},
	           .em_dropLocation = EMDropLocation::BAR});
}

const Feature news([](Answers& answer) {
	answer.eachSecond(tellOfOthers);
	answer.eachDay([](Player& player) { player.congratulateNum = 0; });
	answer("congratulateNotice", congratulate);
});

} // namespace

// A deed from second 1000 is recent up to and including second 1060. A time that still lies ahead
// counts as recent, too.
bool isRecent(const World& world, std::int64_t happenedAt)
{
	constexpr int longest = 60;
	return world.server.now() <= happenedAt + longest;
}

void celebrate(Player& lord, const Deed& deed)
{
	// As many as the clients' chat.
	constexpr std::size_t kept = 50;
	Celebrations& all = lord.world.of<Celebrations>();
	// Entries are added one at a time, so dropping the oldest one keeps the limit. Nobody can
	// congratulate on it any more.
	if (all.latest.size() == kept) {
		all.latest.erase(all.latest.begin());
	}
	all.latest.push_back({.id = ++all.lastId, .lord = lord.id});
	constexpr int isImportant = 1; // without an envelope
	for (Player* const player : lord.world.players()) {
		// The lord himself hears of it only if the deed is new to him, and then gets 1 instead of
		// the number of the entry.
		const bool isHe = player == &lord;
		if (!isHe || deed.isNewToHim) {
			player->push("pushAlerts", {deed.em_alertType, deed.name.empty() ? lord.name : deed.name,
			                            deed.em_dropLocation, deed.item.em_properties, deed.item.id, deed.item.quality,
			                            deed.value, isHe ? isImportant : all.lastId});
		}
	}
}

} // namespace practice

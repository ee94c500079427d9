#include "practice/answers/Arena.h"

#include "kq/dm/DropDM.h"
#include "kq/dm/RankInfoDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Attempts.h"
#include "practice/Answers.h"
#include "practice/RewardMail.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"
#include "practice/Unlocked.h"
#include "practice/answers/News.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <cmath>

using engine::Value;

namespace practice {

namespace {

// The lords of a world in the order of their ranks. The lords without a client come first, the strongest at the top;
// everybody else joins at the end.
struct Ladder {
	std::vector<int> places; // the ids of the players

	void begin(const World& world)
	{
		std::vector<Player*> neighbours = world.neighbours();
		std::ranges::stable_sort(neighbours, std::greater(), &Player::fightValue);
		for (const Player* neighbour : neighbours) {
			places.push_back(neighbour->id);
		}
	}

	// 0 for players of other worlds.
	int rankOf(int id) const
	{
		const auto place = std::ranges::find(places, id);
		return place == places.end() ? 0 : static_cast<int>(place - places.begin()) + 1;
	}
	int last() const { return static_cast<int>(places.size()); }
};

Ladder& ladderOf(World& world)
{
	Ladder& ladder = world.of<Ladder>();
	for (const Player* player : world.players()) {
		if (ladder.last() == std::ssize(world.players())) {
			break;
		}
		if (ladder.rankOf(player->id) == 0) {
			ladder.places.push_back(player->id);
		}
	}
	return ladder;
}

// A duel as one of both lords sees it, see PVPLog.
struct Duel {
	int opponent = 0;
	std::string opponentName;
	int rankBefore = 0;
	int rank = 0;
	bool won = false;
	bool wasAttacked = false;
	std::int64_t time = 0;
};

struct Duels {
	std::vector<Duel> latest; // the newest first

	void add(Duel duel)
	{
		constexpr std::size_t kept = 10;
		latest.insert(latest.begin(), std::move(duel));
		latest.resize(std::min(latest.size(), kept));
	}
};

Value listed(const Player& player, int rank)
{
	Value record = snapshotOf(player);
	record.set("rank", rank);
	return record;
}

Value listed(const World& world, const Ladder& ladder, const std::vector<int>& ranks)
{
	Value list = Value::list();
	for (const int rank : ranks) {
		list.append(listed(*world.server.players.withId(ladder.places[rank - 1]), rank));
	}
	return list;
}

// Most opponents stand above the player, the further the lower he stands himself. The others stand right below him; at
// the top, these fill up.
std::vector<int> opponentsOf(int rank, int last, engine::Random& dice)
{
	constexpr int count = 5;
	const int better = rank < last ? count - 1 : count;
	const int step = std::max(1, rank / 12);
	std::vector<int> ranks;
	for (int group = better; group > 0; --group) {
		if (const int best = rank - group * step; best > 0) {
			ranks.push_back(dice.whole(best, best + step - 1));
		}
	}
	for (int worse = rank + 1; worse <= last && std::ssize(ranks) < count; ++worse) {
		ranks.push_back(worse);
	}
	return ranks;
}

Reply loadOpponents(Player& player)
{
	const Ladder& ladder = ladderOf(player.world);
	const int rank = ladder.rankOf(player.id);
	return {{"rank", rank},
	        {"pvpOpps", listed(player.world, ladder, opponentsOf(rank, ladder.last(), player.server.dice))}};
}

Reply loadTop(Player& player)
{
	const Ladder& ladder = ladderOf(player.world);
	std::vector<int> ranks;
	for (int rank = 1; rank <= std::min(ladder.last(), PubDesign::DEAFAULT_PVP_PAGE_COUNT); ++rank) {
		ranks.push_back(rank);
	}
	return {{"pvpTopN", listed(player.world, ladder, ranks)}};
}

Reply loadLog(Player& player)
{
	Value logs = Value::list();
	for (const Duel& duel : player.of<Duels>().latest) {
		logs.append(Value::record({{"id", std::ssize(logs.items()) + 1},
		                           {"user_id", player.id},
		                           {"oldRank", duel.rankBefore},
		                           {"currentRank", duel.rank},
		                           {"user_id_opp", duel.opponent},
		                           {"user_name_opp", duel.opponentName},
		                           {"win", duel.won},
		                           {"beAttacked", duel.wasAttacked},
		                           {"time", duel.time}}));
	}
	return {{"pvpLogs", logs}};
}

// What a new best rank brings. Each halving of the rank is worth about twenty yuanbao.
int prizeFor(int rank, int bestBefore)
{
	return static_cast<int>(std::ceil(30 * std::log(static_cast<double>(bestBefore) / rank)));
}

// The attacker takes the place of a lord above him if he wins. Both find the duel in their logs.
bool duel(Player& attacker, Player& defender, double chance, std::int64_t time)
{
	constexpr int famous = 10;
	Ladder& ladder = ladderOf(attacker.world);
	const int own = ladder.rankOf(attacker.id);
	const int rank = ladder.rankOf(defender.id);
	const bool won = attacker.server.dice.real() < chance;
	attacker.of<Duels>().add({defender.id, defender.name, own, won ? rank : own, won, false, time});
	defender.of<Duels>().add({attacker.id, attacker.name, rank, won ? own : rank, !won, true, time});
	if (won) {
		std::swap(ladder.places[own - 1], ladder.places[rank - 1]);
		if (rank <= famous && isRecent(attacker.world, time)) {
			celebrate(attacker, {.em_alertType = EMAlertType::PVP_WIN_TOP10, .value = rank});
		}
	}
	return won;
}

Reply challenge(Player& player, int opponentId, int expectedRank)
{
	const auto now = player.server.now();
	if (arenaAttemptsLeft(player.pvpTimes, player.pvpBuyTimes) <= 0) {
		return EMError::INFO_PVP_TIME_OUT;
	}
	if (player.pvpNextTime > now) {
		return EMError::INFO_PVP_NEXT_TIME_NOT_YET;
	}
	const Ladder& ladder = ladderOf(player.world);
	const int own = ladder.rankOf(player.id);
	const int rank = ladder.rankOf(opponentId);
	if (rank == 0 || rank != expectedRank || rank >= own) {
		return EMError::PVP_OPPINFO_OUTOFDATE;
	}
	Player& opponent = *player.server.players.withId(opponentId);
	const Value opponentBefore = listed(opponent, rank);
	const bool won =
	    duel(player, opponent, PubDesignGlobal::pvp_win_rate(player.fightValue(), opponent.fightValue()), now);
	++player.pvpTimes;
	player.pvpNextTime = now + PubDesignGlobal::PVP_NEXT_TIME;
	player.count(EMDailyMission::PVP);

	Goods rewards;
	int money = 0;
	const int bestBefore = player.topPvpRank > 0 ? player.topPvpRank : ladder.last();
	if (won) {
		if (player.topPvpRank == 0 || rank < player.topPvpRank) {
			player.topPvpRank = rank;
			money = prizeFor(rank, bestBefore);
		}
		rewards = {{.em_properties = EMProperties::COIN, .count = PubDesignGlobal::PVP_WIN_REWARD_COIN},
		           {.em_properties = EMProperties::PVP_POINT, .count = PubDesignGlobal::PVP_WIN_REWARD_PVP_POINT}};
		player.deliver(rewards);
		player.deliver({{.em_properties = EMProperties::MONEY, .count = money}});
	}
	return {{"win", won},
	        {"rewards", pack(rewards)},
	        {"money", money},
	        {"nowRank", won ? rank : own},
	        {"lastTopRank", bestBefore},
	        {"targetPVPRank", Value::list({opponentBefore})}};
}

// Players without a client challenge those who have one, four times a day.
struct Challengers {
	static constexpr int pause = 6 * 60 * 60;
	std::int64_t nextAt = 0;

	void begin(const World& world) { nextAt = world.server.now() + pause; }
};

// One of the next lords below him attacks, if he has no client.
void sendChallenger(Player& lord, std::int64_t time)
{
	constexpr int reach = 4;
	// Even the strongest lord loses now and then. Otherwise whoever is first would never find an opponent again.
	constexpr double leastChance = 0.25;
	const Ladder& ladder = ladderOf(lord.world);
	const auto rank = ladder.rankOf(lord.id) + lord.server.dice.whole(1, reach);
	if (rank > ladder.last()) {
		return;
	}
	Player& challenger = *lord.server.players.withId(ladder.places[rank - 1]);
	if (!challenger.hasClient()) {
		const double chance = PubDesignGlobal::pvp_win_rate(challenger.fightValue(), lord.fightValue());
		duel(challenger, lord, std::max(chance, leastChance), time);
	}
}

void sendChallengers(World& world)
{
	const std::int64_t now = world.server.now();
	std::int64_t& nextAt = world.of<Challengers>().nextAt;
	// Nobody falls further than in a day while the program is closed.
	constexpr int day = 24 * 60 * 60;
	nextAt = std::clamp(nextAt, now - day, now + Challengers::pause);
	for (; nextAt <= now; nextAt += Challengers::pause) {
		for (Player* const player : world.players()) {
			if (player->hasClient() && isUnlocked(*player, EMFunction::pvp)) {
				sendChallenger(*player, nextAt);
			}
		}
	}
}

Reply endCooldown(Player& player)
{
	if (player.pvpNextTime <= player.server.now()) {
		return {};
	}
	const int refusal =
	    player.trade({{.em_properties = EMProperties::MONEY, .count = PubDesignGlobal::MONEY_CLEAR_PVP_CD}});
	if (!refusal) {
		player.pvpNextTime = 0;
	}
	return refusal;
}

// At the end of the day, each lord gets what his rank brings.
void rewardRanks(World& world)
{
	const Ladder& ladder = ladderOf(world);
	for (int rank = 1; rank <= ladder.last(); ++rank) {
		Player& player = *world.server.players.withId(ladder.places[rank - 1]);
		const auto band = player.design().getPvpRankInfoByRank(rank);
		if (band && player.hasClient() && isUnlocked(player, EMFunction::pvp)) {
			sendReward(player, EMReward::PVP_RANK, goodsOf(band->rewards));
		}
	}
}

const Feature arena([](Answers& answer) {
	answer.eachSecond(sendChallengers);
	answer.eachDay(rewardRanks);
	answer.eachDay([](Player& player) { player.pvpTimes = player.pvpBuyTimes = 0; });
	answer("loadPvpOpps", loadOpponents);
	answer("loadPvpTopN", loadTop);
	answer("loadPvpLog", loadLog);
	answer("loadMyPvpRank", [](Player& player) { return Reply{{"rank", rankInArena(player)}}; });
	answer("pvpMethodTwo", challenge);
	answer("clearPvpCD", endCooldown);
	answer("buyPvpTime", [](Player& player) -> Reply {
		return player.buy({.count = player.pvpBuyTimes,
		                   .most = player.timesAllowed(EmVipRight::buy_sport_num),
		                   .price = PubDesignGlobal::money_buy_pvp_time(player.pvpBuyTimes)});
	});
});

} // namespace

int rankInArena(Player& player)
{
	return ladderOf(player.world).rankOf(player.id);
}

} // namespace practice

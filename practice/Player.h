#pragma once

#include "practice/PlayerRecord.h"
#include "practice/World.h"

#include "vtk/em/EMError.h"
#include "vtk/packed/Id.h"

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class PubModel;

namespace practice {

class Reply;
class Server;
class Session;

// A player of one server. Answers and tests simply change the members of the record. The server sends the changes
// before the reply to the current request, or else in the next frame.
class Player : public PlayerRecord, public States<Player> {
public:
	Player(World& world, std::string account, PlayerRecord record)
	    : PlayerRecord(std::move(record)), world(world), server(world.server), account(std::move(account))
	{
	}

	World& world;
	Server& server;
	// Empty for players without a client, whom the server plays itself.
	const std::string account;
	bool hasClient() const { return !account.empty(); }
	const PubModel& design() const;

	bool online() const { return session; }
	// Any other session of the same player is closed.
	void enter(Session& by);
	void leave();

	// How often a day the player's VIP level allows something (EmVipRight).
	double timesAllowed(int em_vipRight) const;

	// Pays the costs and adds the gains, or changes nothing and returns an EMError. Pointers to records may become
	// invalid.
	int trade(const Goods& costs, const Goods& gains = {});
	// The reply to a request that brings items, which the client finds in its "rewards".
	Reply give(const Goods& goods, const Goods& costs = {});
	// A reward that can be taken once, after it has been reached.
	Reply claim(bool& isTaken, bool isReached, const Goods& goods);
	// The same for rewards with a state, which becomes `taken`.
	Reply claim(int& state, bool isReached, const Goods& goods, int taken = 1);
	// The same for rewards that are remembered by their ids.
	Reply claim(Numbered<packed::Id>& taken, int id, bool isReached, const Goods& goods);
	// Buys something for yuanbao and counts the purchase. The price usually rises with the count:
	//
	//	return player.buy({.count = player.lifeAddedTimes,
	//	                   .most = player.timesAllowed(EmVipRight::buy_life_num),
	//	                   .price = PubDesignGlobal::money_more_life_by_times(player.lifeAddedTimes)},
	//	                  {{.em_properties = EMProperties::LIFE, .count = PubDesignGlobal::USER_BUY_LIFE}});
	struct Purchase {
		int& count;
		double most;
		double price;
		// The EMError when nothing more can be bought.
		int refusal = EMError::NOT_ENOUGH_BUY_TIME;
	};
	int buy(const Purchase& purchase, const Goods& gains = {});
	// Items that find no room come by mail.
	void deliver(const Goods& goods);

	// Counts a daily task (EMDailyMission) that the player has just done.
	void count(int em_dailyMission, int times = 1);

	// What others see of his strength.
	int fightValue() const;

	// Stores what has changed. To compare everybody in each frame would take too long, so it skips players who are
	// offline unless somebody has touched them: look them up by their ids, or call touch(), before you change members
	// of players who may be offline. The functions above and of() do so by themselves.
	void store(Storage& storage);
	// Takes over what an earlier run has stored.
	void restore(Storage::Values values);

	void push(std::string_view name, std::vector<engine::Value> values = {});
	void pushChanges();
	// Makes the next pushChanges() send this member even if it hasn't changed.
	template <class Member>
	void repeat(Member PlayerData::*member)
	{
		sent.*member = Member();
	}

private:
	void updateRefills();
	// Follows the player's level and victories.
	void updateMission();

	Session* session = nullptr;
	// What the client knows.
	PlayerRecord sent;
	// What the storage knows. None for a new player.
	std::optional<PlayerRecord> stored;
	// The latest fight value and the record to which it belongs. It takes long to compute.
	mutable std::optional<std::pair<PlayerRecord, int>> rated;
};

} // namespace practice

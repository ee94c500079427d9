#pragma once

#include "practice/PlayerRecord.h"

#include <string>
#include <string_view>
#include <vector>

namespace practice {

class Line;
class Reply;
class Server;

// Somebody who plays on this server. What is changed here reaches the client by itself, before the answer to the
// request that has changed it.
class Player : public PlayerRecord {
public:
	Player(Server& server, std::string account, PlayerRecord record)
	    : PlayerRecord(std::move(record)), server(server), account(std::move(account))
	{
	}

	Server& server;
	// Empty for those whom the server plays itself.
	const std::string account;

	bool online() const { return line; }
	// Plays through this line from now on. Whoever played as the same one is cut off.
	void enter(Line& through);
	void leave() { line = nullptr; }

	// Pays and gets, or does neither: the EMError says what there was not enough of. What comes in may move what is
	// there, so look things up again.
	int trade(const Goods& costs, const Goods& gains = {});
	// The answer to everybody who is given something: it brings the "rewards".
	Reply give(const Goods& goods);

	void push(std::string_view name, std::vector<engine::Value> values = {});
	void tellChanges();
	// Tells of this part anew, also when nothing has changed.
	template <class Part>
	void repeat(Part PlayerRecord::*part)
	{
		told.*part = Part();
	}

private:
	void settle();

	Line* line = nullptr;
	// What the client knows.
	PlayerRecord told;
};

} // namespace practice

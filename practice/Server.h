#pragma once

#include "engine/Network.h"
#include "engine/Random.h"
#include "practice/Accounts.h"
#include "practice/Line.h"
#include "practice/Players.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class PubModel;
struct Message;

namespace practice {

class Answers;
class Reply;

// A small game server for playing and testing. It speaks the servers' protocol on this machine, answers in the same
// loop as everything else, keeps what it knows in memory, and is no more believable than it needs to be.
class Server {
public:
	// Port 0 is any free one.
	explicit Server(std::string address = std::string(engine::Network::memory), int port = 0);
	~Server();

	int port() const { return listener->port(); }
	const std::string address;

	// In whole seconds, as everything that the client learns of it.
	std::int64_t now() const;
	// Nobody's clock is exactly right.
	void setAhead(int seconds) { ahead = seconds; }

	// The tables of the client that runs here; a server that is alone reads them itself.
	const PubModel& design() const;

	const std::vector<engine::Value>& activities() const { return runningActivities; }

	Accounts accounts;
	Players players{*this};
	// Not the client's, whose draws stay what they are.
	engine::Random dice;

	// What tests can do to it. Its players may be changed at any time, too: they are told in the next frame.

	// Of an account: who plays now, or else who has played first.
	Player& player(const std::string& account) const;
	// The next request with this name gets this EMError, and nothing comes of it.
	void refuse(std::string_view request, int code);
	// Everything that comes stays unread until it is no longer silent.
	void setSilent(bool silent) { isSilent = silent; }
	// While it is off, nobody gets in; who was there is cut off.
	void setOn(bool on);
	// Everybody is cut off, or will be in the middle of what is sent next.
	void cutLines(std::size_t afterBytes = 0);
	// To everybody who plays.
	void push(std::string_view name, const std::vector<engine::Value>& values = {});
	// A PublicActivity that everybody hears of, also who comes in later, until it ends.
	void startActivity(const engine::Value& activity);
	void endActivity(int activityId);
	// How often this has been asked.
	int asked(std::string_view request) const;
	// The ports of those on the list of servers that run elsewhere.
	std::map<int, int> elsewhere;

private:
	void serve();
	void answer(Line& line, const engine::Value& sent);
	Reply replyTo(const Message& request, Line& line, const engine::Value& arguments);

	const std::unique_ptr<const Answers> answers;
	std::unique_ptr<engine::Listener> listener;
	std::vector<std::unique_ptr<Line>> lines;
	std::map<int, int> refusals;
	std::map<int, int> requests;
	std::vector<engine::Value> runningActivities;
	int ahead = 0;
	bool isSilent = false;
	bool isOn = true;
};

} // namespace practice

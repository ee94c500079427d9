#pragma once

#include "engine/Network.h"
#include "engine/Random.h"
#include "practice/Accounts.h"
#include "practice/Players.h"
#include "practice/Session.h"
#include "practice/World.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class PubModel;
struct Message;

namespace practice {

class Answers;
class Reply;

// A small game server for playing and testing. It speaks the protocol of the real servers on this machine, runs in the
// event loop of the client and keeps its worlds in memory or in a file. Its rules are as simple as the client allows.
class Server : public States<Server> {
public:
	// Port 0 chooses a free port. With a file, the worlds last and go on where they were. Throws std::runtime_error if
	// the port or the file can't be used.
	explicit Server(std::string address = std::string(engine::Network::memory), int port = 0,
	                const std::filesystem::path& file = {});
	~Server();

	int port() const { return listener->port(); }
	const std::string address;

	// In whole seconds, like all times that the client receives.
	std::int64_t now() const;
	// Whether only a wrong clock can have set this beginning, because nothing is announced more than an hour ahead.
	bool isFromWrongClock(std::int64_t beginning) const;
	// Lets the server's clock differ from the client's.
	void setAhead(int seconds) { ahead = seconds; }

	// The tables of the client in this process. Without a client they are loaded at the first call.
	const PubModel& design() const;

	const std::vector<engine::Value>& activities() const { return runningActivities; }

	// The world of an entry of the server list.
	World& world(int server_id);

	Accounts& accounts() { return knownAccounts; }
	Players players{*this};
	// The session plays with this account from now on. Any other one of the account is closed.
	void enter(Session& session, const Account& account);
	// Separate from the client's, so that the server doesn't change what the client draws.
	engine::Random dice;

	// How many players without a client a new world gets.
	int neighbours = 10;
	// How many players with a client a world takes. Those who haven't come for a day don't count.
	int mostLords = 5000;
	// How many clients can be connected: fewer than the connections that the system allows a program.
	std::size_t mostSessions = 500;

	// For tests. They may also change the members of a player: the server sends the changes in the next frame, and the
	// client receives them when it next reads from its connection, which it does ten times a second.

	// The player of this account who is online, or else the first one.
	Player& player(const std::string& account) const;
	// Refuses the next request of this name with an EMError.
	void refuse(std::string_view request, int code);
	// Refuses the next request of a player, whichever it is.
	void refuseNext(int code) { nextRefusal = code; }
	// A silent server reads no requests.
	void setSilent(bool silent) { isSilent = silent; }
	// Switched off, it closes all connections and accepts no new ones.
	void setOn(bool on);
	// Closes all connections, at once or after each has sent so many more bytes.
	void disconnectClients(std::size_t afterBytes = 0);
	// Sends a push to all players who are online.
	void push(std::string_view name, const std::vector<engine::Value>& values = {});
	// Announces a PublicActivity to everybody who is online or logs in before it ends.
	void startActivity(const engine::Value& activity);
	void endActivity(int activityId);
	// The number of requests of this name so far.
	int asked(std::string_view request) const;
	// Called after each answer, before its changes are sent.
	std::function<void(const Message& request, const engine::Value& arguments)> onAnswer;
	// The names of pushes that aren't sent, because other servers may do without them.
	std::set<std::string, std::less<>> missingPushes;
	// Called with each message before it is sent. Tests may replace it.
	std::function<void(const Session& receiver, engine::Value& message)> onSend;
	// Entries of the server list that are played on another port, by server id.
	std::map<int, int> elsewhere;

private:
	void serve();
	void acceptClients();
	// Closes a connection, so that others always get in.
	void makeRoom();
	// Both return whether the worlds may have changed.
	bool updateTime();
	// The clients take turns, request by request, as long as the frame has time for it. The rest waits.
	bool answerAll();
	// Stores the changes and then sends what has been answered.
	void finish(bool mayHaveChanged);
	void store();
	void answer(Session& session, const engine::Value& sent);
	Reply replyTo(const Message& request, Session& session, const engine::Value& arguments);

	const std::unique_ptr<const Answers> answers;
	std::unique_ptr<engine::Listener> listener;
	// None if nothing is stored.
	std::unique_ptr<Storage> storage;
	Accounts knownAccounts;
	std::map<int, World> worlds;
	std::vector<std::unique_ptr<Session>> sessions; // the oldest first
	std::size_t nextSession = 0;
	std::map<int, int> refusals;
	int nextRefusal = 0;
	std::map<int, int> requests;
	std::vector<engine::Value> runningActivities;
	int ahead = 0;
	std::int64_t updated = 0;
	bool isSilent = false;
	bool isOn = true;
};

} // namespace practice

/*
 * Runs the practice server on a single function, serve, which the network calls. It accepts
 * clients, lets time pass, answers requests and at last stores and sends. The order matters:
 * replies and pushes wait in the sessions until the changes behind them have been committed, so no
 * client learns of something that a restart would undo. If storing fails, the server drops its
 * clients and switches itself off. The remaining functions steer it from outside, such as refusing
 * requests or announcing activities.
 */
#include "practice/Server.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Guilds.h"
#include "practice/Messages.h"
#include "practice/Outage.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>
#include <utility>

using engine::Value;

namespace practice {

namespace {

// The server may run within the game of one of the players, who wants to see every frame.
constexpr double answeringTime = 10; // milliseconds in each frame

Value argumentsOf(const Value& request)
{
	Value arguments = Value::list();
	for (const Value& argument : request[2].items()) {
		arguments.append(argument == "#NULL" ? Value() : argument);
	}
	return arguments;
}

// The client keeps some arguments to itself and sends the number of their place instead, which the reply repeats.
Value kept(const Message& request, std::string_view name, const Value& arguments)
{
	// The name is looked up with its @, as the request lists it that way. The named arguments
	// begin at index 1 of what was sent, so the second name stands for arguments[2].
	const auto place = std::ranges::find(request.arguments, name);
	return arguments[std::distance(request.arguments.begin(), place) + 1];
}

// The reply's values in the order of the protocol.
Value inOrder(const Reply& reply, const Message& request, const Value& arguments)
{
	Value values = Value::list();
	std::size_t named = 0;
	for (const std::string_view name : request.values) {
		const bool isKept = name.starts_with('@');
		// isKept counts as 1 here, which cuts off the @.
		const Value& value = reply.values[name.substr(isKept)];
		named += value.isNone() ? 0 : 1;
		const bool isCode = name == "em_error" || name == "error";
		values.append(isCode ? reply.code : isKept ? kept(request, name, arguments) : value);
	}
	// Catches values that an answer sets but the protocol doesn't list. They would otherwise be
	// lost without notice.
	if (named < reply.values.fields().size()) {
		throw std::logic_error(std::string(request.name) +
		                       " doesn't reply with all of these values: " + engine::describe(reply.values));
	}
	return values;
}

} // namespace

Server::Server(std::string address, int port, const std::filesystem::path& file)
    : address(std::move(address)), answers(std::make_unique<Answers>()),
      listener(engine::network().listen(this->address, port, [this] { serve(); }))
{
	if (!listener) {
		throw std::runtime_error("the practice server can't listen on port " + std::to_string(port));
	}
	dice.seed(static_cast<std::uint64_t>(engine::deviceClock().now()));
	if (!file.empty()) {
		storage = std::make_unique<Storage>(file);
		knownAccounts.restore(*storage);
		// Accounts that are stored among the server's values are handed to knownAccounts and then
		// cleared there, so that the next start doesn't read them again.
		for (auto& [id, values] : storage->all("server")) {
			if (const auto old = values.extract("Accounts"); old && !old.mapped().isNone()) {
				knownAccounts.restore(old.mapped());
				storage->set({"server"}, "Accounts", {});
			}
			restore(std::move(values));
		}
		for (auto& [id, values] : storage->all("world")) {
			world(id).restore(std::move(values));
		}
		players.restore(*storage);
		// Has to wait for the players, as the worlds are without them until then.
		for (auto& [id, world] : worlds) {
			dismissEmptyGuilds(world);
		}
	}
	answers->open(*this);
}

Server::~Server()
{
	for (const auto& player : players) {
		player->touch();
	}
	finish(true);
}

std::int64_t Server::now() const
{
	return engine::deviceClock().now() + ahead;
}

bool Server::isFromWrongClock(std::int64_t beginning) const
{
	constexpr int hour = 60 * 60;
	return beginning > now() + hour;
}

const PubModel& Server::design() const
{
	PubModel& design = PubModel::getInstance();
	// The client loads this table last.
	if (!design.protoss) {
		for (const std::string& table : PubModel::tables()) {
			if (const std::string mistake = design.load(table); !mistake.empty()) {
				throw std::runtime_error("the practice server can't load the design data: " + mistake);
			}
		}
	}
	return design;
}

World& Server::world(int server_id)
{
	return worlds.try_emplace(server_id, *this, server_id).first->second;
}

void Server::serve()
{
	acceptClients();
	const bool hasTimePassed = updateTime();
	const bool hasAnswered = answerAll();
	finish(hasTimePassed || hasAnswered);
}

bool Server::updateTime()
{
	const std::int64_t last = std::exchange(updated, now());
	// passSecond runs once when the time has changed, even if more than one second has gone by
	// since the last call.
	bool hasPassed = updated != last;
	if (hasPassed) {
		answers->passSecond(*this);
	}
	for (auto& [id, world] : worlds) {
		// The update stands on the left so that it runs for every world. The other way round, it
		// would be skipped once hasPassed is true.
		hasPassed = world.update(*answers) || hasPassed;
	}
	return hasPassed;
}

void Server::acceptClients()
{
	while (auto client = listener->accept()) {
		// While the server is off, connections are still taken from the listener, but they end
		// here without a session.
		if (!isOn) {
			continue;
		}
		if (sessions.size() >= mostSessions) {
			makeRoom();
		}
		sessions.push_back(std::make_unique<Session>(*this, std::move(client)));
	}
}

// Those who play stay, unless they leave too few places for others to sign in. Of equals, whoever has been silent for
// the longest time has to leave.
void Server::makeRoom()
{
	const auto isPlaying = [](const auto& session) { return session->player != nullptr; };
	// With room for 100 sessions, more than 80 players count as a crowd.
	const std::size_t mostPlaying = mostSessions * 4 / 5;
	const bool isCrowded = std::cmp_greater(std::ranges::count_if(sessions, isPlaying), mostPlaying);
	const auto worth = [&](const auto& session) {
		// The lowest value leaves first: usually those who haven't signed in (1), then those who
		// have (2), then players (3). In a crowd players drop to 0 and go before the others. The
		// pair compares heardAt only between equals.
		const int progress = isPlaying(session) ? (isCrowded ? 0 : 3) : session->hasSignedIn ? 2 : 1;
		return std::pair(progress, session->heardAt);
	};
	sessions.erase(std::ranges::min_element(sessions, {}, worth));
}

void Server::enter(Session& session, const Account& account)
{
	for (const auto& other : sessions) {
		// Accounts are compared by address, so the caller has to pass the stored account itself
		// and not a copy. The session keeps that address.
		if (other.get() != &session && other->account == &account) {
			other->close();
		}
	}
	session.account = &account;
}

bool Server::answerAll()
{
	bool hasAnswered = false;
	const double begin = engine::deviceClock().milliseconds();
	const auto isTimeLeft = [begin] { return engine::deviceClock().milliseconds() < begin + answeringTime; };
	// Takes one request per session in turn, so a busy client can't hold up the others. The loop
	// ends after a full round without a request or when the time is up. nextSession outlives the
	// call, so the next frame goes on where this one stopped.
	for (std::size_t idle = 0; !isSilent && idle < sessions.size() && isTimeLeft(); ++nextSession) {
		Session& session = *sessions[nextSession % sessions.size()];
		const auto request = session.isOver() ? std::nullopt : session.next();
		idle = request ? 0 : idle + 1;
		if (request) {
			answer(session, *request);
			hasAnswered = true;
		}
	}
	// Also reaches players who have asked for nothing but were changed by the passing of time or
	// by someone else's request.
	for (const auto& session : sessions) {
		if (session->player) {
			session->player->pushChanges();
		}
	}
	return hasAnswered;
}

void Server::finish(bool mayHaveChanged)
{
	if (storage && mayHaveChanged) {
		try {
			store();
		} catch (const std::runtime_error& failure) {
			// After a restart everything would be as it was stored last, so the clients must not hear of anything
			// newer.
			engine::log(std::string("the practice server stops, since ") + failure.what());
			for (const auto& session : sessions) {
				session->drop();
			}
			storage = nullptr;
			isOn = false;
			of<Outage>().hasBegun = true;
		}
	}
	// Comes after storing, so that only committed changes go out, and before the removal, so that
	// sessions which are over can still send what is waiting.
	for (const auto& session : sessions) {
		session->flush();
	}
	std::erase_if(sessions, [](const auto& session) { return session->isOver(); });
}

void Server::store()
{
	States::store(*storage, {"server"});
	knownAccounts.store(*storage);
	for (auto& [id, world] : worlds) {
		world.store(*storage, {"world", id});
	}
	for (const auto& player : players) {
		player->store(*storage);
	}
	// A single commit for the server, the worlds and the players keeps them consistent with each
	// other.
	storage->commit();
}

void Server::answer(Session& session, const Value& sent)
{
	const Message* const request = messageWithId(sent[1].integer());
	if (!request || request->isPush()) {
		// Logs only the first such request of a session. A client isn't allowed to send a push
		// either.
		if (!std::exchange(session.isStrange, true)) {
			engine::log("the practice server ignores requests with unknown ids, such as " +
			            std::to_string(sent[1].integer()));
		}
		return;
	}
	++requests[request->id];
	const Value arguments = argumentsOf(sent);
	const Reply reply = replyTo(*request, session, arguments);
	if (onAnswer) {
		onAnswer(*request, arguments);
	}
	// The changes are queued before the reply, so the client already has the new values when it
	// handles the reply.
	if (session.player) {
		session.player->pushChanges();
	}
	if (!request->values.empty()) {
		session.send(Value::list({request->id, inOrder(reply, *request, arguments)}));
	}
	// The greeting follows the reply to the request with which the player entered. The mark is
	// cleared in either case.
	if (std::exchange(session.hasJustEntered, false) && session.player) {
		answers->greet(*session.player);
	}
}

Reply Server::replyTo(const Message& request, Session& session, const Value& arguments)
{
	// A refusal is taken out as it is used, so it applies to one request and the next one is
	// answered normally.
	if (const auto refusal = refusals.extract(request.id)) {
		return refusal.mapped();
	}
	if (session.player && nextRefusal) {
		return std::exchange(nextRefusal, 0);
	}
	const auto* const answer = answers->to(request);
	// The accounts are shared by all sessions, so this has to be set anew before each answer runs.
	knownAccounts.isForNewcomer = !session.hasSignedIn;
	return answer ? (*answer)(session, arguments) : Reply(EMError::FAILED);
}

Player& Server::player(const std::string& account) const
{
	Player* found = nullptr;
	for (const auto& player : players) {
		// An account can have players on several servers. The one who is online is preferred; if
		// nobody is, the first found stays.
		if (player->account == account && (!found || player->online())) {
			found = player.get();
		}
	}
	if (!found) {
		throw std::invalid_argument(account + " has no player");
	}
	found->touch();
	return *found;
}

void Server::refuse(std::string_view request, int code)
{
	refusals[messageNamed(request).id] = code;
}

void Server::setOn(bool on)
{
	isOn = on;
	if (!on) {
		disconnectClients();
	}
}

void Server::disconnectClients(std::size_t afterBytes)
{
	for (const auto& session : sessions) {
		session->closeAfter(afterBytes);
	}
}

void Server::push(std::string_view name, const std::vector<Value>& values)
{
	for (const auto& player : players) {
		player->push(name, values);
	}
}

void Server::startActivity(const Value& activity)
{
	runningActivities.push_back(activity);
	push("pushStartActivity", {activity});
}

void Server::endActivity(int activityId)
{
	std::erase_if(runningActivities, [=](const Value& activity) { return activity["id"] == activityId; });
	push("pushEndActivity", {activityId});
}

int Server::asked(std::string_view request) const
{
	// Refused requests count too, as the counter is raised before the reply is decided.
	const auto times = requests.find(messageNamed(request).id);
	return times == requests.end() ? 0 : times->second;
}

} // namespace practice

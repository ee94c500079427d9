#include "practice/Server.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Messages.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>
#include <utility>

using engine::Value;

namespace practice {

namespace {

Value argumentsOf(const Value& request)
{
	Value arguments = Value::list();
	for (const Value& argument : request[2].items()) {
		arguments.append(argument == "#NULL" ? Value() : argument);
	}
	return arguments;
}

// What the client keeps goes back as it came: as the number of its place.
Value kept(const Message& request, std::string_view name, const Value& arguments)
{
	const auto place = std::ranges::find(request.arguments, name);
	return arguments[std::distance(request.arguments.begin(), place) + 1];
}

// The reply's values in the order in which they travel.
Value inOrder(const Reply& reply, const Message& request, const Value& arguments)
{
	Value values = Value::list();
	std::size_t named = 0;
	for (const std::string_view name : request.values) {
		const bool isKept = name.starts_with('@');
		const Value& value = reply.values[name.substr(isKept)];
		named += value.isNone() ? 0 : 1;
		const bool isCode = name == "em_error" || name == "error";
		values.append(isCode ? reply.code : isKept ? kept(request, name, arguments) : value);
	}
	if (named < reply.values.fields().size()) {
		throw std::logic_error(std::string(request.name) + " has no such values: " + engine::describe(reply.values));
	}
	return values;
}

} // namespace

Server::Server(std::string address, int port)
    : address(std::move(address)), answers(std::make_unique<Answers>()),
      listener(engine::network().listen(this->address, port, [this] { serve(); }))
{
	if (!listener) {
		throw std::runtime_error("the practice server can't listen on port " + std::to_string(port));
	}
	dice.seed(static_cast<std::uint64_t>(engine::deviceClock().now()));
}

Server::~Server() = default;

std::int64_t Server::now() const
{
	return engine::deviceClock().now() + ahead;
}

const PubModel& Server::design() const
{
	PubModel& design = PubModel::getInstance();
	// The last one that is read.
	if (!design.protoss) {
		for (const std::string& table : PubModel::tables()) {
			if (const std::string mistake = design.load(table); !mistake.empty()) {
				throw std::runtime_error("the practice server needs its tables: " + mistake);
			}
		}
	}
	return design;
}

void Server::serve()
{
	while (auto client = listener->accept()) {
		if (isOn) {
			lines.push_back(std::make_unique<Line>(*this, std::move(client)));
		}
	}
	for (const auto& line : lines) {
		if (!isSilent && !line->over()) {
			for (const Value& request : line->receive()) {
				answer(*line, request);
			}
		}
		if (line->player) {
			line->player->tellChanges();
		}
	}
	std::erase_if(lines, [](const auto& line) { return line->over(); });
}

void Server::answer(Line& line, const Value& sent)
{
	const Message* const request = messageWithId(sent[1].integer());
	if (!request || request->isPush()) {
		engine::log("a practice client asked for " + std::to_string(sent[1].integer()) + ", which doesn't exist");
		return;
	}
	++requests[request->id];
	const Value arguments = argumentsOf(sent);
	const Reply reply = replyTo(*request, line, arguments);
	if (line.player) {
		line.player->tellChanges();
	}
	if (!request->values.empty()) {
		line.send(Value::list({request->id, inOrder(reply, *request, arguments)}));
	}
	if (std::exchange(line.hasJustEntered, false) && line.player) {
		answers->greet(*line.player);
	}
}

Reply Server::replyTo(const Message& request, Line& line, const Value& arguments)
{
	if (const auto refusal = refusals.extract(request.id)) {
		return refusal.mapped();
	}
	const auto* const answer = answers->to(request);
	return answer ? (*answer)(line, arguments) : Reply(EMError::FAILED);
}

Player& Server::player(const std::string& account) const
{
	Player* found = nullptr;
	for (const auto& player : players) {
		if (player->account == account && (!found || player->online())) {
			found = player.get();
		}
	}
	if (!found) {
		throw std::invalid_argument(account + " has no player yet");
	}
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
		cutLines();
	}
}

void Server::cutLines(std::size_t afterBytes)
{
	for (const auto& line : lines) {
		line->cutAfter(afterBytes);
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
	const auto times = requests.find(messageNamed(request).id);
	return times == requests.end() ? 0 : times->second;
}

} // namespace practice

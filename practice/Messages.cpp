#include "practice/Messages.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <unordered_map>

namespace practice {

namespace {

// None for a name that several have.
std::unordered_map<std::string, const Message*> byName()
{
	std::unordered_map<std::string, const Message*> messages;
	for (const Message& message : Message::all()) {
		const std::string name(message.name);
		messages[std::string(message.family) + "." + name] = &message;
		const auto [known, isNew] = messages.emplace(name, &message);
		if (!isNew) {
			known->second = nullptr;
		}
	}
	return messages;
}

} // namespace

const Message& messageNamed(std::string_view name)
{
	static const auto messages = byName();
	const auto found = messages.find(std::string(name));
	if (found == messages.end() || !found->second) {
		throw std::invalid_argument("no message, or more than one, is called " + std::string(name));
	}
	return *found->second;
}

const Message* messageWithId(std::int64_t id)
{
	const auto found = std::ranges::find(Message::all(), id, &Message::id);
	return found == Message::all().end() ? nullptr : &*found;
}

} // namespace practice

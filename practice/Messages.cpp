/*
 * Looks up messages by name or by id. The names go into a map that is built at the first lookup
 * and then kept, while ids are searched for one by one.
 */
#include "practice/Messages.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <unordered_map>

namespace practice {

namespace {

// By name and by "family.name". A name that several families use leads to nullptr.
std::unordered_map<std::string, const Message*> byName()
{
	std::unordered_map<std::string, const Message*> messages;
	for (const Message& message : Message::all()) {
		const std::string name(message.name);
		messages[std::string(message.family) + "." + name] = &message;
		const auto [known, isNew] = messages.emplace(name, &message);
		if (!isNew) {
			// If families A and B both have a "load", only "A.load" and "B.load" find one. The
			// entry stays as nullptr instead of being erased, so that a third family can't claim
			// the plain name.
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
		throw std::invalid_argument("no message, or more than one, has the name " + std::string(name));
	}
	return *found->second;
}

const Message* messageWithId(std::int64_t id)
{
	const auto found = std::ranges::find(Message::all(), id, &Message::id);
	return found == Message::all().end() ? nullptr : &*found;
}

} // namespace practice

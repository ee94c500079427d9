/*
 * Keeps listeners by event name and calls them when such an event is dispatched. Names are put in
 * capitals both here and in Event, so the two meet. A dispatch holds on to its list and copies
 * each entry before the call, so listeners may change the lists meanwhile.
 */
#include "api/EventProtocol.h"

#include <algorithm>
#include <charconv>

namespace {

constexpr std::string_view handleName = "HANDLE_";

std::string inCapitals(std::string_view name)
{
	std::string capitals(name);
	std::ranges::transform(capitals, capitals.begin(), [](char letter) {
		return letter >= 'a' && letter <= 'z' ? char(letter - 'a' + 'A') : letter;
	});
	return capitals;
}

std::uint64_t numberOf(std::string_view handle)
{
	// "HANDLE_12" gives 12. Without the prefix it stays 0, which no listener has, since handles
	// begin with 1.
	std::uint64_t number = 0;
	if (handle.starts_with(handleName)) {
		std::from_chars(handle.data() + handleName.size(), handle.data() + handle.size(), number);
	}
	return number;
}

} // namespace

Event::Event(std::string_view name, std::initializer_list<engine::Value::Field> fields)
    : title(inCapitals(name)), fields(engine::Value::record(fields))
{
}

std::string EventProtocol::addEventListener(std::string_view name, Listener listener, engine::Life owner)
{
	std::shared_ptr<Entries>& list = listeners[inCapitals(name)];
	if (!list) {
		list = std::make_shared<Entries>();
	}
	// Dispatching removes dead listeners, too, but some events are never raised.
	std::erase_if(*list, [](const auto& entry) { return !entry.second.owner; });
	list->emplace(++lastHandle, Entry{std::make_shared<const Listener>(std::move(listener)), std::move(owner)});
	return std::string(handleName) + std::to_string(lastHandle);
}

void EventProtocol::dispatchEvent(Event event)
{
	const auto found = listeners.find(event.name());
	if (found == listeners.end()) {
		return;
	}
	event.target = this;
	// A listener may remove all listeners or destroy this object.
	const std::shared_ptr<Entries> list = found->second;
	// If handle 3 is the last one now, a listener added as 4 during the calls is passed over.
	const std::uint64_t last = lastHandle;
	std::uint64_t turn = 0;
	// Searches again from the last number instead of advancing the iterator, because a listener
	// may have erased any entry.
	for (auto next = list->begin(); next != list->end() && next->first <= last; next = list->upper_bound(turn)) {
		turn = next->first;
		// The copy keeps the function alive while it runs, even if it removes itself.
		const Entry entry = next->second;
		const Event::Answer answer = entry.owner ? (*entry.listener)(event) : Event::Remove;
		if (answer == Event::Stop) {
			return;
		}
		if (answer == Event::Remove) {
			list->erase(turn);
		}
	}
}

void EventProtocol::removeEventListener(std::string_view name, std::string_view handle)
{
	const auto found = listeners.find(inCapitals(name));
	if (found != listeners.end() && found->second->erase(numberOf(handle)) > 0 && found->second->empty()) {
		listeners.erase(found);
	}
}

void EventProtocol::removeAllEventListenersForEvent(std::string_view name)
{
	// A dispatch under way still calls the rest of its list, because it shares ownership of it.
	listeners.erase(inCapitals(name));
}

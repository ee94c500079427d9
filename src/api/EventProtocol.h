#pragma once

#include "engine/Life.h"
#include "engine/Value.h"

#include <concepts>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>

class EventProtocol;

// An event with its values: event["em_error"].
class Event {
public:
	Event(std::string_view name, std::initializer_list<engine::Value::Field> fields = {});

	// In upper case, however it was written.
	const std::string& name() const { return title; }
	const engine::Value& operator[](std::string_view field) const { return fields[field]; }
	const engine::Value& values() const { return fields; }

	// The object that raised the event.
	EventProtocol* target = nullptr;

	// What a listener may return.
	enum Answer {
		GoOn,
		Stop,   // Don't call the remaining listeners.
		Remove, // Remove this listener.
	};

private:
	std::string title;
	engine::Value fields;
};

// The base of everything that raises events: message families, models, managers and some screens. Event names are not
// case-sensitive.
class EventProtocol {
public:
	EventProtocol() = default;
	EventProtocol(const EventProtocol&) = delete;
	EventProtocol& operator=(const EventProtocol&) = delete;
	virtual ~EventProtocol() = default;

	// A function with or without an event parameter. It may return an Event::Answer; otherwise the answer is GoOn.
	class Listener {
	public:
		template <class Function>
		Listener(Function function);
		Event::Answer operator()(const Event& event) const { return function(event); }

	private:
		std::function<Event::Answer(const Event&)> function;
	};

	// Returns a handle for removeEventListener. The listener is also removed when its owner's life ends.
	std::string addEventListener(std::string_view name, Listener listener,
	                             engine::Life owner = engine::Life::endless());
	// Calls the listeners in no particular order. Those added during the call don't get this event.
	void dispatchEvent(Event event);
	// Does nothing if there is no such listener.
	void removeEventListener(std::string_view name, std::string_view handle);
	void removeAllEventListenersForEvent(std::string_view name);
	void removeAllEventListeners() { listeners.clear(); }

private:
	struct Entry {
		std::shared_ptr<const Listener> listener;
		engine::Life owner;
	};
	// By the numbers in their handles.
	using Entries = std::map<std::uint64_t, Entry>;

	std::unordered_map<std::string, std::shared_ptr<Entries>> listeners;
	std::uint64_t lastHandle = 0;
};

template <class Function>
EventProtocol::Listener::Listener(Function function)
    : function([function = std::move(function)](const Event& event) mutable {
	      const auto call = [&] {
		      if constexpr (std::is_invocable_v<Function&>) {
			      return function();
		      } else {
			      return function(event);
		      }
	      };
	      if constexpr (std::same_as<decltype(call()), Event::Answer>) {
		      return call();
	      } else {
		      call();
		      return Event::GoOn;
	      }
      })
{
}

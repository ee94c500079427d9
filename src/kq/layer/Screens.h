#pragma once

#include "engine/Node.h"
#include "engine/Value.h"
#include "kq/dm/Found.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <memory>
#include <source_location>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

// The registry of screens and scenes, so that screens can open each other by class name without including each other:
//
//	// at the end of MissionOpenLayer.cpp
//	static const ScreenEntry<MissionOpenLayer, int> entry("MissionOpenLayer", 1);
//
//	// anywhere
//	addChild(createScreen("MissionOpenLayer", stage));
//
// The types are those of the constructor's parameters. The values after the name are example arguments, with which the
// tour opens the screen. Arguments that a caller leaves out are 0, "" or null. Wrong arguments are logged as mistakes.
// Unknown names show a placeholder. The screen's node gets the same name. The log tells in which file each screen is.

// Wraps a function that is passed to a screen as an argument.
class Callback : public engine::Object {
public:
	explicit Callback(std::function<void()> call) : call(std::move(call)) {}
	const std::function<void()> call;
};

namespace screens {

using Arguments = std::vector<engine::Value>;

struct Registered {
	std::string name;
	std::source_location entry;
	engine::NodePtr (*make)(const Arguments& arguments);
	std::function<Arguments()> example;
};

void add(Registered screen);
const std::vector<Registered>& all();
bool isRegistered(std::string_view name);
// The screens that players can't reach, because nothing opens them.
const std::vector<std::string_view>& withoutEntrance();
engine::NodePtr create(std::string_view name, const Arguments& arguments);
void complain(const std::type_info& screen, const std::string& what);

// Checks and converts an argument for a constructor's parameter of type T.
template <class T>
struct Reader {
	using Kind = engine::Value::Kind;

	static bool fits(const engine::Value& value)
	{
		if constexpr (std::is_same_v<T, bool>) {
			return value.kind() == Kind::Flag;
		} else if constexpr (std::is_arithmetic_v<T>) {
			return value.kind() == Kind::Number;
		} else if constexpr (std::is_same_v<T, std::string>) {
			return value.kind() == Kind::Text;
		} else if constexpr (std::is_same_v<T, std::function<void()>>) {
			return value.as<Callback>() != nullptr;
		} else {
			return true;
		}
	}

	static T read(const engine::Value& value)
	{
		if constexpr (std::is_same_v<T, bool>) {
			return value.flag();
		} else if constexpr (std::is_arithmetic_v<T>) {
			return static_cast<T>(value.number());
		} else if constexpr (std::is_same_v<T, std::string>) {
			return value.text();
		} else if constexpr (std::is_same_v<T, std::function<void()>>) {
			const auto callback = value.as<Callback>();
			return callback ? callback->call : T();
		} else {
			return value;
		}
	}
};

// Design rows, models and the like.
template <class T>
struct Reader<Found<T>> {
	static bool fits(const engine::Value& value) { return value.as<T>() != nullptr; }
	static Found<T> read(const engine::Value& value) { return value.as<T>(); }
};

template <class T>
struct Reader<std::vector<Found<T>>> {
	static bool fits(const engine::Value& value) { return std::ranges::all_of(value.items(), Reader<Found<T>>::fits); }
	static std::vector<Found<T>> read(const engine::Value& value)
	{
		std::vector<Found<T>> list;
		std::ranges::transform(value.items(), std::back_inserter(list), Reader<Found<T>>::read);
		return list;
	}
};

template <class T>
engine::Value written(T&& argument)
{
	if constexpr (std::is_constructible_v<engine::Value, T&&>) {
		return engine::Value(std::forward<T>(argument));
	} else if constexpr (requires { argument.begin(); }) {
		return engine::Value::list(std::vector<engine::Value>(argument.begin(), argument.end()));
	} else {
		return engine::Value(std::make_shared<Callback>(std::forward<T>(argument)));
	}
}

// An example may also be a function that creates the value once the client runs.
template <class T>
engine::Value example(const T& argument)
{
	if constexpr (std::is_invocable_v<const T&>) {
		if constexpr (!std::is_void_v<std::invoke_result_t<const T&>>) {
			return written(argument());
		} else {
			return written(argument);
		}
	} else {
		return written(argument);
	}
}

} // namespace screens

template <class T, class... Parameters>
class ScreenEntry {
public:
	// A text that knows where it stands in the code.
	struct Name {
		Name(const char* text, std::source_location place = std::source_location::current()) : text(text), place(place)
		{
		}

		const char* text;
		std::source_location place;
	};

	template <class... Examples>
	explicit ScreenEntry(Name name, Examples... examples)
	{
		screens::add(
		    {name.text, name.place, make, [examples...] { return screens::Arguments{screens::example(examples)...}; }});
	}

private:
	static engine::NodePtr make(const screens::Arguments& given)
	{
		if (given.size() > sizeof...(Parameters)) {
			screens::complain(typeid(T), "is given too many arguments");
		}
		return make(given, std::index_sequence_for<Parameters...>());
	}

	template <std::size_t... places>
	static engine::NodePtr make(const screens::Arguments& given, std::index_sequence<places...>)
	{
		return engine::make<T>(argument<Parameters>(given, places)...);
	}

	template <class Parameter>
	static Parameter argument(const screens::Arguments& given, std::size_t place)
	{
		const engine::Value value = place < given.size() ? given[place] : engine::Value();
		if (!value.isNone() && !screens::Reader<Parameter>::fits(value)) {
			screens::complain(typeid(T), "can't use its argument " + std::to_string(place + 1));
		}
		return screens::Reader<Parameter>::read(value);
	}
};

template <class... Arguments>
engine::NodePtr createScreen(std::string_view name, Arguments&&... arguments)
{
	return screens::create(name, {screens::written(std::forward<Arguments>(arguments))...});
}

#pragma once

#include "engine/Node.h"
#include "engine/Value.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// Every screen and scene under the name of its class, so that screens open each other without knowing each other:
//
//	// at the end of ChapterChest.cpp
//	static const ScreenEntry<ChapterChest, int, int> entry("ChapterChest");
//
//	// anywhere
//	addChild(createScreen("ChapterChest", 1, 3));
//
// A name that nobody has registered gives a placeholder that tells it, and a line in the log.

// A function among the arguments of a screen.
class Callback : public engine::Object {
public:
	explicit Callback(std::function<void()> call) : call(std::move(call)) {}
	const std::function<void()> call;
};

namespace screens {

using Arguments = std::vector<engine::Value>;
using Maker = engine::NodePtr (*)(const Arguments&);

struct Registered {
	std::string name;
	Maker make;
	// What the tour opens it with; screens that need their own surroundings have none.
	std::function<Arguments()> example;
};

void add(Registered screen);
const std::vector<Registered>& all();
engine::NodePtr create(std::string_view name, const Arguments& arguments);

template <class T>
struct Reader {
	static T read(const engine::Value& value)
	{
		if constexpr (std::is_same_v<T, bool>) {
			return static_cast<bool>(value);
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

template <class T>
struct Reader<std::shared_ptr<T>> {
	static std::shared_ptr<T> read(const engine::Value& value) { return value.as<T>(); }
};

template <class T>
engine::Value written(T&& argument)
{
	if constexpr (std::is_constructible_v<engine::Value, T&&>) {
		return engine::Value(std::forward<T>(argument));
	} else {
		return engine::Value(std::make_shared<Callback>(std::forward<T>(argument)));
	}
}

} // namespace screens

// Registers a screen with the types of its constructor's arguments. Those that a caller leaves out read as none.
template <class T, class... Arguments>
struct ScreenEntry {
	explicit ScreenEntry(const char* name, std::function<screens::Arguments()> example = nullptr)
	{
		const auto maker = [](const screens::Arguments& given) {
			return make(given, std::index_sequence_for<Arguments...>());
		};
		screens::add({name, maker, std::move(example)});
	}

private:
	template <std::size_t... Places>
	static engine::NodePtr make([[maybe_unused]] const screens::Arguments& given, std::index_sequence<Places...>)
	{
		return engine::make<T>(
		    screens::Reader<Arguments>::read(Places < given.size() ? given[Places] : engine::Value())...);
	}
};

template <class... Arguments>
engine::NodePtr createScreen(std::string_view name, Arguments&&... arguments)
{
	return screens::create(name, {screens::written(std::forward<Arguments>(arguments))...});
}

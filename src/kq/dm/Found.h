#pragma once

#include "engine/Single.h"
#include "engine/Value.h"

#include <concepts>
#include <cstddef>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

// What a look-up returns: a design row or a model of the player, or nothing.
//
// Messages can name things that the client doesn't know, for example when the game server has newer tables. Screens
// leave them out:
//
//	if (const auto hero = design.getHero(id)) { ... }
//
// Where such a check is missing, the game goes on: reading nothing gives an empty object, whose names are "" and whose
// numbers are 0. The first time in each run is logged as a mistake, like missing files and controls.
template <class T>
class Found {
public:
	Found() = default;
	Found(std::nullptr_t) {}
	template <class Other>
	requires std::convertible_to<Other*, T*> Found(std::shared_ptr<Other> object) : object(std::move(object)) {}

	explicit operator bool() const { return object != nullptr; }
	T& operator*() const { return object ? *object : standIn(); }
	T* operator->() const { return &**this; }

	// For arguments of screens and values of events.
	operator engine::Value() const requires std::derived_from<T, engine::Object> { return object; }

	bool operator==(const Found&) const = default;
	auto operator<=>(const Found&) const = default;

private:
	static T& standIn();

	std::shared_ptr<T> object;
};

void logMissing(const std::type_info& type);

template <class T>
T& Found<T>::standIn()
{
	struct StandIn {
		StandIn() { logMissing(typeid(T)); }
		std::remove_const_t<T> object;
	};
	return engine::single<StandIn>().object;
}

#pragma once

#include <cstddef>
#include <memory>

namespace engine {

// Process-wide objects: services of the engine, models and managers of the game. Each is created on its first
// use and lives in the running Engine, so that a test starts with none and leaves none behind.
namespace singles {

std::size_t newPlace();
std::shared_ptr<void>& at(std::size_t place);
void created(std::size_t place);
void forget(std::size_t place);

template <class T>
std::size_t placeOf()
{
	static const std::size_t place = newPlace();
	return place;
}

} // namespace singles

template <class T>
T& single()
{
	const std::size_t place = singles::placeOf<T>();
	if (!singles::at(place)) {
		auto created = std::make_shared<T>();
		singles::at(place) = std::move(created);
		singles::created(place);
	}
	return *static_cast<T*>(singles::at(place).get());
}

// The object if somebody has used it already.
template <class T>
T* existing()
{
	return static_cast<T*>(singles::at(singles::placeOf<T>()).get());
}

// The next use begins with a new object. Whoever is inside a call of the old one may finish it: the old one
// goes at the end of the frame.
template <class T>
void forget()
{
	singles::forget(singles::placeOf<T>());
}

} // namespace engine

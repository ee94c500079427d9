#pragma once

#include <cstddef>
#include <memory>

namespace engine {

// Process-wide objects, such as services of the engine and models of the game. Each is created at its first use and
// owned by the running Engine, so that tests don't influence each other.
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

// Returns the object if it has been used before, else null.
template <class T>
T* existing()
{
	return static_cast<T*>(singles::at(singles::placeOf<T>()).get());
}

// The next use creates a new object. The old one is destroyed at the end of the frame, so that its running functions
// can return safely.
template <class T>
void forget()
{
	singles::forget(singles::placeOf<T>());
}

} // namespace engine

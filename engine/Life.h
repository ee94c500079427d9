#pragma once

#include <memory>
#include <utility>

namespace engine {

// Tells whether something is still there, without keeping it there. Callbacks hold a life in place of the node
// they work on, and are skipped once it has ended.
class Life {
public:
	Life() = default;
	// Of things that nobody owns: a timer that runs until it is cancelled.
	static Life endless();

	explicit operator bool() const { return !token.expired(); }

private:
	friend class Living;
	std::weak_ptr<void> token;
};

// Something whose life others can hold.
class Living {
public:
	Life life() const;
	// Everything that held the life until now is over; what asks from here on gets a new one.
	void endLife() { token.reset(); }

private:
	mutable std::shared_ptr<void> token;
};

// The function, skipped once the owner has gone.
template <class Function>
auto whileAlive(Life owner, Function function)
{
	return [owner = std::move(owner), function = std::move(function)](auto&&... arguments) mutable {
		if (owner) {
			function(std::forward<decltype(arguments)>(arguments)...);
		}
	};
}

} // namespace engine

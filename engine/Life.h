#pragma once

#include <memory>
#include <utility>

namespace engine {

// Tells whether an object still exists, without owning it. Callbacks hold the life of the node that they work on and
// are skipped once it has ended.
class Life {
public:
	Life() = default;
	// For things without an owner, such as a timer that runs until it is cancelled.
	static Life endless();

	explicit operator bool() const { return !token.expired(); }

private:
	friend class Living;
	std::weak_ptr<void> token;
};

// Base class of objects whose lifetime others can observe.
class Living {
public:
	Life life() const;
	// Ends all lives handed out so far. Later calls of life() start a new one.
	void endLife() { token.reset(); }

private:
	mutable std::shared_ptr<void> token;
};

// Wraps a function so that it does nothing once the owner has ended.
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

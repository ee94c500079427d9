#pragma once

#include <cstdint>

namespace engine {

// Identifies a timer, a listener or an action, so that it can be cancelled. The default is no handle.
struct Handle {
	std::uint64_t id = 0;

	explicit operator bool() const { return id != 0; }
	bool operator==(const Handle&) const = default;
};

// Returns a unique handle, higher than all earlier ones.
Handle newHandle();

} // namespace engine

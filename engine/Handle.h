#pragma once

#include <cstdint>

namespace engine {

// What a timer, a listener or a running thing is cancelled with; the default means none.
struct Handle {
	std::uint64_t id = 0;

	explicit operator bool() const { return id != 0; }
	bool operator==(const Handle&) const = default;
};

// Higher than all before it, and never given twice: who cancels the wrong thing cancels nothing.
Handle newHandle();

} // namespace engine

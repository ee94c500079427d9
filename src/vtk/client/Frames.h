#pragma once

#include "engine/Bytes.h"
#include "engine/Value.h"

#include <optional>
#include <string>
#include <string_view>

// Messages as they travel: four bytes with the length, then the message.
class Frames {
public:
	static std::string of(const engine::Value& message);

	void add(std::string_view bytes);
	// The next message that has come whole, still unread.
	std::optional<std::string> next();
	// What comes next can be no message, and neither can anything behind it.
	bool broken() const { return isBroken; }

private:
	engine::ByteBuffer arrived;
	bool isBroken = false;
};

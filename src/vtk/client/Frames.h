#pragma once

#include "engine/Bytes.h"
#include "engine/Value.h"

#include <optional>
#include <string>
#include <string_view>

// Splits a stream of bytes into messages, each of which follows its length in four bytes.
class Frames {
public:
	// The bytes of one message with its length.
	static std::string of(const engine::Value& message);

	void add(std::string_view bytes);
	// The next complete message, not yet decoded.
	std::optional<std::string> next();
	// The stream contains an invalid length, so no further message can be read.
	bool broken() const { return isBroken; }

private:
	engine::ByteBuffer arrived;
	bool isBroken = false;
};

#pragma once

#include "engine/Text.h"
#include "engine/Value.h"

// Concatenates texts and numbers; numbers are formatted for display.
inline std::string joined(std::initializer_list<engine::Value> pieces)
{
	std::string text;
	for (const engine::Value& piece : pieces) {
		const bool number = piece.kind() == engine::Value::Kind::Number;
		text += number ? engine::numberText(piece.number()) : piece.text();
	}
	return text;
}

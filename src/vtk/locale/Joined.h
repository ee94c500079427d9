#pragma once

#include "engine/Text.h"
#include "engine/Value.h"

// Texts and numbers one behind the other, numbers as players read them.
inline std::string joined(std::initializer_list<engine::Value> pieces)
{
	std::string text;
	for (const engine::Value& piece : pieces) {
		const bool number = piece.kind() == engine::Value::Kind::Number;
		text += number ? engine::numberText(piece.number()) : piece.text();
	}
	return text;
}

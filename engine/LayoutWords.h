#pragma once

#include "engine/Geometry.h"
#include "engine/Value.h"

#include <algorithm>
#include <map>
#include <string_view>

// How the readers of layout files understand values.
namespace engine {

// The words that a key takes, and what they mean.
template <class T>
using Words = std::map<std::string_view, T>;

// An unknown word means the same as a missing one.
template <class T>
T meaning(const Words<T>& words, const Value& word)
{
	const auto found = words.find(word.text());
	return found == words.end() ? T() : found->second;
}

// Limited, so that every calculation stays finite.
inline double layoutNumber(const Value& value)
{
	constexpr double farthest = 100000;
	return std::clamp(value.number(), -farthest, farthest);
}

inline Point layoutPoint(const Value& value)
{
	return {layoutNumber(value[1]), layoutNumber(value[2])};
}

// What a key accepts.
using Accepts = bool (*)(const Value& value);

template <Value::Kind kind>
bool isKind(const Value& value)
{
	return value.kind() == kind;
}

template <const auto& words>
bool isWordOf(const Value& value)
{
	return words.contains(value.text());
}

} // namespace engine

#pragma once

#include "engine/Random.h"
#include "engine/Value.h"

// Returns a copy of the values of a message with a few lies: unknown ids, missing fields, numbers out of range, texts
// that look like markup, and damaged packed records.
engine::Value withLies(const engine::Value& truth, engine::Random& dice);

#pragma once

#include "engine/Value.h"

#include <string_view>
#include <vector>

// What became of a request. When it did not leave, no reply comes and nobody else tells.
enum class Sent {
	Yes,
	LinkDown,
	Unknown, // this server has no such feature
};

// How every family of messages sends. What is kept waits in the Cache, and the reply brings the number of its place.
Sent sendRequest(std::string_view connection, int id, std::vector<engine::Value> arguments,
                 const std::vector<engine::Value>& kept);

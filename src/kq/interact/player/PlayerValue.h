#pragma once

#include "engine/Value.h"

#include <functional>

class User;

// A field of the player's record, such as &User::coin, or a function that computes a value from it or from elsewhere.
using PlayerValue = std::function<engine::Value(const User& user)>;

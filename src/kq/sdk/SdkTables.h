#pragma once

#include <optional>
#include <string_view>

// Through which channel the accounts of an edition come.
int channelOfEdition(int edition);
// The second aggregator stands before many stores, each with a package of its own.
std::optional<int> channelOfStore(std::string_view packageName);

// "iPhone 6plus" for "iPhone7,2"
std::string_view nameOfMachine(std::string_view id);

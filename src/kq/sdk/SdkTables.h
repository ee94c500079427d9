#pragma once

#include <optional>
#include <string_view>

// The channel that the accounts of an edition belong to.
int channelOfEdition(int edition);
// The same for a store behind the second aggregator, which is known by the application's package name.
std::optional<int> channelOfStore(std::string_view packageName);

// "iPhone 6plus" for "iPhone7,2"
std::string_view nameOfMachine(std::string_view id);

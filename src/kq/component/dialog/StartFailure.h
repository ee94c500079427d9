#pragma once

#include <string_view>

// Tells the player why the game can't start, and ends it. Needs no layout file, since one may be the reason.
void showStartFailure(std::string_view reason);

#pragma once

#include <string_view>

// The client's two connections: one for accounts and the list of game servers, one to the game server itself.
inline constexpr std::string_view SOCKETTYPE_LOGIN = "login";
inline constexpr std::string_view SOCKETTYPE_APP = "app";

#pragma once

#include <string_view>

// The client's two connections: to the login server, which has the accounts and the list of game servers, and to the
// game server.
inline constexpr std::string_view SOCKETTYPE_LOGIN = "login";
inline constexpr std::string_view SOCKETTYPE_APP = "app";

#pragma once

#include "engine/Geometry.h"
#include "engine/Value.h"

#include <string>

namespace engine {
class Widget;
}

// The game servers that the login server has listed, as players see them.
namespace GameServers {

// What a server admits, and what an account may do.
inline constexpr int SERVER_NORMAL = 1;
inline constexpr int SERVER_CLOSE = 2;
inline constexpr int SERVER_REPAIR = 3;
inline constexpr int ACCOUNT_COMMON = 1;
inline constexpr int ACCOUNT_WHITE = 2;
inline constexpr int ACCOUNT_BLACK = 3;

// The one that the player chose last; none when it is not listed.
engine::Value remembered();
// The last open one of the list.
engine::Value byDefault();
void remember(const engine::Value& server);

// "12区-赤壁"
std::string nameOf(const engine::Value& server, const char* separator);

struct Condition {
	std::string text;
	engine::Color color;

	void showOn(engine::Widget& label) const;
};
Condition conditionOf(const engine::Value& server, bool tellsNewest = true);
bool isNewest(const engine::Value& server);

// Why an account can't enter; null when it can.
const char* refusalOf(const engine::Value& server, int account);

} // namespace GameServers

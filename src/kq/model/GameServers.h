#pragma once

#include "engine/Geometry.h"
#include "engine/Value.h"

#include <string>

namespace engine {
class Widget;
}

// The game servers that the login server has listed, and how the player sees them.
namespace GameServers {

inline constexpr int SERVER_NORMAL = 1;
inline constexpr int SERVER_CLOSE = 2;
inline constexpr int SERVER_REPAIR = 3;
inline constexpr int ACCOUNT_COMMON = 1;
inline constexpr int ACCOUNT_WHITE = 2;
inline constexpr int ACCOUNT_BLACK = 3;

// The server that the player chose last; none if it is not in the list.
engine::Value remembered();
// The last open server of the list; none if all are closed.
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

// Why this kind of account can't enter the server; null if it can.
const char* refusalOf(const engine::Value& server, int account_type);

} // namespace GameServers

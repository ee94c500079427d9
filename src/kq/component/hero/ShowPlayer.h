#pragma once

namespace engine {
class Node;
class Value;
} // namespace engine

// Asks the server for the details of any player, by the id, and opens them (RoleRankInfo) above the running scene. They
// don't open if the screen has closed in the meantime.
void showPlayer(engine::Node& screen, const engine::Value& user_id);

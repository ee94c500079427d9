#pragma once

namespace engine {
class Node;
class Value;
} // namespace engine

// These ask the server for the details of a player or a guild, by the id, and open them above the running scene. They
// don't open if the screen has closed in the meantime.

// Opens RoleRankInfo.
void showPlayerCard(engine::Node& screen, const engine::Value& user_id);
// Opens GuildRankInfo.
void showGuildCard(engine::Node& screen, const engine::Value& guild_id);

#pragma once

namespace engine {
class Node;
class Value;
} // namespace engine

// Robs the caravan of another player (SearchTourListVO or SearchTourOtherUserInfoVO) and shows the outcome above the
// screen. A player with too little energy is offered more.
void robCaravan(engine::Node& screen, const engine::Value& tour);

#pragma once

namespace engine {
class Node;
}

// Darkens the fight behind a result.
void addCurtain(engine::Node& screen);

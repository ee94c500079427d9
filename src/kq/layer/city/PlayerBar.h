#pragma once

namespace engine {
class Node;
}

// Shows the player in the controls of this panel: portrait, name, level, VIP level and fight value.
void fillPlayerBar(engine::Node& panel);

#pragma once

namespace engine {
class Node;
}

// Shows the main mission in the city's interface: its name and goal, and the person to visit.
void showQuest(engine::Node& city);

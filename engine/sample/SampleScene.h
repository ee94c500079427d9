#pragma once

#include <memory>

namespace engine {

class Scene;

// Shows one control of every kind, to check how they look.
std::shared_ptr<Scene> sampleScene();

} // namespace engine

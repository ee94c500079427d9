#pragma once

#include <memory>

namespace engine {

class Scene;

// Every control there is, some of them moving: what the engine's pictures are checked with.
std::shared_ptr<Scene> sampleScene();

} // namespace engine

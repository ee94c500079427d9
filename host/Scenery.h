#pragma once

#include "engine/Geometry.h"

#include <memory>
#include <string_view>

namespace engine {
class Image;
class Picture;
} // namespace engine

// The drawing order of who or what stands at a place: what is further down is nearer to the viewer.
inline int depthAt(engine::Point foot)
{
	return -static_cast<int>(foot.y);
}

// The houses, trees and other things that drawings/city.json and drawings/stages.json describe. A picture file takes a
// drawing's place.

// A thing that stands at this place.
std::shared_ptr<engine::Image> makeThing(std::string_view name, engine::Point foot);
// Null if there is no such thing.
std::shared_ptr<const engine::Picture> paintThing(std::string_view name);
// A place where fights happen, wide enough for any window; null if there is no such place.
std::shared_ptr<const engine::Picture> paintPlace(std::string_view name);
// The land of a chapter or of the siege, from drawings/maps.json. Null if there is no such map.
std::shared_ptr<const engine::Picture> paintMap(std::string_view name);

#pragma once

#include "engine/Geometry.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Picture;

// Signs are small drawings for things without art, such as a coin or a sword. They stand in drawings/signs.json, and
// are pictures with names like "signs/coin/gold": the last word is a colour.

// The picture for a thing. Without a sign, the ending of the thing's own name decides; "" if none fits it.
std::string signPicture(std::string_view sign, std::string_view thing, Color color);

// Paints the picture with this name behind "signs/"; null if there is no such sign.
std::shared_ptr<const Picture> paintSign(std::string_view name);

} // namespace engine

#pragma once

#include "engine/Geometry.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Drawing;
class Picture;

// Signs are small drawings for things without art, such as a coin or a sword. They are pictures with names like
// "signs/coin/gold" or "signs/book/green, gear/bronze": a sign with its colour, and a small one in its upper left
// corner. drawings/signs.json describes them in these tables:
//
//	signs       the shapes of each sign, see engine/Drawing.h; "main" stands for the sign's colour
//	endings     what a thing is, by the ending of its name: "pill", or "bars/navy" for one that always has this colour
//	beginnings  the colour of things whose names begin so, such as "bronze", and the small sign: "green, gear/bronze"

// The picture for a thing. Without a sign, the thing's own name decides; "" if no ending fits it. The colour is for
// things that have none of their own.
std::string signPicture(std::string_view sign, std::string_view thing, Color color);

// The drawing with this name behind "signs/", 64 points wide and high below the origin.
Drawing drawSign(std::string_view name);
// The picture of it; null if there is no such sign.
std::shared_ptr<const Picture> paintSign(std::string_view name);

} // namespace engine

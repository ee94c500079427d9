#pragma once

#include "engine/Geometry.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Canvas;
class Picture;
} // namespace engine

// The picture of a shape of effects, such as "ring/#ffcc00".
std::shared_ptr<const engine::Picture> paintEffectShape(std::string_view name);

// What an animated effect looks like: shapes that move, in layers. drawings/effects.json describes the layers from back
// to front:
//
//	"white glow flash 560, gold rays swell 620, 36 gold star burst 620 34"
//
// A layer has a colour, a shape or a sign, a movement and a size in points. One with several pieces begins with their
// number and ends with the size of each; "2/3" are the first two of three. The name of a person shows his figure; a
// word that is neither is written as text. The colour "own" depends on the action, or else on the effect.
class EffectLook {
public:
	EffectLook(std::string_view effect, std::string_view action);

	// How far the action is.
	struct Time {
		double seconds; // since the effect began
		double round;   // the share of the action that has passed
		bool loops;
	};
	void draw(engine::Canvas& canvas, engine::Point centre, const Time& time, engine::Color tint) const;
	// The width and height of the largest layer.
	double size() const;

	// One piece of a layer at one moment.
	struct Piece {
		double seconds;
		double round;
		double place;  // among the pieces, between 0 and 1
		double chance; // another number from 0 to 1 for each piece
		double phase;  // like `round`, but each piece begins at another time
	};
	struct Moved {
		engine::Point at; // from the middle, where the edge is at 1
		double angle = 0;
		double scale = 1;
		double opacity = 1;
		double width = 1; // of a piece that turns around
	};
	using Movement = Moved (*)(const Piece& piece);

private:
	struct Layer {
		int count = 1;
		int places = 1;
		engine::Color color;
		std::shared_ptr<const engine::Picture> shape; // null for a text
		std::string text;
		Movement movement = nullptr;
		double size = 0; // of the area in which the pieces move
		double pieceSize = 0;
	};

	static Layer read(const std::string& description, engine::Color own);
	static void draw(engine::Canvas& canvas, engine::Point centre, const Layer& layer, const Moved& moved,
	                 engine::Color tint);

	std::vector<Layer> layers;
};

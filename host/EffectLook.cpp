/*
 * Turns a short description of an effect into layers and draws them for a given moment. The
 * constructor picks the description and the colour, read() parses each part between commas, and
 * shapeOf() finds the picture or leaves none for text. In each frame, draw() works out the numbers
 * of every piece, hands them to the layer's movement and places the piece by the result. Nothing
 * is remembered between frames, so the same time gives the same picture.
 */
#include "host/EffectLook.h"

#include "host/Looks.h"
#include "host/Puppet.h"

#include "engine/Canvas.h"
#include "engine/Drawing.h"
#include "engine/Log.h"
#include "engine/Palette.h"
#include "engine/Picture.h"
#include "engine/Signs.h"
#include "engine/Text.h"
#include "engine/Value.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <sstream>

using namespace engine;

using Moved = EffectLook::Moved;
using Piece = EffectLook::Piece;

namespace {

constexpr double fullTurn = 2 * std::numbers::pi;

Point around(double turns, double distance)
{
	return {distance * std::sin(fullTurn * turns), distance * std::cos(fullTurn * turns)};
}

// Rises from 0 to 1 and falls back.
double wave(double share)
{
	return (1 - std::cos(fullTurn * share)) / 2;
}

// Fast at first, then slower.
double slowing(double share)
{
	return 1 - (1 - share) * (1 - share);
}

// The share of a movement that begins and ends within the action.
double within(double round, double start, double length)
{
	// Stays at 0 before the start and at 1 after the end. within(0.3, 0.2, 0.5) gives 0.2.
	return std::clamp((round - start) / length, 0.0, 1.0);
}

// The functions capture nothing, so that they convert to the plain pointer Movement. An offset of
// 1 is the edge of the layer's area, and what a movement leaves out keeps its default.
const std::map<std::string_view, EffectLook::Movement> movements{
    {"still", [](const Piece&) { return Moved(); }},
    {"turn", [](const Piece& piece) { return Moved{.angle = 15 * piece.seconds}; }},
    {"pulse",
     [](const Piece& piece) {
	     return Moved{.scale = 0.94 + 0.06 * wave(piece.round), .opacity = 0.6 + 0.4 * wave(piece.round)};
     }},
    {"bounce",
     [](const Piece& piece) {
	     return Moved{.at = {0, 0.3 * wave(piece.round)}};
     }},
    {"shake", [](const Piece& piece) { return Moved{.angle = 5 * std::sin(3 * fullTurn * piece.round)}; }},
    {"appear", [](const Piece& piece) { return Moved{.opacity = within(piece.round, 0, 0.3)}; }},
    {"swell",
     [](const Piece& piece) {
	     return Moved{.angle = 15 * piece.seconds, .scale = 0.1 + 0.9 * slowing(within(piece.round, 0, 0.5))};
     }},
    // Several come down side by side, one after the other.
    {"stamp",
     [](const Piece& piece) {
	     // With three pieces the places are 1/6, 1/2 and 5/6, so the last starts at 0.42 of the
	     // action and has landed at 0.67.
	     const double done = within(piece.round, 0.5 * piece.place, 0.25);
	     return Moved{.at = {2 * piece.place - 1, 0}, .scale = 2.5 - 1.5 * done, .opacity = done};
     }},
    {"row",
     [](const Piece& piece) {
	     return Moved{.at = {2 * piece.place - 1, 0}};
     }},
    // From a row to the middle and back, past each other.
    {"shuffle",
     [](const Piece& piece) {
	     // Goes from 1 through 0 to -1, so the row ends mirrored.
	     const double apart = std::cos(fullTurn / 2 * piece.round);
	     return Moved{.at = {(2 * piece.place - 1) * apart, 0}, .angle = 20 * wave(piece.round) * (piece.chance - 0.5)};
     }},
    {"spin", [](const Piece& piece) { return Moved{.width = std::cos(fullTurn * 1.25 * slowing(piece.round))}; }},
    {"flash", [](const Piece& piece) { return Moved{.scale = 0.2 + 0.8 * piece.round, .opacity = 1 - piece.round}; }},
    {"burst",
     [](const Piece& piece) {
	     return Moved{.at = around(piece.place, slowing(piece.round) * (0.4 + 0.6 * piece.chance)),
	                  .angle = 360 * piece.round * piece.chance,
	                  .opacity = 1 - std::pow(piece.round, 3)};
     }},
    {"gather",
     [](const Piece& piece) {
	     // The opacity is 0 at both ends of the phase, which hides the jump from the middle back
	     // to the edge.
	     return Moved{.at = around(piece.place + 0.3 * piece.phase, 1 - piece.phase), .opacity = wave(piece.phase)};
     }},
    {"circle", [](const Piece& piece) { return Moved{.at = around(piece.place + 0.2 * piece.seconds, 0.95)}; }},
    {"twinkle",
     [](const Piece& piece) {
	     const double light = wave(piece.phase);
	     return Moved{.at = around(piece.place, 0.4 + 0.55 * piece.chance), .scale = light, .opacity = light};
     }},
    {"rise",
     [](const Piece& piece) {
	     return Moved{.at = {2 * piece.place - 1, 1.8 * piece.phase - 0.9}, .opacity = wave(piece.phase)};
     }},
    {"fall",
     [](const Piece& piece) {
	     return Moved{.at = {2 * piece.place - 1, 0.9 - 1.8 * piece.phase},
	                  .angle = 180 * piece.phase,
	                  .opacity = wave(piece.phase)};
     }},
    // Like blades around somebody who turns.
    {"whirl",
     [](const Piece& piece) {
	     const double turns = piece.place + 1.5 * slowing(piece.round);
	     return Moved{.at = around(turns, 0.9), .angle = 360 * turns, .opacity = 1 - std::pow(piece.round, 4)};
     }},
    // One after the other from left to right.
    {"rush",
     [](const Piece& piece) {
	     const double done = within(piece.round, 0.3 * piece.place, 0.5);
	     // The root makes the piece brighten sooner than the plain wave: after a tenth of its way
	     // it has 0.31 instead of 0.1.
	     return Moved{.at = {2 * slowing(done) - 1, 0.5 * (piece.chance - 0.5)}, .opacity = std::sqrt(wave(done))};
     }},
    {"hail",
     [](const Piece& piece) {
	     const double done = within(piece.round, 0.5 * piece.chance, 0.25);
	     // Starts above the edge and stops below the middle, at -0.6. It shows only on its way, so
	     // nothing waits at the top or lies at the bottom.
	     return Moved{.at = {2 * piece.place - 1, 1.2 - 1.8 * done}, .opacity = done > 0 && done < 1 ? 1.0 : 0.0};
     }},
    // Lands on the ground and bounces once.
    {"drop",
     [](const Piece& piece) {
	     constexpr double landing = 0.65;
	     const double done = within(piece.round, 0.3 * piece.chance, 0.7);
	     const double fallen = done / landing;
	     // Falls ever faster until 0.65 of its time, then hops to 0.15 of the height. After half
	     // the falling time, only a quarter of the height is gone.
	     const double height = fallen < 1 ? 1 - fallen * fallen : 0.15 * wave((done - landing) / (1 - landing));
	     return Moved{.at = {2 * piece.place - 1, 2 * height - 1},
	                  .angle = 120 * done * piece.chance,
	                  .opacity = done > 0 ? 1 - std::pow(piece.round, 8) : 0};
     }},
};

std::string descriptionOf(const std::string& effect, const std::string& action)
{
	const Value& effects = drawings("effects")["effects"];
	for (const std::string& name : {effect + " " + action, effect}) {
		if (effects[name]) {
			return effects[name].text();
		}
	}
	return "own ring pulse 140, 8 own spark circle 140 20";
}

// Effects of the same kind share their pictures, which take long to paint.
PicturePtr shapeOf(const std::string& name, Color color)
{
	const std::string colored = name + "/" + colorCode(color);
	// An effect shape goes before a sign, and a sign before a person's figure. Null tells draw()
	// to write the name as text.
	if (drawings("effects")["shapes"][name]) {
		return pictures().find("effects/" + colored);
	}
	if (paintSign(colored)) {
		return pictures().find("signs/" + colored);
	}
	return drawings("figures")["people"][name] ? pictures().find("texture/heropic/" + name) : nullptr;
}

} // namespace

// Expects the shape and the colour with a slash between them, as shapeOf() joins them. The haze
// appends two digits to the colour, so #ffcc00 becomes #ffcc0050.
PicturePtr paintEffectShape(std::string_view name)
{
	constexpr Rect square{0, -64, 64, 64};
	constexpr int finest = 320; // Light has soft edges.
	const std::size_t slash = name.find('/');
	const std::string color(name.substr(slash + 1));
	return Drawing(drawings("effects")["shapes"][name.substr(0, slash)], {{"main", color}, {"haze", color + "50"}})
	    .picture(square, finest);
}

EffectLook::EffectLook(std::string_view effect, std::string_view action)
{
	const Value& ofAction = drawings("effects")["colors"][action];
	const Color own = ofAction ? colorNamed(ofAction.text()) : colorOf(effect);
	for (const std::string& description : split(descriptionOf(std::string(effect), std::string(action)), ',')) {
		layers.push_back(read(description, own));
	}
}

// "36 gold star burst 620 34" gives 36 pieces of size 34 in an area of 620. "white glow flash 560"
// gives one piece that fills its area.
EffectLook::Layer EffectLook::read(const std::string& description, Color own)
{
	std::istringstream words(description);
	Layer layer;
	std::string color;
	std::string movement;
	// Without a number in front, the failed read leaves the stream in an error state. Unless that
	// is cleared, the later reads fail too.
	if (!(words >> layer.count)) {
		layer.count = 1;
		words.clear();
	}
	// For "2/3", two pieces stand at the first two of three places, 1/6 and 1/2, and the third
	// stays free.
	layer.places = layer.count;
	if (words.peek() == '/') {
		words.ignore() >> layer.places;
	}
	words >> color >> layer.text >> movement >> layer.size;
	if (!words || !movements.contains(movement)) {
		logMistake("an effect has a layer that can't be read: " + description);
		// A count of 0 draws nothing, and the size of 0 doesn't affect size().
		return {.count = 0};
	}
	// A piece as large as its area can't leave the middle, because draw() multiplies offsets by
	// the difference of both sizes.
	if (!(words >> layer.pieceSize)) {
		layer.pieceSize = layer.size;
	}
	layer.movement = movements.at(movement);
	layer.color = color == "own" ? own : colorNamed(color);
	layer.shape = shapeOf(layer.text, layer.color);
	return layer;
}

double EffectLook::size() const
{
	double largest = 0;
	for (const Layer& layer : layers) {
		const double letters = layer.shape ? 1 : static_cast<double>(characterCount(layer.text));
		largest = std::max(largest, layer.size * letters);
	}
	return largest;
}

void EffectLook::draw(Canvas& canvas, Point centre, const Time& time, Color tint) const
{
	// Spreads the numbers evenly, whatever their count.
	constexpr double golden = 0.618034;
	const auto rest = [](double number) { return number - std::floor(number); };
	for (const Layer& layer : layers) {
		for (int i = 0; i < layer.count; ++i) {
			// The first three pieces get 0.618, 0.236 and 0.854. The number depends only on the
			// index, so a piece keeps it from frame to frame.
			const double chance = rest((i + 1) * golden);
			// Pieces of a single action end with it.
			const double phase = time.loops ? rest(time.seconds + chance) : within(time.round, chance / 2, 0.5);
			// Each piece stands in the middle of its share: with four places at 0.125, 0.375,
			// 0.625 and 0.875.
			const Piece piece{time.seconds, time.round, (i + 0.5) / layer.places, chance, phase};
			draw(canvas, centre, layer, layer.movement(piece), tint);
		}
	}
}

void EffectLook::draw(Canvas& canvas, Point centre, const Layer& layer, const Moved& moved, Color tint)
{
	// At an offset of 1 the piece touches the edge from inside: one of 34 in an area of 620 is
	// moved by 293.
	const Point middle = centre + moved.at * ((layer.size - layer.pieceSize) / 2);
	const double size = layer.pieceSize * moved.scale;
	canvas.setOpacity(moved.opacity);
	if (layer.shape) {
		canvas.draw(*layer.shape, Transform::of(middle, moved.angle, moved.width, 1),
		            {-size / 2, -size / 2, size, size}, tint);
	} else {
		// The box is centred on the piece and one character wider than the text. The angle and
		// width of the movement don't apply to text.
		const double width = size * static_cast<double>(characterCount(layer.text) + 1);
		const TextStyle style{.size = size,
		                      .color = layer.color.through(tint),
		                      .align = TextStyle::Align::Centre,
		                      .outline = size / 12,
		                      .outlineColor = palette::ink};
		canvas.draw(layer.text, style, {middle.x - width / 2, middle.y - size, width, 2 * size});
	}
	// Later drawing on the same canvas would otherwise be faded too.
	canvas.setOpacity(1);
}

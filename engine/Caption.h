#pragma once

#include "engine/Canvas.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A text as a control shows it. It always fits its box: it wraps where it may, then it gets smaller, and what has
// no room even then is cut.
class Caption {
public:
	const std::string& text() const { return content; }
	void setText(std::string_view text);
	// Seen until there has been a text; an empty one counts.
	void setPlaceholder(std::string_view text);
	const std::string& placeholderText() const { return placeholder; }
	bool showsPlaceholder() const { return !wasGiven; }
	const TextStyle& style() const { return look; }
	void setStyle(const TextStyle& style);

	void draw(Canvas& canvas, Rect box) const { draw(canvas, box, look.color); }
	void draw(Canvas& canvas, Rect box, Color color) const;

private:
	void fit(Size box) const;

	std::string content;
	std::string placeholder;
	bool wasGiven = false;
	TextStyle look;

	// How it was broken for the box that it was last drawn in.
	mutable Size fitted{-1, -1};
	mutable double size = 0;
	mutable std::vector<std::string> lines;
};

// "T_Btn_RewardAll" as a person would read it: "Reward All". The same for the path of a picture.
std::string readableName(std::string_view name);

} // namespace engine

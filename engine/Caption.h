#pragma once

#include "engine/Canvas.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The text of a control. It always fits its box: it wraps if the box is high enough, then becomes smaller, and is cut
// if it has no room even then.
class Caption {
public:
	const std::string& text() const { return content; }
	void setText(std::string_view text);
	// Shown until a text has been set, even an empty one.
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

	// The lines for the box in which it was last drawn.
	mutable Size fitted{-1, -1};
	mutable double size = 0;
	mutable std::vector<std::string> lines;
};

// Makes "Reward All" of a control's name such as "T_Btn_RewardAll", or of the path of a picture.
std::string readableName(std::string_view name);

} // namespace engine

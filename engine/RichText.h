#pragma once

#include "engine/Widget.h"

#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A text with several colours, sizes and pictures, wrapped at the control's width. With a width of 0, lines end at line
// breaks only.
class RichText : public Widget {
public:
	RichText();
	std::string_view kind() const override { return "rich text"; }

	// Without a colour or font size, a run has those of the control.
	struct Run {
		std::string text;
		std::optional<Color> color;
		std::optional<double> fontSize;
		// The name of a picture, for a run without text. Missing art is replaced by the picture's readable name.
		std::string picture;
		double pictureScale = 1;
	};
	void append(Run run);
	// Replaces all runs with a single one, or with none if the text is empty.
	void setText(std::string_view text) override;
	// Additional space between two lines.
	void setLineSpacing(double distance);
	// The size of all lines, which may differ from the control's own size.
	Size textSize() const;

	// Shows only the first letters, by default all. The last `fading` of them are more and more transparent. Pictures
	// count as letters.
	void showLetters(double count = allLetters, double fading = 1);
	std::size_t letterCount() const;

	std::string text() const override;
	void setContentSize(Size size) override;
	void draw(Canvas& canvas) const override;

protected:
	void contentChanged() override { lines.reset(); }
	std::shared_ptr<Widget> another() const override;

private:
	static constexpr double allLetters = std::numeric_limits<double>::infinity();

	struct Part {
		Run run;
		std::shared_ptr<const Picture> art;
	};
	struct Letter;
	struct Piece;
	struct Lines;

	std::vector<Letter> letters() const;
	const Lines& laidOut() const;
	void draw(Canvas& canvas, const Piece& piece, Rect area) const;

	std::vector<Part> parts;
	double spacing = 0;
	double shownLetters = allLetters;
	double fadingLetters = 1;
	// Null after a change, until they are needed.
	mutable std::shared_ptr<const Lines> lines;
};

} // namespace engine

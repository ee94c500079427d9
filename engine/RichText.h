#pragma once

#include "engine/Widget.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A text of runs that each have a colour and a size, wrapped at the control's width. Its first line is at the top.
class RichText : public Widget {
public:
	RichText();
	std::string_view kind() const override { return "rich text"; }

	struct Run {
		std::string text;
		Color color;
		double fontSize = 24;
	};

	void append(Run run);
	void clear();
	// Between the lines.
	void setLineSpacing(double spacing);
	// What the lines take, which may be more or less than the control's own height.
	double textHeight() const;

	std::string text() const override;
	void setContentSize(Size size) override;
	void draw(Canvas& canvas) const override;

protected:
	std::shared_ptr<Widget> another() const override;

private:
	struct Piece {
		std::size_t run;
		std::string text;
		double x;
	};
	struct Line {
		std::vector<Piece> pieces;
		double height = 0;
	};

	void breakLines();

	std::vector<Run> runs;
	std::vector<Line> lines;
	double spacing = 0;
};

} // namespace engine

#pragma once

#include "engine/Widget.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A text made of runs, each with its own colour and size, wrapped at the control's width.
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
	// Additional space between two lines.
	void setLineSpacing(double spacing);
	// The height of all lines, which may differ from the control's own height.
	double textHeight() const;

	std::string text() const override;
	void setContentSize(Size size) override;
	void draw(Canvas& canvas) const override;

protected:
	std::shared_ptr<Widget> another() const override;

private:
	// A part of a run that stands in one line.
	struct Piece {
		std::size_t run;
		std::size_t start;
		std::size_t end;
		double x;
	};
	struct Line {
		double top; // counted downwards
		double height = 0;
		std::vector<Piece> pieces;
	};

	void breakLines();
	void breakRun(std::size_t number);

	std::vector<Run> runs;
	std::vector<Line> lines;
	double lineEnd = 0; // of the last line
	double spacing = 0;
};

} // namespace engine

#pragma once

#include "engine/Node.h"

#include <string>
#include <vector>

// Short texts that jump up, hover and fade, such as the damage of a hit.
class FlyingTexts : public engine::Node {
public:
	FlyingTexts();

	void add(engine::Point at, std::string text, double size, engine::Color color);
	void draw(engine::Canvas& canvas) const override;

private:
	struct Flying {
		engine::Point at;
		std::string text;
		double size;
		engine::Color color;
		double age = 0;
	};

	void advance(double elapsed);

	std::vector<Flying> texts;
};

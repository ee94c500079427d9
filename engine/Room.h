#pragma once

#include "engine/Sound.h"

#include <vector>

namespace engine {

// The echo of a room: delay lines of different lengths that feed themselves and lose their high tones on the way.
class Room {
public:
	explicit Room(int rate);
	Frame<float> echo(Frame<float> heard);

private:
	struct Line {
		std::vector<float> samples;
		std::size_t at = 0;
		float soft = 0;
	};
	static float combine(Line& line, float heard);
	static float spread(Line& line, float heard);

	struct Side {
		std::vector<Line> combs;
		std::vector<Line> passes;
	};
	Frame<Side> sides;
};

} // namespace engine

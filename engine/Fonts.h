#pragma once

#include "engine/Pixels.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

typedef struct _TTF_Font TTF_Font;

namespace engine {

// Lines of text as masks of their letters. Those that are drawn frame after frame are made once.
class Fonts {
public:
	Fonts();
	~Fonts();

	// The height of the font in pixels. An outline makes the letters wider by so much on every side. None when there
	// is nothing to see.
	Pixels line(std::string_view text, int size, int outline = 0);

private:
	struct Line {
		Pixels letters;
		std::uint64_t lastUsed;
	};

	Pixels make(const std::string& text, int size, int outline) const;
	void tidy();

	std::unique_ptr<TTF_Font, void (*)(TTF_Font*)> font;
	std::map<std::pair<int, int>, std::map<std::string, Line, std::less<>>> lines;
	std::size_t count = 0;
	std::size_t tidyAt = 2000;
};

Fonts& fonts();

} // namespace engine

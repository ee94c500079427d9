#pragma once

#include "engine/Pixels.h"
#include "engine/Recent.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>

typedef struct FT_LibraryRec_* FT_Library;
typedef struct FT_FaceRec_* FT_Face;

namespace engine {

// Renders lines of text as masks. Every letter is rendered once for each size and outline, so that a text that changes
// in every frame costs little more than one that stays.
class Fonts {
public:
	Fonts();
	~Fonts();

	// The size is the height of the font in pixels. An outline makes the letters wider by so many pixels on every side.
	// Returns null if there is nothing to see.
	Pixels line(std::string_view text, int size, int outline = 0);
	// For a text whose size may change again with the next frame: returns null if too many new letters have already
	// been rendered in this one.
	Pixels changingLine(std::string_view text, int size);

private:
	struct Letter {
		Pixels mask;
		int left = 0; // from the pen position
		int top = 0;  // above the baseline
		double advance = 0;
	};

	Pixels makeLine(std::string_view text, int size, int outline);
	// Uses the current size of the faces.
	Letter makeLetter(char32_t character, int outline);

	FT_Library library = nullptr;
	FT_Face face = nullptr;
	FT_Face symbols = nullptr; // for characters that the face lacks
	int newLetters = 0;        // since the start of the frame
	std::uint64_t frame = 0;
	Recent<std::tuple<int, int, std::string>, Pixels> lines{2000};
	Recent<std::tuple<int, int, char32_t>, Letter> letters{5000};
};

Fonts& fonts();

} // namespace engine

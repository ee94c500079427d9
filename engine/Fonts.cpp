/*
 * Draws lines of text as masks, with FreeType for the letters and pixman to put them together.
 * line() looks in a cache of whole lines; for a new one, makeLine() takes the letters from a
 * second cache, which makeLetter() fills. changingLine() limits how many new letters a frame may
 * cost, counted in newLetters. Both caches include size and outline in their keys, since a mask
 * fits only one combination.
 */
#include "engine/Fonts.h"

#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/Text.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <pixman.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <utility>
#include <vector>

namespace engine {

namespace {

// This font has every character of the game. The other one has the symbols that players write, such as emoji.
constexpr const char* fontName = "wqy-microhei.ttc";
constexpr const char* symbolFontName = "Symbola_hint.ttf";
// FreeType measures in 64ths of a pixel.
constexpr double units = 64;

std::string fontFile(std::string_view name)
{
	using Folder = std::filesystem::recursive_directory_iterator;
	std::error_code unreadable;
	for (const char* root : {"/usr/share/fonts", "/usr/local/share/fonts"}) {
		// Errors are collected in the code instead of thrown; a missing root is passed over and
		// the next one is tried.
		for (Folder file(root, std::filesystem::directory_options::skip_permission_denied, unreadable);
		     !unreadable && file != Folder(); file.increment(unreadable)) {
			if (file->path().filename() == name) {
				return file->path();
			}
		}
	}
	return "";
}

Pixels maskOf(const FT_Bitmap& bitmap)
{
	Pixels mask = makeMask(static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows));
	if (mask) {
		auto* row = reinterpret_cast<char*>(pixman_image_get_data(mask.get()));
		for (unsigned int y = 0; y < bitmap.rows; ++y, row += pixman_image_get_stride(mask.get())) {
			// Copied row by row, since the rows of both libraries may be padded differently.
			std::memcpy(row, bitmap.buffer + static_cast<std::ptrdiff_t>(y) * bitmap.pitch, bitmap.width);
		}
	}
	return mask;
}

} // namespace

Fonts::Fonts()
{
	if (FT_Init_FreeType(&library) != 0 || FT_New_Face(library, fontFile(fontName).c_str(), 0, &face) != 0) {
		log(std::string("no text can be shown without the font ") + fontName);
	} else if (FT_New_Face(library, fontFile(symbolFontName).c_str(), 0, &symbols) != 0) {
		// Without the symbol font, the main font takes its place, so that the code below can use
		// both without asking.
		symbols = face;
	}
}

Fonts::~Fonts()
{
	// This also releases the faces that belong to the library.
	FT_Done_FreeType(library);
}

Pixels Fonts::line(std::string_view text, int size, int outline)
{
	return lines.get(std::tuple(size, outline, text), [&] { return makeLine(text, size, outline); });
}

Pixels Fonts::changingLine(std::string_view text, int size)
{
	// These take about a tenth of a frame.
	constexpr int most = 100;
	// The first call in a new frame resets the count. exchange() returns the frame of the previous
	// call while it stores the current one.
	if (std::exchange(frame, frameNumber()) != frameNumber()) {
		newLetters = 0;
	}
	// Once the limit is reached, only lines from the cache are returned, and null for others. The
	// count is checked before a line is begun, so a line started at 99 may still exceed it.
	return newLetters < most || lines.contains(std::tuple(size, 0, text)) ? line(text, size) : nullptr;
}

Pixels Fonts::makeLine(std::string_view text, int size, int outline)
{
	if (!face || size <= 0) {
		return nullptr;
	}
	// Both fonts get the size first, because makeLetter() may take a letter from either and relies
	// on it.
	for (const FT_Face font : {face, symbols}) {
		if (FT_Set_Pixel_Sizes(font, 0, static_cast<FT_UInt>(size)) != 0) {
			return nullptr;
		}
	}
	struct Placed {
		// Refers to the entry in the cache, which must stay in place until the line is put
		// together.
		const Letter& letter;
		int left;
	};
	std::vector<Placed> placed;
	double pen = 0;
	int start = -outline;
	int end = 0;
	constexpr double widest = 16384; // as wide as the largest canvas
	for (std::size_t position = 0; position < text.size() && pen < widest;) {
		const char32_t character = nextCharacter(text, position);
		const Letter& letter =
		    letters.get(std::tuple(size, outline, character), [&] { return makeLetter(character, outline); });
		// The pen keeps fractions and only the position is rounded, so errors don't add up:
		// advances of 7.4 put letters at 0, 7 and 15, not at 14.
		const int left = static_cast<int>(std::lround(pen)) + letter.left;
		pen += letter.advance;
		start = std::min(start, left);
		end = std::max(end, static_cast<int>(std::lround(pen)) + outline);
		if (letter.mask) {
			placed.push_back({letter, left});
			end = std::max(end, left + widthOf(letter.mask));
		}
	}
	const auto pixels = [this](int height) {
		// Scales from font units to 64ths of a pixel and rounds up to whole pixels: 1170 / 64 is
		// 18.3 and becomes 19.
		return static_cast<int>(std::ceil(static_cast<double>(FT_MulFix(height, face->size->metrics.y_scale)) / units));
	};
	// The height comes from the main font, not from the letters, so lines of equal size and
	// outline are equally high, even with symbols.
	Pixels line = makeMask(end - start, pixels(face->ascender - face->descender) + 2 * outline);
	for (const auto& [letter, left] : placed) {
		pixman_image_t* const mask = letter.mask.get();
		// Adds the masks, so that overlapping letters don't erase each other. The baseline lies at
		// the ascender plus the outline, and top counts upwards from it.
		pixman_image_composite32(PIXMAN_OP_ADD, mask, nullptr, line.get(), 0, 0, 0, 0, left - start,
		                         pixels(face->ascender) + outline - letter.top, widthOf(letter.mask),
		                         heightOf(letter.mask));
	}
	return line;
}

Fonts::Letter Fonts::makeLetter(char32_t character, int outline)
{
	++newLetters;
	// Index 0 means that the font lacks the character.
	const FT_Face font = FT_Get_Char_Index(face, character) != 0 ? face : symbols;
	FT_Glyph glyph = nullptr;
	if (FT_Load_Char(font, character, FT_LOAD_TARGET_LIGHT) != 0 || FT_Get_Glyph(font->glyph, &glyph) != 0) {
		return {};
	}
	if (outline > 0) {
		FT_Stroker stroker = nullptr;
		FT_Stroker_New(library, &stroker);
		FT_Stroker_Set(stroker, static_cast<FT_Fixed>(outline * units), FT_STROKER_LINECAP_ROUND,
		               FT_STROKER_LINEJOIN_ROUND, 0);
		// Replaces the glyph by its outer border and frees the old one, which gives a letter that
		// is thicker by the outline on every side.
		FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
		FT_Stroker_Done(stroker);
	}
	// Taken from the font, not from the stroked glyph, so letters with and without an outline
	// advance equally.
	Letter letter{.advance = static_cast<double>(font->glyph->advance.x) / units};
	// On success the glyph is replaced by its bitmap, otherwise it stays as it was;
	// FT_Done_Glyph() below releases either one. Without a mask, the letter still moves the pen.
	if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
		const auto* const drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
		letter.mask = maskOf(drawn->bitmap);
		letter.left = drawn->left;
		letter.top = drawn->top;
	}
	FT_Done_Glyph(glyph);
	return letter;
}

Fonts& fonts()
{
	return single<Fonts>();
}

} // namespace engine

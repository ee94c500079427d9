/*
 * Renders lines of text into white textures and keeps them, so that a line shown in many frames is
 * not rendered anew. get looks a line up by text, size and outline and renders it if it has no
 * texture yet, with a font that is kept per size. It also stamps the line with the current frame,
 * by which nextFrame finds those that are no longer in use. A reference from get may not be used
 * after the next call of nextFrame, which can erase the line.
 */
#include "engine/TextLines.h"

#include "engine/Log.h"

#include <SDL_ttf.h>

#include <filesystem>

namespace engine {

namespace {

// The font that has every character of the game.
std::string fontFile()
{
	constexpr const char* name = "wqy-microhei.ttc";
	std::error_code ignored;
	using Folders = std::filesystem::recursive_directory_iterator;
	for (auto entry = Folders("/usr/share/fonts", ignored); entry != Folders(); entry.increment(ignored)) {
		if (entry->path().filename() == name) {
			return entry->path();
		}
	}
	log(std::string("no text can be shown, the font is missing: ") + name);
	return "";
}

} // namespace

TextLines::TextLines(SDL_Renderer* renderer) : renderer(renderer), file(fontFile())
{
	TTF_Init();
}

TextLines::~TextLines()
{
	// Textures and fonts have to go before TTF_Quit, since a font can't be closed after it.
	lines.clear();
	fonts.clear();
	TTF_Quit();
}

TTF_Font* TextLines::font(int pixels)
{
	auto& font = fonts[pixels];
	if (!font && !file.empty()) {
		font.reset(TTF_OpenFont(file.c_str(), pixels), [](TTF_Font* opened) {
			if (opened) {
				TTF_CloseFont(opened);
			}
		});
	}
	return font.get();
}

const TextLines::Line& TextLines::get(std::string_view text, int pixels, int outline)
{
	Line& line = lines[{std::string(text), pixels, outline}];
	line.lastUsed = frame;
	TTF_Font* const letters = line.texture ? nullptr : font(pixels);
	if (letters && !text.empty()) {
		// All outlines of a size share one font, so the outline is set before each rendering.
		TTF_SetFontOutline(letters, outline);
		SDL_Surface* const drawn = TTF_RenderUTF8_Blended(letters, std::string(text).c_str(), {255, 255, 255, 255});
		if (drawn) {
			line.width = drawn->w;
			line.height = drawn->h;
			line.texture.reset(SDL_CreateTextureFromSurface(renderer, drawn), SDL_DestroyTexture);
			SDL_FreeSurface(drawn);
		}
	}
	return line;
}

void TextLines::nextFrame()
{
	constexpr std::size_t comfortable = 1000;
	constexpr std::uint64_t longAgo = 120;
	++frame;
	if (lines.size() > comfortable && frame % longAgo == 0) {
		// In frame 240, a line last used in frame 119 goes and one from frame 120 stays.
		std::erase_if(lines, [this](const auto& entry) { return entry.second.lastUsed + longAgo < frame; });
	}
}

} // namespace engine

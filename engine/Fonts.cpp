#include "engine/Fonts.h"

#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <SDL_ttf.h>
#include <pixman.h>

#include <algorithm>
#include <cstring>
#include <filesystem>

namespace engine {

namespace {

// The one font that has every character of the game.
constexpr const char* fontName = "wqy-microhei.ttc";
// In frames.
constexpr std::uint64_t lately = 60;

std::string fontFile()
{
	using Folder = std::filesystem::recursive_directory_iterator;
	std::error_code unreadable;
	for (const char* root : {"/usr/share/fonts", "/usr/local/share/fonts"}) {
		for (Folder file(root, std::filesystem::directory_options::skip_permission_denied, unreadable);
		     !unreadable && file != Folder(); file.increment(unreadable)) {
			if (file->path().filename() == fontName) {
				return file->path();
			}
		}
	}
	return "";
}

} // namespace

Fonts::Fonts() : font(nullptr, TTF_CloseFont)
{
	TTF_Init();
	const std::string file = fontFile();
	font.reset(file.empty() ? nullptr : TTF_OpenFont(file.c_str(), 24));
	if (font) {
		TTF_SetFontHinting(font.get(), TTF_HINTING_LIGHT);
	} else {
		log(std::string("no text can be shown without the font ") + fontName);
	}
}

Fonts::~Fonts()
{
	font.reset();
	TTF_Quit();
}

Pixels Fonts::line(std::string_view text, int size, int outline)
{
	auto& alike = lines[{size, outline}];
	auto known = alike.find(text);
	if (known == alike.end()) {
		known = alike.try_emplace(std::string(text), Line{}).first;
		known->second.letters = make(known->first, size, outline);
		++count;
	}
	known->second.lastUsed = frameNumber();
	const Pixels letters = known->second.letters;
	if (count > tidyAt) {
		tidy();
	}
	return letters;
}

Pixels Fonts::make(const std::string& text, int size, int outline) const
{
	if (!font || text.empty() || TTF_SetFontSize(font.get(), size) != 0) {
		return nullptr;
	}
	TTF_SetFontOutline(font.get(), outline);
	// Its colours count from the background to the letters' own: just how much is covered.
	const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> drawn(
	    TTF_RenderUTF8_Shaded(font.get(), text.c_str(), {255, 255, 255, 255}, {0, 0, 0, 0}), SDL_FreeSurface);
	Pixels mask = drawn ? makeMask(drawn->w, drawn->h) : nullptr;
	if (mask) {
		auto* row = reinterpret_cast<char*>(pixman_image_get_data(mask.get()));
		for (int y = 0; y < drawn->h; ++y, row += pixman_image_get_stride(mask.get())) {
			std::memcpy(row, static_cast<const char*>(drawn->pixels) + y * drawn->pitch, drawn->w);
		}
	}
	return mask;
}

// What was not drawn lately goes.
void Fonts::tidy()
{
	count = 0;
	for (auto& [look, alike] : lines) {
		std::erase_if(alike, [](const auto& entry) { return entry.second.lastUsed + lately < frameNumber(); });
		count += alike.size();
	}
	tidyAt = std::max<std::size_t>(2000, count * 2);
}

Fonts& fonts()
{
	return single<Fonts>();
}

} // namespace engine

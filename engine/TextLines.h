#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

struct SDL_Renderer;
struct SDL_Texture;
typedef struct _TTF_Font TTF_Font;

namespace engine {

// Lines of text as white pictures, which get their colour when they are drawn. Those that are drawn again and again are
// made once.
class TextLines {
public:
	explicit TextLines(SDL_Renderer* renderer);
	~TextLines();

	struct Line {
		std::shared_ptr<SDL_Texture> texture;
		int width = 0;
		int height = 0;
		std::uint64_t lastUsed = 0;
	};
	// An outline makes the letters wider on all sides.
	const Line& get(std::string_view text, int pixels, int outline = 0);
	void nextFrame();

private:
	struct Key {
		std::string text;
		int pixels;
		int outline;
		auto operator<=>(const Key&) const = default;
	};

	TTF_Font* font(int pixels);

	SDL_Renderer* renderer;
	std::string file;
	std::map<int, std::shared_ptr<TTF_Font>> fonts;
	std::map<Key, Line> lines;
	std::uint64_t frame = 0;
};

} // namespace engine

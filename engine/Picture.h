#pragma once

#include "engine/Geometry.h"
#include "engine/Life.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

struct SDL_Surface;

namespace engine {

// The pixels of an image file, or of a part of one.
class Picture : public Living {
public:
	Picture(std::shared_ptr<SDL_Surface> pixels, Rect part);

	Size size() const { return {part.width, part.height}; }
	// Counted from the top left corner of the pixels.
	const Rect part;
	const std::shared_ptr<SDL_Surface> pixels;
};

using PicturePtr = std::shared_ptr<const Picture>;

// Every picture by the name that layouts and screens use: first those of loaded sheets, then files.
class Pictures {
public:
	// None when there is no such picture, which costs one log line for each name.
	PicturePtr find(std::string_view name);
	// Tells when it can be shown at once, never inside this call; also when there is no such picture.
	void load(const std::string& name, std::function<void()> loaded, Life owner = Life::endless());
	// The pictures of a sheet stay known to the end of the run.
	void addFrames(std::string_view plist);
	// Nothing that a node still shows is touched.
	void freeUnused();

private:
	std::shared_ptr<SDL_Surface> read(const std::string& file);

	std::map<std::string, PicturePtr, std::less<>> frames;
	// Missing ones too, as none.
	std::map<std::string, PicturePtr, std::less<>> loaded;
};

Pictures& pictures();

} // namespace engine

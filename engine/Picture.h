#pragma once

#include "engine/Geometry.h"
#include "engine/Life.h"
#include "engine/Pixels.h"
#include "engine/Recent.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <tuple>

namespace engine {

// An image file, or one frame of a sheet.
class Picture {
public:
	explicit Picture(Pixels pixels);

	Size size() const;
	// Whether no pixel is transparent.
	bool isOpaque() const { return opaque; }
	// The pixels to draw, multiplied by a colour, for a picture of this size on the screen. They have the same size,
	// rounded up, or a larger one while the size changes from frame to frame.
	const Pixels& shown(Color tint, Size size) const;

private:
	const Pixels& halved(Color tint, int width, int height) const;

	Pixels pixels;
	bool opaque;
	// By colour, width and height.
	mutable Recent<std::tuple<int, int, int>, Pixels> copies{1};
};

using PicturePtr = std::shared_ptr<const Picture>;

// Finds pictures by name: first among the frames of loaded sprite sheets, then among the files.
class Pictures {
public:
	// Returns null if there is no such picture, and logs that once for each name.
	PicturePtr find(std::string_view name);
	// Loads a picture in the background. The callback is called in a later frame, also if there is no such picture.
	void load(const std::string& name, std::function<void()> loaded, Life owner = Life::endless());
	// Loads a sprite sheet, whose frames stay loaded to the end of the run.
	void addFrames(std::string_view plist);
	// Keeps the pictures that are still in use. Missing files are looked for again at their next use.
	void freeUnused();

private:
	Pixels read(const std::string& name);

	std::map<std::string, PicturePtr, std::less<>> frames;
	// Missing files are null.
	std::map<std::string, PicturePtr, std::less<>> loaded;
	std::set<std::string> complaints;
};

Pictures& pictures();

} // namespace engine

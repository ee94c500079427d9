#pragma once

#include "engine/Geometry.h"
#include "engine/Life.h"
#include "engine/Pixels.h"
#include "engine/Recent.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <tuple>

namespace engine {

// An image file, one frame of a sheet, or something that is painted.
class Picture {
public:
	using Paint = std::function<Pixels(int width, int height)>;

	explicit Picture(Pixels pixels);
	// Painted when it is first shown, and anew in every size in which it is shown. Large sizes are painted in the
	// background, so that the function must not use the engine.
	Picture(Size size, Paint paint);

	Size size() const { return full; }
	bool isPainted() const { return paint != nullptr; }
	// Paints it now and not only when it is first shown.
	void prepare() const { isOpaque(); }
	// Whether no pixel is transparent.
	bool isOpaque() const;
	// The pixels to draw, multiplied by a colour, for a picture of this size on the screen. They have the same size,
	// rounded up, or another one while the size changes from frame to frame. Channels above 255 make it lighter; at 510
	// it is white.
	const Pixels& shown(Color tint, Size size) const;

private:
	// The picture in its own size.
	const Pixels& whole() const;
	const Pixels& halved(Color tint, int width, int height) const;
	// A copy in this size, or a place where it will appear.
	std::shared_ptr<Pixels> copy(Color tint, int width, int height) const;

	Size full;
	Paint paint;
	// Null until something painted is shown.
	mutable Pixels pixels;
	mutable std::optional<bool> opaque;
	// By colour, width and height. Null while a copy is painted in the background.
	using Copies = Recent<std::tuple<int, int, int>, std::shared_ptr<Pixels>>;
	mutable Copies copies{1};
};

using PicturePtr = std::shared_ptr<const Picture>;

// Reads an image file of any common format; null if it is none.
Pixels readPicture(const std::string& bytes);

// Finds pictures by name: first among the frames of loaded sprite sheets, then among the files, then among those that
// can be painted.
class Pictures {
public:
	// Gets a name without the prefix and the ending. Returns null if it can't paint that.
	using Painter = std::function<PicturePtr(std::string_view name)>;

	Pictures();

	// Returns null if there is no such picture, and logs that once for each name.
	PicturePtr find(std::string_view name);
	// Paints the pictures whose names begin like this, as long as they have no files. The longest prefix decides.
	void paint(std::string prefix, Painter painter);
	// Loads a picture in the background. The callback is called in a later frame, also if there is no such picture.
	void load(const std::string& name, std::function<void()> loaded, Life owner = Life::endless());
	// Loads a sprite sheet, whose frames stay loaded to the end of the run.
	void addFrames(std::string_view plist);
	// Keeps the pictures that are still in use. Missing files are looked for again at their next use.
	void freeUnused();

private:
	Pixels read(const std::string& name);
	PicturePtr painted(std::string_view name) const;

	std::map<std::string, PicturePtr, std::less<>> frames;
	// Missing files are null.
	std::map<std::string, PicturePtr, std::less<>> loaded;
	std::map<std::string, Painter, std::less<>> painters;
	std::set<std::string> complaints;
};

Pictures& pictures();

} // namespace engine

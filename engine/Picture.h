#pragma once

#include "engine/Geometry.h"
#include "engine/Life.h"
#include "engine/Pixels.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>

namespace engine {

// An image file, or one frame of a sheet.
class Picture {
public:
	explicit Picture(Pixels pixels) : pixels(std::move(pixels)) {}

	Size size() const;
	// As it looks in light of this colour; white leaves it as it is.
	const Pixels& tinted(Color color) const;

private:
	Pixels pixels;
	mutable std::map<int, Pixels> copies;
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
	// Nothing that a node still shows is touched. What was missing is looked for again.
	void freeUnused();

private:
	Pixels read(const std::string& name);

	std::map<std::string, PicturePtr, std::less<>> frames;
	// Missing ones too, as none.
	std::map<std::string, PicturePtr, std::less<>> loaded;
	std::set<std::string> complaints;
};

Pictures& pictures();

} // namespace engine

/*
 * Runs each stop for 60 frames, one second of its time, and saves a picture; a failed picture
 * doesn't end the tour.
 */
#include "Tour.h"

#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Window.h"
#include "engine/sample/SampleScene.h"

#include <cstdio>
#include <memory>
#include <string>
#include <system_error>

namespace {

struct Stop {
	const char* name;
	std::shared_ptr<engine::Scene> (*open)();
};

constexpr Stop stops[] = {{"Sample", engine::sampleScene}};

} // namespace

bool showTour(const std::filesystem::path& folder)
{
	constexpr int second = 60;
	// Not checked: without a folder the pictures can't be saved, which is reported below.
	std::error_code failure;
	std::filesystem::create_directories(folder, failure);
	bool isWhole = true;
	for (const Stop& stop : stops) {
		// Each stop gets an engine of its own. Declared first, it outlives the studio.
		engine::Engine running({.application = "app"});
		engine::Studio studio;
		engine::director().runScene(stop.open());
		for (int frame = 0; frame < second; ++frame) {
			running.frame(1.0 / second);
		}
		const std::filesystem::path picture = folder / (std::string(stop.name) + ".png");
		const bool isSaved = studio.save(picture);
		std::printf("%s%s\n", picture.c_str(), isSaved ? "" : " could not be saved");
		isWhole = isWhole && isSaved;
	}
	return isWhole;
}

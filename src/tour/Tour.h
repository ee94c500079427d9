#pragma once

#include "kq/Start.h"
#include "tour/GameVisitor.h"

#include "engine/Window.h"

#include <filesystem>
#include <set>
#include <source_location>
#include <string>
#include <vector>

// The pictures of a tour, and the number of errors.
class Album {
public:
	Album(std::filesystem::path folder, engine::Size size);

	void add(const std::string& name, engine::Studio& studio);
	// From now on, adds only pictures whose names contain this text.
	void keepOnly(const std::string& text) { wanted = text; }
	bool has(const std::string& name) const { return pictures.contains(name); }
	int count() const { return static_cast<int>(pictures.size()); }
	void complain(const std::string& what);
	bool isComplete() const { return complaints == 0; }

	const std::filesystem::path folder;
	const engine::Size size; // of each picture, in pixels

private:
	std::string wanted;
	std::set<std::string> pictures;
	int complaints = 0;
};

// Plays the client without a display and takes pictures of it. Time passes only while the tour waits.
class Tour : public GameVisitor {
public:
	Tour(Album& album, StartOptions options);

	void start() override { startGame(options); }
	void picture(const std::string& name);
	void resize(engine::Size pixels) { studio.resize(pixels); }

	// Shows the screens from the splash screen to the city.
	void showWayToCity();
	// Opens the other registered screens and scenes whose names contain this text, with the example arguments of their
	// entries. The player can do something on each of them.
	void showOtherScreens(const std::string& only);

private:
	void complain(const std::string& what) override { album.complain(what); }

	Album& album;
	const StartOptions options;
	engine::Studio studio;
};

// An extra stop of the tour, for example for a dialog, another edition or a screen in a special state. Each stop starts
// a new client:
//
//	static const TourStop chests([](Tour& tour) {
//		tour.play("lv60");
//		tour.open("MissionMainLayer");
//		tour.tap("T_Btn_Chest");
//		tour.picture("MissionMainLayer with an open chest");
//	});
struct TourStop {
	using Show = void (*)(Tour& tour);

	explicit TourStop(Show show, int edition = StartOptions().edition,
	                  std::source_location place = std::source_location::current());
	static std::vector<TourStop>& all();

	Show show;
	int edition;
	// The file without folder and extension.
	std::string name;
};

#pragma once

#include "kq/Start.h"
#include "tour/GameVisitor.h"

#include "engine/Window.h"

#include <filesystem>
#include <set>
#include <string>
#include <vector>

// The pictures that a tour has taken, and whether anything went wrong on the way.
class Album {
public:
	explicit Album(std::filesystem::path folder);

	void add(const std::string& name, engine::Studio& studio);
	bool has(const std::string& name) const { return pictures.contains(name); }
	int size() const { return static_cast<int>(pictures.size()); }
	void complain(const std::string& what);
	bool isComplete() const { return complaints == 0; }

	const std::filesystem::path folder;

private:
	std::set<std::string> pictures;
	int complaints = 0;
};

// Takes pictures of the client without a display. Time passes only with its own frames.
class Tour : public GameVisitor {
public:
	Tour(Album& album, StartOptions options);

	void start() override { startGame(options); }
	void picture(const std::string& name);

	// From the first picture into the city.
	void showRoadToTheCity();
	// Opens every registered screen and scene that has no picture yet, with the example arguments of its entry.
	void showOtherScreens();

private:
	void complain(const std::string& what) override { album.complain(what); }

	Album& album;
	const StartOptions options;
	engine::Studio studio;
};

// Something worth a picture besides the screens that the tour opens by itself, such as a dialog, another edition, or a
// screen in a special state. Each stop begins with a new client:
//
//	static const TourStop chests([](Tour& tour) {
//		tour.play("lv60");
//		tour.open("MissionMainLayer");
//		tour.tap("T_Btn_Chest");
//		tour.picture("MissionMainLayer with an open chest");
//	});
struct TourStop {
	using Show = void (*)(Tour& tour);

	explicit TourStop(Show show, int edition = StartOptions().edition);
	static std::vector<TourStop>& all();

	Show show;
	int edition;
};

#pragma once

#include "engine/Visitor.h"
#include "engine/Window.h"

#include <filesystem>
#include <string>

// Walks through the client without a display and leaves a picture of every screen, named after it.
//
// The road to the city is told in Tour.cpp. In the city each registered screen that comes with an example is opened.
class Tour : public engine::Visitor {
public:
	explicit Tour(std::filesystem::path folder);

	// False when a picture is missing or the client has stood still somewhere.
	bool walk();
	// Only where the players of another edition sign in.
	bool showDoors();
	// Only how the content of an edition that brings it in a second file is unpacked.
	bool showLauncher();

private:
	void complain(const std::string& what) override;
	void picture(const std::string& name);
	void roadToTheCity();
	void dialogs();
	void screensOfTheCity();

	std::filesystem::path folder;
	engine::Studio studio;
	int pictures = 0;
	bool wentWell = true;
};

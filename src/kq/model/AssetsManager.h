#pragma once

#include <set>
#include <string>

// Pictures that many screens show. Scenes load them in advance, while the player waits anyway.
class AssetsManager {
public:
	static AssetsManager& getInstance();

	void registTextures(std::string picture) { pictures.insert(std::move(picture)); }
	// Reads the picture files in the background. They stay in memory until the next clean-up of unused ones.
	void addTexturesCache();

private:
	std::set<std::string> pictures;
};

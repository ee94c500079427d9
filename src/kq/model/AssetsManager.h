#pragma once

#include <set>
#include <string>

// Pictures that many screens show. The scenes that lead there read them in while the player waits anyway.
class AssetsManager {
public:
	static AssetsManager& getInstance();

	void registTextures(std::string picture) { pictures.insert(std::move(picture)); }
	// They stay until unused pictures are given back the next time.
	void addTexturesCache();

private:
	std::set<std::string> pictures;
};

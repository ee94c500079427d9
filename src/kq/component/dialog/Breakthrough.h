#pragma once

#include <string>
#include <vector>

// What a breakthrough has made of a hero or a beauty.
struct Breakthrough {
	int quality = 0; // after the breakthrough, a member of EMHeroQuality
	std::string name;
	std::string skeleton;
	int country = 0;

	struct Change {
		std::string name;
		double before = 0;
		double after = 0;
	};
	std::vector<Change> changes = {};
};

// Celebrates it above all windows, until the player confirms.
void showBreakthrough(const Breakthrough& breakthrough);

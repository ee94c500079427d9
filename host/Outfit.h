#pragma once

#include "engine/Drawing.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// What a figure looks like. drawings/figures.json describes it in these tables:
//
//	parts    a part draws shapes in some of the layers, each around the joint at which it turns. "main" and "trim" are
//	         its own two colours; the name of another part stands for that part's first colour, such as "skin".
//	people   the parts of known persons from back to front, each behind its colours: "stern, green gold armour, glaive"
//	beings   the same for those who have no human body
//	others   what people with such words in their names look like: one of the alternatives in each place
struct Outfit {
	std::map<std::string, engine::Drawing, std::less<>> layers;
	std::string cloth = "brown"; // the colour of the clothes
	double size = 1;
	double weaponAngle = 0; // at ease, in degrees
	std::vector<std::string> strikes{"slash"};
};

// The same name always has the same outfit.
Outfit outfitOf(std::string_view skeleton);

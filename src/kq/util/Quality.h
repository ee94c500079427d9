#pragma once

#include "engine/Geometry.h"

#include <optional>
#include <string>

// How good a thing is, as players see it: by its colour, its frame and its name.
//
// Things have the five grades of EMQuality. Heroes have steps in between: 42 is the second one above 4, and looks like
// 4 unless told otherwise.
namespace Utils {

// Frames of icons, with a number in the corner, of fragments, and of the hero temple. The last two know no steps.
std::string getQualityFrameName(int quality);
std::string getQualityItemFrameLVBG(int quality);
std::string getQualityItemFrameSoul(int quality);
std::string getQualityStyleFrame(int quality);

engine::Color getColorByquality(int quality);
engine::Color getPreColorByquality(int quality);
engine::Color getBeatyColorByquality(int quality);
// For rich texts.
const char* getFontColorByquality(int quality);

// "name+2" for the second step.
std::string getNameByquality(int quality, const std::string& name);
std::string getPreNameByquality(int quality, const std::string& name);

// The next and the previous grade of a hero; the last one is its own neighbour. None for what is no grade.
std::optional<int> getHeroQualityNext(int quality);
std::optional<int> getHeroQualityPre(int quality);
// Below 0 when the first one is the lower grade.
int compHeroQuality(int a, int b);

// Of a value as a share of the best that it can be.
int getQualityByRate(double rate);
engine::Color getColorByRate(double rate);

engine::Color getGulidMemberJobColor(int em_guildMemberJob);

} // namespace Utils

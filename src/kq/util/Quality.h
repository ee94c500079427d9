#pragma once

#include "engine/Geometry.h"

#include <string>

// The colours, frames and names that show players the quality of a thing.
//
// Unless a function says otherwise, the steps between the qualities of heroes look like the quality below.
namespace Utils {

// Frames around icons: plain, with a corner for the level, for fragments, and for the hero temple. The last two don't
// know steps: anything but the five qualities gets the first frame.
std::string getQualityFrameName(int quality);
std::string getQualityItemFrameLVBG(int quality);
std::string getQualityItemFrameSoul(int quality);
std::string getQualityStyleFrame(int quality);

engine::Color getColorByquality(int quality);
engine::Color getPreColorByquality(int quality);
engine::Color getBeatyColorByquality(int quality);
// As rich texts write it.
const char* getFontColorByquality(int quality);

// "name+2" for the second step.
std::string getNameByquality(int quality, const std::string& name);
std::string getPreNameByquality(int quality, const std::string& name);

// The colour that stands for a value, which is given as a share of its maximum.
engine::Color getColorByRate(double rate);

engine::Color getGulidMemberJobColor(int em_guildMemberJob);

} // namespace Utils

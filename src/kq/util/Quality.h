#pragma once

#include "engine/Geometry.h"

#include <optional>
#include <string>

// The colours, frames and names that show players the quality of a thing.
//
// Things have the five qualities of EMQuality. Heroes also have steps between them: 42 is the second step above 4.
// Unless a function says otherwise, it looks like 4.
namespace Utils {

// 4 for 42.
int getMainQuality(int quality);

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

// The next and the previous quality of a hero. The highest and the lowest one return themselves, unknown ones nothing.
std::optional<int> getHeroQualityNext(int quality);
std::optional<int> getHeroQualityPre(int quality);
// Less than 0 if the first quality is the lower one.
int compHeroQuality(int a, int b);

// The quality and the colour that stand for a value, which is given as a share of its maximum.
int getQualityByRate(double rate);
engine::Color getColorByRate(double rate);

engine::Color getGulidMemberJobColor(int em_guildMemberJob);

} // namespace Utils

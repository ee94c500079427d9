/*
 * Turns a quality into a colour, a frame file or a name with its step. The colours and the plain
 * frame reduce the quality with getMainQuality() and then replace an unknown grade through
 * shownGrade(). Fragment and temple frames skip the reduction, so they expect a bare grade.
 */
#include "kq/util/Quality.h"

#include "kq/model/hub/Colors.h"
#include "kq/rules/Quality.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/em/EMQuality.h"

using engine::Color;
using Hub = Colors;

namespace {

// Above 10 the last digit is the step, so 32 gives 2 and 30 gives 0. Qualities up to 10 have none.
int step(int quality)
{
	return quality > 10 ? quality % 10 : 0;
}

// Unknown qualities use the first one's frame and colour.
int shownGrade(int grade)
{
	return EMQuality::constains(grade) ? grade : EMQuality::WHITE;
}

template <class T>
T ofGrade(int grade, const T (&all)[5])
{
	// The grade less one is the index, so tables must list their entries in the order of the
	// grades.
	return all[shownGrade(grade) - 1];
}

std::string frame(const char* name, int grade)
{
	return std::string("texture/HeroCommon/") + name + std::to_string(shownGrade(grade)) + ".png";
}

} // namespace

std::string Utils::getQualityFrameName(int quality)
{
	return frame("ItemFrame_", getMainQuality(quality));
}

std::string Utils::getQualityItemFrameLVBG(int quality)
{
	// The main quality goes into the name as it is, without the fallback that frame() has.
	return "texture/HeroCommon/ItemFrameLVBG_" + std::to_string(getMainQuality(quality)) + ".png";
}

std::string Utils::getQualityItemFrameSoul(int quality)
{
	return frame("FrameSoul", quality);
}

std::string Utils::getQualityStyleFrame(int quality)
{
	return frame("FrameH", quality);
}

Color Utils::getColorByquality(int quality)
{
	return ofGrade(getMainQuality(quality),
	               {Hub::ColorWhite, Hub::ColorGreen, Hub::ColorBlue, Hub::ColorPurple, Hub::ColorOrange});
}

Color Utils::getPreColorByquality(int quality)
{
	// Up to 10 the number before decides, so 3 takes the colour of 2. Higher qualities keep their
	// own colour.
	return getColorByquality(quality > 10 ? quality : quality - 1);
}

Color Utils::getBeatyColorByquality(int quality)
{
	return ofGrade(getMainQuality(quality), {Hub::ColorWhite, Hub::beautyColorGreen, Hub::beautyColorBlue,
	                                         Hub::beautyColorPurple, Hub::beautyColorOrange});
}

const char* Utils::getFontColorByquality(int quality)
{
	return ofGrade(getMainQuality(quality), {Hub::fontColorWhite, Hub::fontColorGreen, Hub::fontColorBlue,
	                                         Hub::fontColorPurple, Hub::fontColorOrange});
}

std::string Utils::getNameByquality(int quality, const std::string& name)
{
	// Quality 32 turns "name" into "name+2", while 30 leaves it bare.
	return step(quality) > 0 ? name + "+" + std::to_string(step(quality)) : name;
}

std::string Utils::getPreNameByquality(int quality, const std::string& name)
{
	// If there is no previous quality, the present one decides the name.
	return getNameByquality(getHeroQualityPre(quality).value_or(quality), name);
}

Color Utils::getColorByRate(double rate)
{
	// The share becomes a quality first, so values use the same palette as things.
	return getColorByquality(getQualityByRate(rate));
}

Color Utils::getGulidMemberJobColor(int em_guildMemberJob)
{
	switch (em_guildMemberJob) {
	case EMGuildMemberJob::president: return Hub::ColorOrange;
	case EMGuildMemberJob::governor: return Hub::ColorPurple;
	case EMGuildMemberJob::zhongjun: return Hub::ColorBlue;
	case EMGuildMemberJob::xianfeng: return Hub::ColorGreen;
	default: return Hub::ColorWhite;
	}
}

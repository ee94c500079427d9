#include "kq/util/Icons.h"

std::string Utils::getHeroIconName(const std::string& skeleton)
{
	return "texture/icon/hero/" + (skeleton == "zhenluo" ? "zhenji" : skeleton) + ".jpg";
}

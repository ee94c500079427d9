#pragma once

#include <optional>

// The order of the qualities of things and heroes. kq/util/Quality.h tells how they look.
//
// Things have the five qualities of EMQuality. Heroes also have steps between them: 42 is the second step above 4.
namespace Utils {

// 4 for 42.
int getMainQuality(int quality);

// The next and the previous quality of a hero. The highest and the lowest one return themselves, unknown ones nothing.
std::optional<int> getHeroQualityNext(int quality);
std::optional<int> getHeroQualityPre(int quality);
// Less than 0 if the first quality is the lower one.
int compHeroQuality(int a, int b);

// The quality that stands for a value, which is given as a share of its maximum.
int getQualityByRate(double rate);

} // namespace Utils

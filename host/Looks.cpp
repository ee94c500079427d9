/*
 * Picks one of six fixed colours by the hash of a name, so equal names share a colour throughout a
 * run.
 */
#include "host/Looks.h"

#include <functional>
#include <iterator>

engine::Color colorOf(std::string_view name)
{
	// Cinnabar, jade, indigo, gold, plum and bronze.
	constexpr engine::Color palette[] = {{196, 72, 56},  {78, 150, 118}, {70, 98, 158},
	                                     {206, 160, 72}, {140, 84, 132}, {150, 112, 78}};
	return palette[std::hash<std::string_view>()(name) % std::size(palette)];
}

#include "host/Looks.h"

#include <cstdint>

engine::Color colorOf(std::string_view name)
{
	std::uint32_t hash = 2166136261;
	for (const char letter : name) {
		hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619;
	}
	// Cinnabar, jade, indigo, gold, plum and bronze.
	constexpr engine::Color palette[] = {{196, 72, 56},  {78, 150, 118}, {70, 98, 158},
	                                     {206, 160, 72}, {140, 84, 132}, {150, 112, 78}};
	return palette[hash % std::size(palette)];
}

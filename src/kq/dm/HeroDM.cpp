#include "kq/dm/HeroDM.h"

HeroDM::HeroDM(const engine::Value& row) : HeroColumns(row)
{
	// The figure and all its pictures go by her other name.
	if (skeleton == "zhenluo") {
		skeleton = "zhenji";
	}
}

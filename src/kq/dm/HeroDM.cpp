#include "kq/dm/HeroDM.h"

HeroDM::HeroDM(const engine::Value& row) : HeroColumns(row)
{
	// This hero's figure and pictures are filed under her other name.
	if (skeleton == "zhenluo") {
		skeleton = "zhenji";
	}
}

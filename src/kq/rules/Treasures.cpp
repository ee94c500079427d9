/*
 * Derives a treasure's property and the prices for buying and melting from design data.
 */
#include "kq/rules/Treasures.h"

#include "kq/dm/CimeliaDM.h"
#include "kq/dm/PropertiesDM.h"
#include "vtk/em/EMQuality.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <string>

using Design = PubDesignGlobal;

int treasureProperty(const CimeliaDM& treasure)
{
	// The first row of the properties decides.
	return treasure.properties ? treasure.properties.first()->em_propType : 0;
}

int treasureFragments(int em_quality)
{
	switch (em_quality) {
	case EMQuality::PURPLE: return Design::BUY_PURPLE_CIMELIA_NEED;
	case EMQuality::ORANGE: return Design::BUY_ORANGE_CIMELIA_NEED;
	default: return 0;
	}
}

double meltingPrice(int step)
{
	// The step completes the constant's name, as in CIMELIA_MELTING_ONE_COIN_STEP3. Names that
	// aren't found cost 0.
	return Design::byName("CIMELIA_MELTING_ONE_COIN_STEP" + std::to_string(step)).value_or(0);
}

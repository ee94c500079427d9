/*
 * Prices a revival by its kind: SUPER has its own price, all other values cost the normal one.
 */
#include "kq/rules/Revivals.h"

#include "vtk/em/EMFightRevivalType.h"
#include "vtk/pub/PubDesign.h"

int revivalPrice(int em_fightRevivalType)
{
	return em_fightRevivalType == EMFightRevivalType::SUPER ? PubDesign::FIGHT_REVIVAL_MONEY_SUPER
	                                                        : PubDesign::FIGHT_REVIVAL_MONEY_NORMAL;
}

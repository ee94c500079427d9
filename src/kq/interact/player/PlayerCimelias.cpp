/*
 * Reads treasures from the packed columns of the player's record. The lists come from
 * lords::decodeCimelias, while the counts look only at the packed ids. Each column has its own
 * number of places, and a list and its count have to use the same one. Whether devouring is
 * possible is worked out from the decoded list of the bag or the coin pool.
 */
#include "kq/interact/player/PlayerCimelias.h"

#include "kq/dm/CimeliaDM.h"
#include "kq/dm/LevelCimeliaDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/rules/Lords.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using engine::Value;
using Design = PubDesignGlobal;
using Cimelias = std::vector<CimeliaPtr>;

namespace {

// An id of 0 marks an empty place.
int countOf(const Value& bytes, int places)
{
	return static_cast<int>(std::ranges::count_if(unpack<packed::Cimelia>(bytes, places),
	                                              [](const packed::Cimelia& place) { return place.id != 0; }));
}

// Whether one of them can devour another one. Junk and treasures that only give experience take no part.
bool canDevour(Cimelias cimelias)
{
	// The list is a copy, so the caller keeps the entries that are dropped here.
	std::erase_if(cimelias, [](const CimeliaPtr& cimelia) { return !cimelia->cimeliaDM->properties; });
	// The devourer may be of any quality, but its prey has to be below PURPLE. One treasure below
	// PURPLE and one of PURPLE are enough; two of PURPLE are not.
	return cimelias.size() > 1 && std::ranges::any_of(cimelias, [](const CimeliaPtr& cimelia) {
		       return cimelia->quality < EMQuality::PURPLE;
	       });
}

} // namespace

Cimelias PlayerCimelias::getCimelias() const
{
	return lords::decodeCimelias(record().cimelias, Design::MAX_CIMELIA_PACK_NUM);
}

Cimelias PlayerCimelias::getUsedCimelias() const
{
	return lords::decodeCimelias(record().usedCimelias, Design::MAX_CIMELIA_USED_NUM);
}

Cimelias PlayerCimelias::getCoinPoolCimelias() const
{
	return lords::decodeCimelias(record().cimeliaCoinPool, Design::MAX_CIMELIA_COIN_POOL_PACK_NUM);
}

Cimelias PlayerCimelias::getMoneyPoolCimelias() const
{
	return lords::decodeCimelias(record().cimeliaMoneyPool, Design::MAX_CIMELIA_MONEY_POOL_PACK_NUM);
}

int PlayerCimelias::getCimeliasCount() const
{
	return countOf(record().cimelias, Design::MAX_CIMELIA_PACK_NUM);
}

int PlayerCimelias::getCoinPoolCount() const
{
	return countOf(record().cimeliaCoinPool, Design::MAX_CIMELIA_COIN_POOL_PACK_NUM);
}

int PlayerCimelias::getMoneyPoolCount() const
{
	return countOf(record().cimeliaMoneyPool, Design::MAX_CIMELIA_MONEY_POOL_PACK_NUM);
}

bool PlayerCimelias::getCimeliasCanDevour() const
{
	return canDevour(getCimelias());
}

bool PlayerCimelias::coinPoolCimeliasCanEat() const
{
	return canDevour(getCoinPoolCimelias());
}

/*
 * Selects the drops to show for a stage: first the ordinary ones in the order of the rows, then
 * one accessory and one gem per kind, ordered by the number of the kind.
 */
#include "kq/dm/LevelDM.h"

#include "kq/dm/DropDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/WearDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMProperties.h"

#include <map>

Rows<DropDM> LevelDM::getSortedDrops() const
{
	struct Best {
		Found<DropDM> drop;
		int quality;
	};
	std::map<int, Best> wears;
	std::map<int, Found<DropDM>> gems;
	const PubModel& store = PubModel::getInstance();
	auto sorted = Rows<DropDM>::none();
	for (const auto& drop : drops) {
		if (drop->em_properties == EMProperties::WEAR) {
			if (const auto wear = store.getWear(drop->value1)) {
				const int quality = wear->quality;
				// try_emplace leaves an existing entry alone, so the comparison below decides. On
				// equal quality the earlier drop stays.
				Best& best = wears.try_emplace(wear->em_wear, drop, quality).first->second;
				if (quality > best.quality) {
					best = {drop, quality};
				}
			}
		} else if (drop->em_properties == EMProperties::EQUIP_GEM) {
			if (const auto gem = store.getequipStone(drop->value1)) {
				// The first gem for a kind of equipment wins, whatever its quality.
				gems.try_emplace(gem->em_equip, drop);
			}
		} else {
			sorted.append(drop);
		}
	}
	for (const auto& [kind, best] : wears) {
		sorted.append(best.drop);
	}
	for (const auto& [kind, drop] : gems) {
		sorted.append(drop);
	}
	return sorted;
}

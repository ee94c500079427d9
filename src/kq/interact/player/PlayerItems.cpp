/*
 * Decodes the bag, the worn equipment and the gems from the record, and answers questions about
 * them. decodeItems sorts the slots of the bag into three maps by what they hold, each keyed by
 * slot number. A slot whose design row is missing is logged and left out, so the maps may hold
 * less than getItemsCount counts. The getters pass the record to Derived::of, and the searches
 * build on the getters.
 */
#include "kq/interact/player/PlayerItems.h"

#include "kq/dm/CountPropDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroRingDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/LevelGemsDM.h"
#include "kq/dm/PropDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Lords.h"
#include "vtk/packed/Enchantments.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Slot.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Log.h"
#include "engine/NearestInt.h"

#include <algorithm>

using engine::Value;

namespace {

using Equips = std::vector<EquipPtr>;

// The size of the bag is part of the record, so whatever is derived from the slots depends on both
// items and itemPackNum.
std::vector<packed::Entry<packed::Slot>> slotsOf(const User& user)
{
	return unpack<packed::Slot>(user.items, user.itemPackNum);
}

// Logs missing design rows.
template <class Row>
Found<Row> checked(Found<Row> row, const std::string& name, int id)
{
	// A null row is logged but still passed on, so callers have to test the result.
	if (!row) {
		engine::log(name + " is nil, id=[" + std::to_string(id) + "]");
	}
	return row;
}

Found<HeroRingDM> ringIn(const packed::Entry<packed::Slot>& slot)
{
	if (slot.em_properties != EMProperties::HERO_RING) {
		return nullptr;
	}
	// A ring's slot holds the id of a hero, so the row is looked up among the heroes.
	const auto row = checked(PubModel::getInstance().getHero(slot.id), "heroRing", slot.id);
	return row ? std::make_shared<HeroRingDM>(row, slot.em_properties, slot.number, slot.id) : nullptr;
}

PlayerItems::Items decodeItems(const User& user)
{
	const PubModel& design = PubModel::getInstance();
	PlayerItems::Items items;
	for (const auto& slot : slotsOf(user)) {
		switch (slot.em_properties) {
		case EMProperties::EQUIP:
			if (const auto row = checked(design.getEquip(slot.id), "equipDM", slot.id)) {
				items.equips[slot.number] = std::make_shared<LevelEquipDM>(row, slot.number, slot);
			}
			break;
		case EMProperties::PROP:
			if (const auto row = checked(design.getProp(slot.id), "propDM", slot.id)) {
				items.props[slot.number] = std::make_shared<CountPropDM>(row, slot.number, slot.count);
			}
			break;
		case EMProperties::HERO_RING:
			if (const auto ring = ringIn(slot)) {
				items.rings[slot.number] = ring;
			}
			break;
		default: break;
		}
	}
	return items;
}

std::map<int, LevelGemsDM> decodeGems(const User& user)
{
	std::map<int, LevelGemsDM> gems;
	for (const packed::Gem& gem : unpack<packed::Gem>(user.gems, PubDesignGlobal::MAX_GEM_PACK_NUM)) {
		if (const auto row = PubModel::getInstance().getequipStone(gem.id)) {
			// Gems are keyed by id instead of place, so of two entries with the same id the later
			// one stays.
			gems[gem.id] = {row, gem.count};
		}
	}
	return gems;
}

} // namespace

PlayerItems::PlayerItems()
    : items({&User::items, &User::itemPackNum}, decodeItems),
      usedEquips({&User::usedEquips, &User::equipEnchantments},
                 [](const User& user) { return lords::getUsedEquipsByData(user.usedEquips, user.equipEnchantments); }),
      gems({&User::gems}, decodeGems)
{
}

const PlayerItems::Items& PlayerItems::getItems() const
{
	return items.of(record());
}

const Equips& PlayerItems::getUsedEquips() const
{
	return usedEquips.of(record());
}

const std::map<int, LevelGemsDM>& PlayerItems::getGems() const
{
	return gems.of(record());
}

int PlayerItems::getItemsCount() const
{
	// This counts the packed slots and not the decoded items, because an item without a design row
	// takes up room too.
	return static_cast<int>(
	    std::ranges::count_if(slotsOf(record()), [](const packed::Slot& slot) { return slot.em_properties != 0; }));
}

int PlayerItems::getPropCount(int em_prop) const
{
	int count = 0;
	for (const auto& [slot, prop] : getItems().props) {
		// Props of one kind can lie in several slots, so their counts are added up.
		engine::increase(count, prop->propDM->em_prop == em_prop ? prop->count : 0);
	}
	return count;
}

EquipPtr PlayerItems::getUsedEquip(int em_equip) const
{
	const Equips& worn = getUsedEquips();
	// The projection reads every piece it passes, so the list must not hold null.
	const auto equip = std::ranges::find(worn, em_equip, [](const EquipPtr& each) { return each->em_equip; });
	return equip == worn.end() ? nullptr : *equip;
}

bool PlayerItems::isBetterThanWorn(const LevelEquipDM& equip) const
{
	const EquipPtr worn = getUsedEquip(equip.em_equip);
	const int required = equip.equipDM->required_level;
	// If the worn piece requires level 20, one for level 30 is better once the lord has level 30,
	// but not at 29. Another piece for level 20 is no better. worn is tested first because the
	// rest reads it.
	return !worn || (required > worn->equipDM->required_level && required <= record().level);
}

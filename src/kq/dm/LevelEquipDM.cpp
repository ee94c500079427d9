/*
 * Derives the values, costs and bonuses of a piece of equipment from its design row and the
 * player's numbers. Strengthening raises the level up to the limit of the piece's stage, after
 * which the next piece takes over at level 1. Enchantments and gems add their bonuses separately,
 * and the two methods that add to a creature's sum keep gems apart from the rest.
 */
#include "kq/dm/LevelEquipDM.h"

#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/model/PubModel.h"
#include "kq/vo/zkLevelCreatureVO.h"
#include "vtk/em/EMEquip.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMPropGroup.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubPropType.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

const PropertiesDM& mainProperty(const EquipDM& equip)
{
	static const PropertiesDM none;
	// A piece without a property of type 1 gets an empty one, with the name "" and the value 0. It
	// is static because a reference to it is returned.
	const auto main = equip.properties[1];
	return main ? *main : none;
}

double mainValue(const EquipDM& equip, int level)
{
	return PubPropType::equip_propValue(equip.em_equip, mainProperty(equip).value, level);
}

} // namespace

// The id comes from the record, so it is kept even if the design row is missing. equipDM must be
// initialised before em_equip and quality, which read it after row has been moved from.
LevelEquipDM::LevelEquipDM(Found<EquipDM> row, int packIndex, const packed::Item& record,
                           const packed::Enchantments& enchantments)
    : equipDM(std::move(row)), packIndex(packIndex), id(record.id), em_equip(equipDM->em_equip),
      quality(equipDM->quality), level(record.level), advace(record.advance), StoneId(record.gems),
      enchantments(enchantments)
{
}

std::vector<Found<EquipStonesDM>> LevelEquipDM::gems() const
{
	std::vector<Found<EquipStonesDM>> rows;
	for (const int gem : StoneId) {
		// Ids without a row, such as those of gems that the client's tables lack, are left out, so
		// the result can be shorter than StoneId.
		if (const auto row = PubModel::getInstance().getequipStone(gem)) {
			rows.push_back(row);
		}
	}
	return rows;
}

const std::string& LevelEquipDM::name() const
{
	return equipDM->name;
}

Found<EquipDM> LevelEquipDM::nextPiece() const
{
	// Ids are grouped by stage, and this is the last id of the piece's own stage. If a stage had 5
	// pieces, id 7 would give 10, and the loop would try 15 down to 11 for the same kind of
	// equipment.
	const int end = (id - 1) / piecesOfStage * piecesOfStage + piecesOfStage;
	for (int next = end + piecesOfStage; next > end; --next) {
		if (const auto piece = PubModel::getInstance().getEquip(next); piece && piece->em_equip == em_equip) {
			return piece;
		}
	}
	return nullptr;
}

const std::string& LevelEquipDM::GetPropertiesName() const
{
	return mainProperty(*equipDM).name;
}

double LevelEquipDM::GetValueNow() const
{
	return mainValue(*equipDM, level);
}

std::optional<double> LevelEquipDM::GetValueNext() const
{
	// Below the limit the next value is that of one more level. At the limit it is that of the
	// following piece at level 1, or nothing if there is none.
	if (level < getRequireStrengthLevel()) {
		return mainValue(*equipDM, level + 1);
	}
	const auto better = nextPiece();
	return better ? std::optional(mainValue(*better, 1)) : std::nullopt;
}

int LevelEquipDM::getRequireStrengthLevel() const
{
	const auto stage = PubModel::getInstance().getequipAdvance(id);
	// Without a row for the stage there is no limit, so GetValueNext then stays with this piece.
	return stage ? stage->requireStrengthLevel : std::numeric_limits<int>::max();
}

double LevelEquipDM::GetStrengthNeedCoins() const
{
	return PubDesignGlobal::equip_upgrade_coin_required(level);
}

double LevelEquipDM::GetStrengthNeedProps() const
{
	return PubDesignGlobal::equip_upgrade_prop_required(level);
}

int LevelEquipDM::GetBreakAdvanceLevel() const
{
	// The integer division finds the next multiple of 3 above the current number: 0 to 2 give 3,
	// and 3 gives 6.
	return advace / 3 * 3 + 3;
}

int LevelEquipDM::getMaxEnchantLevel() const
{
	return static_cast<int>(PubDesignGlobal::equip_enchant_prop_max_level(equipDM->required_level));
}

double LevelEquipDM::GetEnchantTypeValue(const packed::Enchantment& enchantment) const
{
	// A level above what the piece allows counts as the highest allowed one.
	return PubPropType::equip_enchant_propValue(enchantment.em_propType,
	                                            std::min(enchantment.level, getMaxEnchantLevel()));
}

double LevelEquipDM::GetEnchantTypeMaxValue(int em_propType) const
{
	return PubPropType::equip_enchant_propValue(em_propType, getMaxEnchantLevel());
}

double LevelEquipDM::GetEnchantNeedCoins() const
{
	double coins = 0;
	// The costs of all present enchantments add up, so a piece without any costs 0.
	for (const packed::Enchantment& enchantment : enchantments.properties) {
		coins += PubDesignGlobal::equip_enchant_coin_required(enchantment.em_propType, equipDM->required_level);
	}
	return coins;
}

double LevelEquipDM::getEnchantPropNeed() const
{
	return std::floor(PubDesignGlobal::equip_enchant_stone_required(equipDM->required_level));
}

int LevelEquipDM::getEMProp() const
{
	// Each kind of equipment has its own enchanting stone; 0 means that there is none for this
	// kind.
	switch (em_equip) {
	case EMEquip::SHOU_TAO_ADD_ATTACK_MAGIC: return EMProp::ADD_ATTACK_MAGIC_FUMO_STONE;
	case EMEquip::WU_QI_ADD_ATTACK_PHYSICS: return EMProp::ADD_ATTACK_PHYSICS_FUMO_STONE;
	case EMEquip::HU_TUI_ADD_DEFENCE_MAGIC: return EMProp::ADD_DEFENCE_MAGIC_FUMO_STONE;
	case EMEquip::HU_JIA_ADD_DEFENCE_PHYSICS: return EMProp::ADD_DEFENCE_PHYSICS_FUMO_STONE;
	case EMEquip::TOU_KUI_ADD_HP: return EMProp::ADD_HP_FUMO_STONE;
	default: return 0;
	}
}

void LevelEquipDM::addPropertiesTo(zkLevelCreatureVO& sum) const
{
	for (const auto& property : equipDM->properties) {
		// Only properties of the BASIC group go into the sum, each at the current level.
		if (property->em_propGroup == EMPropGroup::BASIC) {
			const int type = property->em_propType;
			sum.setEmPropAdd(type, PubPropType::equip_propValue(type, property->value, level));
		}
	}
	for (const packed::Enchantment& enchantment : enchantments.properties) {
		sum.setEmPropAdd(enchantment.em_propType, GetEnchantTypeValue(enchantment));
	}
}

void LevelEquipDM::addGemPropertiesTo(zkLevelCreatureVO& sum) const
{
	for (const auto& gem : gems()) {
		// Gems add the values of their rows directly; the level of the piece has no influence on
		// them.
		sum.addBasic(gem->properties);
	}
}

#pragma once

#include "engine/Value.h"
#include "kq/dm/Found.h"
#include "vtk/packed/Enchantments.h"
#include "vtk/packed/Item.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

class EquipDM;
class EquipStonesDM;
class zkLevelCreatureVO;
namespace packed {
struct Item;
}

// A piece of equipment of a player: the design row together with the player's numbers, and what the smithy shows of it.
class LevelEquipDM : public engine::Object {
public:
	LevelEquipDM() : LevelEquipDM(nullptr, 0, {}) {}
	// Enchantments belong to the worn slot, not to the piece, so a piece in the bag has none.
	LevelEquipDM(Found<EquipDM> equipDM, int packIndex, const packed::Item& record,
	             const packed::Enchantments& enchantments = {});

	Found<EquipDM> equipDM;
	// The slot in the bag or, if the lord wears the piece, the worn slot, from 1; 0 for a piece that is only shown.
	int packIndex;
	int id;
	// A member of EMEquip. The first five have the numbers of the properties (EMPropType) that they raise.
	int em_equip;
	// A member of EMQuality.
	int quality;
	int level;
	int advace;
	// The gems in the four holes by id; 0 for an empty hole.
	std::array<int, 4> StoneId;
	// The design rows of these gems, without the empty holes.
	std::vector<Found<EquipStonesDM>> gems() const;

	const std::string& name() const;

	// Five ids in a row are one stage, with a piece of each kind.
	static constexpr int piecesOfStage = 5;
	// The piece of this kind in the next stage. Null if there is none.
	Found<EquipDM> nextPiece() const;

	// The main property, and its value at this level.
	const std::string& GetPropertiesName() const;
	double GetValueNow() const;
	// The value after the next step. Nothing if that is another piece and there is no better one.
	std::optional<double> GetValueNext() const;
	// At this level, the piece can't be strengthened any more until it is turned into a better one.
	int getRequireStrengthLevel() const;
	// For the next strengthening.
	double GetStrengthNeedCoins() const;
	double GetStrengthNeedProps() const;
	// How many advances lead to the next quality.
	int GetBreakAdvanceLevel() const;

	// The two enchantments, as they were drawn. Their levels can be higher than this piece allows: then the rest has no
	// effect until the lord wears a better one.
	packed::Enchantments enchantments;
	bool isEnchanted() const { return enchantments.properties[0].level > 0; }
	int getMaxEnchantLevel() const;
	// What an enchantment adds on this piece.
	double GetEnchantTypeValue(const packed::Enchantment& enchantment) const;
	double GetEnchantTypeMaxValue(int em_propType) const;
	// For both enchantments together.
	double GetEnchantNeedCoins() const;
	double getEnchantPropNeed() const;
	// The kind of enchant stone (EMProp); 0 if there is none for this kind of equipment.
	int getEMProp() const;

	// What the piece adds to the lord, without the gems.
	void addPropertiesTo(zkLevelCreatureVO& sum) const;
	void addGemPropertiesTo(zkLevelCreatureVO& sum) const;
};

using EquipPtr = Found<LevelEquipDM>;

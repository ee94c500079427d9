#pragma once

#include "kq/dm/LevelEquipDM.h"
#include "kq/layer/Layout.h"

#include <memory>

// A page of the smithy.
class EquipPage : public Layout {
public:
	// The tabs of the smithy.
	static constexpr int Upgrade = 1;
	static constexpr int Enchant = 2;
	static constexpr int Inlay = 3;
	static constexpr int Compose = 4;

	// Shows this piece of equipment. The smithy calls it when the player has chosen another piece and after every
	// change of the player's record. Only the page for composing may get null.
	virtual void UpdateDetail(const EquipPtr& equip) = 0;

	// The pages, in the order of their tabs.
	static std::shared_ptr<EquipPage> upgrade();
	static std::shared_ptr<EquipPage> enchant();
	static std::shared_ptr<EquipPage> inlay();
	static std::shared_ptr<EquipPage> compose();
};

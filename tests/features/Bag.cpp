/*
 * Fills a lord's pack on the server and checks how the bag's screen shows it and what happens when
 * items are used or put on. The Bag fixture replaces the whole pack before it opens the role layer
 * and turns to the items. Later changes go straight into the server's slots, whose numbers begin
 * at 1, and reach the open screen after a short wait. Detail dialogs are then driven by control
 * names, and their effect is read from the server's record.
 */
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroRingDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/hub/SharedValues.h"
#include "tests/Play.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Slot.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Controls.h"

#include <algorithm>

namespace {

packed::Slot props(int em_prop, int count)
{
	return {{.em_properties = EMProperties::PROP, .id = em_prop, .count = count}};
}

class Bag : public Play {
protected:
	// Slots after the given items are emptied, so nothing of the account's own pack disturbs the
	// expected amounts. The items must fit into the pack, since the copy doesn't check its size.
	void visit(const std::vector<packed::Slot>& items)
	{
		play("lv30");
		player = &server.player("lv30");
		std::ranges::fill(player->items, packed::Slot());
		std::ranges::copy(items, player->items.begin());
		wait(0.2);
		open("RoleLayer");
		wait(0.5);
		tap("T_btnItems");
		wait(2);
	}

	void press(std::string_view name)
	{
		tap(name);
		wait(0.5);
	}

	// The amounts in the first cells, with "-" for blank ones.
	std::string amounts()
	{
		std::string all;
		for (const engine::NodePtr& cell : control("AllContainer").children()) {
			engine::Node* const amount = cell->find("T_ValueItemAmount");
			all += (amount ? dynamic_cast<engine::Widget&>(*amount).text() : "-") + " ";
		}
		// Cuts the blank rest off at the first three blanks in a row. A single gap survives, as in
		// "1 - 30 4 ", and a pack that is blank from the start gives "".
		return all.substr(0, all.find("- - - "));
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Bag, KeepsItemsInTheirPlaces)
{
	// The third slot is empty, but the bag closes such gaps when it opens: slots 4 and 5 appear in
	// the third and fourth cells.
	visit({props(11, 1), props(12, 2), {}, props(13, 3), props(14, 4)});
	EXPECT_EQ(control("AllContainer").children().size(), PubDesignGlobal::MAX_ITEM_PACK_NUM);
	EXPECT_EQ(amounts(), "1 2 3 4 ");
	*player->items[2] = {};
	player->items[4]->count = 30;
	wait(0.2);
	// While the bag is open, nothing moves up: the emptied cell stays blank between its
	// neighbours.
	EXPECT_EQ(amounts(), "1 - 30 4 ");
	*player->items[9] = props(16, 9);
	*player->items[3] = props(17, 5);
	wait(0.2);
	// New items take the first free cells in the order of their slots. Slot 3 fills the gap in the
	// second cell and slot 9 follows behind the fourth.
	EXPECT_EQ(amounts(), "1 5 30 4 9 ");
	// Equipment has no amount.
	*player->items[1] = {{.em_properties = EMProperties::EQUIP, .id = 7}};
	wait(0.2);
	EXPECT_TRUE(exists("AllContainer/T_IconItem"));
	press("AllContainer/Panel_Unit");
	EXPECT_EQ(text("T_Equip_Name"), "黑铁战刀");
}

TEST_F(Bag, PutsOnEquipment)
{
	// Pieces for the lord's level, below it and above it.
	visit({{practice::newEquip(22, server.design())},
	       {practice::newEquip(2, server.design())},
	       {practice::newEquip(42, server.design())}});
	*player->usedEquips[2] = {practice::newEquip(7, server.design())};
	wait(0.3);
	// Takes a cell number from 1 and taps the middle of that cell. Within this test the name hides
	// the fixture's open().
	const auto open = [this](int cell) {
		const engine::NodePtr& shown = control("AllContainer").children()[cell - 1];
		EXPECT_EQ(cell == 1, engine::control(*shown, "T_Panel_Corner").isVisible()) << "marks what is better";
		tapAt(dynamic_cast<engine::Widget&>(*shown).worldBounds().centre());
		wait(0.5);
	};
	open(3);
	press("T_Btn_Equip");
	// The piece in the third cell needs level 48, while the lord comes from the account for level
	// 30.
	EXPECT_EQ(text("T_Text_AttentionInfo"), LocaleGlobal::tip_mission_level(48));
	press("ItemUnEnough/T_Btn_Commit");
	press("EquipDetail/T_Btn_Cancel");
	open(1);
	press("T_Btn_Equip");
	EXPECT_EQ(player->usedEquips[2]->id, 22);
	// Putting on is an exchange: the piece worn before goes into the slot that the new one has
	// left.
	EXPECT_EQ(player->items[1]->id, 7);
	EXPECT_FALSE(exists("EquipDetail"));
}

TEST_F(Bag, LetsThePlayerUseItems)
{
	visit({props(EMProp::TI_LI_DAN, 1), props(EMProp::TI_LI_DAN, 1)});
	player->life.amount = 10;
	press("AllContainer/Panel_Unit");
	EXPECT_EQ(text("T_ValueItemAmount"), "2") << "the player sees what he has in all places";
	press("T_Btn_Use");
	EXPECT_EQ(player->life.amount, 10 + PubDesignGlobal::PROP_TI_LI_DAN_LIFE_VALUE);
	// The refused use must not cost an item, so one more use is possible. That takes the last one
	// and closes the dialog.
	server.refuse("useProp2", EMError::PACK_FULL);
	press("T_Btn_Use");
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::PACK_FULL));
	press("T_Btn_Use");
	EXPECT_FALSE(exists("PropUse"));
	EXPECT_EQ(amounts(), "");
}

TEST_F(Bag, OpensBoxesWithKeys)
{
	visit({props(EMProp::GOLD_BOX, 2), props(EMProp::GOLD_KEY, 1)});
	press("AllContainer/Panel_Unit");
	EXPECT_EQ(text("T_KeyHold"), "黄金钥匙：1");
	press("T_Btn_Use");
	EXPECT_EQ(player->items[1]->count, 1);
	// One box is left but no key. The client notices that itself, as the single request counted
	// below shows.
	press("T_Btn_Use");
	EXPECT_EQ(toast(), LocaleGlobal::need_prop("黄金钥匙"));
	EXPECT_EQ(server.asked("openPropBox"), 1);
}

// No screen opens these cards yet.
TEST_F(Bag, HasCardsForPropsAndTransformationRings)
{
	visit({{{.em_properties = EMProperties::HERO_RING, .id = 101}},
	       {{.em_properties = EMProperties::HERO_RING, .id = 105}}});
	// Hides the fixture's member of the same name, which is why the server's lord is reached
	// through "this" below.
	const InteractUser& player = InteractUser::getInstance();
	// Opens the card of a ring and presses its button, which puts on a ring from the bag and takes
	// off a worn one. A failed assertion in here leaves the lambda but not the test.
	const auto follow = [this](bool isInBag, const Found<HeroRingDM>& ring) {
		ASSERT_TRUE(ring);
		open("HeroRingDetail", isInBag, ring);
		wait(0.5);
		EXPECT_EQ(text("T_TextItemDescription"), LocaleGlobal::HERO_RING_DISC(ring->heroDM->name));
		press("HeroRingDetail/T_Btn_Use");
		EXPECT_FALSE(exists("HeroRingDetail"));
	};
	const auto worn = [this] { return this->player->usedEquips[PubDesignGlobal::MAX_USED_EQUIP_PACK_NUM]->id; };
	// Fetched before the first ring is put on, because the numbers in the list change when a ring
	// leaves the bag.
	const Found<HeroRingDM> second = player.getItems().rings.at(2);
	follow(true, player.getItems().rings.at(1));
	follow(true, second);
	EXPECT_EQ(worn(), 105);
	EXPECT_EQ(player.getItems().rings.at(2)->id, 101) << "the first ring has come back";
	follow(false, second);
	EXPECT_EQ(worn(), 0);
	EXPECT_EQ(player.getItems().rings.size(), 2);
	expectSameRecords();

	open("PropDetail", EMProp::GOLD_KEY);
	wait(0.5);
	EXPECT_EQ(text("PropDetail/T_Item_Name"), "黄金钥匙");
	EXPECT_FALSE(shown("PropDetail/T_Btn_Go_1"));
	press("PropDetail/T_Btn_Cancel");
	EXPECT_FALSE(exists("PropDetail"));
}

TEST_F(Bag, KeepsOffersAwayWhileItIsOpen)
{
	visit({});
	// The flag is raised as long as the bag is on the screen and must be lowered when the player
	// leaves it.
	EXPECT_TRUE(SharedValues::getInstance().package_opened);
	press("T_Btn_Back");
	EXPECT_FALSE(SharedValues::getInstance().package_opened);
}

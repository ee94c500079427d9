/*
 * Dresses a lord with hairpins and has him put on, sell, wash and transfer them through the role's
 * layer. `visit` writes what he wears and carries straight into the server's records and opens the
 * layer, so each test starts from a known bag. After that a test presses buttons and compares
 * labels with `worn()`, `carried()` and his coins and money. Many waits are tied to the length of
 * an animation, so changing one can move a check to the wrong side of it.
 */
#include "kq/component/item/ItemUnEnough.h"
#include "kq/dm/WashedWearDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/hub/Colors.h"
#include "kq/model/reddots/Dots.h"
#include "tests/Play.h"
#include "vtk/em/EMEquip.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMWear.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Extra.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/Wear.h"

#include "engine/Controls.h"

#include <algorithm>

namespace {

// Hairpins of each quality.
constexpr int white = 1;
constexpr int green = 6;
constexpr int blue = 11;
constexpr int purple = 16;
constexpr int orange = 21;

constexpr packed::Extra attack{EMPropType::ATTACK_MAGIC, 20};
constexpr packed::Extra health{EMPropType::HP, 100};

WashedWearDM::Extras six(const packed::Extra& extra)
{
	return {extra, extra, extra, extra, extra, extra};
}

// A lord of level 50 who wears a hairpin and carries others.
class Lord : public Play {
protected:
	void visit(const packed::Wear& worn, const std::vector<packed::Wear>& bag)
	{
		play("lv50");
		player = &server.player("lv50");
		player->coin = 1000000;
		player->money = 10;
		*player->usedWears[EMWear::FAZAN] = worn;
		for (packed::Wear& wear : player->wears) {
			wear = {};
		}
		// The bag keeps at least 20 places. Those beyond the given hairpins stay empty, since all
		// were cleared before.
		player->wears.resize(static_cast<int>(std::max(bag.size(), std::size_t{20})));
		std::ranges::copy(bag, player->wears.begin());
		wait(0.2);
		open("RoleLayer");
		wait(0.5);
	}

	void press(std::string_view name, double seconds = 0.5)
	{
		tap(name);
		wait(seconds);
	}
	// The best accessory in the bag has the first place.
	void openWear(int place = 1)
	{
		// Places count from 1 in the order of display, which is not the order of the server's bag:
		// the orange hairpin of the first test comes last there and is shown first.
		tapAt(control("EquipContainer").children().at(place - 1)->worldPosition());
		wait(0.5);
	}

	packed::Wear& worn() { return *player->usedWears[EMWear::FAZAN]; }
	int carried()
	{
		// An empty place has the id 0.
		return static_cast<int>(std::ranges::count_if(player->wears, [](const auto& wear) { return wear.id > 0; }));
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Lord, PutsOnAccessoriesFromTheBag)
{
	visit({green}, {{white}, {blue, {attack}}, {orange}});
	openWear();
	EXPECT_EQ(text("Panel_EquipDetail_R/T_Text_Name"), "凤鸣发簪");
	EXPECT_EQ(control("Panel_EquipDetail_R/T_Text_Level").textColor(), Colors::ColorRed);
	press("T_Btn_Equip");
	EXPECT_TRUE(exists("ItemUnEnough")) << "he has not reached level 60";
	EXPECT_EQ(server.asked("changeWear"), 0);
	ItemUnEnough::Close();
	press("WearDetail/T_Btn_Cancel");

	openWear(2);
	EXPECT_EQ(text("Panel_EquipDetail_L/T_Text_Name"), "青莲发簪");
	EXPECT_FALSE(shown("T_Btn_Wash")) << "green accessories can't be washed";
	press("T_Btn_Equip");
	EXPECT_FALSE(exists("WearDetail"));
	EXPECT_EQ(worn().id, blue);
	// The two hairpins change places: the green one now lies where the blue one was, second in the
	// bag.
	EXPECT_EQ(player->wears[2]->id, green);

	press("T_btnEquip_1");
	EXPECT_EQ(text("Panel_EquipDetail_R/T_Text_Name"), "碧海发簪");
	EXPECT_EQ(text("Panel_EquipDetail_R/T_Number_1"), "法攻+20");
	// The blue hairpin has one extra property, so the second line is blank.
	EXPECT_EQ(text("Panel_EquipDetail_R/T_Number_2"), LocaleGlobal::BLANK);
	EXPECT_FALSE(shown("T_Btn_Equip"));
}

TEST_F(Lord, SellsAccessories)
{
	visit({orange}, {{purple}, {blue}, {green}, {green}});
	const int coin = player->coin;
	openWear();
	press("T_Btn_Sell");
	EXPECT_EQ(question(), LocaleGlobal::tip_sell_equip);
	agree();
	wait(0.5);
	EXPECT_EQ(carried(), 3);
	openWear();
	press("T_Btn_Sell");
	EXPECT_EQ(carried(), 2) << "nobody asks for blue ones";
	EXPECT_GT(player->coin, coin);

	press("T_Btn_AutoSell");
	// Both qualities are selected at first, and these taps turn them off: nothing is left to sell.
	// Turning blue on again finds no blue hairpin, as the last was sold above. With green on as
	// well, the two green ones go.
	press("T_Btn_Blue");
	press("T_Btn_Green");
	press("SellWearrLayer/T_Btn_Sell");
	EXPECT_EQ(toast(), LocaleGlobal::NoQualityWear);
	press("T_Btn_Blue");
	press("SellWearrLayer/T_Btn_Sell");
	EXPECT_EQ(toast(), LocaleGlobal::NoWhiteWear);
	press("T_Btn_Green");
	press("SellWearrLayer/T_Btn_Sell");
	EXPECT_EQ(carried(), 0);
	EXPECT_FALSE(exists("SellWearrLayer"));
}

TEST_F(Lord, WashesAccessories)
{
	visit({purple, {attack, health}}, {{blue, {health}}, {blue, six(attack)}});
	openWear();
	press("T_Btn_Wash");
	EXPECT_TRUE(control("T_Draw_3").isSelected()) << "the first empty place";
	EXPECT_FALSE(shown("T_Draw_4"));
	EXPECT_EQ(text("T_Rmb"), "3024");
	press("T_Btn_Transfer", 2.5);
	EXPECT_FALSE(exists("WashCompleteLayer")) << "the light still runs";
	EXPECT_FALSE(exists("Panel_Combat")) << "the fight value would tell what is drawn";
	wait(2);
	EXPECT_EQ(text("T_OldNumber"), LocaleGlobal::BLANK);
	EXPECT_EQ(text("T_NewNumber"), "生命+100");
	// The place was empty before, so there is no old property to go back to.
	EXPECT_FALSE(control("T_Btn_Back").isEnabled());
	EXPECT_FALSE(exists("Panel_Combat"));
	press("T_Btn_Yes");
	EXPECT_TRUE(exists("Panel_Combat"));
	EXPECT_EQ(worn().extras[2], health);
	// Washing uses up the hairpin that gave the property.
	EXPECT_EQ(carried(), 1);

	openWear();
	press("T_Btn_Wash");
	press("Panel_Info_L/T_Panel_Property_2");
	press("T_Btn_Transfer", 4.5);
	EXPECT_EQ(text("T_OldNumber"), "生命+100");
	// The server has already put the new property in place before the player decides. `T_Btn_Back`
	// then restores the old one, which costs the 10 money he had.
	EXPECT_EQ(worn().extras[1], attack);
	press("T_Btn_Back");
	EXPECT_EQ(toast(), LocaleGlobal::tip_last_property);
	EXPECT_EQ(worn().extras[1], health);
	EXPECT_EQ(player->money, 0);
}

TEST_F(Lord, WashesUntilNothingCanBeImproved)
{
	constexpr packed::Extra best{EMPropType::ATTACK_MAGIC, 120};
	constexpr packed::Extra weak{EMPropType::ATTACK_MAGIC, 1};
	// All six places are filled with weak properties, and there is one better hairpin for each, as
	// each washing consumes one.
	visit({purple, six(weak)}, std::vector<packed::Wear>(6, {purple, six(best)}));
	EXPECT_TRUE(dots::wears());
	for (int place = 1; place <= 6; ++place) {
		openWear();
		press("T_Btn_Wash");
		press("T_Btn_Transfer");
		// With no empty place nothing is selected beforehand, so the player has to choose the
		// property to replace.
		EXPECT_EQ(toast(), LocaleGlobal::tip_select_property);
		press("Panel_Info_L/T_Panel_Property_" + std::to_string(place));
		press("T_Btn_Transfer", 4.5);
		press("T_Btn_Yes");
	}
	EXPECT_EQ(worn().extras, six(best));
	EXPECT_EQ(InteractUser::getInstance().getUsedWear(EMWear::FAZAN)->extras, six(best));
	EXPECT_FALSE(dots::wears());
}

TEST_F(Lord, LeavesTheWashingIfTheServerDoesNotAnswer)
{
	visit({purple}, {{blue, {health}}});
	const auto start = [this] {
		openWear();
		press("T_Btn_Wash");
		// Short enough to see the refusal's toast.
		press("T_Btn_Transfer", 1.4);
	};
	server.refuse("washWear", EMError::NOT_ENOUGH_COIN);
	start();
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::NOT_ENOUGH_COIN));
	EXPECT_FALSE(exists("WearWashLayer"));

	server.setSilent(true);
	start();
	wait(5);
	// While the reply is merely late, the layer stays open. The lost connection closes it, and the
	// hairpin in the bag is not used up.
	EXPECT_TRUE(exists("WearWashLayer"));
	server.disconnectClients();
	wait(1);
	EXPECT_FALSE(exists("WearWashLayer"));
	EXPECT_EQ(carried(), 1);
}

TEST_F(Lord, TransfersExtraPropertiesToABetterAccessory)
{
	visit({blue, {attack, health}}, {{purple, {health}}});
	openWear();
	press("T_Btn_Transfer");
	EXPECT_EQ(text("T_Rmb"), "30240");
	tap("T_Btn_Transfer");
	// Sent right after the first tap, before its reply. One price of 30240 may be gone, not two.
	tapAtOnce("T_Btn_Transfer");
	wait(0.5);
	EXPECT_EQ(player->coin, 1000000 - 30240) << "the second tap costs nothing";
	EXPECT_FALSE(shown("T_Btn_Yes"));
	wait(1);
	EXPECT_EQ(text("Panel_Info_L/T_Text_Name"), "碧海发簪");
	EXPECT_EQ(text("Panel_Info_R/T_Text_Name"), "紫霞发簪");
	EXPECT_EQ(text("Panel_Info_R/T_Number_1"), "法攻+20");
	press("T_Btn_Yes");
	EXPECT_EQ(worn().id, purple);
	// The properties are exchanged, not just copied: what the purple hairpin had is now in the
	// bag.
	EXPECT_EQ(player->wears[1]->extras[0], health);
}

TEST_F(Lord, WearsEquipmentInFiveSlots)
{
	visit({}, {});
	EXPECT_TRUE(shown("T_btnEquip_1/wordsHeadwear"));
	press("T_btnEquip_1");
	EXPECT_FALSE(exists("WearDetail")) << "he wears no hairpin";

	*player->usedEquips[EMEquip::TOU_KUI_ADD_HP] = {};
	press("T_Btn_Equipment");
	EXPECT_TRUE(shown("AllContainer")) << "the bag shows the equipment, too";
	press("T_btnEquip_4");
	// The fourth slot is the one emptied above, so there are no details to open.
	EXPECT_FALSE(exists("EquipDetail"));
	press("T_btnEquip_1");
	ASSERT_TRUE(exists("EquipDetail"));
	press("EquipDetail/T_Btn_Cancel");

	press("T_btnDescription");
	EXPECT_EQ(text("Panel_Description/T_Text_Level"), "50");
	player->exp += 100;
	// Read before the wait, so it still holds the text from before the gain. The open panel must
	// then change by itself.
	const std::string experience = text("T_Text_Next_EXP");
	wait(0.3);
	EXPECT_NE(text("T_Text_Next_EXP"), experience);
	press("T_Btn_Back");
	EXPECT_FALSE(exists("RoleLayer"));
}

/*
 * Plays the equipment screens by tapping their buttons and compares what they show with the
 * server's record of the player. A test signs in first, which sets the shared `player` pointer,
 * then edits that record directly and waits for the change to reach the client before it presses
 * anything. The checks read both sides: level, gems, coin and items on the server, labels, toasts
 * and enabled buttons on the client. Some of them also count requests, to show that the client
 * refused an action by itself.
 */
#include "kq/dm/LevelEquipDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/GuideControls.h"
#include "kq/model/reddots/Dots.h"
#include "tests/Play.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/Slot.h"

#include "engine/Director.h"

namespace {

// The piece numbers are indices into `usedEquips`, and the screens take them too: the weapon is
// passed to EquipsLayer, and the helmet lights T_HoverLight_5.
constexpr int weapon = 2;
constexpr int helmet = 5;
constexpr int stone = EMProp::EQUIP_BREAK_QIANGHUASHI;

packed::Item props(int em_prop, int count)
{
	return {.em_properties = EMProperties::PROP, .id = em_prop, .count = count};
}

packed::Item gems(int id, int count)
{
	return {.em_properties = EMProperties::EQUIP_GEM, .id = id, .count = count};
}

class Smithy : public Play {
protected:
	// Has to come first in a test, because `player` is null until then and the other helpers go
	// through it.
	practice::Player& signIn(const char* account)
	{
		play(account);
		player = &server.player(account);
		return *player;
	}

	// Waits until changes have arrived, or until a dialog has opened or closed.
	void moment() { wait(0.4); }

	// The wait lets the answer of the server and any dialog arrive, so that a check may follow
	// directly.
	void press(const char* button)
	{
		tap(button);
		moment();
	}

	// Puts another piece in the place of the one that the lord wears.
	void wear(int em_equip, int id, int level)
	{
		*player->usedEquips[em_equip] = {practice::newEquip(id, player->design())};
		player->usedEquips[em_equip]->level = level;
		moment();
	}

	// Leaves exactly `count` of the item, whatever was there. The first trade takes away all that
	// the client knows of, the second gives the new amount: with 3 held, setProps(stone, 8) takes
	// 3 and gives 8. The client's count must be up to date for this, hence the wait at the end.
	void setProps(int em_prop, int count)
	{
		player->trade({props(em_prop, InteractUser::getInstance().getPropCount(em_prop))});
		player->trade({}, {props(em_prop, count)});
		moment();
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Smithy, StrengthensForCoinAndStones)
{
	signIn("lv10");
	wear(weapon, 2, 8);
	setProps(stone, 8);
	player->coin = 100000;
	press("btnEquip");
	EXPECT_EQ(text("T_Text_Name") + text("T_Text_Lv"), "生铁战刀8/10");
	EXPECT_EQ(text("T_Text_Attribute_2"), "82+7");
	press("T_Btn_Sthengthen");
	EXPECT_EQ(player->usedEquips[weapon]->level, 9);
	EXPECT_EQ(player->coin, 100000 - 2104);
	EXPECT_EQ(text("T_Text_Lv"), "9/10");

	// The second step lacks 9 stones. Agreeing to buy them also carries out the step that was
	// asked for, so the level reaches 10 without another press.
	press("T_Btn_Sthengthen");
	EXPECT_EQ(text("T_Text_AttentionInfo"), "强化石不足（缺少数量：9）");
	press("T_Btn_Commit_2");
	EXPECT_EQ(text("T_Text_Lv"), "10/10") << "goes on after the purchase";
	EXPECT_FALSE(shown("T_Btn_Sthengthen"));
	EXPECT_TRUE(shown("T_Btn_Upgrade"));

	wear(helmet, 5, 10);
	wear(weapon, 2, 9);
	// Now coin and the lord's level both stand in the way, which shows the order of the checks:
	// coin is reported first, and the level only once there is enough coin.
	player->level = 9;
	player->coin = 0;
	moment();
	press("T_Btn_Sthengthen");
	// substr counts bytes. The four characters take three bytes each in UTF-8, so 12 bytes hold
	// just the start of the message.
	EXPECT_EQ(text("T_Text_AttentionInfo").substr(0, 12), "铜币不足") << "coin comes first";
	press("T_Btn_Commit");
	player->coin = 100000;
	moment();
	press("T_Btn_Sthengthen_Auto");
	EXPECT_EQ(text("T_Text_AttentionInfo"), "需求主公等级到达10级！");
	EXPECT_EQ(player->usedEquips[weapon]->level, 9);
}

// The weapon starts as piece 62 at level 1 and becomes 72 in two upgrades. Each round strengthens
// it to the limit of the current piece, since the upgrade is offered only there, and a last
// strengthening brings the final piece to its own limit.
TEST_F(Smithy, RaisesAPieceToItsLimit)
{
	signIn("lv60");
	player->level = 90;
	player->coin = 10000000;
	setProps(stone, 20000);
	// Stops before `stone`, so the 20000 stones set above are not replaced by 9999.
	for (int material = EMProp::EQUIP_BREAK_HEISHI; material < stone; ++material) {
		setProps(material, 9999);
	}
	// The other four pieces are 71, 73, 74 and 75 at the lord's level of 90. That leaves the
	// weapon as the one reason for the upgrade dot, which must be gone at the end.
	for (const int em_equip : {1, 3, 4, 5}) {
		wear(em_equip, 70 + em_equip, 90);
	}
	wear(weapon, 62, 1);
	// Set after wear(), which would have wiped them. They have to survive both upgrades.
	player->usedEquips[weapon]->gems = {12, 13, 14, 0};
	moment();
	const double before = RoleProp::getRoleProperties().fightValue;
	EXPECT_TRUE(dots::equipUpgrade());

	open("EquipsLayer");
	moment();
	EXPECT_EQ(text("T_Text_UpgradeTips"), "当前已达最高品质") << "there is nothing better than orange";
	press("T_Btn_Sthengthen_Auto");
	EXPECT_EQ(text("T_Text_Lv"), "78/78");
	press("T_Btn_Upgrade");
	EXPECT_EQ(text("T_Text_EquipmentName_1") + text("T_Text_EquipmentName_2"), "贪狼战刀破军战刀");
	EXPECT_EQ(text("T_Text_AttackBefore") + ">" + text("T_Text_AttackAfter"), "5684>5706");
	EXPECT_EQ(text("T_Text_CombatAfter"), "57060");
	press("T_Btn_Yes");
	press("T_Btn_Sthengthen_Auto");
	press("T_Btn_Upgrade");
	press("T_Btn_Yes");
	press("T_Btn_Sthengthen_Auto");

	EXPECT_EQ(player->usedEquips[weapon]->id, 72);
	EXPECT_EQ(player->usedEquips[weapon]->gems, (std::array{12, 13, 14, 0}));
	// Compares the client's packed copy with the server's, so a field that the client failed to
	// update shows up as well.
	EXPECT_EQ(InteractUser::getInstance().record().usedEquips, pack(player->usedEquips));
	EXPECT_FALSE(shown("T_Btn_Upgrade"));
	EXPECT_FALSE(dots::equipUpgrade());
	EXPECT_GT(RoleProp::getRoleProperties().fightValue, before);
}

TEST_F(Smithy, SetsGemsIntoTheChosenHole)
{
	signIn("lv60");
	wear(weapon, 37, 10);
	// The bag is emptied first, so that its exact content can be compared after the gem has come
	// back.
	player->gems = {};
	player->trade({}, {gems(12, 1), gems(15, 2), gems(2, 5)});
	moment();
	open("EquipsLayer", 3, weapon);
	moment();
	EXPECT_FALSE(control("T_Btn_Inlay_3").isEnabled()) << "blue equipment has two holes";
	EXPECT_FALSE(shown("T_Btn_Remove"));
	press("T_Btn_Inlay_2");
	// Finds a gem by the level in its widget's name and taps a point 40 by 40 inside it, turned
	// into screen coordinates. ASSERT_NE needs a function that returns void and leaves only this
	// lambda, not the test.
	const auto tapGem = [this](const char* level) {
		engine::Node* const gem = GuideControls::getInstance().findWiget("EquipUI_Inlay+T_Btn_" + std::string(level));
		ASSERT_NE(gem, nullptr);
		tapAt(gem->toWorld() * engine::Point{40, 40});
		moment();
	};
	tapGem("4");
	// Hole 2 is index 1 of `gems`, as holes count from 1.
	EXPECT_EQ(player->usedEquips[weapon]->gems, (std::array{0, 15, 0, 0}));
	EXPECT_EQ(text("T_Text_Stone_2") + text("T_Value_Property_2_1"), "4级黄宝石物攻+52");
	EXPECT_GT(control("expBar").percent(), 0);
	tapGem("4");
	EXPECT_EQ(toast(), "宝石孔已满") << "the hole is still chosen";
	press("T_Btn_Remove");
	EXPECT_EQ(player->usedEquips[weapon]->gems, (std::array{0, 0, 0, 0}));
	EXPECT_EQ(player->gems, (practice::Numbered<packed::Gem>{{12, 1}, {15, 2}, {2, 5}}));

	press("T_Btn_EquipBox_1");
	EXPECT_TRUE(control("T_Btn_Inlay_1").isSelected());
	wear(1, 1, 1);
	tapGem("2");
	EXPECT_EQ(toast(), "品质不足") << "white equipment has no holes";
}

TEST_F(Smithy, ComposesBooksAndGems)
{
	signIn("lv60");
	player->coin = 100000;
	// The gems 11 and 12 share their numbers with books below. A choice made among the books must
	// not be carried over to the gems, or the wrong gem would be offered.
	player->gems = {{1, 7}, {11, 3}, {12, 1}};
	for (const int book : {11, 12, 13, 14}) {
		setProps(book, book == 14 ? 1 : 0);
	}
	open("EquipsLayer", 4);
	moment();
	EXPECT_TRUE(shown("Panel_HighestLevel"));
	EXPECT_FALSE(shown("T_Panel_Equip"));
	setProps(EMProp::ZHONGJI_SKILLBOOK, 5);
	setProps(EMProp::CHUJI_SKILLBOOK, 2);
	// Finds the book by its count: 5 is the amount just set for it. Four of them make one better
	// book for 2000 coins.
	tapText("5");
	moment();
	EXPECT_EQ(text("Text_3To1") + text("T_ValueMoneyCost_1"), "四合一2000");
	press("T_Btn_Compose_1");
	EXPECT_EQ(toast(), "合成成功");
	EXPECT_EQ(InteractUser::getInstance().getPropCount(EMProp::GAOJI_SKILLBOOK), 1);
	EXPECT_EQ(player->coin, 98000);

	press("T_Btn_Gems");
	EXPECT_EQ(text("T_Text_ItemName_A") + text("T_Text_ItemName_B"), "1级紫宝石2级紫宝石")
	    << "the first one, and not the gem with the id of the book";
	// Takes three gems for one: 7 of gem 1 give 2 of gem 2 and leave 1, at 500 coins each. Gem 11
	// stays at 3, although that would be enough, because only the chosen kind is composed.
	press("T_Btn_Compose_Auto");
	EXPECT_EQ(player->gems, (practice::Numbered<packed::Gem>{{1, 1}, {11, 3}, {12, 1}, {2, 2}}));
	EXPECT_EQ(player->coin, 97000);
	press("T_Btn_Compose_1");
	EXPECT_NE(text("T_Text_AttentionInfo"), "") << "two gems are missing";
	// One gem is left and three are needed, so the client asks the player instead of the server.
	EXPECT_EQ(server.asked("composeGem"), 0);
}

TEST_F(Smithy, IsOpenedFromTheCardOfAPiece)
{
	signIn("lv25");
	wear(helmet, 25, 7);
	const EquipPtr equip = InteractUser::getInstance().getUsedEquip(helmet);
	// Opens the card, reads its level label and closes it again. With an owner level of 0 the
	// limit is the lord's own 25, otherwise the given level, so 8 gives "7/8".
	const auto highest = [&](int ownerLevel) {
		open("EquipDetail", equip, ownerLevel);
		moment();
		const std::string level = text("T_ValueStrenthen");
		EXPECT_FALSE(shown("T_BtnInlay")) << "there is no way back";
		press("T_Btn_Cancel");
		return level;
	};
	EXPECT_EQ(highest(0), "7/25");
	EXPECT_EQ(highest(8), "7/8");

	open("LayerOfTests");
	// The callback is the way back that the calls above lacked, so the inlay button is offered.
	// Pressing it runs the callback, which removes the layer, and leads to the helmet's holes.
	open("EquipDetail", equip, 0, [] { engine::director().runningScene()->find("LayerOfTests")->removeFromParent(); });
	moment();
	press("T_BtnInlay");
	EXPECT_FALSE(exists("LayerOfTests"));
	EXPECT_FALSE(exists("EquipDetail"));
	EXPECT_TRUE(exists("EquipsLayer"));
	EXPECT_TRUE(shown("T_Btn_Inlay_1"));
	EXPECT_TRUE(shown("T_HoverLight_5"));
}

TEST_F(Smithy, MovesTheGemsIntoTheNextPiece)
{
	signIn("lv30");
	// Three holes are open in the worn piece, and one in the new one.
	wear(weapon, 32, 1);
	player->usedEquips[weapon]->quality = 4;
	player->usedEquips[weapon]->gems = {0, 13, 12, 0};
	packed::Slot& better = *player->items[1] = {practice::newEquip(37, player->design())};
	better.quality = 2;
	const int spare = player->gems[12]->count;
	// Returns the number of the worn piece, so a refused change shows as the old 32.
	const auto change = [this] {
		InteractEquip::getInstance().changeEquip(1).send();
		moment();
		return player->usedEquips[weapon]->id;
	};
	EXPECT_EQ(change(), 32) << "the piece needs a higher level";
	player->level = 50;
	EXPECT_EQ(change(), 37);
	// The gems move in the order of their holes. Gem 13 takes the one open hole, and gem 12 finds
	// no room and goes back to the bag, which raises its count by one.
	EXPECT_EQ(player->usedEquips[weapon]->gems, (std::array{13, 0, 0, 0}));
	EXPECT_EQ(player->items[1]->gems, (std::array{0, 0, 0, 0}));
	EXPECT_EQ(player->gems[12]->count, spare + 1);

	*player->usedEquips[weapon] = {};
	// The old piece 32 now lies in item slot 1, where the change put it, and goes into the empty
	// place even at level 1.
	player->level = 1;
	EXPECT_EQ(change(), 32) << "anything is better than nothing";
}

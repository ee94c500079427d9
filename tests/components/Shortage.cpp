/*
 * Checks what happens when a player can't pay for something: a dialog that sells the missing
 * goods, a toast, a question, or ways to places where the goods are found. A test signs in,
 * changes the player's record on the practice server, waits so that the client learns of it, and
 * then lets Costs::cover decide whether an action may run. The outcome is read from three sides:
 * the texts on the screen, the counter of finished actions and the money left on the server.
 * Further tests open item tips, ask which stages are open and show costs on a panel.
 */
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemTips.h"
#include "kq/component/item/Ways.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/model/hub/Colors.h"
#include "tests/Play.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProp.h"
#include "vtk/packed/Item.h"

#include "engine/Controls.h"

#include <utility>

namespace {

constexpr int stone = EMProp::EQUIP_BREAK_QIANGHUASHI;

packed::Item stones(int count)
{
	return {.em_properties = EMProperties::PROP, .id = stone, .count = count};
}

// What players are told and offered when they lack something.
class Shortage : public Play {
protected:
	// The returned reference is the server's own record, so tests can later change or read the
	// player through it. Such a change needs a short wait, as here, before the client is asked
	// about it.
	practice::Player& signIn(int money = 1000)
	{
		play("lv10");
		practice::Player& player = server.player("lv10");
		player.money = money;
		wait(0.2);
		return player;
	}

	// Waits until a dialog has opened or closed, or a screen has opened.
	void moment() { wait(0.3); }

	// An action that counts how often it was done.
	std::function<void()> act()
	{
		return [this] { ++done; };
	}

	int done = 0;
};

// Strengthens something step by step. Each step uses up a stone.
class Smithy : public Layer {
public:
	// The first step begins in the constructor, before the layer is opened.
	Smithy(practice::Player& player, int steps) : player(player), steps(steps) { strengthen(); }

	int done = 0;

private:
	void strengthen()
	{
		Costs().coin(100).prop(stone, 1).cover(whileHere([this] {
			player.trade({stones(1)});
			if (++done < steps) {
				// The next step starts later instead of at once, so the client can learn that a
				// stone is gone before the costs are compared again.
				once(0.2, [this] { strengthen(); });
			}
		}));
	}

	practice::Player& player;
	const int steps;
};

} // namespace

TEST_F(Shortage, IsBoughtInTheMiddleOfAnAction)
{
	practice::Player& player = signIn();
	player.trade({}, {stones(2)});
	wait(0.2);
	const auto smithy = engine::make<Smithy>(player, 4);
	open(smithy);
	// With two stones for four steps, steps one and two use up the stock, and the third stops at a
	// dialog for one missing stone.
	wait(1);
	EXPECT_EQ(smithy->done, 2);
	EXPECT_EQ(text("T_Text_AttentionInfo"), "强化石不足（缺少数量：1）");
	EXPECT_EQ(text("T_Text_Rmb"), "2");
	// The position is taken while the dialog is open, because the loop goes on tapping there
	// without looking the button up again.
	const engine::Point button = control("T_Btn_Commit_2").worldBounds().centre();
	while (exists("ItemUnEnough")) {
		tapAtOnce(button);
	}
	wait(1);
	EXPECT_EQ(smithy->done, 4);
	// The taps cost 2 together, 1000 - 2 = 998, and that one pack also supplies the fourth step.
	EXPECT_EQ(player.money, 998) << "impatient players pay once";
}

TEST_F(Shortage, IsPaidOnceIfTheAnswerIsLost)
{
	practice::Player& player = signIn();
	Costs().prop(stone, 1).cover(act());
	moment();
	// The price has to be read now, since the dialog is gone once the purchase is done.
	const int price = std::stoi(text("T_Text_Rmb"));
	server.disconnectClients(1);
	tap("T_Btn_Commit_2");
	wait(0.5);
	// The action must not run before the client knows how the purchase ended. Afterwards it has
	// run once and the money is down by a single price, although the connection broke in between.
	EXPECT_EQ(done, 0);
	agree();
	wait(1);
	EXPECT_EQ(done, 1) << "what the purchase was for";
	EXPECT_FALSE(exists("ItemUnEnough"));
	EXPECT_EQ(player.money, 1000 - price);
}

TEST_F(Shortage, IsNotBoughtByTapsOnWhatWasThereBefore)
{
	practice::Player& player = signIn();
	Costs().prop(stone, 1).cover(act());
	// Unlike moment(), this leaves the dialog hardly any time, so the five taps come as if meant
	// for the screen below. They must buy nothing, while the tap half a second later does.
	frames();
	for (int taps = 0; taps < 5; ++taps) {
		tapAtOnce("T_Btn_Commit_2");
	}
	wait(0.5);
	EXPECT_EQ(player.money, 1000);
	tap("T_Btn_Commit_2");
	wait(0.5);
	EXPECT_LT(player.money, 1000);
}

TEST_F(Shortage, IsCoveredByWholePacks)
{
	signIn();
	const auto soul = [](int count) { return packed::Item{.em_properties = EMProperties::HERO_SOUL, .count = count}; };
	// The player's own souls are added to the prices below, so that exactly 5000 or 5001 are
	// missing.
	const int souls = InteractUser::getInstance().record().heroSoul;
	// Ten stones cost 2, so 25 and 30 both need three packs for 6, and 31 needs a fourth for 8.
	// Souls come in packs of 5000 for 4, so a single soul more doubles the price.
	const std::pair<packed::Item, const char*> prices[] = {
	    {stones(25), "6"}, {stones(30), "6"}, {stones(31), "8"}, {soul(souls + 5000), "4"}, {soul(souls + 5001), "8"}};
	for (const auto& [item, price] : prices) {
		Costs().add(item).cover(act());
		moment();
		EXPECT_EQ(text("T_Text_Rmb"), price);
	}
	// Without an action cover() still tells what is missing, but there is nothing to continue.
	// Earlier dialogs were not closed, yet one tap below leaves none, so a new dialog takes the
	// place of the one before.
	EXPECT_FALSE(Costs().prop(stone, 1).cover());
	moment();
	EXPECT_FALSE(shown("T_Btn_Commit_2")) << "the action could not go on after a purchase";
	tap("T_Btn_Commit");
	moment();
	EXPECT_FALSE(exists("ItemUnEnough"));
}

TEST_F(Shortage, StaysUntilThePurchaseHasSucceeded)
{
	// A single yuanbao is less than the pack costs. The client has to notice this itself, which is
	// why the server must not have been asked.
	practice::Player& player = signIn(1);
	Costs().prop(stone, 1).prop(EMProp::SHUA_XIN_ORDER, 1).cover(act());
	moment();
	tap("T_Btn_Commit_2");
	EXPECT_EQ(toast(), "元宝不足");
	EXPECT_EQ(server.asked("autoBuyItemFromShop"), 0);
	player.money = 1000;
	moment();
	// The player can pay by now, so this refusal is what keeps the dialog open. The same button
	// then works again without a new call of cover().
	server.refuse("autoBuyItemFromShop", EMError::PACK_FULL);
	tap("T_Btn_Commit_2");
	moment();
	EXPECT_TRUE(exists("ItemUnEnough"));
	tap("T_Btn_Commit_2");
	wait(0.5);
	EXPECT_EQ(text("T_Text_AttentionInfo"), "刷新令不足（缺少数量：1）") << "the next shortage";
	// Buying the stones settles the first cost only. The action waits until the second one is
	// covered too.
	EXPECT_EQ(done, 0);
	tap("T_Btn_Commit_2");
	wait(0.5);
	EXPECT_EQ(done, 1);
	EXPECT_FALSE(exists("ItemUnEnough"));
}

TEST_F(Shortage, IsToldInTheOrderOfTheCosts)
{
	practice::Player& player = signIn();
	const auto firstOf = [this](const Costs& costs) {
		EXPECT_FALSE(costs.cover());
		moment();
		return text("T_Text_AttentionInfo");
	};
	player.coin = 100;
	wait(0.2);
	// The costs are checked in the order they were added: 100 coins are there, so the level is the
	// first thing missing, and the 101 coins after it go unmentioned.
	EXPECT_EQ(firstOf(Costs().coin(100).lordLevel(30).coin(101)), "需求主公等级到达30级！");
	EXPECT_EQ(firstOf(Costs().coin(101).lordLevel(30)), "铜币不足（缺少数量：1）");

	Costs().add({.em_properties = EMProperties::ENERGY, .count = player.energy.amount + 7}).cover(act());
	EXPECT_EQ(toast(), "精力不足（缺少数量：7）") << "nobody knows where to get it";
	EXPECT_FALSE(exists("ItemUnEnough"));
	Costs().money(1001).cover(act());
	moment();
	EXPECT_EQ(question(), "主公元宝不足了，是否前往充值？");
	// Having exactly the price is enough, and the action runs within the call. The count of 1 also
	// proves that the two failed attempts before it did not run theirs.
	Costs().money(1000).lordLevel(10).cover(act());
	EXPECT_EQ(done, 1);
}

TEST_F(Shortage, LeadsToWhereThingsAreFound)
{
	signIn();
	const auto follow = [this](const char* way) {
		// The last argument names the place where the player already is, so the way to the item
		// shop only answers with a toast.
		Costs().prop(stone, 1).cover(act(), EMDropLocation::SHOP_PROP);
		moment();
		tap(way);
		wait(0.5);
		EXPECT_FALSE(exists("ItemUnEnough"));
	};
	follow("Panel_UpgradeBnt_3_2/BtnDaliy");
	EXPECT_EQ(toast(), "完成任务[华容狭路]后开放(20级)");
	EXPECT_FALSE(exists("SeigeLayer"));
	follow("Panel_UpgradeBnt_3_3/T_Text_Name");
	EXPECT_EQ(toast(), "已在此功能中，再好好找找吧");
	follow("Panel_UpgradeBnt_3_1/T_Text_Name");
	EXPECT_TRUE(exists("MissionMainLayer"));
}

TEST_F(Shortage, ItemTipsLeadToOnePlaceAtATime)
{
	practice::Player& player = signIn();
	player.trade({}, {stones(3)});
	player.levelId = 1;
	wait(0.2);
	const auto go = [this](const char* button, int em_dropLocation = 0) {
		showItemTips(ItemVO(stones(1)), em_dropLocation);
		moment();
		tap(button);
		wait(0.5);
	};
	// Two tips are requested in a row, and the second must win: the name read below is that of the
	// stone.
	showItemTips(ItemVO({.em_properties = EMProperties::COIN}));
	showItemTips(ItemVO(stones(1)));
	moment();
	EXPECT_EQ(text("T_Item_Name") + text("T_Text_Number"), "强化石3");
	EXPECT_EQ(text("T_NameDropLocation_1_2"), "涿郡募兵(未开放)") << "the stage has not been won";
	EXPECT_EQ(text("T_NameDropLocation_2_2"), "攻城略地(未开放)");
	EXPECT_EQ(text("T_NameDropLocation_3_2"), "道具商店");

	tap("T_Btn_Go_1");
	wait(0.5);
	EXPECT_TRUE(exists("MissionMainLayer"));
	EXPECT_FALSE(exists("ItemTips"));
	go("T_Btn_Go_3");
	EXPECT_TRUE(exists("ShopMainLayer"));
	EXPECT_FALSE(exists("MissionMainLayer"));
	go("T_Btn_Go_3", EMDropLocation::SHOP_PROP);
	EXPECT_TRUE(exists("ShopMainLayer"));
	EXPECT_FALSE(exists("ItemTips"));
	// This place isn't open yet. The shop has been left all the same, but the tips are there
	// again.
	go("T_Btn_Go_2");
	EXPECT_FALSE(exists("ShopMainLayer"));
	EXPECT_TRUE(exists("ItemTips")) << "the player can choose another place";
}

TEST_F(Shortage, StagesOpenAsInTheCampaign)
{
	practice::Player& player = signIn();
	const auto isOpen = [](int em_dropLocation, int value) { return Way::to(em_dropLocation, value)->isOpen(); };
	player.level = 60;
	player.levelId = 12;
	// A stage is open as soon as the player has reached it, but an elite chapter must lie behind
	// him: with 3 reached, chapter 2 is open and 3 is not. A level that is too low closes even
	// chapter 2.
	player.copyId = player.eliteCopyId = 3;
	wait(0.2);
	EXPECT_TRUE(isOpen(EMDropLocation::COPY, 12));
	EXPECT_FALSE(isOpen(EMDropLocation::COPY, 13));
	EXPECT_TRUE(isOpen(EMDropLocation::ELITE_COPY, 2));
	EXPECT_FALSE(isOpen(EMDropLocation::ELITE_COPY, 3)) << "the chapter has not been won";
	player.level = 1;
	wait(0.2);
	EXPECT_FALSE(isOpen(EMDropLocation::ELITE_COPY, 2));
}

TEST_F(Shortage, CostsStandBesideWhatThePlayerHas)
{
	practice::Player& player = signIn();
	const auto panel = engine::make<engine::Panel>();
	panel->setContentSize({300, 60});
	open(panel);
	Costs().prop(stone, 6).coin(100).showOn(*panel);
	EXPECT_EQ(text("T_Text_Amount"), "0/6");
	EXPECT_EQ(control("T_Text_Amount").textColor(), Colors::ColorRed);
	// showOn() isn't called again, so the amount and its colour have to follow the player by
	// themselves.
	player.trade({}, {stones(6)});
	wait(0.2);
	EXPECT_EQ(text("T_Text_Amount"), "6/6");
	EXPECT_EQ(control("T_Text_Amount").textColor(), Colors::ColorWhite);

	// Large numbers are shortened, unless a shortage would look like enough.
	const auto shown = [&](int coin, int price) {
		player.coin = coin;
		wait(0.2);
		Costs().coin(price).showOn(*panel);
		return text("T_Text_Amount");
	};
	// Shortening cuts off the rest, so 259999 becomes 25万. In the next case both numbers would
	// read 10万 and hide that 9999 coins are missing, so they are written in full.
	EXPECT_EQ(shown(259'999, 100'000), "25万/10万");
	EXPECT_EQ(shown(100'000, 109'999), "100000/109999");
}

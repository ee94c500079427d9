/*
 * Checks the bar with the player's possessions at the top of a full screen. The tests change the
 * player on the practice server directly and wait until the bar shows the new values, so they
 * cover the way from the server to the text. The bar's buttons are tapped to buy life and to close
 * the screen.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "tests/Play.h"

namespace {

// What the player has, as full screens show it at their top.
class Money : public Play {
protected:
	void showBar(int emTopBarInfo = EMTopBarInfo::LIFE)
	{
		const auto screen = engine::make<engine::Layer>();
		CommonTitleLayer::addTo(*screen, {.title = "竞技场", .emTopBarInfo = emTopBarInfo});
		open(screen);
		wait(0.2);
	}
};

} // namespace

TEST_F(Money, IsShownAsItChanges)
{
	play("lv10");
	practice::Player& player = server.player("lv10");
	player.coin = 99999;
	player.life = {35, 0};
	showBar(EMTopBarInfo::PVP_POINT);
	EXPECT_EQ(text("T_Text_Title"), "竞技场");
	EXPECT_EQ(text("T_Value_GameMoney"), "99999");
	EXPECT_TRUE(shown("T_Value_Honor"));
	// The bar shows honour in place of life here, but the hidden text is still kept up to date, as
	// the check for "35/100" below shows.
	EXPECT_FALSE(shown("T_ValueActionPoints"));
	player.coin = 100000;
	player.pvpPoint = 7;
	wait(0.2);
	EXPECT_EQ(text("T_Value_GameMoney"), "10万");
	EXPECT_EQ(text("T_Value_Honor"), "7");
	EXPECT_EQ(text("T_ValueActionPoints"), "35/100");
	tap("T_Btn_Back");
	wait(0.3);
	EXPECT_FALSE(exists("TitleUI"));
}

TEST_F(Money, BuysLife)
{
	play("lv10");
	practice::Player& player = server.player("lv10");
	player.money = 50;
	player.life = {35, 0};
	showBar();
	tap("T_AddActionPoints");
	wait(0.3);
	EXPECT_EQ(text("T_Text_1"), "确定花费50元宝购买80点体力？");
	tap("T_Btn_Commit");
	wait(0.3);
	EXPECT_EQ(toast(), "购买成功");
	// Bought life may exceed the limit: 35 + 80 = 115. The price of 50 uses up all the money, so
	// the next attempt leads to the offer to buy more.
	EXPECT_EQ(text("T_ValueActionPoints"), "115/100");
	EXPECT_EQ(text("T_Value_RMB"), "0");

	tap("T_AddActionPoints");
	wait(0.2);
	EXPECT_EQ(text("T_Title"), "前往充值");
}

TEST_F(Money, AsksForLifeWhenThePlayerCanHaveMore)
{
	play("lv10");
	practice::Player& player = server.player("lv10");
	// The next point is due 20 seconds from now. After 21 seconds the bar must have fetched it
	// without any tap.
	player.life = {35, server.now() + 20};
	showBar();
	EXPECT_EQ(text("T_ValueActionPoints"), "35/100");
	wait(21);
	EXPECT_EQ(text("T_ValueActionPoints"), "36/100");
}

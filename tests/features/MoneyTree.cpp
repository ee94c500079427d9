/*
 * Checks the tree that gives coin for yuanbao: its price and yield, its daily limit and the ways
 * it leads to when money or shakes run out. The tests change the player on the server, wait until
 * the client has heard of it, and then shake. The count of shakeMoneyTree requests shows which
 * shakes the client held back itself.
 */
#include "kq/model/PubModel.h"
#include "tests/Play.h"
#include "vtk/em/EMActivity.h"

namespace {

class MoneyTree : public Play {
protected:
	// 30 pays for three shakes at 10, and VIP level 0 allows five a day.
	void visit()
	{
		play("lv10");
		player = &server.player("lv10");
		player->money = 30;
		player->vip = 0;
		wait(0.2);
		open("CashCowLayer");
	}

	void shake()
	{
		tap("Btn_Shake_2");
		wait(0.3);
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(MoneyTree, GivesCoinForYuanbao)
{
	visit();
	const int coin = player->coin;
	EXPECT_EQ(text("T_Text_Number"), "5/5");
	EXPECT_EQ(text("T_Text_Rmb"), "10");
	EXPECT_EQ(text("T_Text_Money"), "10400");
	shake();
	EXPECT_EQ(toast(), "恭喜，获得10400铜币");
	EXPECT_EQ(player->coin, coin + 10400);
	EXPECT_EQ(player->money, 20);
	EXPECT_EQ(text("T_Text_Number"), "4/5");
	EXPECT_EQ(text("T_Text_Money"), "10555");

	server.startActivity(engine::Value::record({{"id", 1}, {"em_activity", EMActivity::SHAKE_MOMNEY_DOUBLE_COIN}}));
	shake();
	// The activity doubles the 10555 shown before: 21110.
	EXPECT_EQ(toast(), "恭喜，获得21110铜币");

	player->money = 9;
	wait(0.2);
	shake();
	EXPECT_EQ(text("T_Title"), "前往充值");
	EXPECT_EQ(server.asked("shakeMoneyTree"), 2);
}

TEST_F(MoneyTree, IsShakenOnceByADoubleClick)
{
	visit();
	// The server holds its replies back for a shorter and a longer time, and the second tap
	// follows just after they are released. One shake costs 10, so 20 must be left.
	for (const double delay : {0.1, 0.5}) {
		player->money = 30;
		server.setSilent(true);
		tap("Btn_Shake_2");
		wait(delay);
		server.setSilent(false);
		wait(0.15);
		tapAtOnce("Btn_Shake_2");
		wait(1);
		EXPECT_EQ(player->money, 20) << "with a reply after " << delay << " s";
	}
}

TEST_F(MoneyTree, LeadsToTheVipLevelsThatAllowMore)
{
	visit();
	player->shakeMoneyTreeTimes = 5;
	wait(0.2);
	EXPECT_EQ(text("T_Text_Number"), "0/5");
	EXPECT_FALSE(shown("T_Panel_Consumption"));
	shake();
	EXPECT_TRUE(exists("FirstChargeTipsLayer"));
	closeGreetings();
	// Who has bought before is led to the normal recharge, not to the offer for a first one.
	player->moneyBought = 1;
	wait(0.2);
	shake();
	EXPECT_TRUE(exists("RechargeLayer"));
	wait(0.6);
	tap("T_Btn_Cancel");
	wait(0.6);
	EXPECT_EQ(server.asked("shakeMoneyTree"), 0);

	// Levels count from 0, so this is the highest, and there is no better one to advertise.
	player->vip = player->design().getAllVips().size() - 1;
	player->shakeMoneyTreeTimes = 1000;
	wait(0.2);
	EXPECT_FALSE(shown("Btn_VIP"));
	EXPECT_EQ(text("Label_15"), "已达最大摇树次数");
}

TEST_F(MoneyTree, CanBePlayedWith)
{
	visit();
	tap("Btn_Shake_1");
	wait(2);
	tap("T_Btn_Back");
	wait(10);
	EXPECT_FALSE(exists("CashCowLayer"));
	EXPECT_EQ(server.asked("shakeMoneyTree"), 0);
}

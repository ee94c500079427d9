/*
 * Buys from the prop shop at a discount, then tries again with too little money, and compares the
 * price shown, the purse and the requests sent.
 */
#include "kq/dm/GuildShopsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "tests/Play.h"

namespace {

class Shops : public Play {};

} // namespace

TEST_F(Shops, SellItemsOneByOne)
{
	play("lv20");
	practice::Player& player = server.player("lv20");
	// Pays for one purchase at 10 but not for two: the 9 left must bring up the question without a
	// second request.
	player.money = 19;
	const int before = InteractUser::getInstance().getPropCount(89);
	PubModel::getInstance().propshops.first()->discount = 0.8;
	open("ShopMainLayer");
	wait(0.5);
	EXPECT_EQ(text("ScrollView_Items/T_Text_Discount"), "8折");
	EXPECT_EQ(text("ScrollView_Items/T_Value_RMBNeed"), "10");

	tap("ScrollView_Items/Btn_Reward");
	tapAtOnce("ScrollView_Items/Btn_Reward");
	wait(0.5);
	EXPECT_EQ(player.money, 9) << "two quick taps buy once";
	EXPECT_EQ(InteractUser::getInstance().getPropCount(89), before + 50);

	tap("ScrollView_Items/Btn_Reward");
	wait(0.3);
	EXPECT_EQ(question(), "主公元宝不足了，是否前往充值？");
	EXPECT_EQ(server.asked("buyItemOfPropShopMethodTwo"), 1);
}

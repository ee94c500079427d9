/*
 * Checks two merchants who sell from the same kind of cells: the travelling one, who appears by
 * chance and leaves after two hours, and the one of the mystery shop, whose offers can be renewed.
 * The fixture finds an offer by its number and taps it, while the tests compare the prices, the
 * requests that reached the server and what the player has left. Time is moved by the device
 * clock, to which the server is set five hours ahead, so remaining times must follow the server's
 * time.
 */
#include "practice/answers/Merchants.h"
#include "kq/interact/InteractUser.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMActivity.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Slot.h"

#include "engine/Clock.h"
#include "engine/Lists.h"

#include <algorithm>

using engine::Value;

namespace {

constexpr int hour = 60 * 60;

// Tests call enter() first, as player is null before. Offers are numbered from 1, and a shop must
// be open when they are used.
class Merchants : public Play {
protected:
	void enter()
	{
		// The device's clock may be wrong.
		server.setAhead(5 * hour);
		play("lv60");
		player = &server.player("lv60");
	}

	// The cell of an offer.
	engine::Widget& offer(int number)
	{
		// Looked up anew at each call, because renewed offers may have new cells. A number without
		// a cell throws and fails the test.
		return dynamic_cast<engine::Widget&>(*control("T_UnitContainer").children().at(number - 1));
	}
	void buy(int number) { tapAt(engine::control(offer(number), "Btn_Reward").worldBounds().centre()); }
	bool isSold(int number) { return engine::control(offer(number), "T_Panel_SoldOut").isVisible(); }

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Merchants, SellEachOfferOnceAndLeave)
{
	enter();
	EXPECT_FALSE(shown("btnSuperMerchant"));
	practice::sendMerchant(*player);
	wait(9);
	tap("btnSuperMerchant");
	wait(2);
	EXPECT_TRUE(exists("SuperShopLayer"));
	EXPECT_EQ(text("T_Text_Times").substr(0, 4), "1:59");
	// Sets the amount on the server and remembers it for the sum below.
	const int coin = player->coin = 1000000;
	const int money = player->money = 1000;
	wait(0.3);
	int prices = 0;
	for (int number = 1; number <= 8; ++number) {
		prices += std::stoi(engine::control(offer(number), "T_Value_RMBNeed").text());
		buy(number);
		// The second tap must have no effect, as the eight requests below show.
		buy(number);
		wait(0.3);
		// Some offers ask for confirmation before they are paid with money.
		if (question() == LocaleGlobal::BuyUseMoney) {
			agree();
			wait(0.3);
		}
		EXPECT_TRUE(isSold(number)) << number;
	}
	EXPECT_EQ(server.asked("BuySuperMysteryShopItem"), 8);
	// An offer is paid in one of two currencies, so what is missing from both together must equal
	// the sum of the prices.
	EXPECT_EQ(money - player->money + coin - player->coin, prices);

	tap("Btn_Refresh");
	wait(0.5);
	EXPECT_EQ(question(), LocaleGlobal::RefreshUseMoney);
	const int left = player->money;
	agree();
	wait(0.5);
	EXPECT_EQ(player->money, left - 100);
	EXPECT_FALSE(isSold(1));
	expectSameRecords();

	engine::deviceClock().advance(2 * hour);
	wait(2);
	EXPECT_FALSE(exists("SuperShopLayer")) << "his tab leaves with him";
	tap("T_Btn_Back");
	wait(2);
	EXPECT_FALSE(shown("btnSuperMerchant"));
}

TEST_F(Merchants, AppearAfterFightsAndAreStillThereAtTheNextLogin)
{
	enter();
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	practice::Player& lord = server.player("lv40-guanyu");
	const auto hasAnnounced = [&guanyu] {
		return std::ranges::any_of(guanyu.heard, [](const PlainClient::Heard& push) {
			return push.name == "pushStartActivity" &&
			       push.values["publicActivity"]["em_activity"] == EMActivity::SUPER_MYSTERY_SHOP;
		});
	};
	const auto bag = lord.items;
	bool isThere = false;
	// He comes by chance, so there are up to 300 tries. Strength and bag are restored before each,
	// or the sweeps would be refused before he appears.
	for (int sweeps = 0; sweeps < 300 && !isThere; ++sweeps) {
		lord.life.amount = 100;
		lord.items = bag;
		isThere = guanyu.ask("raidPve", {1, 1})["is_hit_superMysteryShop"].flag();
		EXPECT_EQ(hasAnnounced(), isThere) << "the client must know of him before the reply";
	}
	EXPECT_TRUE(isThere);
	// Forgets the earlier announcement, so that only one from the new login can pass.
	guanyu.heard.clear();
	guanyu.send("loginMethodTwo", PlainClient::entry("lv40-guanyu"));
	guanyu.listen();
	EXPECT_TRUE(hasAnnounced());
}

TEST_F(Merchants, InTheMysteryShopKeepTheirOffers)
{
	enter();
	open("SecretShopLayer");
	wait(1);
	buy(1);
	wait(0.5);
	EXPECT_TRUE(isSold(1));
	const int money = player->money;
	// As after a new start of the game.
	InteractUser::getInstance().updateUser(player->toValue(server.now()));
	open("SecretShopLayer");
	wait(2);
	// The offers come with the player's record, so opening the shop again neither asks for new
	// ones nor costs anything.
	EXPECT_EQ(server.asked("refreshMysteryShop"), 1);
	EXPECT_EQ(player->money, money);
	EXPECT_TRUE(isSold(1));
	expectSameRecords();
}

TEST_F(Merchants, InTheMysteryShopRenewTheirOffers)
{
	enter();
	// 45 is enough for the first offer but not for the second after it.
	player->soulF = 45;
	player->money = 1000;
	std::ranges::fill(player->items, packed::Slot());
	open("SecretShopLayer");
	wait(1);
	EXPECT_EQ(server.asked("refreshMysteryShop"), 1) << "the first offers are free";
	EXPECT_EQ(player->money, 1000);
	EXPECT_EQ(text("T_ValueRefreshTime").substr(0, 4), "2:59");
	buy(1);
	buy(1);
	wait(0.5);
	EXPECT_TRUE(isSold(1));
	buy(2);
	wait(0.3);
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::NOT_ENOUGH_SOUL));
	// The second tap on offer 1 and the attempt at offer 2 have not reached the server.
	EXPECT_EQ(server.asked("buyMysteryShopItem"), 1);
	EXPECT_EQ(text("T_AmountSoulHold"), std::to_string(player->soulF));

	tap("Btn_Refresh");
	wait(0.5);
	EXPECT_EQ(player->money, 980);
	EXPECT_FALSE(isSold(1));

	server.refuse("refreshMysteryShop", EMError::FAILED);
	engine::deviceClock().advance(3 * hour);
	wait(5);
	// The free offers, the paid renewal and the one refused when the time was up.
	EXPECT_EQ(server.asked("refreshMysteryShop"), 3) << "nothing is asked again and again";
	tap("Btn_Refresh");
	wait(0.5);
	EXPECT_EQ(player->money, 980);
	expectSameRecords();
}

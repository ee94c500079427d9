/*
 * Checks that prices and rewards agree with the scale of worthOf(). Fixed offers are compared
 * directly in the design, one by one, and VIP gifts with the value that they state. Draws and
 * turns of the wheel depend on chance, so they are really requested through a client, many times
 * from the same state, and their average worth is compared with the price.
 */
#include "tests/economy/Worth.h"

#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/VipDM.h"
#include "kq/dm/VipGiftDM.h"
#include "kq/model/PubModel.h"
#include "practice/Player.h"
#include "practice/Server.h"
#include "tests/PlainClient.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMRecruit.h"
#include "vtk/packed/Slot.h"
#include "vtk/pub/PubDesignGlobal.h"

using engine::Value;

namespace {

class Prices : public testing::Test {
protected:
	// A fixed seed lets the draws come out alike in each run.
	Prices() { server.dice.seed(1); }
	// What all goods of a shop are worth for each yuanbao that they cost.
	void expectRatio(const Rows<GuildShopsDM>& offers, int em_properties, double least, double most)
	{
		int place = 0;
		for (const auto& offer : offers) {
			// Offers with another kind of price are counted too, so the number in a message is the
			// offer's position in the whole shop.
			++place;
			const packed::Item price = itemOf(*offer->Consume);
			if (price.em_properties == em_properties) {
				// Goods worth 90 for a price worth 100 give 0.9. The bounds hold for each offer
				// alone, so a bargain can't make up for a bad one.
				const double ratio = worthOf(itemOf(*offer->Item), design) / worthOf(price, design);
				EXPECT_GE(ratio, least) << "offer " << place;
				EXPECT_LE(ratio, most) << "offer " << place;
			}
		}
	}

	// The order matters: the client and the design refer to the server, which must exist before
	// them.
	engine::Engine running{{.application = "app"}};
	practice::Server server;
	PlainClient client{server};
	const PubModel& design = server.design();
};

} // namespace

TEST_F(Prices, OfAllShopsFollowOneScale)
{
	expectRatio(design.propshops, EMProperties::MONEY, 0.7, 1.3);
	// The shop takes what players have too much of, nearly always at half its worth.
	expectRatio(design.propshops, EMProperties::PROP, 0.4, 0.9);
	expectRatio(design.propshops, EMProperties::HERO_SOUL, 0.4, 0.6);
	expectRatio(design.getAllGuildShops(), EMProperties::GUILD_CONTRIBUTION, 1, 1.5);
	for (const auto& vip : design.getAllVips()) {
		// A gift with a stated value of 1000 may be worth 970 to 1030.
		EXPECT_NEAR(worthOf(practice::goodsOf(vip->gift->rewards), design), vip->gift->realValue,
		            vip->gift->realValue * 0.03)
		    << "the gift of VIP level " << vip->vip_level;
	}
}

// Also late in the game, when most heroes have joined already.
TEST_F(Prices, OfDrawsAndTheWheelAreWorthPaying)
{
	for (const std::string account : {"lv20", "lv60"}) {
		SCOPED_TRACE(account);
		client.signIn(account);
		practice::Player& player = server.player(account);
		player.vip = 15;
		// Copied after the VIP level is set, so that going back to this record keeps the level.
		const practice::PlayerRecord before = player;
		const auto worthOfEach = [&](std::string_view request, std::vector<Value> arguments, std::string_view field,
		                             int price) {
			constexpr int times = 50;
			double worth = 0;
			for (int time = 0; time < times; ++time) {
				// Each time starts from the same record. Otherwise the heroes and goods of earlier
				// draws would pile up and change what later ones are worth.
				static_cast<practice::PlayerRecord&>(player) = before;
				player.money = price;
				*player.items[1] = {practice::prop(EMProp::SHUA_XIN_ORDER, 1)};
				client.ask("flushTurnTableDatas");
				for (const auto& item : unpack<packed::Item>(client.ask(request, arguments)[field])) {
					// Dividing here makes the sum an average: 50 draws worth 300 each add 6 apiece
					// and give 300.
					worth += worthOf(item, design) / times;
				}
			}
			return worth;
		};
		constexpr double least = 0.8;
		constexpr int draws = PubDesignGlobal::MONEY_RAFFLE_TEN_COST;
		EXPECT_GE(worthOfEach("recruit", {EMRecruit::MONEY_TEN}, "rewards", draws), least * draws);
		constexpr int turns = PubDesignGlobal::GET_ALL_STYLETURNTABLE_COST_MONEY;
		// The wheel must return its full price on average, while the draws above may fall short by
		// a fifth.
		EXPECT_GE(worthOfEach("startTurnTableUseTenTimes", {}, "items", turns), turns);
	}
}

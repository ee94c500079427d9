/*
 * Checks what a practice server gives a player, from hero fragments to guild growth. The tests
 * share one fixture, whose client signs in and sends requests while the test reads or changes the
 * player's record directly on the server. Some tests walk the design tables or trade goods without
 * sending a request, others compare amounts measured before and after a change.
 */
#include "kq/dm/FirstChargePackDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/dm/RewardPacksDM.h"
#include "kq/model/PubModel.h"
#include "practice/Guilds.h"
#include "practice/Player.h"
#include "practice/Server.h"
#include "practice/Trade.h"
#include "practice/answers/Activities.h"
#include "tests/PlainClient.h"
#include "tests/economy/Worth.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/Slot.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubQuality.h"

#include "engine/Clock.h"

#include <algorithm>
#include <set>

namespace {

class Rewards : public testing::Test {
protected:
	// A fixed seed makes the dice repeat their throws, so that tests with random rewards end the
	// same way in each run.
	Rewards() { server.dice.seed(1); }
	practice::Player& enter(const std::string& account)
	{
		client.signIn(account);
		return server.player(account);
	}

	// The order matters: the client is built from the server, so the server has to exist before it
	// and outlive it.
	engine::Engine running{{.application = "app"}};
	practice::Server server;
	PlainClient client{server};
};

} // namespace

TEST_F(Rewards, KeepTheirUseAfterAHeroHasJoined)
{
	practice::Player& lord = enter("lv1");
	constexpr int zhangliao = 109;
	const int needed = static_cast<int>(PubQuality::compose_fragment_cost(EMQuality::PURPLE));
	const practice::Goods fragments{{.em_properties = EMProperties::HERO_FRAGMENT, .id = zhangliao, .count = needed}};
	const packed::Item pills = practice::propsFor(*server.design().getHero(zhangliao));
	const auto pillsOwned = [&] {
		const auto slot = std::ranges::find(lord.items, pills.id, &packed::Slot::id);
		return slot == lord.items.end() ? 0 : slot->count;
	};

	lord.trade({}, fragments);
	// Searches anew at each call, because an iterator kept from before a trade might no longer fit
	// the list.
	const auto hero = [&] { return std::ranges::find(lord.heroes, zhangliao, &packed::Hero::id); };
	EXPECT_EQ(hero()->owned, 1);
	EXPECT_EQ(pillsOwned(), 0);

	// The hero is owned by now, so the same fragments have to turn into his pills and leave no
	// fragments behind.
	lord.trade({}, fragments);
	EXPECT_EQ(pillsOwned(), pills.count);
	EXPECT_EQ(hero()->fragments, 0);
}

TEST_F(Rewards, BringEachPromisedHeroOnce)
{
	std::vector<int> heroes{PubDesignGlobal::FIRST_COIN_RECRUIT_HERO_ID, PubDesignGlobal::FIRST_MONEY_RECRUIT_HERO_ID};
	const auto add = [&heroes](const practice::Goods& goods) {
		for (const packed::Item& item : goods) {
			if (item.em_properties == EMProperties::HERO) {
				heroes.push_back(item.id);
			}
		}
	};
	const PubModel& design = server.design();
	for (const auto& mission : design.Missions) {
		add(practice::goodsOf(mission->drops));
	}
	for (const auto& pack : design.getAllSevendaysPacks()) {
		add(practice::goodsOf(pack->rewards));
	}
	add(practice::goodsOf(design.getFirstChargePack()[1]->rewards));
	// Two heroes are in the list from the start, so more than two shows that the tables have added
	// some.
	EXPECT_GT(heroes.size(), 2U);
	// A set drops duplicates, so the sizes agree only if no hero is promised twice.
	EXPECT_EQ(std::set(heroes.begin(), heroes.end()).size(), heroes.size()) << testing::PrintToString(heroes);
}

TEST_F(Rewards, OfSearchesAreDoubledByTheirActivity)
{
	practice::Player& lord = enter("lv40");
	const auto worthOfSearches = [&](std::string_view request, std::vector<engine::Value> arguments) {
		constexpr int times = 300;
		double worth = 0;
		for (int time = 0; time < times; ++time) {
			// Refilled before each search, so that 300 of them don't fail for lack of energy.
			lord.energy.amount = 1;
			for (const auto& item : unpack<packed::Item>(client.ask(request, arguments)["rewards"])) {
				worth += item.em_properties == EMProperties::COIN ? item.count : 0;
			}
		}
		return worth;
	};
	// Both usual amounts must be measured before the activity begins, as nothing here ends it
	// again.
	const double usual = worthOfSearches("doSearch", {});
	const double usualInArea = worthOfSearches("doSearchArea", {1});
	server.of<practice::Calendar>().begin(server, EMActivity::SEARCH_DOUBLE_REWARD);
	// Coins vary more here, so a ratio from 1.8 to 2.2 passes, while the search by area must stay
	// within 1.99 and 2.01.
	EXPECT_NEAR(worthOfSearches("doSearch", {}) / usual, 2, 0.2);
	EXPECT_NEAR(worthOfSearches("doSearchArea", {1}) / usualInArea, 2, 0.01);
}

TEST_F(Rewards, OfSampleGuildsGrowWithThem)
{
	server.neighbours = 100;
	const practice::Player& lord = enter("lv40");
	// Returns a copy, so that the guild seen before the 60 days keeps its old levels for the
	// comparison.
	const auto best = [&] { return *lord.world.of<practice::Guilds>().ranked().front(); };
	const practice::Guild before = best();
	EXPECT_LE(before.shopLevel, 2);
	for (int day = 0; day < 60; ++day) {
		engine::deviceClock().advance(24 * 60 * 60);
		client.listen();
	}
	const practice::Guild after = best();
	EXPECT_GT(after.level(), before.level());
	EXPECT_LT(after.level(), 7);
	EXPECT_GT(after.shopLevel, before.shopLevel);
	EXPECT_GT(after.templeLevel, before.templeLevel);
}

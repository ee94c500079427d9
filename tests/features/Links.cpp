/*
 * Follows links from buttons, tips, shortages, daily tasks and recommendations, and checks that
 * each opens the right screen. `expectToReach` ends each step by returning to the bare city, so
 * that the next link starts from the same state. For places where items are found there are two
 * questions: `screenOf` tells where a way should lead, and `findsOf` collects from the design data
 * what the place really brings. `sourcesOf` cuts the long tables down to a few items that still
 * cover the places.
 */
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemTips.h"
#include "kq/component/item/Ways.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/DropItem.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFightDM.h"
#include "kq/dm/HeroFightSublevels.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/PropFromDM.h"
#include "kq/dm/SeigeLevelDM.h"
#include "kq/interact/Trials.h"
#include "kq/layer/city/CityEntry.h"
#include "kq/model/PubModel.h"
#include "practice/answers/CapitalSiege.h"
#include "practice/answers/CityKing.h"
#include "practice/answers/Exploration.h"
#include "practice/answers/Melee.h"
#include "practice/answers/Merchants.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/packed/DailyMission.h"

#include "engine/Director.h"
#include "engine/Lists.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

// Follows the links between the features, as a lord to whom everything is open.
class Links : public Play {
protected:
	Links()
	{
		server.neighbours = 60; // enough for a war between guilds
		play("lv80-busy");
		wait(1);
		// A copy of what the scene holds before any screen is open. `expectToReach` removes
		// whatever is not in it, so it must be taken after the city has loaded and before the
		// first link.
		city = engine::director().runningScene()->children();
	}

	practice::Player& player() { return server.player("lv80-busy"); }

	// Waits until the screen of a link has opened, and closes everything above the city.
	void expectToReach(std::string_view screen)
	{
		wait(1);
		// If the screen is missing, the message adds the toast or question that came up instead,
		// which usually tells why.
		EXPECT_TRUE(exists(screen)) << "instead of " << screen << ": " << toast() << question();
		// Walks over a copy, because removing a node changes the scene's own list.
		for (const engine::NodePtr& node : std::vector(engine::director().runningScene()->children())) {
			if (std::ranges::find(city, node) == city.end()) {
				node->removeFromParent();
			}
		}
		frames();
	}

	std::vector<engine::NodePtr> city;
};

// The rows of a table of the places where items can be found.
using Sources = std::unordered_map<std::string, Found<PropFromDM>>;

// An item and the ways to it, in the order in which the client offers them.
struct Source {
	packed::Item item;
	std::vector<Way> ways;
};

// Items that can be found in all places of the table, each place once or a few times.
std::vector<Source> sourcesOf(const Sources& table)
{
	std::vector<Source> chosen;
	std::set<int> places;
	// The table has no fixed order. The sorted copy makes the same items come up in each run.
	for (const auto& [key, row] : std::map(table.begin(), table.end())) {
		const std::vector<Way> ways = Way::in(row);
		// A row may name more places than the client shows, so `Way::most` is the limit. Below
		// that limit each place must give a way.
		EXPECT_EQ(ways.size(), std::min(row->froms.size(), Way::most)) << key << " is found where no link leads";
		// Takes a row if it has a place that is new. The search stops at the first new one and
		// notes just that. With places A and B in the first row, only A is noted, so a later row
		// with B is taken as well; this is how a place can come up more than once.
		if (std::ranges::any_of(ways, [&](const Way& way) { return places.insert(way.em_dropLocation()).second; })) {
			const auto number = [&row](const char* column) { return row->item[column].toInt(); };
			chosen.push_back({{.em_properties = number("emproperties"), .id = number("value1"), .count = 1}, ways});
		}
	}
	return chosen;
}

const char* screenOf(const Way& way)
{
	using Place = EMDropLocation;
	// A place that is not listed makes `at` throw, so a new kind of place needs its screen here
	// before its links can be tested.
	static const std::map<int, const char*> screens{
	    {Place::COPY, "MissionMainLayer"},
	    {Place::ELITE_COPY, "EliteMissionMainLayer"},
	    {Place::SEARCH, "NewExploreLayer"},
	    {Place::SHOP_PROP, "PropShopLayer"},
	    {Place::SHOP_GUILD, "GuildShopLayer"},
	    {Place::ACTIVITY_COPY, "DailymissionLayer"},
	    {Place::GCLD, "SeigeLayer"},
	    {Place::SHOP_PVP, "ArenaLayer"},
	    {Place::BAR, "BarLayer"},
	    {Place::BEAUTYL, "BeautyMainLayer"},
	    {Place::DAILY_TASK, "DailyTaskLayer"},
	    {Place::CASH_COW, "CashCowLayer"},
	};
	return screens.at(way.em_dropLocation());
}

// The items of a place, as the tables of sources name them.
class Finds {
public:
	// Stores the key that the client itself uses to look up an item's sources, so the finds can be
	// compared directly with the keys of the tables.
	void add(const packed::Item& item) { keys.insert(ItemVO(item).source); }
	void add(const Rows<DropDM>& drops)
	{
		for (const packed::Item& item : practice::goodsOf(drops)) {
			add(item);
		}
	}
	// The lord's level, whose row is "0", grows with his experience.
	bool contains(const std::string& key) const { return keys.contains(key == "0" ? "5" : key); }

private:
	// Repeated finds don't matter, only whether an item came up at all.
	std::set<std::string> keys;
};

// What a lord finds who searches through all chapters and keeps the fragments of beauties.
Finds findsOfSearches(practice::Player& lord)
{
	Finds finds;
	// Counts with the lord's own `copyId` and leaves it one past the last chapter. Pass a lord
	// whom the test doesn't need for anything else.
	for (lord.copyId = 1; lord.copyId <= lord.design().copys.size(); ++lord.copyId) {
		// The finds of 400 searches in each chapter go into one set. An item that none of them
		// brought counts as not to be found by searching.
		for (int search = 0; search < 400; ++search) {
			for (const packed::Item& item : practice::findings(lord)) {
				finds.add(item);
				if (item.em_properties == EMProperties::BEAUTY_FRAGMENT) {
					// Gives the fragment without taking anything, so the searches that follow meet
					// a lord who already owns it.
					lord.trade({}, {item});
				}
			}
		}
	}
	return finds;
}

Finds findsOf(const Way& way, const Finds& searches)
{
	using Place = EMDropLocation;
	const PubModel& design = PubModel::getInstance();
	const int number = way.value();
	Finds finds;
	// Both shops keep their offers in rows of the same type, so one helper serves them. It notes
	// what is sold, not what it costs.
	const auto addOffers = [&finds](const Rows<GuildShopsDM>& shop) {
		for (const auto& offer : shop) {
			finds.add(itemOf(*offer->Item));
		}
	};
	switch (way.em_dropLocation()) {
	// A way without a number stands for the first level, and in the next case for the first
	// chapter: `std::max(1, 0)` gives 1.
	case Place::COPY: finds.add(design.getLevel(std::max(1, number))->drops); break;
	case Place::ELITE_COPY: finds.add(design.getCopy(std::max(1, number))->elite_level->drops); break;
	// Collected beforehand by the caller, because thousands of searches for each way would take
	// far too long.
	case Place::SEARCH: return searches;
	case Place::SHOP_PROP: addOffers(design.propshops); break;
	case Place::SHOP_GUILD: addOffers(design.GuildShops); break;
	case Place::ACTIVITY_COPY:
		// The way names a trial but no difficulty, so the drops of all its chapters and
		// difficulties count.
		for (const auto& chapter : Trial::of(number).chapters()) {
			for (const auto& difficulty : chapter->sublevels) {
				finds.add(difficulty->drops);
			}
		}
		break;
	case Place::GCLD:
		for (const auto& city : design.seigeLevels) {
			finds.add(city->drops);
		}
		// From its chests.
		finds.add({.em_properties = EMProperties::MONEY});
		break;
	case Place::DAILY_TASK:
		for (const auto& task : design.dailymissions) {
			finds.add(task->rewards);
		}
		break;
	case Place::BAR:
		for (const auto& hero : design.heroes) {
			// A hero without weight in the draw can't come from the bar, so a link there would
			// mislead.
			if (hero->info->recruit_super_weight > 0) {
				finds.add({.em_properties = EMProperties::HERO, .id = hero->id});
			}
		}
		break;
	case Place::SHOP_PVP: finds.add({.em_properties = EMProperties::PVP_POINT}); break;
	case Place::BEAUTYL:
		finds.add({.em_properties = EMProperties::HERO_SOUL});
		finds.add({.em_properties = EMProperties::MONEY});
		break;
	case Place::CASH_COW: finds.add({.em_properties = EMProperties::COIN}); break;
	// A place without a case brings nothing. Its links then fail the test instead of passing
	// unnoticed.
	default: break;
	}
	return finds;
}

} // namespace

TEST_F(Links, LeadFromTheCityToEveryFeature)
{
	const std::map<std::string_view, const char*> screens{{"btnTerritories", "SeigeLayer"},
	                                                      {"btnDailyFight", "DailymissionLayer"},
	                                                      {"btnFairy", "FuliMainLayer"},
	                                                      {"btnBar", "BarLayer"},
	                                                      {"btnSearch", "NewExploreLayer"},
	                                                      {"btnPvp", "ArenaLayer"},
	                                                      {"btnDungeons", "MissionMainLayer"},
	                                                      {"btnShop", "ShopMainLayer"},
	                                                      {"btnFund", "SevenDaysFundLayer"},
	                                                      {"btnActivity", "ActicityMainLayer"},
	                                                      {"Panel_recharge", "RechargeLayer"},
	                                                      {"btnChat", "ChatLayer"},
	                                                      {"btnReward", "RewardMainLayer"},
	                                                      {"btnList", "RankMainLayer"},
	                                                      {"btnAnnouncement", "NoticeLayer"},
	                                                      {"T_Panel_Giving", "SevenDaysRewadsLayer"},
	                                                      {"btnMelee", "ActivityMeleeLayer"},
	                                                      {"activitySupremacy", "GuildFightEmperorLayer"},
	                                                      {"btnRole", "RoleLayer"},
	                                                      {"btnSkills", "RoleSkillLayer"},
	                                                      {"btnEnchantress", "BeautyMainLayer"},
	                                                      {"btnHero", "HeroesLayer"},
	                                                      {"btnEquip", "EquipsLayer"},
	                                                      {"btnStyle", "StyleMainView"},
	                                                      {"btnDailyMission", "DailyTaskLayer"},
	                                                      {"btnSocial", "systemSocial"},
	                                                      {"btnTreasure", "CimeliaLayer"},
	                                                      {"btnSuperMerchant", "SuperShopLayer"},
	                                                      {"btnTransformation", "MorphLayer"},
	                                                      {"btnElves", "starSpriteMainLayer"},
	                                                      {"btnEmperor", "GuildFightEmperorLayer"},
	                                                      {"btnGuild", "GuildMainLayer"}};
	// Some buttons belong to events. These calls start the events, so that every entry of the city
	// can be expected to be visible below.
	practice::beginMelee(player().world);
	practice::sendMerchant(player());
	ASSERT_TRUE(practice::openCityKing(player().world, 10));
	ASSERT_TRUE(practice::openCapitalSiege(player().world, 10));
	wait(10);
	for (const CityEntry& entry : CityEntry::all()) {
		SCOPED_TRACE(entry.button);
		ASSERT_TRUE(shown(entry.button));
		// An entry without a screen in the table is still checked for being shown, but it isn't
		// tapped here.
		if (const auto screen = screens.find(entry.button); screen != screens.end()) {
			tap(entry.button);
			expectToReach(screen->second);
		}
	}
	// These two lead to another scene and not to a layer, so `expectToReach` can't check them.
	// They come last because the city is entered anew on the way back, and its nodes need not be
	// those kept in `city`.
	for (const char* const button : {"activityChangAn", "btnChangAn"}) {
		tap(button);
		waitForScene("SceneGuildPrepare");
		tap("return");
		waitForScene("SceneMain");
	}
}

TEST_F(Links, LeadOnlyToPlacesThatBringTheItem)
{
	// A second lord does the searching, since that changes his chapter and his goods. The lord who
	// follows the links stays as he was.
	PlainClient newcomer(server);
	newcomer.signIn("lv1-newcomer");
	const Finds searches = findsOfSearches(server.player("lv1-newcomer"));
	for (const Sources* const table : {&PubModel::getInstance().PropFroms, &PubModel::getInstance().itemfroms}) {
		for (const auto& [key, row] : *table) {
			// Goes through the ways that the client would show, not through all places in the row.
			for (const Way& way : Way::in(row)) {
				EXPECT_TRUE(findsOf(way, searches).contains(key)) << key << " in " << way.group() << way.name();
			}
		}
	}
}

TEST_F(Links, LeadFromTipsToWhereItemsAreFound)
{
	for (const auto& [item, ways] : sourcesOf(PubModel::getInstance().PropFroms)) {
		for (std::size_t place = 0; place < ways.size(); ++place) {
			SCOPED_TRACE(ItemVO(item).name);
			// Shown again for each way, because `expectToReach` has closed the tips together with
			// the screen.
			showItemTips(ItemVO(item));
			wait(0.3);
			// The buttons are numbered from 1.
			tap("T_Btn_Go_" + std::to_string(place + 1));
			expectToReach(screenOf(ways[place]));
		}
	}
}

TEST_F(Links, LeadFromShortagesToWhereItemsAreFound)
{
	// Copied, not bound by reference, because the count is changed in the next step.
	for (auto [item, ways] : sourcesOf(PubModel::getInstance().itemfroms)) {
		// More than the lord owns, so a shortage is certain, and still below 2147483647, the
		// highest value of a 32-bit int.
		item.count = 2'000'000'000;
		for (std::size_t place = 0; place < ways.size(); ++place) {
			SCOPED_TRACE(ItemVO(item).name);
			Costs().add(item).cover();
			wait(0.3);
			// The name holds the number of ways and then the place among them: the second of three
			// ways is `Panel_UpgradeBnt_3_2`.
			tap("Panel_UpgradeBnt_" + std::to_string(ways.size()) + "_" + std::to_string(place + 1) + "/BtnDaliy");
			expectToReach(screenOf(ways[place]));
		}
	}
}

TEST_F(Links, LeadFromEveryDailyTaskToItsFeature)
{
	using Task = EMDailyMission;
	// Arranged by screen, since several tasks can share one. The search below goes the other way,
	// from the task to its screen.
	const std::map<std::string, std::set<int>> screens{
	    {"MissionMainLayer", {Task::PVE}},
	    {"EliteMissionMainLayer", {Task::ELITE_PVE}},
	    {"SeigeLayer", {Task::GCLD}},
	    {"DailymissionLayer",
	     {Task::ACTIVITY_SHA_DI, Task::ACTIVITY_SHOU_CHENG, Task::ACTIVITY_GONG_CHENG, Task::ACTIVITY_ZHAN_JIANG}},
	    {"ArenaLayer", {Task::PVP}},
	    {"NewExploreLayer", {Task::EXPLORE}},
	    {"StyleMainView", {Task::HERO_TEMPLE}},
	    {"BeautyMainLayer", {Task::BEAUTY_LINGER, Task::BEAUTY_SLIM}},
	    {"HeroesLayer", {Task::HERO_UPGRADE, Task::HERO_BREAKTHROUGH}},
	    {"EquipsLayer", {Task::EQUIP_UPGRADE, Task::EQUIP_ADVANCE}},
	    {"RoleLayer", {Task::WEAR_WASH}},
	    {"CimeliaLayer", {Task::CIMELIA_EXPLORE}},
	    {"GuildMainLayer", {Task::GUILD_BOSS, Task::GUILD_GIVE, Task::GUILD_BOSS_TRAIN}},
	    {"BarLayer", {Task::RECRUITE_COIN, Task::RECRUITE_MONEY}},
	    {"ShopMainLayer", {Task::SHOP_BUY_ITEM}},
	    {"CashCowLayer", {Task::CASH_COW}},
	    {"RoleSkillLayer", {Task::SKILL_UP}},
	    {"ActivityMeleeLayer", {Task::MELEE_DOUBLE_KILL, Task::MELEE_FIVE_KILL, Task::MELEE_TEN_KILL}}};
	practice::beginMelee(player().world);
	// Makes each task unfinished. A finished one could stand elsewhere in the list, and the places
	// counted below would no longer match.
	for (packed::DailyMission& task : player().dailyMission) {
		task.times = 0;
	}
	wait(5); // The city announces the melee.
	// Unfinished tasks are listed in the order of the design data.
	for (std::size_t place = 0; const auto& task : PubModel::getInstance().getAllDailyMissions()) {
		SCOPED_TRACE(task->description);
		open("DailyTaskLayer");
		wait(1);
		auto& list = dynamic_cast<engine::ListView&>(control("DailyTaskLayer/T_List"));
		// Relies on the list having a cell for each task of the design data, in the same order.
		// `at` throws if there are fewer.
		engine::Node& cell = *list.children().at(place++);
		// The tap goes to a point on the display, so the cell has to be scrolled into view before
		// its button's position is taken.
		list.scrollToChild(cell);
		tapAt(cell.find("T_Btn_Go")->worldBounds().centre());
		const auto screen =
		    std::ranges::find_if(screens, [&](const auto& each) { return each.second.contains(task->emDailyMission); });
		// A task that the table above doesn't name stops the test here, before `screen` is used.
		ASSERT_NE(screen, screens.end());
		expectToReach(screen->first);
	}
}

TEST_F(Links, LeadToWhatMakesALordStronger)
{
	constexpr std::pair<const char*, const char*> ways[] = {
	    {"btnEquipStrengthen", "EquipsLayer"}, {"btnEquipEnchant", "RoleLayer"},      {"btnEquipInlay", "EquipsLayer"},
	    {"btnHeroStrengthen", "HeroesLayer"},  {"btnHeroFormation", "StyleMainView"}, {"btnRole", "RoleSkillLayer"},
	    {"btnEnchantress", "BeautyMainLayer"}, {"btnDailyMission", "DailyTaskLayer"}};
	for (const auto& [button, screen] : ways) {
		open("AdvanceRecommandLayer");
		wait(0.3);
		// The name of the layer is needed, because the city has buttons with the same names. There
		// `btnRole` opens the `RoleLayer`, here it opens the `RoleSkillLayer`.
		const std::string way = std::string("AdvanceRecommandLayer/") + button;
		EXPECT_TRUE(exists(way + "/Panel_Attention_Icon")) << button;
		tap(way);
		expectToReach(screen);
	}
}

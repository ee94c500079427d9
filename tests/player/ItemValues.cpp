/*
 * Checks how items are built from short descriptions, design rows and the byte lists of the
 * server, and how they then show their name, picture, frame, level and count. Item records in
 * those lists are 21 bytes long, and the tests put incomplete, empty and unknown ones among them
 * to see what is dropped and what is logged. Shop offers and activities are covered too, since
 * they embed such records. One test lets the practice server's trade change a player record and
 * then counts the items through the client's player.
 */
#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "kq/dm/ActivityDM.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "kq/vo/ItemKind.h"
#include "kq/vo/ShopItemVO.h"
#include "practice/SamplePlayer.h"
#include "practice/Trade.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/ActivityHero.h"
#include "vtk/packed/Item.h"

#include <gtest/gtest.h>

#include <algorithm>

using engine::Bytes;
using engine::Value;
using Kind = EMProperties;

namespace {

class ItemValues : public testing::Test {
protected:
	ItemValues()
	{
		engine::single<engine::Log>();
		for (const std::string& table : PubModel::tables()) {
			EXPECT_EQ(PubModel::getInstance().load(table), "");
		}
	}

	// Needs at least one logged line, so call it right after the step that is expected to log.
	static std::string lastLine() { return engine::single<engine::Log>().lines.back(); }

	// Members are constructed before the body of the constructor runs, so the engine already
	// exists when the tables are loaded there.
	engine::Engine running{{.application = "app"}};
};

// A list of bytes, with zeros at the end up to a length.
std::string bytes(std::initializer_list<int> numbers, std::size_t length = 0)
{
	std::string bytes(numbers.begin(), numbers.end());
	// The length only pads: a list that is already longer keeps its size, where a plain resize
	// would cut it.
	bytes.resize(std::max(length, bytes.size()));
	return bytes;
}

} // namespace

TEST_F(ItemValues, OfEachKindHaveTheirNamePictureAndFrame)
{
	// The number after the kind in the source isn't always the id: equipment 17 gives 8_2. Money
	// has no id, so its source is the kind alone.
	const struct {
		int em_properties, id;
		std::string icon, frame, words;
	} cases[] = {
	    {Kind::MONEY, 0, "CommonItems/2_CommonItem.png", "ItemFrame_4", "元宝 2"},
	    {Kind::HERO, 101, "hero/guanyu.jpg", "ItemFrameLVBG_5", "关羽 6_101"},
	    {Kind::HERO_FRAGMENT, 101, "hero/guanyu.jpg", "FrameSoul5", "关羽 7_101"},
	    {Kind::HERO_RING, 101, "hero/guanyu.jpg", "ItemFrame_5", "变身戒指 14_101"},
	    {Kind::HERO_FASHION, 101, "hero/guanyu.jpg", "ItemFrame_4", "武圣 27_101 物攻+200"},
	    {Kind::STYLE_HERO, 101, "hero/guanyu.jpg", "FrameH5", "关羽 28_101"},
	    {Kind::BEAUTY, 1, "hero/daqiao.jpg", "ItemFrame_3", "大乔 21_1"},
	    {Kind::BEAUTY_FRAGMENT, 1, "hero/daqiao.jpg", "FrameSoul3", "大乔 22_1"},
	    {Kind::EQUIP, 17, "equip/17_equip.png", "ItemFrame_2", "青铜战刀 8_2 物攻+355"},
	    {Kind::PROP, 8, "prop/8_prop.png", "ItemFrame_5", "黄金钥匙 9_8"},
	    {Kind::CIMELIA, 1, "cimelia/1_cimelia.png", "ItemFrame_4", "孙子兵法 10_1 物攻+40"},
	    {Kind::EQUIP_GEM, 13, "gemstone/Gems_2_2.png", "ItemFrame_4", "2级黄宝石 23_13 物攻+20"},
	    {Kind::WEAR, 6, "wear/6_wear.png", "ItemFrame_2", "青莲发簪 24_1 法攻+60"},
	    {Kind::TREASURE_BOX, 1, "treasurebox/1_box.png", "ItemFrame_3", "行军宝箱 30_1"},
	};
	for (const auto& [em_properties, id, icon, frame, words] : cases) {
		const ItemVO item({.em_properties = em_properties, .id = id});
		SCOPED_TRACE(item.name);
		EXPECT_EQ(item.icon, "texture/icon/" + icon);
		EXPECT_EQ(item.getIconFrameUrl(), "texture/HeroCommon/" + frame + ".png");
		// The space before the bonus is added only if there is one, so that rows without a bonus
		// end at the source.
		EXPECT_EQ(item.name + " " + item.source + (item.bonus.empty() ? "" : " ") + item.bonus, words);
	}
}

TEST_F(ItemValues, CoinsLookMorePreciousTheMoreTheyAre)
{
	// Each limit is tested from both sides: 5000 coins are the first blue ones and 20000 the first
	// purple ones.
	for (const auto& [count, quality] : {std::pair(4999, EMQuality::GREEN),
	                                     {5000, EMQuality::BLUE},
	                                     {19999, EMQuality::BLUE},
	                                     {20000, EMQuality::PURPLE}}) {
		EXPECT_EQ(ItemVO({.em_properties = Kind::COIN, .count = count}).quality, quality) << count;
	}
}

TEST_F(ItemValues, HaveLevels)
{
	// The level isn't given but follows from the experience: 207 is exactly where level 3 begins.
	const ItemVO hero({.em_properties = Kind::HERO, .id = 105, .quality = EMHeroQuality::PURPLE_1, .exp = 207});
	EXPECT_EQ(hero.level, 3);
	EXPECT_EQ(hero.quality, EMHeroQuality::PURPLE_1);
	EXPECT_EQ(hero.levelHero->id, 105);
	EXPECT_EQ(ItemVO({.em_properties = Kind::HERO, .id = 101, .quality = 1}).quality, EMQuality::ORANGE)
	    << "a hero never looks worse than designed";
	// Ten levels of strength put the value 67 above the 355 that the same weapon shows without a
	// level.
	EXPECT_EQ(ItemVO({.em_properties = Kind::EQUIP, .id = 17, .level = 10}).bonus, "物攻+422");
	const ItemVO treasure({.em_properties = Kind::CIMELIA, .id = 1, .exp = 50});
	EXPECT_EQ(treasure.level, 2);
	// The second level doubles the 40 that this treasure gives at the first.
	EXPECT_EQ(treasure.bonus, "物攻+80");
	EXPECT_EQ(ItemVO({.em_properties = Kind::CIMELIA, .id = 3}).bonus, "法攻+1.3%") << "the row only has the base";
	EXPECT_EQ(treasure.getIconFrameUrl(true), "texture/HeroCommon/ItemFrameLVBG_4.png");
}

TEST_F(ItemValues, RowsOfTheDesignDataMayLeaveOutTheCount)
{
	const auto item = [](std::initializer_list<Value::Field> columns) {
		return ItemVO(DropDM(Value::record(columns)));
	};
	// What a value column means depends on the kind. For coins value1 is the count, for props it
	// is the id and value2 the count. For equipment value2 is the level and value7 the first gem,
	// so its count stays 1. A count that has no column, as for the box, also becomes 1.
	const ItemVO box = item({{"em_properties", Kind::TREASURE_BOX}, {"value1", 1}, {"is_effect", 1}});
	EXPECT_EQ(box.count, 1);
	EXPECT_TRUE(box.is_effect);
	EXPECT_EQ(item({{"em_properties", Kind::COIN}, {"value1", 300}}).count, 300);
	EXPECT_EQ(item({{"em_properties", Kind::PROP}, {"value1", 8}, {"value2", 3}}).count, 3);
	const ItemVO sword = item({{"em_properties", Kind::EQUIP}, {"value1", 17}, {"value2", 10}, {"value7", 4}});
	EXPECT_EQ(sword.level, 10);
	EXPECT_EQ(sword.gems[0], 4);
	EXPECT_EQ(sword.count, 1);
	EXPECT_FALSE(sword.isCounted());
}

TEST_F(ItemValues, AreReadFromTheListsOfTheServers)
{
	// The count of coins follows the kind as four bytes, high byte first: 1 * 256 + 244 = 500. A
	// hero has a two-byte id there instead, and a prop one byte of id before its count.
	const std::string coins = bytes({Kind::COIN, 0, 0, 1, 244}, 21);
	const std::string hero = bytes({Kind::HERO, 0, 101}, 21);
	const std::string converted = bytes({Kind::PROP, 71, 0, 0, 0, 5, 0, 0, 0, 0, 102}, 21);
	// Seven pieces go in and four items come out: the empty record is skipped, the kind 12 is
	// logged and skipped, and the four bytes of "rest" are too few for a record.
	const auto items = Rewards::decode(
	    Bytes{coins + bytes({}, 21) + bytes({Kind::FASHION, 1}, 21) + hero + hero + converted + "rest"});
	ASSERT_EQ(items.size(), 4);
	EXPECT_EQ(lastLine(), "[ERROR]Rewards:未知的物品类型:12");
	EXPECT_EQ(items[0].count, 500);
	EXPECT_EQ(items[2].count, 1) << "the second hero is also a single one";
	EXPECT_EQ(items[3].hero, 102);
	// One byte short of a record, so nothing is read, not even the part that is there.
	EXPECT_TRUE(Rewards::decode(Bytes{coins.substr(1)}).empty());
}

TEST_F(ItemValues, AnyBytesCanBeRead)
{
	engine::Random dice;
	// A fixed seed gives the same bytes in every run, so a failure can be repeated.
	dice.seed(1);
	for (int round = 0; round < 3000; ++round) {
		std::string item = bytes({static_cast<int>(dice.whole(0, 31))}, 21);
		std::generate(item.begin() + 1, item.end(), [&] { return static_cast<char>(dice.whole(0, 255)); });
		// Clears the second byte in about half of the rounds. It is the high byte of a two-byte
		// id, so those ids stay below 256, where a design row is more likely to exist.
		item[1] = static_cast<char>(dice.whole(0, 1) * item[1]);
		// A record may also yield no item; the checks apply only to what was read.
		for (const ItemVO& read : Rewards::decode(Bytes{item})) {
			EXPECT_GT(read.quality, 0);
			EXPECT_NE(read.getIconFrameUrl(true), "");
		}
	}
}

TEST_F(ItemValues, WithoutADesignRowKeepWhatTheServerSays)
{
	const ItemVO item({.em_properties = Kind::PROP, .id = 250, .count = 3});
	EXPECT_EQ(lastLine(), "[ERROR]ItemVO:未知的物品:9_250");
	EXPECT_EQ(item.name, "");
	EXPECT_EQ(item.count, 3);
	// Without a row to take it from, the quality falls back to purple, which also gives the frame
	// number 4 expected below.
	EXPECT_EQ(item.quality, EMQuality::PURPLE);
	const ItemVO unknown({.em_properties = Kind::STYLE_TICKET, .count = 3});
	EXPECT_EQ(lastLine(), "[ERROR]ItemVO:未知的物品类型:29");
	EXPECT_EQ(unknown.getIconFrameUrl(), "texture/HeroCommon/ItemFrame_4.png");
}

// What the practice server adds to its player is what the client counts.
TEST_F(ItemValues, AreCountedInThePlayersRecord)
{
	const PubModel& design = PubModel::getInstance();
	practice::PlayerRecord record = practice::samplePlayer(80, design);
	auto& player = InteractUser::getInstance();
	const packed::Item rewards[] = {
	    {.em_properties = Kind::COIN},
	    {.em_properties = Kind::MONEY},
	    {.em_properties = Kind::LIFE},
	    {.em_properties = Kind::ENERGY},
	    {.em_properties = Kind::EXP},
	    {.em_properties = Kind::SOUL_F},
	    {.em_properties = Kind::HERO_SOUL},
	    {.em_properties = Kind::CIMELIA_FRAGMENT},
	    {.em_properties = Kind::PVP_POINT},
	    {.em_properties = Kind::STYLE_SOUL},
	    {.em_properties = Kind::HERO_FRAGMENT, .id = 130},
	    {.em_properties = Kind::STYLE_HERO, .id = 101},
	    {.em_properties = Kind::BEAUTY_FRAGMENT, .id = 2},
	    {.em_properties = Kind::PROP, .id = 8},
	    {.em_properties = Kind::EQUIP_GEM, .id = 13},
	};
	// A copy, because the count is set further down.
	for (packed::Item reward : rewards) {
		const ItemVO item(reward);
		SCOPED_TRACE(item.name);
		EXPECT_TRUE(item.isCounted());
		// The record and the player are separate: the trade changes only the record, so the player
		// is updated before the first count and again after the trade. The record keeps what
		// earlier rounds added, which is why the difference is compared and not the total.
		player.updateUser(record.toValue(0));
		const int before = item.getOwnedCount();
		reward.count = 7;
		EXPECT_EQ(practice::Trade(record, design, engine::dice()).get(reward), EMError::SUCCESS);
		player.updateUser(record.toValue(0));
		EXPECT_EQ(item.getOwnedCount(), before + 7);
	}
}

TEST_F(ItemValues, OfAShopHaveAPriceAndLimits)
{
	const auto offers = PubModel::decodePropInfo(Value::list({Value::record({
	    {"shopItemId", 12},
	    {"item", Bytes{bytes({Kind::PROP, 8, 0, 0, 0, 2}, 21)}},
	    {"consume", Bytes{bytes({Kind::MONEY, 0, 0, 0, 50}, 21)}},
	    {"discount", 0.8},
	    {"buyLimitType", 1},
	    {"vipBuyLimitTimes", Bytes{bytes({0, 3, 1, 0, 9})}},
	})}));
	ASSERT_EQ(offers.size(), 1);
	EXPECT_EQ(offers[0].shopItemId, 12);
	EXPECT_EQ(offers[0].item[0].count, 2);
	EXPECT_EQ(offers[0].consume[0].count, 50);
	// Limits are two bytes each, high byte first: 0,3 is 3 and 1,0 is 256. The single 9 left at
	// the end is dropped.
	EXPECT_EQ(offers[0].vipBuyLimitTimes, (std::vector{3, 256}));
}

namespace {

ActivityDM activity(int em_activity, const std::string& datas)
{
	return ActivityDM(Value::record({{"id", 7}, {"em_activity", em_activity}, {"datas", Bytes{datas}}}));
}

// Start and end as four bytes each, high byte first: 0,0,1,0 is 256 and 0,0,2,0 is 512.
const std::string period = bytes({0, 0, 1, 0, 0, 0, 2, 0});

} // namespace

TEST_F(ItemValues, AreTheRewardsOfAnActivity)
{
	// A row is four bytes of need and then room for five items of 21 bytes, 109 in all. The need
	// is 3 * 256 + 232 = 1000.
	const std::string money = bytes({0, 0, 3, 232, Kind::MONEY, 0, 0, 0, 50}, 109);
	const std::string nothing = bytes({0, 0, 7, 208}, 109);
	// The third row lacks one byte and is dropped. The second one has no items but still counts as
	// a step, with an empty list of rewards.
	const ActivityDM bonus = activity(EMActivity::BUY_TOTAL_MONEY, period + money + nothing + money.substr(1));
	EXPECT_EQ(bonus.startTime, 256);
	EXPECT_EQ(bonus.endTime, 512);
	ASSERT_EQ(bonus.needAndRewards.size(), 2);
	EXPECT_EQ(bonus.needAndRewards[0].need, 1000);
	EXPECT_EQ(bonus.needAndRewards[0].rewards.at(0).count, 50);
	EXPECT_EQ(bonus.needAndRewards[1].need, 2000);
	EXPECT_TRUE(bonus.needAndRewards[1].rewards.empty());
}

TEST_F(ItemValues, ActivitiesHaveTheDataOfTheirKind)
{
	EXPECT_EQ(activity(EMActivity::WORLD_BOSS, period + "\5").elfLevelId, 5);
	EXPECT_EQ(activity(EMActivity::MONEY_RECRUIT_DISCOUNT, period + "\x50").discount, 80);
	EXPECT_EQ(activity(EMActivity::LUCKY_LOTTERY, period).endTime, 512);
	// The same bytes as for the lottery, but this kind doesn't read a period from them, so the end
	// stays 0.
	EXPECT_EQ(activity(EMActivity::DAILY_LIFE, period).endTime, 0);

	const auto drops = activity(EMActivity::BUFF_COPY_DROP_UP, period + bytes({Kind::COIN, 0, 0, 0, 50})).copyDropUp;
	EXPECT_EQ(drops.em_property, Kind::COIN);
	// The last byte is in hundredths: 50 becomes 0.5.
	EXPECT_EQ(drops.add_percent, 0.5);

	// This kind has no period in front: its data start with the kind of copy and the level, and
	// the start time stays 0.
	const ActivityDM trial = activity(EMActivity::COPY, bytes({EMActivityCopy::SHA_DI, 3}));
	EXPECT_EQ(trial.em_activityCopy, EMActivityCopy::SHA_DI);
	EXPECT_EQ(trial.level_id, 3);
	EXPECT_EQ(trial.startTime, 0);

	// After the period, 0,101 is the hero and 0,9 the rate; the fifth byte begins no complete
	// entry and is dropped.
	const auto heroes =
	    activity(EMActivity::RECRUIT_HERO_PROB_CHANGE, period + bytes({0, 101, 0, 9, 0})).heroDropChange;
	ASSERT_EQ(heroes.size(), 1);
	EXPECT_EQ(heroes[0], (packed::ActivityHero{.heroId = 101, .dropRate = 9}));
}

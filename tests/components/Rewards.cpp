/*
 * Checks how rewards are announced: as floating notices one after another, as the celebration of a
 * new hero, or as a list. All rewards pass through one queue that outlives scenes, and a
 * celebration holds back everything behind it. The waits in these tests are tuned to the pace of
 * the notices and have to be adjusted if that pace changes.
 */
#include "tests/Play.h"

#include "kq/component/dialog/ItemsListLayer.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/scene/SceneManager.h"
#include "vtk/packed/Item.h"

#include "engine/Director.h"

#include <limits>

using Kind = EMProperties;

namespace {

constexpr packed::Item coins{.em_properties = Kind::COIN, .count = 5};
constexpr packed::Item money{.em_properties = Kind::MONEY, .count = 7};
constexpr packed::Item guanyu{.em_properties = Kind::HERO, .id = 101};

class RewardNotices : public Play {
public:
	void SetUp() override { play("lv60"); }

	static void get(const std::vector<packed::Item>& items) { floatRewards(Rewards::decode(items)); }

	// What the notices on the screen say, the oldest first.
	static std::string notices()
	{
		std::string texts;
		for (const engine::NodePtr& child : engine::director().runningScene()->children()) {
			// Other children of the scene have no such text and are skipped.
			if (engine::Node* const text = child->find("T_Text_GainDetail")) {
				texts += dynamic_cast<engine::Widget&>(*text).text() + ",";
			}
		}
		return texts;
	}
};

} // namespace

TEST_F(RewardNotices, FollowEachOther)
{
	get({coins, {.em_properties = Kind::LIFE}, money});
	get({coins});
	EXPECT_EQ(notices(), "铜币 x 5,");
	wait(0.45);
	// The life in the first reward has no count and is left out, without a gap in time.
	EXPECT_EQ(notices(), "铜币 x 5,元宝 x 7,") << "nothing of something is no reward";
	wait(0.4);
	EXPECT_EQ(notices(), "铜币 x 5,元宝 x 7,铜币 x 5,");
	wait(1.7);
	EXPECT_EQ(notices(), "");
	get({{.em_properties = Kind::HERO_FRAGMENT, .id = guanyu.id, .count = 2}});
	EXPECT_EQ(notices(), "关羽 英雄碎片 x 2,") << "he hasn't joined";
}

TEST_F(RewardNotices, AddUpWhatWaits)
{
	get({money, coins});
	get({coins});
	wait(0.45);
	// The money is shown at once and no longer changes. The coins were still waiting, so 5 and 5
	// become one notice of 10.
	EXPECT_EQ(notices(), "元宝 x 7,铜币 x 10,");
	// Lets the old notices disappear before the next check.
	wait(2);
	get({money, {.em_properties = Kind::COIN, .count = std::numeric_limits<int>::max()}});
	get({coins});
	wait(0.45);
	// The sum stops at the largest int instead of overflowing.
	EXPECT_EQ(notices(), "元宝 x 7,铜币 x 2147483647,");
}

TEST_F(RewardNotices, WaitForTheCelebrationOfANewHero)
{
	get({coins, guanyu, money});
	wait(0.5);
	ASSERT_TRUE(exists("TipsRecruit_Hero"));
	tapAt({480, 320});
	wait(5);
	// The coins' notice is gone by now, and the money still waits because the celebration is open.
	EXPECT_EQ(notices(), "");
	EXPECT_EQ(text("T_Hero_Name"), "关羽");
	EXPECT_TRUE(shown("Panel_Name")) << "a tap during the opening closes nothing";
	tapAt({480, 320});
	EXPECT_FALSE(exists("TipsRecruit_Hero"));
	wait(0.9);
	EXPECT_EQ(notices(), "关羽 x 1,元宝 x 7,");
}

TEST_F(RewardNotices, GoOnInTheNextScene)
{
	get({guanyu, money});
	wait(2);
	ASSERT_TRUE(shown("Panel_Name"));
	get({coins});
	// The scene changes while the celebration is open and two rewards wait. The hero's own notice
	// and both rewards appear in the new scene.
	SceneManager::relpaceScene("SceneOfTests");
	wait(1.3);
	ASSERT_TRUE(exists("SceneOfTests"));
	EXPECT_EQ(notices(), "关羽 x 1,元宝 x 7,铜币 x 5,");
}

TEST_F(RewardNotices, TellWhatHeroesTurnIntoIfThePlayerHasThemAlready)
{
	// The hero's quality decides the number of items, 60 or 30. The third entry is the converted
	// form: a PROP that names the hero it came from.
	const std::pair<packed::Item, std::string> texts[] = {
	    {guanyu, "恭喜获得武将，如果已经拥有，将自动转化成60个升品道具"},
	    {{.em_properties = Kind::HERO, .id = 105}, "恭喜获得武将，如果已经拥有，将自动转化成30个升品道具"},
	    {{.em_properties = Kind::PROP, .id = 71, .count = 6, .hero = 105}, "已获得该武将 根据品质转化成6个升品道具"},
	    {{.em_properties = Kind::HERO_FASHION, .id = 101}, "恭喜获得该武将时装，如果已经拥有，将自动转化成300个元宝"},
	};
	for (const auto& [item, text] : texts) {
		get({item});
		wait(1.2);
		// Qualified because the loop variable `text` hides the method.
		EXPECT_EQ(Visitor::text("T_Text_Congratuation"), text);
		tapAt({480, 320});
		// The celebration and its notice must be over before the next item comes.
		wait(2.5);
	}
}

TEST_F(RewardNotices, CanBeAList)
{
	showGained(Rewards::decode(std::vector<packed::Item>{
	    {.em_properties = Kind::COIN, .count = 100000}, {.em_properties = Kind::MONEY}, guanyu}));
	wait(0.3);
	// Money without a count is dropped, so two of the three rewards remain. The list writes 100000
	// in full, unlike the icons.
	EXPECT_EQ(control("T_ItemList").children().size(), 2);
	EXPECT_EQ(text("Panel_Unit/T_ItemName"), "铜币");
	EXPECT_EQ(text("Panel_Unit/T_ValueItemAmount"), "100000");
	tap("T_Btn_Commit");
	wait(0.2);
	EXPECT_FALSE(exists("T_ItemList"));
}

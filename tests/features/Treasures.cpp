/*
 * Checks how treasures are melted, picked up, worn, devoured and exchanged for fragments. A test
 * begins with visit(), which sets the player pointer that the other helpers use, empties his
 * treasures and opens the wanted page. From then on it changes the server's record directly, waits
 * for the client to follow, presses buttons and compares toasts, labels and the record. Most tests
 * end by comparing the records of both sides.
 */
#include "kq/dm/CimeliaDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/cimelia/CimeliaSelectLayer.h"
#include "kq/layer/cimelia/Devouring.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Dots.h"
#include "tests/Play.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <limits>
#include <utility>

using Design = PubDesignGlobal;

namespace {

class Treasures : public Play {
protected:
	// Opens one of the pages for a player without treasures.
	void visit(const std::string& tab = "", int level = 30)
	{
		play("lv" + std::to_string(level));
		player = &server.player("lv" + std::to_string(level));
		// The places stay and are filled with empty treasures of id 0, which count() passes over.
		for (auto* const places : {&player->cimelias, &player->usedCimelias}) {
			std::ranges::fill(*places, packed::Cimelia());
		}
		player->cimeliaPackNum = Design::MAX_CIMELIA_PACK_NUM;
		player->coin = 10000000;
		player->money = 10000;
		wait(0.3);
		open("CimeliaLayer");
		wait(0.3);
		if (!tab.empty()) {
			press(tab);
		}
	}

	void put(const std::vector<packed::Cimelia>& cimelias)
	{
		player->cimelias = {};
		for (const packed::Cimelia& cimelia : cimelias) {
			player->cimelias.add(cimelia);
		}
		wait(0.3);
	}

	void press(const std::string& control)
	{
		tap(control);
		wait(0.6);
	}

	static int count(const practice::Numbered<packed::Cimelia>& places)
	{
		return static_cast<int>(std::ranges::count_if(places, [](const auto& each) { return each.id > 0; }));
	}

	practice::Player* player = nullptr;
};

CimeliaPtr cimelia(int id, int exp)
{
	return std::make_shared<LevelCimeliaDM>(PubModel::getInstance().getCimelia(id), 1, exp);
}

} // namespace

TEST_F(Treasures, AreMeltedForCoinUntilThePoolIsFull)
{
	visit();
	EXPECT_TRUE(dots::cimeliaMelting());
	press("CimeliaTongbiLayer/T_Btn_Pic_Auto");
	EXPECT_EQ(toast(), "宝物池是空的");
	press("T_Btn_Make_Money_1");
	EXPECT_EQ(count(player->cimeliaCoinPool), 1);
	EXPECT_EQ(player->coin, 10000000 - Design::CIMELIA_MELTING_ONE_COIN_STEP1);
	EXPECT_FALSE(dots::cimeliaMelting());

	bool hasRefined = false;
	// Goes on until the pool is full and step 6 has been met at least once. In step 6 automatic
	// melting is disabled and the pick-up button has to be pressed instead. If 15 treasures gather
	// before that has happened, the pool is emptied so that melting can continue. The limit of 100
	// rounds ends the loop if step 6 does not come.
	for (int round = 0; round < 100 && count(player->cimeliaCoinPool) < 15; ++round) {
		const bool isClosed = player->cimeliaStep == 6;
		EXPECT_EQ(control("T_Btn_Make_Auto").isEnabled(), !isClosed);
		press(isClosed ? "T_Btn_Make_Money_PickUp" : "T_Btn_Make_Auto");
		hasRefined |= isClosed;
		if (!hasRefined && count(player->cimeliaCoinPool) == 15) {
			player->cimeliaCoinPool = {};
			wait(0.3);
		}
	}
	EXPECT_TRUE(hasRefined);
	EXPECT_EQ(count(player->cimeliaCoinPool), 15);
	player->cimeliaStep = 2;
	wait(0.3);
	press("T_Btn_Make_Money_2");
	EXPECT_EQ(toast(), "寻宝数已达上限");

	press("CimeliaTongbiLayer/T_Btn_Devour");
	EXPECT_LT(count(player->cimeliaCoinPool), 15);
	press("CimeliaTongbiLayer/T_Btn_Pic_Auto");
	EXPECT_EQ(count(player->cimeliaCoinPool), 0);
	EXPECT_GT(count(player->cimelias), 0);
	expectSameRecords();
}

TEST_F(Treasures, AreMeltedForYuanbaoAndShownAfterTheAnimation)
{
	visit("T_Btn_Make_RMB");
	press("T_Btn_Make_RMB_Ten");
	EXPECT_EQ(count(player->cimeliaMoneyPool), 10);
	EXPECT_EQ(player->money, 10000 - Design::CIMELIA_MELTING_TEN_MONEY);
	EXPECT_FALSE(control("CimeliaYuanbaoLayer/T_Btn_ItemBox").isTouchEnabled());
	wait(1);
	EXPECT_TRUE(control("CimeliaYuanbaoLayer/T_Btn_ItemBox").isTouchEnabled());
	press("T_Btn_Make_RMB_Ten");
	EXPECT_EQ(toast(), "剩余格子不足十个");
	for (int time = 0; time < 5; ++time) {
		press("T_Btn_Make_RMB_Once");
		wait(1);
	}
	EXPECT_EQ(count(player->cimeliaMoneyPool), 15);
	press("T_Btn_Make_RMB_Once");
	EXPECT_EQ(toast(), "寻宝数已达上限");
	// With room for 10, the 15 treasures cannot all be taken, so some must stay in the pool.
	// exchange keeps the former number of places, which lets the second attempt take the rest.
	const int places = std::exchange(player->cimeliaPackNum, 10);
	wait(0.3);
	press("CimeliaYuanbaoLayer/T_Btn_Pic_Auto");
	EXPECT_GT(count(player->cimeliaMoneyPool), 0);
	EXPECT_EQ(toast(), "宝物仓库已满") << "the reason why some are left";
	player->cimeliaPackNum = places;
	wait(0.3);
	press("CimeliaYuanbaoLayer/T_Btn_Pic_Auto");
	EXPECT_EQ(count(player->cimelias), 15);
	expectSameRecords();
}

TEST_F(Treasures, AreFoundAccordingToTheirWeights)
{
	visit("T_Btn_Make_RMB");
	const auto& rows = PubModel::getInstance().getAllCimelias();
	for (const auto& row : rows) {
		// One row keeps a weight and the others get 0, so the ten finds must be that row. The
		// value 0.5 shows that the weights need not add up to 1.
		row->melting_money_weight = row == rows[3] ? 0.5 : 0;
	}
	press("T_Btn_Make_RMB_Ten");
	EXPECT_EQ(std::ranges::count(player->cimeliaMoneyPool, rows[3]->id, &packed::Cimelia::id), 10);
}

TEST_F(Treasures, ArePickedUpByALongPressOrFromTheirCards)
{
	visit();
	// Every place is taken, so the pick-up fails and the card stays open. Clearing place 20 gives
	// the treasure the one free place, which fills the store again for the junk below.
	put(std::vector<packed::Cimelia>(Design::MAX_CIMELIA_PACK_NUM, {1}));
	player->cimeliaCoinPool = {{5}};
	wait(0.3);
	press("CimeliaTongbiLayer/T_Btn_ItemBox");
	press("T_Btn_Pic");
	EXPECT_EQ(toast(), "宝物仓库已满");
	EXPECT_TRUE(exists("CimeliaDetailLayer"));
	*player->cimelias[20] = {};
	wait(0.3);
	press("T_Btn_Pic");
	EXPECT_FALSE(exists("CimeliaDetailLayer"));
	EXPECT_EQ(player->cimelias[20]->id, 5);

	const int coin = player->coin;
	player->cimeliaCoinPool = {{Design::CIMELIA_JUNK_ID}};
	wait(0.3);
	hold("CimeliaTongbiLayer/T_Btn_ItemBox");
	wait(0.6);
	release();
	wait(0.3);
	EXPECT_EQ(player->coin, coin + 500) << "junk needs no room";
	expectSameRecords();
}

TEST_F(Treasures, AreWornOncePerProperty)
{
	visit("T_Btn_Make_Treasury", 20);
	EXPECT_TRUE(shown("T_Text_UnlockLevel_3"));
	EXPECT_FALSE(shown("T_Text_UnlockLevel_2"));
	constexpr int physicalAttack = 1;
	constexpr int alsoPhysicalAttack = 24;
	put({{physicalAttack, 150}});
	press("CimeliaBaokuLayer/T_Btn_ItemBox");
	// Going from level n to the next takes 50 * n. The 150 experience are used up by 50 for level
	// 2 and 100 for level 3, which leaves 0 of 150.
	EXPECT_EQ(text("T_Value_Level"), "3/50");
	EXPECT_EQ(text("T_Value_EXP"), "0/150");
	press("T_Btn_Equip");
	EXPECT_EQ(player->usedCimelias[1]->id, physicalAttack);
	EXPECT_EQ(text("T_Item_Name_1"), "孙子兵法");

	put({{alsoPhysicalAttack}});
	press("CimeliaBaokuLayer/T_Btn_ItemBox");
	press("T_Btn_Equip");
	EXPECT_EQ(toast(), "同样属性的宝物只能装备一个");
	press("T_Btn_ItemBox_1");
	press("T_Btn_Equip");
	EXPECT_EQ(count(player->usedCimelias), 0);
	EXPECT_EQ(count(player->cimelias), 2);
	expectSameRecords();
}

// Compares the preview with what the server then does.
TEST_F(Treasures, DevourOthersUpToTheLastLevel)
{
	visit("T_Btn_Make_Treasury");
	// The food gives its own experience and an amount for its kind. In the first row 25 + 25 = 50
	// reaches level 2 with 0 left. In the third, level 7 begins at 50 * (1 + ... + 6) = 1050, so
	// 1000 + 100 leaves 50 of 350. In the last, 61000 + 1000 + 25 is 775 beyond the 61250 at which
	// level 50 begins, and the surplus is kept.
	const struct {
		packed::Cimelia eater;
		packed::Cimelia food;
		int level;
		const char* exp;
	} cases[] = {
	    {{1, 25}, {2, 0}, 2, "0/100"},
	    {{5, 49}, {9, 0}, 2, "4/100"},
	    {{3, 1000}, {126, 0}, 7, "50/350"},
	    {{8, 61000}, {1, 1000}, 50, "775/2450"},
	};
	for (const auto& [eater, food, level, exp] : cases) {
		SCOPED_TRACE(exp);
		player->usedCimelias = {eater};
		put({food});
		press("T_Btn_ItemBox_1");
		press("CimeliaDetailLayer/T_Btn_Devour");
		EXPECT_FALSE(control("CimeliaTunshiLayer/T_Btn_Devour").isEnabled()) << "nothing is chosen";
		tap("CimeliaTunshiLayer/T_Btn_Items");
		// A second tap right behind the first must neither undo the choice nor count the food
		// twice: the growth expected below is that of one treasure.
		tapAtOnce("CimeliaTunshiLayer/T_Btn_Items");
		wait(0.6);
		const Growth growth = growthOf(*cimelia(eater.id, eater.exp), {cimelia(food.id, food.exp)});
		EXPECT_EQ(text("T_Value_ExpGet"), std::to_string(growth.expGet));
		EXPECT_EQ(text("T_Value_Level_Add"), std::to_string(level));
		EXPECT_EQ(text("T_Value_Exp"), exp);
		press("CimeliaTunshiLayer/T_Btn_Devour");
		EXPECT_EQ(player->usedCimelias[1]->exp, eater.exp + growth.expGet);
		EXPECT_EQ(count(player->cimelias), 0);
		EXPECT_EQ(text("T_Value_Level"), std::to_string(level));
		press("CimeliaTunshiLayer/T_Btn_Cancel");
	}
	constexpr int most = std::numeric_limits<int>::max();
	// The sum of two such foods does not fit into an int, so the gain has to stop at the largest
	// value.
	EXPECT_EQ(growthOf(*cimelia(1, most), {cimelia(2, most), cimelia(2, most)}).expGet, most);

	put({{1}});
	// The treasure worn here is the one left by the last case, which has reached level 50, so the
	// food must survive.
	press("T_Btn_ItemBox_1");
	press("CimeliaDetailLayer/T_Btn_Devour");
	press("CimeliaTunshiLayer/T_Btn_Items");
	press("CimeliaTunshiLayer/T_Btn_Devour");
	EXPECT_EQ(count(player->cimelias), 1) << "a treasure of the last level needs no more experience";
	press("CimeliaTunshiLayer/T_Btn_Cancel");

	constexpr int lastLevel = 61250;
	// Both are exactly at the start of level 50, like the worn one beyond it, so nothing is left
	// that could grow.
	put({{9, lastLevel}, {11, lastLevel}});
	press("CimeliaBaokuLayer/T_Btn_Devour");
	EXPECT_EQ(toast(), LocaleGlobal::cimelia_lack_devour);
	expectSameRecords();
}

TEST_F(Treasures, AreBoughtForFragments)
{
	visit("T_Btn_Make_Exchange");
	put({});
	player->cimeliaFragment = Design::BUY_PURPLE_CIMELIA_NEED - 1;
	wait(0.3);
	EXPECT_EQ(text("Btn_Reward"), "兑换");
	press("Btn_Reward");
	EXPECT_EQ(toast(), "宝物碎片不足");
	player->cimeliaFragment = Design::BUY_PURPLE_CIMELIA_NEED;
	wait(0.3);
	press("Btn_Reward");
	EXPECT_EQ(toast(), "兑换成功");
	EXPECT_EQ(player->cimeliaFragment, 0);
	EXPECT_EQ(count(player->cimelias), 1);

	// The store is full and the fragments are spent, so both reasons to refuse apply and the toast
	// tells which one is checked first.
	put(std::vector<packed::Cimelia>(Design::MAX_CIMELIA_PACK_NUM, {1}));
	press("Btn_Reward");
	EXPECT_EQ(toast(), "宝物碎片不足") << "what is missing comes before the room";
	player->cimeliaFragment = 1000;
	wait(0.3);
	press("Btn_Reward");
	EXPECT_EQ(toast(), "宝物仓库已满");
	expectSameRecords();
}

TEST_F(Treasures, AreChosenOnAScreenOfTheirOwn)
{
	visit();
	put({{1}, {2}, {3}});
	const auto screen = engine::make<CimeliaSelectLayer>(1);
	// The screen is opened for treasure 1, so the first one offered is 2.
	screen->setHeros(cimelia(1, 0), {});
	int chosen = 0;
	screen->addEventListener(CimeliaSelectLayer::CIMELIA_SELECTED, [&chosen](const Event& event) {
		chosen = event["heroes"].items().front().as<LevelCimeliaDM>()->id;
	});
	open(screen);
	wait(0.3);
	press("SellHeroes/T_Btn_Items");
	press("T_BtnSell");
	EXPECT_EQ(chosen, 2);
}

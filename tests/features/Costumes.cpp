/*
 * Plays the costume shop against the practice server: buying, putting on and taking off, the
 * refusals for a low VIP level or too little honour, and what a second copy of a costume turns
 * into. The tests begin with visit, which signs in and sets the record to known numbers, so that
 * later checks don't depend on the saved account. They then change the server's player directly
 * and give the client a moment to learn of it before they tap.
 */
#include "kq/dm/DropDM.h"
#include "kq/dm/MorphShopDM.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/Colors.h"
#include "tests/Play.h"
#include "vtk/em/EMProperties.h"

using engine::Value;

namespace {

class Costumes : public Play {
protected:
	void visit()
	{
		play("lv10");
		player = &server.player("lv10");
		player->heroFashions = {};
		player->usedheroFashion = 0;
		player->vip = 0;
		// One less than the price: the first attempt must fail, and 1000 later pays exactly and
		// leaves 0.
		player->money = 999;
		player->pvpPoint = 999;
		wait(0.2);
		open("MorphLayer");
		wait(0.5);
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Costumes, AreBoughtPutOnAndTakenOff)
{
	visit();
	EXPECT_EQ(text("T_Text_NameDetail"), "武圣");
	EXPECT_FALSE(shown("Label_188"));
	tap("Btn_Reward");
	wait(0.3);
	EXPECT_EQ(question(), "主公元宝不足了，是否前往充值？");
	tap("T_Btn_Cancel");
	wait(0.3);

	player->money = 1000;
	wait(0.2);
	tap("Btn_Reward");
	wait(0.3);
	EXPECT_EQ(player->money, 0);
	EXPECT_EQ(text("T_Value_RMBNeed"), "已购买");
	// Owning the costume is enough for its fighting value, as nothing is worn yet.
	EXPECT_GT(RoleProp::getRoleProperties().rolePropertiesVO_heroFashion.getFightValue(), 0);
	EXPECT_EQ(player->usedheroFashion, 0);

	EXPECT_EQ(text("Btn_Use"), "装备");
	tap("Btn_Use");
	wait(0.3);
	EXPECT_EQ(player->usedheroFashion, 101);
	EXPECT_EQ(text("Label_188"), "物攻+200");
	EXPECT_EQ(text("Btn_Use"), "卸下");
	tap("Btn_Use");
	wait(0.3);
	EXPECT_EQ(player->usedheroFashion, 0);
	EXPECT_FALSE(shown("Label_188"));
}

TEST_F(Costumes, MayNeedAVipLevelAndHonour)
{
	visit();
	// A reference to the row itself, not a copy, so that the open page meets the changed
	// requirement and currency at the next tap.
	MorphShopDM& offer = **PubModel::getInstance().getAllMorphShopItems().begin();
	offer.requires_ = Value::list({Value::record({{"em_require", 1}, {"value1", 3}})});
	tap("Btn_Reward");
	wait(0.3);
	EXPECT_EQ(question(), "需要VIP3级，是否前往充值？");
	tap("T_Btn_Cancel");
	wait(0.3);

	// With em_require 0 the VIP level no longer stands in the way, though value1 is still 3. What
	// remains is the price, now in honour.
	offer.requires_ = Value::list({Value::record({{"em_require", 0}, {"value1", 3}})});
	offer.consume->em_properties = EMProperties::PVP_POINT;
	player->pvpPoint = 1;
	wait(0.3);
	EXPECT_EQ(control("Panel_Resources/T_Text_Number").textColor(), Colors::ColorRed);
	tap("Btn_Reward");
	wait(0.3);
	EXPECT_EQ(toast(), "竞技场荣誉积分不足");
	// Neither refusal took a request, as the client checks both conditions before it sends.
	EXPECT_EQ(server.asked("activiteTransformateFashion"), 0);
}

TEST_F(Costumes, BecomeYuanbaoIfTheLordHasThemAlready)
{
	visit();
	const practice::Goods costume = {{.em_properties = EMProperties::HERO_FASHION, .id = 101}};
	EXPECT_EQ(player->trade({}, costume), 0);
	EXPECT_EQ(player->money, 999);
	// The first costume was added to the list. This second one is owned already and brings 300
	// yuanbao instead: 999 becomes 1299, and the list keeps one entry.
	EXPECT_EQ(player->trade({}, costume), 0);
	EXPECT_EQ(player->money, 999 + 300);
	EXPECT_EQ(player->heroFashions.size(), 1);
}

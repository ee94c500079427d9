/*
 * Follows the star spirit as the lord's level rises: its labels, its stars and the celebration of
 * a new level. The tests set the lord's level on the server and watch the open screen react, or
 * reopen it to see a rise that came while it was closed.
 */
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "tests/Play.h"

#include "engine/Widget.h"

namespace {

class StarSpirit : public Play {
public:
	int starsShown()
	{
		int count = 0;
		for (int level = 1; level <= 10; ++level) {
			// Each shown star adds 1, as a bool counts as 0 or 1.
			count += shown("Panel_Attribute_" + std::to_string(level) + "/T_Image_Star_A");
		}
		return count;
	}
	// Taps the celebration of a new level away.
	void cheer()
	{
		ASSERT_TRUE(waitFor("TipsRecruit_Hero"));
		wait(3);
		EXPECT_TRUE(shown("T_Text_Congratuation"));
		tap("Panel_Shade");
		wait(0.5);
		EXPECT_FALSE(exists("TipsRecruit_Hero"));
	}
};

} // namespace

TEST_F(StarSpirit, GrowsWithTheLord)
{
	play("lv39");
	practice::Player& lord = server.player("lv39");
	open("starSpriteMainLayer");
	wait(0.5);
	EXPECT_EQ(text("T_textLevel"), "0阶");
	EXPECT_EQ(text("T_Text_Activation"), "未激活");
	EXPECT_EQ(text("T_Text_Textfight"), "0");
	EXPECT_EQ(text("Panel_Attribute_5/T_Label_Content"), "生命+5%  物攻+500  法攻+500");
	EXPECT_EQ(starsShown(), 0);
	EXPECT_FALSE(exists("TipsRecruit_Hero"));

	lord.level = 40;
	cheer();
	EXPECT_EQ(text("T_textLevel"), "1阶");
	EXPECT_EQ(text("T_Text_Activation"), "已激活");
	EXPECT_EQ(starsShown(), 1);
	EXPECT_GT(RoleProp::getRoleProperties().protossFightValue, 0);

	// Level 44 brings no new star level after the one at 40, so nothing may pop up.
	lord.level = 44;
	wait(3);
	EXPECT_FALSE(exists("TipsRecruit_Hero")) << "only a rise is celebrated";

	lord.level = 100;
	cheer();
	EXPECT_EQ(text("T_textLevel"), "10阶");
	EXPECT_EQ(starsShown(), 10);
	expectSameRecords();
}

// The lord usually rises in fights, while the screen is closed.
TEST_F(StarSpirit, CelebratesAtTheNextVisitAndOnlyOnce)
{
	play("lv39");
	open("starSpriteMainLayer");
	wait(0.5);
	tap("T_Btn_Back");
	wait(2);
	// Reaches star level 3 while the screen is closed. The next visit celebrates the rise once,
	// and the visit after that must stay quiet.
	server.player("lv39").level = 52;
	wait(3);
	open("starSpriteMainLayer");
	cheer();
	tap("T_Btn_Back");
	wait(2);
	open("starSpriteMainLayer");
	wait(3);
	EXPECT_EQ(text("T_textLevel"), "3阶");
	EXPECT_FALSE(exists("TipsRecruit_Hero"));
}

/*
 * Pushes notices from the practice server and checks the banner that runs over the scene: the
 * order and duration of notices, its place beside dialogs and the button for congratulations.
 * Times matter here, because a banner is followed by a pause and the next notice. The waits are
 * chosen to fall inside these phases, so changing one shifts all the checks after it.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/interact/InteractUser.h"
#include "kq/scene/SceneManager.h"
#include "practice/answers/News.h"
#include "tests/Play.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleEMError.h"

namespace {

// The server's news over a scene.
class Banners : public Play {
protected:
	void announce(const std::string& notice, int is_important = 0)
	{
		server.push("pushAlerts", {EMAlertType::NOTICE, notice, 0, 0, 0, 0, 0, is_important});
	}

	// The text of the banner, or "" between two banners.
	std::string banner() { return exists("Text_Notice") ? text("Text_Notice") : ""; }
};

} // namespace

TEST_F(Banners, FollowEachOther)
{
	play("lv10");
	for (const char* const notice : {"one", "two", "three"}) {
		announce(notice);
	}
	// Sent last, but it overtakes "two" and "three". It doesn't interrupt "one", which is already
	// on the screen.
	announce("urgent", 1);
	wait(0.2);
	EXPECT_EQ(banner(), "one");
	wait(3.5);
	EXPECT_EQ(banner(), "");
	wait(0.5);
	EXPECT_EQ(banner(), "urgent");
	wait(7.5);
	EXPECT_EQ(banner(), "urgent") << "important news stay longer";
	wait(4.5);
	EXPECT_EQ(banner(), "two");

	// The rest waits for the next scene.
	SceneManager::relpaceScene("SceneOfTests");
	wait(1);
	announce("four");
	wait(1);
	// This scene gets its banner by hand. "two" isn't repeated because it had already begun in the
	// scene before.
	open("NoticeShow");
	EXPECT_EQ(banner(), "three");
	wait(4.1);
	EXPECT_EQ(banner(), "four");
}

TEST_F(Banners, HideNoQuestion)
{
	play("lv10");
	announce("urgent", 1);
	wait(0.2);
	const auto bottom = [this] { return control("Panel_Board").worldBounds().y; };
	const double inTheCity = bottom();
	TipsLayer::show({.text = "？"});
	wait(0.5);
	// Compares the banner's lower edge with the upper edge of the question's box, which is its y
	// plus its height.
	EXPECT_GT(bottom(), control("Panel_TextBox").worldBounds().y + control("Panel_TextBox").contentSize().height);
	tap("TipsUi/T_Btn_Cancel");
	wait(0.5);
	EXPECT_EQ(bottom(), inTheCity);
	showCommonTip("toast");
	wait(0.2);
	EXPECT_EQ(bottom(), inTheCity);
}

TEST_F(Banners, LetThePlayerCongratulate)
{
	play("lv10");
	practice::Player& player = server.player("lv10");
	// With this count exactly one more congratulation is accepted. The client turns the second
	// down itself, so the server is asked once.
	player.congratulateNum = 20;
	const int coin = player.coin;
	practice::Player& neighbour = *player.world.players().front();
	for (const char* const name : {"关羽", "张飞"}) {
		practice::celebrate(neighbour, {.em_alertType = EMAlertType::NOTICE, .name = name});
	}
	wait(0.2);
	tap("Btn_Congratulate");
	EXPECT_FALSE(exists("Btn_Congratulate"));
	wait(0.3);
	EXPECT_EQ(text("T_Text_GainDetail"), "铜币 x 1000");
	EXPECT_EQ(player.coin, coin + 1000);
	EXPECT_TRUE(InteractUser::getInstance().congratulateId.contains(1000));

	wait(12);
	EXPECT_EQ(banner(), "张飞");
	tap("Btn_Congratulate");
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::CONGRATULATE_HAVE_MAX_TIMES));
	EXPECT_TRUE(exists("Btn_Congratulate"));
	EXPECT_EQ(server.asked("congratulateNotice"), 1);
}

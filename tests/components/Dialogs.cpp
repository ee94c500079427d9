/*
 * Plays through the things that can cover a screen: dialogs, the waiting bar, toasts, the fade
 * between screens and the loading bar. The tests open them through the client's own classes, tap
 * controls by name and let time pass, because an answer may count only after the dialog has
 * closed. Functions made by note() add to one string, which takeNotes() returns and empties, so a
 * comparison shows which answers counted and in what order.
 */
#include "tests/Play.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/dialog/WaitingBar.h"
#include "kq/model/DataWarehouse.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/EventManager.h"

#include "host/ZKGameScene.h"

#include "engine/Controls.h"
#include "engine/Director.h"

using engine::director;
using engine::make;

namespace {

// Dialogs, toasts and other things that cover a screen for a while.
class Dialogs : public Play {
public:
	// A function that records that it was called.
	std::function<void()> note(const std::string& name)
	{
		// The name is copied, but the fixture is held by pointer, so the function must not be
		// called after the test has ended.
		return [this, name] { noted += name + " "; };
	}

	std::string takeNotes() { return std::exchange(noted, ""); }

	// Waits until a dialog has opened or closed.
	void moment() { wait(0.3); }

	// Each call leaves its name and a space, as in "noted spent bought ".
	std::string noted;
};

} // namespace

TEST_F(Dialogs, AreAnsweredOnceAndCanOpenTheNextOne)
{
	// The answer opens the next dialog while the first one is going away, and the second must
	// survive that.
	TipsLayer::show({.title = "one", .text = "first?", .onOk = [this] {
		                 note("ok")();
		                 TipsLayer::show({.text = "second?", .onOk = note("also ok"), .onCancel = note("no")});
	                 }});
	moment();
	EXPECT_EQ(text("T_Title"), "one");
	EXPECT_FALSE(shown("Panel_Treasure"));
	tap("T_Btn_Commit");
	// Further taps on the shrinking dialog must neither answer it again nor cancel it: a single
	// "ok " is noted in the end.
	tapAtOnce("T_Btn_Commit");
	tapAtOnce("T_Btn_Cancel");
	EXPECT_EQ(takeNotes(), "") << "the dialog shrinks away first";
	moment();
	EXPECT_EQ(takeNotes(), "ok ");
	EXPECT_EQ(question(), "second?");
	tap("T_Btn_Cancel");
	moment();
	EXPECT_EQ(takeNotes(), "no ");
	EXPECT_EQ(question(), "");
}

TEST_F(Dialogs, ReplaceAnEarlierOneOfTheirKind)
{
	WaitingBar::create();
	TipsLayer::show({.text = "old", .onOk = note("old ok"), .onCancel = note("old no")});
	// The waiting bar must give way as soon as a dialog opens, before another frame.
	EXPECT_FALSE(WaitingBar::isUp());
	TipsLayer::show({.text = "new", .onOk = note("ok"), .onCancel = note("no")});
	moment();
	EXPECT_EQ(question(), "new");
	// This answer has not taken effect when the next dialog replaces the tapped one, so neither of
	// its functions may run.
	tap("T_Btn_Commit");
	TipsLayer::show({.text = "newest", .onCancel = note("no")});
	moment();
	EXPECT_EQ(takeNotes(), "") << "the functions of a replaced dialog are not called";
	tap("T_Btn_Cancel");
	TipsLayer::show({.text = "last"});
	moment();
	EXPECT_EQ(takeNotes(), "no ") << "the answer to a closing dialog still counts";
	agree();
	EXPECT_EQ(question(), "");
}

TEST_F(Dialogs, EachKindHasItsTexts)
{
	const auto parent = make<engine::Layer>();
	scene->addChild(parent);
	TipsWndSingle::show({.parent = parent.get(), .text = "take note", .onOk = note("noted")});
	moment();
	EXPECT_EQ(question(), "take note");
	// The dialog becomes a child of the parent it was given. The next one has no parent and is
	// found in the scene itself.
	EXPECT_EQ(parent->children().front()->z(), 100);
	agree();

	TipsBuyWnd::show({.title = "buy", .text = "so much?", .amount = "50", .onOk = note("spent")});
	moment();
	EXPECT_EQ(text("T_Text_Number"), "50");
	EXPECT_EQ(scene->childByTag(1000)->z(), 1000);
	agree();

	TipBuyMoneyWnd::show({.text = "ten more", .amount = "200", .onOk = note("bought")});
	moment();
	EXPECT_EQ(text("T_Title"), "购买") << "the kind has a title of its own";
	EXPECT_EQ(text("T_Text_Content") + text("T_Text_Money"), "ten more200");
	tap("Btn_Buy");
	moment();
	// The notes were not taken before, so the answers of all three kinds stand here together.
	EXPECT_EQ(takeNotes(), "noted spent bought ");

	// The number panel takes over the text from the usual box, and does so at once, without
	// waiting for the dialog to open.
	TipsLayer::show({.text = "7", .showNumberPanel = true});
	EXPECT_TRUE(shown("Panel_Treasure"));
	EXPECT_EQ(text("Panel_Treasure/T_Text_Number"), "7");
	EXPECT_FALSE(shown("Panel_TextBox/T_Text"));
}

TEST_F(Dialogs, ThatInsistComeBackUntilTheyAreAnswered)
{
	// A dialog insists for as long as the life it was given lasts, so these objects must outlive
	// the questions.
	engine::Living first;
	engine::Living second;
	TipsLayer::show({.text = "first", .onOk = note("first"), .insists = first.life()});
	TipsLayer::show({.text = "second", .onOk = note("second"), .insists = second.life()});
	TipsLayer::show({.text = "other"});
	moment();
	EXPECT_EQ(question(), "other");
	// Two dialogs are waiting behind this one. They come back in the order in which they were
	// shown, not the latest first.
	agree();
	EXPECT_EQ(question(), "first");
	SceneManager::relpaceScene("SceneOfTests");
	wait(0.3);
	EXPECT_EQ(question(), "first");
	// Another dialog replaces it before its answer counts.
	tap("T_Btn_Commit");
	TipsLayer::show({.text = "other"});
	moment();
	// This agrees to "other" and brings "first" back unanswered; the next agreement is the one
	// that counts for it.
	agree();
	EXPECT_EQ(takeNotes(), "");
	agree();
	EXPECT_EQ(takeNotes(), "first ");
	EXPECT_EQ(question(), "second");
	TipsLayer::show({.text = "other"});
	// "second" is hidden behind "other" at this moment. Once its life has ended, closing "other"
	// brings nothing back.
	second.endLife();
	agree();
	EXPECT_EQ(question(), "");
}

TEST_F(Dialogs, WaitForTheNextScene)
{
	SceneManager::relpaceScene("SceneOfTests");
	TipsLayer::show({.text = "now?"});
	frames();
	// This is another kind of dialog and does not replace the first. Both reach the new scene,
	// with the later one in front.
	TipsWndSingle::show({.text = "and now?"});
	wait(0.3);
	EXPECT_TRUE(exists("SceneOfTests"));
	EXPECT_EQ(question(), "and now?");
	agree();
	EXPECT_EQ(question(), "now?");
}

TEST_F(Dialogs, SeveralToastsCanBeVisible)
{
	showCommonTip("one");
	const double start = control("T_Panel_Tips").position().y;
	wait(0.3);
	EXPECT_NEAR(control("T_Panel_Tips").position().y, start + 40, 0.01);
	showCommonTip("two");
	EXPECT_EQ(toast(), "two");
	// The first toast is 0.88 seconds old after this wait and 0.93 after the next. The second
	// began 0.3 seconds later, so it should be gone at 1.2, just before the last check at 1.23.
	wait(0.58);
	EXPECT_EQ(scene->children().size(), 2);
	wait(0.05);
	EXPECT_EQ(scene->children().size(), 1) << "the first toast has gone after 0.9 seconds";
	EXPECT_EQ(toast(), "two");
	wait(0.3);
	EXPECT_EQ(toast(), "");
}

TEST_F(Dialogs, TheScreenChangesWhileItIsFadedOut)
{
	EventManager::getInstance().addEventListener(EventManager::LAYER_TRANSITION_END, note("clear"));
	showTransitionFade([this] {
		note("dark")();
		EXPECT_NEAR(scene->children().back()->opacity(), 255, 0.01);
	});
	// The checks come 0.08, 0.12 and 0.24 seconds after the start: the function must run between
	// the first two, while the cover is opaque, and the end must be announced by the third.
	wait(0.08);
	EXPECT_EQ(noted, "");
	wait(0.04);
	EXPECT_EQ(noted, "dark ");
	wait(0.12);
	EXPECT_EQ(noted, "dark clear ");
	EXPECT_TRUE(scene->children().empty());
}

TEST_F(Dialogs, TheSpinnerIsVisibleAfterAWhileOrATap)
{
	const auto isTurning = [this] { return shown("Circle1") && control("Panel_Shade").opacity() == 100; };
	WaitingBar::create();
	const engine::Node* const first = scene->childByTag(10);
	WaitingBar::create(make<engine::Layer>().get());
	EXPECT_EQ(scene->childByTag(10), first) << "there is only one spinner";
	// The spinner stays hidden for 45 frames and turns from the 46th on. A tap, as tried below
	// after 3 frames, shows it at once.
	frames(45);
	EXPECT_FALSE(isTurning());
	frames();
	EXPECT_TRUE(isTurning());
	WaitingBar::CloseWaiting();
	WaitingBar::CloseWaiting();
	EXPECT_FALSE(WaitingBar::isUp());

	const auto screen = make<engine::Layer>();
	scene->addChild(screen);
	WaitingBar::create(screen.get());
	frames(3);
	EXPECT_FALSE(isTurning());
	tapAt(director().centre());
	EXPECT_TRUE(isTurning());
	// The bar belongs to the layer it was given and has to go with it, without a call of
	// CloseWaiting().
	screen->removeFromParent();
	EXPECT_FALSE(WaitingBar::isUp());
}

TEST_F(Dialogs, ALoadingBarFollowsTheSceneThatLoads)
{
	const auto fight = ZKGameScene::create();
	DataWarehouse& hub = DataWarehouse::getInstance();
	hub.showLoading(*fight);
	fight->setLevelByName("pvp");
	EXPECT_EQ(control("T_loading_ProgressBar").percent(), 100);
	hub.removeLoading();
	// Loading again must not bring back a bar that has been removed.
	fight->setLevelByName("pvp");
	EXPECT_FALSE(exists("T_loading_ProgressBar"));
}

TEST_F(Dialogs, ControlsAreFoundByTheirKeysWhileTheyExist)
{
	DataWarehouse& hub = DataWarehouse::getInstance();
	const auto old = make<engine::Button>();
	auto button = make<engine::Button>();
	hub.registWiget(*old, "MainScene+btnHero");
	hub.registWiget(*button, "MainScene+btnHero");
	EXPECT_EQ(hub.findWiget("MainScene+btnHero"), button.get());
	// This releases the only owner of the button, so the hub must not keep it alive. Nor does the
	// key fall back to the older button, which still exists.
	button = nullptr;
	EXPECT_EQ(hub.findWiget("MainScene+btnHero"), nullptr);
	// The old button lives on here, so only unRegistAllWigets() can make the search fail.
	hub.registWiget(*old, "MainScene+btnRole");
	hub.unRegistAllWigets();
	EXPECT_EQ(hub.findWiget("MainScene+btnRole"), nullptr);
}

/*
 * Checks which taps of a quick series count, so that a tap meant for one control doesn't hit what
 * has just taken its place. The buttons add their names to `reached`, and tapQuickly() adds a
 * space after each tap. In the result "a  a " the first and the third tap have therefore reached
 * the button and the second one nothing. A wait of a second between two checks ends the series.
 */
#include "tests/Screen.h"

#include "engine/Controls.h"
#include "engine/EditBox.h"
#include "engine/Input.h"
#include "engine/Lists.h"

using namespace engine;

namespace {

// Taps one place about five times a second, and writes down what each tap reaches.
class Taps : public Screen {
protected:
	// At the default position each new button covers the ones added before it. The scene owns the
	// button, so the reference is valid until it is removed.
	Button& add(const std::string& name, bool isQuick = false, Point position = place)
	{
		const auto button = make<Button>();
		button->name = name;
		button->setPosition(position);
		button->setTakesQuickTaps(isQuick);
		button->onClick([this, name] { reached += name; });
		scene->addChild(button);
		return *button;
	}

	std::string tapQuickly(int count)
	{
		for (int i = 0; i < count; ++i) {
			tapAtOnce(place);
			reached += " ";
			wait(0.16);
		}
		return std::exchange(reached, "");
	}

	static constexpr Point place{300, 300};
	std::string reached;
};

} // namespace

TEST_F(Taps, OnTheSameControlAllCountOnlyIfItTakesQuickOnes)
{
	Button& button = add("a");
	// The taps are 0.16 seconds apart; the first, third and fifth count, which are 0.32 seconds
	// apart.
	EXPECT_EQ(tapQuickly(5), "a  a  a ") << "whoever taps steadily gets through";
	wait(1);
	int touches = 0;
	button.onTouch([&](Widget&, TouchPhase) { ++touches; });
	EXPECT_EQ(tapQuickly(2), "a  ");
	EXPECT_EQ(touches, 2) << "nobody hears of the second tap";
	wait(1);
	button.setTakesQuickTaps(true);
	EXPECT_EQ(tapQuickly(3), "a a a ");
	wait(1);
	// For example a button that first learns a skill and then raises it.
	button.setTakesQuickTaps(false);
	// Replaces the callback from add(), otherwise each click would write the name twice.
	button.onClick([&] {
		reached += "a";
		button.setTakesQuickTaps(true);
	});
	// The change made by the first click doesn't help the second tap yet, but the third and the
	// fourth both count.
	EXPECT_EQ(tapQuickly(4), "a  a a ");
}

TEST_F(Taps, AtAnotherPlaceCountAtOnce)
{
	add("a");
	add("b", false, {300, 200});
	// No time passes between these taps; the distance between the buttons is enough.
	tapAtOnce("a");
	tapAtOnce("b");
	tapAtOnce("a");
	EXPECT_EQ(reached, "aba");
}

TEST_F(Taps, ReachWhatHasComeUnderTheFingerOnlyAfterAPause)
{
	add("b", true);
	Button& first = add("a", true);
	first.onClick([&] {
		reached += "a";
		first.removeFromParent();
	});
	// The button below takes quick taps, and still none of the four that follow reaches it, since
	// it came under the finger during the series.
	EXPECT_EQ(tapQuickly(5), "a     ");
	wait(0.3);
	EXPECT_EQ(tapQuickly(2), "b b ");

	const auto field = make<EditBox>();
	field->setPosition(place);
	scene->addChild(field);
	tapAtOnce(place);
	EXPECT_NE(input().focus(), field.get()) << "no keyboard opens";
	wait(1);
	tapAtOnce(place);
	EXPECT_EQ(input().focus(), field.get());
}

TEST_F(Taps, ReachItWithoutAPauseOnceThePlayerMustHaveSeenIt)
{
	add("b", true);
	Button& first = add("a");
	first.onClick([&] {
		reached += "a";
		first.removeFromParent();
	});
	// Eight taps are lost. The tenth, nine intervals after the first, reaches the button below,
	// and the next one counts at once because this button takes quick taps.
	EXPECT_EQ(tapQuickly(11), "a         b b ") << "after one and a half seconds";
}

TEST_F(Taps, CloseOneScreenAfterTheOtherFromTheThirdOneOn)
{
	const auto addScreens = [this] {
		scene->removeAllChildren();
		wait(1);
		// Added from the bottom to the top, so "a" is closed first.
		for (const char* name : {"d", "c", "b", "a"}) {
			Button& button = add(name);
			button.setExit(true);
			button.onClick([this, name, &button] {
				reached += name;
				button.removeFromParent();
			});
		}
	};
	addScreens();
	// One tap is lost after the first screen. Once the second one is closed too, the third closes
	// with the very next tap.
	EXPECT_EQ(tapQuickly(4), "a  b c ");
	addScreens();
	control("a").setExit(false);
	EXPECT_EQ(tapQuickly(4), "a    ") << "who didn't want to leave sees the next screen first";
}

TEST_F(Taps, OnAPlainControlCountThreeTimesASecond)
{
	add("a");
	for (int i = 0; i < 6; ++i) {
		tapAtOnce(place);
		wait(0.33);
	}
	EXPECT_EQ(reached, "aaaaaa");
}

TEST_F(Taps, OnAShadeInterruptNoSeries)
{
	add("a", true);
	const auto shade = make<ColorLayer>(Color(), 0);
	scene->addChild(shade);
	shade->setVisible(false);
	for (const double pause : {0.0, 0.3}) {
		EXPECT_EQ(tapQuickly(1), "a ");
		shade->setVisible(true);
		wait(pause);
		// The invisible but active shade takes both taps.
		EXPECT_EQ(tapQuickly(2), "  ");
		shade->setVisible(false);
	}
	// The button counts again at once: it is still the same control, and the shade has not begun a
	// new series.
	EXPECT_EQ(tapQuickly(1), "a ");
}

TEST_F(Taps, MayFollowAFlickAtOnce)
{
	const auto list = make<ListView>();
	list->setContentSize({600, 400});
	scene->addChild(list);
	for (int row = 0; row < 9; ++row) {
		const auto panel = make<Panel>();
		panel->name = "row" + std::to_string(row);
		panel->setContentSize({600, 100});
		panel->onClick([this] { reached += "row"; });
		list->addChild(panel);
	}
	// Lets the list arrange its rows before it is touched.
	frames();
	input().touch(TouchPhase::Began, place);
	// This movement makes the touch a flick. If it clicked a row as well, the result below would
	// contain "row" twice.
	input().touch(TouchPhase::Moved, place + Point{0, 80});
	input().touch(TouchPhase::Ended, place + Point{0, 80});
	wait(0.1);
	EXPECT_EQ(tapQuickly(1), "row ");
}

TEST_F(Taps, AreIgnoredByAScreenThatHasJustOpenedByItself)
{
	// Tells the input that the content has changed, as a screen does when it opens.
	const auto openScreen = [this] { input().screenChanges(add("s")); };
	openScreen();
	EXPECT_EQ(tapQuickly(4), "    ");
	wait(0.3);
	EXPECT_EQ(tapQuickly(1), "s ");

	scene->removeAllChildren();
	wait(1);
	add("a", false, {300, 200}).onClick(openScreen);
	hold("a");
	wait(0.3);
	release();
	// The opening tap was at another place, so this one can't be meant for what was there before.
	EXPECT_EQ(tapQuickly(1), "s ") << "the player has opened it with a tap beside it";

	scene->removeAllChildren();
	wait(1);
	add("a").onClick(openScreen);
	hold("a");
	wait(0.3);
	release();
	EXPECT_EQ(tapQuickly(1), " ") << "the second tap follows the opening, however long the first one took";
}

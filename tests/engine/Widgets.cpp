/*
 * Drives the engine's controls through simulated taps, drags, wheel turns and typing, and checks
 * what they report and where they end up. Controls go into the scene under a name, and the helpers
 * of the test screen find them again by that name. Watched controls append their events to one
 * shared story, which a test compares and empties in the same step, so an expectation sees what
 * happened since the last one. Positions are in world units with y growing upwards, and moves are
 * relative to the last place of the finger. Later tests compute exact positions from sizes and
 * distances, so the numbers in them depend on one another.
 */
#include "tests/Screen.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/EditBox.h"
#include "engine/Input.h"
#include "engine/Lists.h"
#include "engine/Measure.h"
#include "engine/RichText.h"
#include "engine/Window.h"

#include <map>
#include <ranges>

using namespace engine;

namespace {

using Story = std::vector<std::string>;

class Widgets : public Screen {
protected:
	// Returns a reference that stays good while the scene holds the control. It is bound before
	// the pointer is moved into the scene, since the pointer can't be used afterwards.
	template <class T, class... Arguments>
	T& add(const std::string& name, Point position, Arguments&&... arguments)
	{
		auto widget = make<T>(std::forward<Arguments>(arguments)...);
		widget->name = name;
		widget->setPosition(position);
		T& added = *widget;
		scene->addChild(std::move(widget));
		return added;
	}

	// Records the control's touches and clicks.
	void watch(Widget& widget)
	{
		// The phase is the index into the names, so their order must be that of TouchPhase.
		// Setting this handler again replaces one that a test has put in its place.
		widget.onTouch([this](Widget& sender, TouchPhase phase) {
			static const char* const names[] = {"began", "moved", "ended", "cancelled"};
			story.push_back(sender.name + " " + names[static_cast<int>(phase)]);
		});
		// The name is copied here, so a control must have its name before it is watched. The touch
		// handler reads the name from the sender instead.
		widget.onClick([this, name = widget.name] { story.push_back(name + " clicked"); });
	}

	// Empties the story as it returns it. A call whose result is dropped discards the words so
	// far.
	Story told() { return std::exchange(story, {}); }

	Story story;
};

} // namespace

TEST_F(Widgets, ATapCallsTheHandlersAndLiftingOutsideCancels)
{
	watch(add<Button>("button", {200, 200}));
	tap("button");
	EXPECT_EQ(told(), (Story{"button began", "button ended", "button clicked"}));
	hold("button");
	move({5, 0});
	// The first move stays on the button and the second leaves it. Both are reported as moves, and
	// it is the place of the release that turns the end into a cancel without a click.
	move({300, 0});
	release();
	EXPECT_EQ(told(), (Story{"button began", "button moved", "button moved", "button cancelled"}));
}

TEST_F(Widgets, AControlMayTakeTouchesBesideItself)
{
	Widget& button = add<Button>("button", {200, 200});
	button.setContentSize({60, 40});
	// The button spans 170 to 230 across and 180 to 220 upwards. The reach extends it down to 150,
	// so a tap at 160 counts, while 230 above it and 240 to its right still miss.
	button.setReach({.bottom = 30});
	watch(button);
	tapAt({200, 160});
	EXPECT_EQ(told().back(), "button clicked");
	tapAt({200, 230});
	tapAt({240, 200});
	EXPECT_EQ(told(), Story());
}

TEST_F(Widgets, EnabledBrightAndTouchAreIndependent)
{
	Widget& below = add<Button>("below", {200, 200});
	// Both buttons cover the same place. The one added later lies on top, so a touch that it lets
	// through arrives at the one below.
	Widget& above = add<Button>("above", {200, 200});
	watch(below);
	watch(above);
	const auto reached = [&] {
		tap("above");
		// The last word tells who got the click. It is returned as a copy, because the story it
		// comes from is gone after this line.
		return told().back();
	};
	EXPECT_EQ(reached(), "above clicked");
	above.setBright(false);
	EXPECT_EQ(reached(), "above clicked");
	above.setEnabled(false);
	EXPECT_EQ(reached(), "below clicked");
	above.setEnabled(true);
	// Being bright is a mere look: it neither stopped the touches above nor comes back when the
	// control is enabled.
	EXPECT_FALSE(above.isBright());
	above.setTouchEnabled(false);
	EXPECT_EQ(reached(), "below clicked");
	EXPECT_TRUE(above.isEnabled());
	above.setTouchEnabled(true);
	// A fully transparent control still takes touches, unlike a hidden one.
	above.setOpacity(0);
	EXPECT_EQ(reached(), "above clicked");
	above.setVisible(false);
	EXPECT_EQ(reached(), "below clicked");
}

TEST_F(Widgets, EveryKindWithAHandlerTakesTouches)
{
	Widget& text = add<Text>("text", {200, 200}, "tap me");
	EXPECT_FALSE(text.isTouchEnabled());
	watch(text);
	tap("text");
	EXPECT_EQ(told().back(), "text clicked");
	// The first handler switched touch on for the text. Once touch has been switched off
	// explicitly, setting handlers again doesn't bring it back.
	text.setTouchEnabled(false);
	watch(text);
	tap("text");
	EXPECT_TRUE(told().empty());
}

TEST_F(Widgets, AHandlerMayRemoveItsScreenOrHideItsControl)
{
	Widget& button = add<Button>("button", {200, 200});
	watch(add<Button>("below", {200, 200}));
	// The button was added first and would lie under the other one. Raising it makes sure that the
	// touch reaches it, and that a touch passed on would show up in the story.
	scene->children().front()->setZ(1);
	watch(button);
	// This replaces the touch recorder but leaves the click recorder, so an empty story means that
	// the button wasn't clicked after hiding itself and that the control below got nothing.
	button.onTouch([&](Widget& sender, TouchPhase phase) {
		if (phase == TouchPhase::Began) {
			sender.setVisible(false);
		}
	});
	tap("button");
	EXPECT_TRUE(told().empty());
	button.setVisible(true);
	button.onTouch([](Widget& sender, TouchPhase phase) {
		// Removal at the end of the touch comes just before the click would be reported, and the
		// click must then be dropped.
		if (phase == TouchPhase::Ended) {
			sender.removeFromParent();
		}
	});
	tap("button");
	EXPECT_TRUE(told().empty());
	EXPECT_FALSE(exists("button"));
}

TEST_F(Widgets, ListenersRunBeforeAndAfterTheControls)
{
	watch(add<Button>("button", {200, 200}));
	// Adds a listener that writes its priority before each event. Claiming means that it wants the
	// rest of the touch, swallowing that nobody after it gets the touch.
	const auto listen = [&](int priority, bool claims, bool swallows) {
		const std::string name = std::to_string(priority);
		const auto note = [this, name](const char* what) {
			return [this, name, what](Point) { story.push_back(name + what); };
		};
		return input().listenTouch(priority, {.began =
		                                          [=, this](Point) {
			                                          story.push_back(name + " began");
			                                          return claims;
		                                          },
		                                      .moved = note(" moved"),
		                                      .ended = note(" ended"),
		                                      .swallows = swallows});
	};
	listen(1, true, false);
	listen(-1, true, false);
	listen(-2, false, true);
	tap("button");
	// Negative priorities run before the controls. Listener -2 swallows but doesn't claim, so it
	// stops nothing and hears no end. Listener 1 would come after the controls, but the button has
	// taken the touch.
	EXPECT_EQ(told(), (Story{"-2 began", "-1 began", "button began", "-1 ended", "button ended", "button clicked"}));
	// No control lies here, so the touch goes on to listener 1.
	tapAt({900, 600});
	EXPECT_EQ(told(), (Story{"-2 began", "-1 began", "1 began", "-1 ended", "1 ended"}));
	const Handle mask = listen(-10, true, true);
	tap("button");
	EXPECT_EQ(told(), (Story{"-10 began", "-10 ended"}));
	input().remove(mask);
	// Removing the same handle a second time must do no harm.
	input().remove(mask);

	// The touched node is chosen before the listeners run, so removing it doesn't pass the touch on.
	Widget& reveal = add<Panel>("reveal", {0, 0});
	reveal.setContentSize({960, 640});
	watch(reveal);
	input().listenTouch(-3, {.began = [&](Point) {
		reveal.removeFromParent();
		return true;
	}});
	tap("button");
	// Listener -3 writes nothing itself. Neither the button below the removed panel nor listener 1
	// hears of the touch, as it had already found its control.
	EXPECT_EQ(told(), (Story{"-2 began", "-1 began", "-1 ended"}));
}

TEST_F(Widgets, TheTopmostControlTakesTheTouch)
{
	// Makes a panel that fills the screen, so that the order of drawing alone decides who gets the
	// tap. The caller holds the pointer and adds the panel where it wants.
	const auto cover = [&](const char* name) {
		auto panel = make<Panel>();
		panel->name = name;
		panel->setContentSize({960, 640});
		watch(*panel);
		return panel;
	};
	const auto reached = [&] {
		tapAt({500, 300});
		return told().back();
	};
	const auto low = cover("low");
	const auto high = cover("high");
	const auto raised = cover("raised");
	const auto notice = cover("notice");
	// The order of adding is the reverse of the order in height for the last two, so z must decide
	// and not the time of adding.
	scene->addChild(raised, -5);
	scene->addChild(high, 2);
	scene->addChild(low, 1);
	EXPECT_EQ(reached(), "high clicked");
	// The global z outranks the z among siblings, which is still -5 here. The notification node
	// lies even above that.
	raised->setGlobalZ(200);
	EXPECT_EQ(reached(), "raised clicked");
	director().setNotificationNode(notice);
	EXPECT_EQ(reached(), "notice clicked");
	director().setNotificationNode(nullptr);
	raised->removeFromParent();
	high->setVisible(false);
	EXPECT_EQ(reached(), "low clicked");
}

TEST_F(Widgets, ACheckBoxSwitchesBeforeItsHandlersRun)
{
	auto& box = add<CheckBox>("box", {200, 200});
	watch(box);
	box.onChange([&](bool selected) { story.push_back(selected ? "on" : "off"); });
	// A change made by code doesn't call the handler for changes, only a tap does.
	box.setSelected(true);
	EXPECT_TRUE(told().empty());
	tap("box");
	EXPECT_EQ(told(), (Story{"box began", "off", "box ended", "box clicked"}));
	tapAtOnce("box");
	EXPECT_EQ(told(), Story()) << "the second click of a double click";
	// The box is off, so the tap switches it on and the handler then switches it off. If the
	// switch came after the handler, the box would end up selected.
	box.onTouch([](Widget& sender, TouchPhase phase) {
		if (phase == TouchPhase::Ended) {
			sender.setSelected(false);
		}
	});
	tap("box");
	EXPECT_FALSE(box.isSelected());
	told();
	watch(box);
	// The box goes away in the middle of its own tap, right after switching. The end of the touch
	// and the click must not be reported any more.
	box.onChange([&](bool) { box.removeFromParent(); });
	tap("box");
	EXPECT_EQ(told(), (Story{"box began"}));
}

TEST_F(Widgets, UnsuitableCallsAreLoggedAsMistakes)
{
	Widget& bar = add<ProgressBar>("expBar", {200, 200});
	bar.setPercent(33.5);
	EXPECT_EQ(bar.percent(), 33.5);
	// Values beyond the range are brought to its limit without a complaint, unlike the text below,
	// which a bar can't have.
	bar.setPercent(250);
	EXPECT_EQ(bar.percent(), 100);
	EXPECT_TRUE(takeMistakes().empty());
	bar.setText("12");
	EXPECT_EQ(takeMistakes(), (Story{"the progress bar \"expBar\" has no text"}));
	EXPECT_EQ(bar.text(), "");
}

TEST_F(Widgets, AMissingControlHasAHiddenStandIn)
{
	auto& panel = add<Panel>("panel", {0, 0});
	// The namespace is needed, because the fixture has a control function of its own that would
	// hide this one.
	Text& title = engine::control<Text>(panel, "T_Title");
	title.setText("unseen");
	engine::control<Text>(panel, "T_Title").setText("unseen");
	engine::control(panel, "T_Icon").setPicture("unseen");
	EXPECT_EQ(takeMistakes(), (Story{"no control \"T_Title\" in \"panel\"", "no control \"T_Icon\" in \"panel\""}));
	EXPECT_FALSE(exists("T_Title"));
	add<Button>("T_List", {0, 0});
	engine::control<ListView>(*scene, "T_List").addChild(make<Panel>());
	EXPECT_EQ(takeMistakes(), (Story{"\"T_List\" is a button, not a list"}));
	auto& list = add<ListView>("list", {0, 0});
	engine::control(list, "T_Cell");
	EXPECT_EQ(takeMistakes(), (Story{"no control \"T_Cell\" in \"list\""}));
	EXPECT_TRUE(list.children().empty());
}

TEST_F(Widgets, APictureWithoutArtShowsItsSubject)
{
	Studio studio;
	const Color green{40, 200, 0};
	Widget& icon = add<Image>("T_IconItem", {200, 200});
	icon.setPicture("texture/missing.png", {"赤兔", green});
	// The colour at this place of the icon is the reference for the checks below. It needn't be
	// the exact colour of the subject, just clearly more green than red.
	const Color field = studio.colorAt({170, 170});
	EXPECT_GT(field.green, field.red + 30);
	// A frame without art leaves the icon below it visible.
	add<Image>("T_IconFrame", {200, 200}, "texture/HeroCommon/ItemFrame_9.png");
	EXPECT_EQ(studio.colorAt({170, 170}), field);
	// Without a subject, the new picture must drop the colour of the old one.
	icon.setPicture("texture/other.png");
	EXPECT_NE(studio.colorAt({170, 170}), field);
}

TEST_F(Widgets, ACloneHasTheLookButNoHandlers)
{
	auto& panel = add<Panel>("panel", {100, 100});
	panel.setContentSize({200, 100});
	auto button = make<Button>("Buy");
	button->name = "button";
	button->setPictures("normal.png", "pressed.png");
	button->setPosition({100, 50});
	watch(*button);
	auto text = make<Text>("one line");
	const Size asLargeAsItsText = text->contentSize();
	panel.addChild(button);
	panel.addChild(text, 3);
	const auto copy = panel.clone();
	copy->setPosition({500, 300});
	copy->name = "copy";
	scene->addChild(copy);
	// Changing the original after the copy was made shows that the two share no state: the copy
	// still says \"Buy\".
	button->setText("Sold");
	// The class name is needed, because the local variable hides the function of the fixture.
	EXPECT_EQ(Screen::text("copy/button"), "Buy");
	EXPECT_EQ(control("copy/button").picture(Look::Pressed), "pressed.png");
	EXPECT_EQ(copy->children().back()->contentSize(), asLargeAsItsText);
	EXPECT_EQ(copy->children().back()->z(), 3);
	tap("copy/button");
	EXPECT_TRUE(told().empty());
}

TEST_F(Widgets, AListStacksItsItemsAndScrollsWithADrag)
{
	auto& list = add<ListView>("list", {100, 100});
	list.setContentSize({200, 150});
	for (const int height : {60, 40, 80, 100}) {
		auto cell = make<Panel>();
		cell->name = "cell" + std::to_string(height);
		cell->setContentSize({180, static_cast<double>(height)});
		watch(*cell);
		list.addChild(cell);
	}
	// The world position gives the lower edge of a cell, and adding its height gives the upper
	// one. The list reaches from 100 to 250, so the first cell starts with its top at 250.
	const auto top = [&](const char* name) {
		return control(name).toWorld().move.y + control(name).contentSize().height;
	};
	EXPECT_EQ(top("cell60"), 250);
	EXPECT_EQ(top("cell40"), 190);
	EXPECT_EQ(top("cell80"), 150);
	tap("cell60");
	EXPECT_EQ(told().back(), "cell60 clicked");

	int scrolls = 0;
	list.onScroll([&] { ++scrolls; });
	hold("cell60");
	move({0, 30});
	EXPECT_EQ(top("cell60"), 280);
	// The content is 60 + 40 + 80 + 100 = 280 high and the list 150, which leaves 130 to scroll.
	// The drag stops there, and the last cell moves from 70 to 200.
	move({0, 1000});
	release();
	// As soon as the list scrolls, it takes the touch away from the cell, which is told so by a
	// cancel.
	EXPECT_EQ(told(), (Story{"cell60 began", "cell60 cancelled"}));
	EXPECT_EQ(scrolls, 2);
	EXPECT_EQ(list.scrolledPercent(), 100);
	EXPECT_EQ(top("cell100"), 200);

	watch(list);
	list.bounces = true;
	hold("cell100");
	move({0, 100});
	// With bouncing, the drag of 100 past the end moves the content by 30 only, and after the
	// release it slides back.
	EXPECT_EQ(top("cell100"), 230);
	release();
	wait(0.3);
	EXPECT_EQ(top("cell100"), 200);
	hold("cell100");
	move({0, -30});
	// This brings the finger back to where it started. The touch must still count as a drag and
	// not end as a click.
	move({0, 30});
	move({0, -20});
	release();
	EXPECT_EQ(told().back(), "list cancelled");
	list.scrollToChild(control("cell40"), 0.5);
	wait(0.6);
	EXPECT_EQ(top("cell40"), 250);
	// To bring this cell to the top the list would have to scroll by 180, but it ends at 130.
	// Without a duration it jumps at once.
	list.scrollToChild(control("cell100"));
	EXPECT_EQ(list.scrolledPercent(), 100);

	// Clipped parts of the content take no touches.
	const Widget& first = control("cell60");
	// After scrolling by 130, the cell lies between 320 and 380, above the list's upper edge at
	// 250. Its middle is a place where nothing of it can be seen.
	tapAt(first.toWorld() * Point{90, 30});
	EXPECT_TRUE(told().empty());
	control("cell80").removeFromParent();
	EXPECT_EQ(list.innerSize().height, 200);
	// The content has shrunk to 200, so at most 50 can be scrolled. The list must move back from
	// 130 to 50, or empty space would show below the last cell.
	EXPECT_EQ(top("cell100"), 200);
	list.scrollToPercent(0, 0.5);
	wait(0.6);
	EXPECT_EQ(top("cell60"), 250);
}

TEST_F(Widgets, TheWheelScrollsTheListUnderTheMouse)
{
	using Direction = ScrollView::Direction;
	// The wheel turns vertically in both rounds. A horizontal list translates that into a movement
	// to the side.
	for (const auto& [direction, goal] :
	     {std::pair(Direction::Vertical, Point{0, 60}), {Direction::Horizontal, {60, 0}}}) {
		auto& list = add<ListView>("list", {100, 100});
		list.setContentSize({200, 200});
		list.setDirection(direction);
		auto cell = make<Panel>();
		cell->name = "cell";
		cell->setContentSize({500, 500});
		watch(*cell);
		list.addChild(cell);
		input().scroll({200, 200}, {0, 60});
		EXPECT_EQ(list.passed(), goal);
		// Turning back by more than has been scrolled stops at the beginning.
		input().scroll({200, 200}, {0, -200});
		EXPECT_EQ(list.passed(), Point());
		input().scroll({400, 400}, {0, 60});
		EXPECT_EQ(list.passed(), Point()) << "the mouse is beside it";
		list.removeFromParent();
	}
	EXPECT_TRUE(told().empty()) << "nothing was tapped";
}

TEST_F(Widgets, AScrollViewStartsAtTheTop)
{
	auto& view = add<ScrollView>("view", {0, 0});
	view.setContentSize({300, 100});
	view.setInnerSize({100, 160});
	// The inner size can't be smaller than the view: the width of 100 is raised to 300, while the
	// height of 160 stays.
	EXPECT_EQ(view.innerSize(), (Size{300, 160}));
	auto cell = make<Panel>();
	cell->setPosition({0, 110});
	view.addChild(cell);
	// The content is 60 higher than the view, and its top is aligned with the view's top. So it
	// hangs 60 below, and the cell appears at 110 - 60 = 50. Half of the way, 30, brings it to 80.
	EXPECT_EQ(cell->worldPosition(), (Point{0, 50}));
	// A vertical view ignores horizontal drags.
	EXPECT_FALSE(view.claimsDrag({30, 5}));
	view.scrollToPercent(50);
	EXPECT_EQ(cell->worldPosition(), (Point{0, 80}));
}

TEST_F(Widgets, ATableHasCellsOnlyForVisibleRows)
{
	auto& table = add<TableView>("table", {0, 0});
	table.setContentSize({200, 100});
	int made = 0;
	int rows = 1000;
	table.setSource({.count = [&] { return rows; },
	                 .height = [](int) { return 40.0; },
	                 .cell =
	                     [&](int row, NodePtr free) {
		                     // The table offers a cell that it no longer shows, or null if it has
		                     // none. The cast holds because this source makes nothing but texts.
		                     const auto cell = free ? std::static_pointer_cast<Text>(free) : make<Text>();
		                     made += free ? 0 : 1;
		                     cell->setText(std::to_string(row));
		                     return cell;
	                     }});
	const auto shownRows = [&] {
		std::map<double, std::string> fromAbove;
		for (const NodePtr& cell : table.children()) {
			// The order of the children needn't be that of the rows, since cells are used again.
			// The negated height as the key sorts them from top to bottom.
			fromAbove[-cell->toWorld().move.y] = dynamic_cast<Text&>(*cell).text();
		}
		Story all;
		std::ranges::copy(fromAbove | std::views::values, std::back_inserter(all));
		return all;
	};
	EXPECT_EQ(shownRows(), (Story{"0", "1", "2"}));
	hold("table");
	move({0, 60});
	EXPECT_EQ(shownRows(), (Story{"1", "2", "3"}));
	move({0, 20000});
	release();
	// The two moves add up to 20060, which is 501.5 rows of 40. Visible is 20060 to 20160, that is
	// the lower half of row 501 and the rows 502 and 503.
	EXPECT_EQ(shownRows(), (Story{"501", "502", "503"}));
	// A view of 100 can touch four rows of 40 at most, for example from 30 to 130, so more cells
	// than that would mean that free ones aren't used again.
	EXPECT_LE(made, 4);
	// The source reads this variable by reference, and the reload makes the table ask again. The
	// old scroll position lies far behind the new end and must be given up.
	rows = 2;
	table.reload();
	EXPECT_EQ(shownRows(), (Story{"0", "1"}));
}

TEST_F(Widgets, PagesTurnByCodeAndBySwipe)
{
	auto& pages = add<PageView>("pages", {100, 100});
	pages.setContentSize({300, 200});
	for (int i = 0; i < 3; ++i) {
		auto page = make<Panel>();
		page->setContentSize({300, 200});
		pages.addChild(page);
	}
	std::vector<int> turned;
	pages.onTurn([&](int page) { turned.push_back(page); });
	pages.scrollToPage(2);
	// The handler is called when the page has arrived, not when the turn begins.
	EXPECT_TRUE(turned.empty());
	wait(0.5);
	const auto swipe = [&](double distance) {
		hold("pages");
		move({distance, 0});
		release();
		wait(0.5);
	};
	swipe(100);
	swipe(20);
	pages.setSwipe(false);
	swipe(100);
	tap("pages");
	wait(0.5);
	pages.scrollToPage(9);
	wait(0.5);
	// The swipe of 100 leads from page 2 back to page 1. Up to the call for page 9 the view stays
	// there and reports page 1 just once more. Page 9 doesn't exist, so the last page, 2, is
	// shown.
	EXPECT_EQ(turned, (std::vector<int>{2, 1, 1, 2}));
	EXPECT_EQ(pages.children()[2]->worldPosition(), (Point{100, 100}));

	pages.scrollToPage(1);
	wait(0.1);
	pages.setContentSize({400, 200});
	wait(0.5);
	// Page 1 began at 300 when the turn started and begins at 400 now. The goal has to follow the
	// new width, or the view would stop between two pages.
	EXPECT_EQ(pages.passed(), (Point{400, 0})) << "the view has grown while the page was turning";
}

TEST_F(Widgets, AnEditBoxTakesInputAfterATap)
{
	auto& box = add<EditBox>("account", {300, 300});
	add<EditBox>("password", {300, 200}).setPassword(true);
	box.onEdit([&](EditBox::Event event) {
		// The event is the index, so the order must be that of EditBox::Event.
		static const char* const names[] = {"began", "changed", "return", "ended"};
		story.push_back(names[static_cast<int>(event)]);
	});
	// No field has the focus yet, so this goes nowhere.
	input().type("lost");
	box.setText("关羽");
	box.setMaxLength(4);
	tap("account");
	input().type("a\tb张飞");
	input().erase();
	// The limit counts characters, not bytes. The tab is dropped, \"a\" and \"b\" fill the four
	// places, the rest is cut off, and erasing takes the \"b\".
	EXPECT_EQ(box.text(), "关羽a");
	input().type("\n");
	input().type("lost");
	// Setting the text by code reports nothing. The two changes are the typing and the erasing.
	// The line break ends the input, so what is typed after it is lost.
	EXPECT_EQ(told(), (Story{"began", "changed", "changed", "return", "ended"}));
	type("password", "secret");
	EXPECT_EQ(text("password"), "secret");

	// The tab key leads from field to field.
	EditBox::focusNext();
	EXPECT_EQ(input().focus(), &box);
	input().type("x");
	EXPECT_EQ(box.text(), "x") << "input replaces a selected text";
	EditBox::focusNext(true);
	// The text is selected after moving back to this field, but a line break just ends the input
	// and doesn't replace it.
	input().type("\n");
	EXPECT_EQ(text("password"), "secret");
	tap("account");
	box.selectAll();
	input().erase();
	EXPECT_EQ(box.text(), "");
	control("password").setVisible(false);
	// The other field is hidden and must be skipped, which leads round to the same box.
	EditBox::focusNext();
	EXPECT_EQ(input().focus(), &box);
	tapAt({900, 600});
	EXPECT_EQ(input().focus(), nullptr);
}

TEST_F(Widgets, NamesOfControlsBecomeReadable)
{
	// Prefixes for the kind of control, folders and the file extension are dropped, and the rest
	// is split before capitals.
	const std::pair<const char*, const char*> cases[] = {{"T_Btn_RewardAll", "Reward All"},
	                                                     {"btnDailyMission", "Daily Mission"},
	                                                     {"Button_264", "264"},
	                                                     {"T_Icon", "Icon"},
	                                                     {"UIStudio/UI/Language/MainScene/PackUp.png", "Pack Up"}};
	for (const auto& [name, readable] : cases) {
		EXPECT_EQ(readableName(name), readable);
	}
}

TEST_F(Widgets, TextIsMeasuredWithoutAFont)
{
	// A Latin letter counts half the font size and a Chinese character the whole: 10 + 10 + 20.
	EXPECT_EQ(textWidth("ab关", 20), 40);
	const struct {
		std::string_view text;
		double width;
		std::vector<std::string_view> lines;
	} cases[] = {
	    {"one two three", 80, {"one two ", "three"}},
	    {"三国三国三国", 50, {"三国", "三国", "三国"}},
	    {"abcdefgh", 30, {"abc", "def", "gh"}},
	    {"a\n\nb", 0, {"a", "", "b"}},
	    {"三国", 1, {"三", "国"}},
	    // Punctuation stays with its word.
	    {"桃园结义，三国", 80, {"桃园结", "义，三国"}},
	    {"他说：“好！”", 80, {"他说：", "“好！”"}},
	    {"第1章 (一)", 60, {"第1章 ", "(一)"}},
	    {"，，，", 40, {"，，", "，"}},
	};
	for (const auto& [text, width, lines] : cases) {
		EXPECT_EQ(textLines(text, 20, width), lines) << text;
	}
	EXPECT_EQ(textLines("one two three", 20, 30, 2).size(), 2u);
	auto& label = add<Text>("label", {0, 0}, "三国三国三国", 20);
	EXPECT_EQ(label.contentSize(), (Size{120, 24}));
	label.setContentSize({50, 0});
	// A height of 0 leaves the height to the text: two characters fit into 50, which makes three
	// lines of 24.
	EXPECT_EQ(label.contentSize(), (Size{50, 72}));
	auto& rich = add<RichText>("rich", {0, 0});
	rich.setContentSize({100, 100});
	rich.append({.text = "张飞 ", .fontSize = 20});
	rich.append({.text = "三国三国", .color = Color{255, 0, 0}, .fontSize = 30});
	EXPECT_EQ(rich.text(), "张飞 三国三国");
	// After the first part, 50 wide, one character of 30 still fits into 100. The other three make
	// the second line, 90 wide. Both lines contain the larger font and are 36 high.
	EXPECT_EQ(rich.textSize(), (Size{90, 72}));
}

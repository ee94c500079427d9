/*
 * Checks on which copy of a layout an animation plays, and when the callbacks given to play() are
 * called. load() builds the layout "Trial" once and then loads further copies by its name.
 * "Appear" lasts half a second, while "Arrow" repeats every 0.2 seconds. The callbacks write into
 * `story`, which told() returns and empties, so an empty result means that none has been called
 * since the last check.
 */
#include "tests/Screen.h"

#include "engine/Controls.h"
#include "engine/Json.h"
#include "engine/Layout.h"
#include "engine/Timeline.h"

using namespace engine;

namespace {

using Story = std::vector<std::string>;

class TimelinesTest : public Screen {
protected:
	std::shared_ptr<Widget> load()
	{
		if (layouts().find("Trial")) {
			return layouts().load("Trial");
		}
		return layouts().build("Trial", *readJson(R"({"name": "root", "kind": "panel", "children": [
			{"name": "box", "kind": "panel", "pos": [100, 100], "size": [50, 50]}],
			"timelines": {
				"Appear": {"tracks": [
					{"control": "box", "property": "move", "keys": [[0, [0, 200]], [0.5, [0, 0]]]},
					{"control": "box", "property": "opacity", "keys": [[0, 0], [0.25, 255]]},
					{"control": "box", "property": "visible", "keys": [[0, false], [0.1, true]]}]},
				"Arrow": {"length": 0.2, "loop": true, "tracks": [
					{"control": "box", "property": "rotation", "keys": [[0, 0], [0.2, 360]]}]}}})"));
	}

	std::function<void()> note(const std::string& what)
	{
		return [this, what] { story.push_back(what); };
	}

	Story told() { return std::exchange(story, {}); }

	Story story;
};

} // namespace

TEST_F(TimelinesTest, AnimateTheNewestCopyOfALayoutEvenWithOtherParents)
{
	const auto old = load();
	scene->addChild(old);
	const auto root = load();
	// The name counts with or without ".json". The animation goes to `root`, the copy loaded last,
	// not to the one in the scene.
	timelines().play("Trial.json", "Appear", note("ended"));
	wait(1);
	// The copy is not in a scene yet.
	EXPECT_TRUE(told().empty());
	const NodePtr box = root->children().front();
	// The control leaves its layout but keeps its animation, whose time begins to run only now.
	box->removeFromParent(false);
	scene->addChild(box);
	frames(3);
	EXPECT_FALSE(box->isVisible());
	wait(0.2);
	EXPECT_TRUE(box->isVisible());
	// The offset of 200 above the box's own 100 shrinks to 0 within 30 frames. After 3 and 12
	// frames half of it is left, so y is about 200.
	EXPECT_NEAR(box->position().y, 300 - 200 * 15 / 30.0, 10);
	EXPECT_TRUE(told().empty());
	wait(0.4);
	EXPECT_EQ(box->position(), (Point{100, 100}));
	EXPECT_EQ(box->opacity(), 255);
	EXPECT_EQ(told(), (Story{"ended"}));
	EXPECT_EQ(old->children().front()->position(), (Point{100, 100}));
}

TEST_F(TimelinesTest, CallEveryEndCallbackOnceAndNeverInsidePlay)
{
	scene->addChild(load());
	timelines().play("Trial", "Appear", note("first"));
	wait(0.3);
	// Starts the animation again from the beginning. The first callback isn't lost, but comes
	// together with the second one when the new round ends.
	timelines().play("Trial", "Appear", note("second"));
	timelines().play("Trial", "Arrow", note("round"));
	timelines().play("Trial", "Missing", note("missing"));
	timelines().play("Nowhere", "Missing", note("nowhere"));
	EXPECT_TRUE(told().empty());
	EXPECT_EQ(logged().size(), 2u);
	frames(2);
	// What can't be played is logged, and its callback still comes with the next frames, so that
	// nobody waits forever.
	EXPECT_EQ(told(), (Story{"missing", "nowhere"}));
	wait(0.4);
	// An endless animation reports the end of its first round and no later one.
	EXPECT_EQ(told(), (Story{"round"}));
	wait(1);
	EXPECT_EQ(told(), (Story{"first", "second"}));
}

TEST_F(TimelinesTest, ReleaseStopsOnlyTheCopyThatLeaves)
{
	const auto staying = load();
	const auto leaving = load();
	scene->addChild(staying);
	scene->addChild(leaving);
	timelines().play("Trial", "Appear", note("leaving"));
	leaving->onNodeEvent([](NodeEvent event) {
		if (event == NodeEvent::ExitTransitionStart) {
			// Runs while the layout is leaving, when a newer copy is already playing under the
			// same name. Only the animation of the leaving copy may stop, and its callback is
			// never called.
			timelines().release("Trial.json");
		}
	});
	const auto newest = load();
	scene->addChild(newest);
	timelines().play("Trial", "Appear", note("newest"));
	leaving->removeFromParent();
	// A name without animations is ignored.
	timelines().release("Nobody");
	wait(1);
	EXPECT_EQ(told(), (Story{"newest"}));
	timelines().play("Trial", "Appear", note("released"));
	// Three ways to end an animation without its callback follow: releasing it, removing its
	// layout, and clearing everything.
	timelines().release("Trial");
	timelines().play("Trial", "Appear", note("removed"));
	newest->removeFromParent();
	wait(1);
	timelines().play("Trial", "Appear", note("cleared"));
	timelines().clear();
	wait(1);
	EXPECT_TRUE(told().empty());
}

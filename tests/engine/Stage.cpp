/*
 * Checks in which order nodes, scenes, timers, actions and listeners act, and that their callbacks
 * may change or destroy what is just being processed. Tests with the fixture have an engine of
 * their own and move its time by hand with frame(). Callbacks write into `story`, and told() hands
 * this over and empties it, so each check sees only what happened since the one before. The first
 * scene runs at once, but later changes of scene wait for the next frame. The last test creates
 * and ends its engine itself to see what becomes of unfinished work.
 */
#include "engine/Actions.h"
#include "engine/Background.h"
#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Events.h"
#include "engine/Http.h"
#include "engine/Input.h"
#include "engine/Node.h"
#include "engine/Scheduler.h"
#include "engine/Single.h"
#include "engine/Socket.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <ranges>
#include <thread>

using namespace engine;

namespace {

class Stage : public testing::Test {
protected:
	void frames(int count)
	{
		while (count-- > 0) {
			running.frame(1.0 / 60);
		}
	}

	// Creates a node that records its events in `story`.
	std::shared_ptr<Node> watched(const std::string& name)
	{
		auto node = make<Node>();
		node->name = name;
		node->onNodeEvent([this, name](NodeEvent event) {
			// Indexed by the value of the event, so the names must stay in the order of NodeEvent.
			static const char* const names[] = {"enter", "finish", "exitStart", "exit", "cleanup"};
			story.push_back(name + " " + names[static_cast<int>(event)]);
		});
		return node;
	}

	std::vector<std::string> told() { return std::exchange(story, {}); }

	// Removes a timer or listener of any kind.
	static void drop(Handle handle)
	{
		scheduler().cancel(handle);
		events().remove(handle);
		input().remove(handle);
	}

	// Declared before the engine and so destroyed after it: nodes that end with the engine still
	// write into the story.
	std::vector<std::string> story;
	std::vector<Handle> handles;
	Engine running;
};

using Story = std::vector<std::string>;

} // namespace

TEST_F(Stage, ParentsEnterBeforeTheirChildrenAndLeaveAfterThem)
{
	auto scene = make<Scene>();
	director().runScene(scene);
	auto parent = watched("parent");
	parent->addChild(watched("child"));
	scene->addChild(parent);
	// Entering takes two passes over the tree: all nodes enter before the first one finishes.
	EXPECT_EQ(told(), (Story{"parent enter", "child enter", "parent finish", "child finish"}));

	// With false the node leaves without a cleanup and can be added again, which gives the four
	// events of entering once more. The plain call below cleans up too, children first.
	parent->removeFromParent(false);
	EXPECT_EQ(told(), (Story{"child exitStart", "parent exitStart", "child exit", "parent exit"}));
	scene->addChild(parent);
	EXPECT_EQ(told().size(), 4u);
	parent->removeFromParent();
	EXPECT_EQ(told(), (Story{"child exitStart", "parent exitStart", "child exit", "parent exit", "child cleanup",
	                         "parent cleanup"}));
}

TEST_F(Stage, NodesThatNeverEnteredGetTheEventsOfLeaving)
{
	// Nobody keeps the returned pointer, so the node is destroyed at the end of this statement.
	watched("lost");
	EXPECT_EQ(told(), (Story{"lost exitStart", "lost exit", "lost cleanup"}));
}

TEST_F(Stage, HandlersMayRemoveTheirOwnScreen)
{
	struct Screen : Node {
		void close()
		{
			// The scene holds the only lasting pointer to this node, so this call gives up its
			// last regular owner. The assignment after it works only if the node is kept alive
			// until the callback has returned.
			removeFromParent();
			name = "still here";
		}
	};
	auto scene = make<Scene>();
	director().runScene(scene);
	auto screen = make<Screen>();
	// The timer takes a raw pointer, because a shared one would keep the screen alive. life() ends
	// the timer together with the screen.
	scheduler().once(
	    0.01, [raw = screen.get()] { raw->close(); }, screen->life());
	// Due in the same frame as the timer above, as 0.01 is less than 1/60, but later in turn. By
	// then the screen is gone, so it must not tick.
	scheduler().every(
	    0.01, [&] { story.push_back("tick"); }, screen->life());
	scene->addChild(std::move(screen));
	frames(3);
	EXPECT_TRUE(scene->children().empty());
	EXPECT_TRUE(told().empty());
}

TEST_F(Stage, TimersCarryRemaindersOverAndNeverCatchUp)
{
	int ninths = 0;
	int frameTicks = 0;
	int fast = 0;
	scheduler().every(1.0 / 9, [&] { ++ninths; });
	scheduler().every(1.0 / 60, [&] { ++frameTicks; });
	frames(60 * 60);
	// A ninth of a second is 6.67 frames. If each tick began counting at zero again, it would come
	// every 7 frames, only 514 times in this minute instead of 540.
	EXPECT_EQ(ninths, 9 * 60);
	EXPECT_EQ(frameTicks, 60 * 60);
	const Handle handle = scheduler().every(0.02, [&] { ++fast; });
	running.frame(1);
	// The long frame covers 50 intervals of 0.02 seconds, yet the timer runs once.
	EXPECT_EQ(fast, 1);
	scheduler().cancel(handle);
	// Cancelling a handle a second time has no effect.
	scheduler().cancel(handle);
	running.frame(1);
	EXPECT_EQ(fast, 1);
}

TEST_F(Stage, TheLastChangeOfSceneInAFrameCounts)
{
	auto first = make<Scene>();
	first->addChild(watched("first"));
	director().runScene(first);
	auto second = make<Scene>();
	second->addChild(watched("second"));
	auto third = make<Scene>();
	third->addChild(watched("third"));
	// Forgets how the first scene entered.
	told();
	director().replaceScene(second);
	director().pushScene(third);
	EXPECT_EQ(director().runningScene(), first.get());
	frames(1);
	// The replacement has been overruled by the push, so `second` never enters, and the first
	// scene stays below the third one without a cleanup.
	EXPECT_EQ(told(), (Story{"first exitStart", "first exit", "third enter", "third finish"}));
	director().popScene();
	frames(1);
	EXPECT_EQ(told(), (Story{"third exitStart", "third exit", "third cleanup", "first enter", "first finish"}));

	auto fourth = make<Scene>();
	fourth->addChild(watched("fourth"));
	director().pushScene(fourth);
	frames(1);
	told();
	// Replaces the whole stack, not only its top: the first scene, which waits below the fourth,
	// is cleaned up too.
	director().replaceScene(second);
	frames(1);
	EXPECT_EQ(director().runningScene(), second.get());
	EXPECT_EQ(told(), (Story{"fourth exitStart", "fourth exit", "fourth cleanup", "first cleanup", "second enter",
	                         "second finish"}));
}

TEST_F(Stage, SequencesCarryTheRestOfAFrameIntoTheNextStep)
{
	auto scene = make<Scene>();
	director().runScene(scene);
	auto node = make<Node>();
	scene->addChild(node);
	node->run(sequence(moveBy(0.1, {10, 0}), moveBy(0.1, {10, 0}), call([&] { node->pause(); }), fadeOut(0.1)));
	running.frame(0.15);
	// The first move takes 0.1 of the 0.15 seconds and ends at 10; the remaining 0.05 are half of
	// the second move, which adds 5.
	EXPECT_NEAR(node->position().x, 15, 1e-9);
	running.frame(0.1);
	EXPECT_NEAR(node->position().x, 20, 1e-9);
	running.frame(1);
	// The node paused itself between two steps, so neither the rest of that frame nor this whole
	// second reaches the fading.
	EXPECT_EQ(node->opacity(), 255);
	node->resume();
	running.frame(0.05);
	// Half of the fading is over. Had the 0.05 seconds left at the pause been counted, the opacity
	// would be 0 already.
	EXPECT_NEAR(node->opacity(), 127.5, 1e-9);
	node->run(sequence(call([&] { node->stopActions(); }), call([&] { story.push_back("never"); })));
	node->setOpacity(0);
	running.frame(0.01);
	running.frame(1);
	// The older fading still moves first in the short frame, to 0.06 of its 0.1 seconds, and
	// overwrites the opacity set by hand: 255 * 0.4 = 102. Then the new sequence stops all
	// actions, itself included, so its second call never comes.
	EXPECT_NEAR(node->opacity(), 102, 1e-9);
	EXPECT_TRUE(told().empty());
}

// Ten frames of a tenth of a second add up to a little less than a second.
TEST_F(Stage, ActionsEndExactlyAtTheirGoal)
{
	auto scene = make<Scene>();
	director().runScene(scene);
	double fraction = 0;
	scene->run(moveTo(1, {0.3, 100}));
	scene->run(during(1, [&](double now) { fraction = now; }));
	for (int i = 0; i < 10; ++i) {
		running.frame(0.1);
	}
	// Compared without tolerance: the last step has to deliver exactly 1 and the goal itself, not
	// a sum of small steps.
	EXPECT_EQ(fraction, 1);
	EXPECT_EQ(scene->position(), (Point{0.3, 100}));
}

TEST_F(Stage, ParallelActionsContinueAfterAPauseOfTheWholeScene)
{
	auto scene = make<Scene>();
	director().runScene(scene);
	auto node = make<Node>();
	scene->addChild(node);
	node->run(together(call([&] { scene->pause(); }), easeBackOut(moveBy(1, {100, 0}))));
	frames(30);
	// The call pauses the scene before the move beside it has advanced, and the half second of
	// pause doesn't count for the move.
	EXPECT_EQ(node->position().x, 0);
	scene->resume();
	running.frame(0.5);
	// This easing shoots beyond its goal on the way and returns to it at the end.
	EXPECT_GT(node->position().x, 105);
	running.frame(0.5);
	EXPECT_NEAR(node->position().x, 100, 1e-9);
}

TEST_F(Stage, ActionsMayStopThemselvesInExtraFrames)
{
	auto node = make<Node>();
	director().setNotificationNode(node);
	director().setNotificationNode_update(node.get());
	// The first frame lasts less than 0.03 seconds, so the wait ends later. The sequence then
	// stops itself from within, and its next step must not follow.
	node->run(sequence(wait(0.03), call([&] { node->stopActions(); }), call([&] { story.push_back("never"); })));
	frames(1);
	for (int i = 0; i < 5; ++i) {
		director().drawNotificationNode();
	}
	frames(5);
	EXPECT_TRUE(told().empty());
}

TEST_F(Stage, EventsReachTheListenersOfThatMoment)
{
	events().listen(
	    "news", [&](const Value& data) { story.push_back("late " + data.text()); }, 1);
	// Captured by reference, because the handle exists only after the listener below has been
	// added.
	Handle removed;
	events().listen(
	    "news",
	    [&](const Value&) {
		    story.push_back("early");
		    // That listener is still waiting for its turn in this dispatch, and must not get it
		    // any more.
		    events().remove(removed);
		    // Listeners added during a dispatch hear only of later ones.
		    events().listen("news", [&](const Value&) { story.push_back("new"); });
	    },
	    -1);
	removed = events().listen("news", [&](const Value&) { story.push_back("removed"); });
	events().dispatch("news", "now");
	EXPECT_EQ(told(), (Story{"early", "late now"}));
}

// Timers, listeners and actions own detached nodes here, which are destroyed with them and then add and remove others.
TEST_F(Stage, CallbacksMayAddAndRemoveOthersWhileTheyAreDestroyed)
{
	auto scene = make<Scene>();
	director().runScene(scene);
	// The callback that captures the node is its only owner. Removing the callback therefore runs
	// the cleanup below in the middle of the removal.
	const auto detached = [this] {
		auto node = make<Node>();
		node->onNodeEvent([this](NodeEvent event) {
			// At the end of the engine there may be no scene any more, and then nothing is added.
			Node* const running = director().runningScene();
			if (event != NodeEvent::Cleanup || !running) {
				return;
			}
			story.push_back("cleanup");
			// The first three handles belong to the first round. Removing one of that round
			// destroys those of the second round too, nested in the same removal.
			std::ranges::for_each(std::views::drop(handles, 3), drop);
			running->stopAction(1);
			// So many additions that a container in the middle of a removal may have to grow.
			for (int i = 0; i < 50; ++i) {
				scheduler().every(1, [] {});
				events().listen("news", [](const Value&) {});
				input().listenTouch(i, {.began = [](Point) { return false; }});
				running->run(wait(1));
			}
		});
		return node;
	};
	for (int i = 0; i < 2; ++i) {
		handles.push_back(scheduler().every(1, [node = detached()] {}));
		handles.push_back(events().listen("news", [node = detached()](const Value&) {}));
		handles.push_back(input().listenTouch(i, {.began = [node = detached()](Point) { return false; }}));
		// The number of the round is also the tag by which stopAction() finds the sequence.
		scene->run(sequence(wait(1), call([node = detached()] {})), i);
	}
	drop(handles.front());
	frames(1);
	drop(handles[1]);
	drop(handles[2]);
	scene->stopAction(0);
	frames(1);
	// Four owners in each of two rounds, and each node is cleaned up just once.
	EXPECT_EQ(told().size(), 8u);
}

TEST(EndOfTheEngine, CancelsPendingWorkAndSendsTheEventsOfLeaving)
{
	int left = 0;
	// Creates a scene that counts its own cleanup and then uses the engine once more, at a time
	// when the engine may already be ending.
	const auto leaves = [&left](std::function<void()> last) {
		auto node = make<Scene>();
		node->onNodeEvent([&left, last = std::move(last)](NodeEvent event) {
			if (event == NodeEvent::Cleanup) {
				++left;
				last();
			}
		});
		return node;
	};
	// Created first, so it is destroyed after most other objects but still uses them.
	struct Model {
		~Model()
		{
			// Even a timer created this late has to be dropped together with the scene it holds.
			scheduler().once(1, [scene = std::move(last)] {});
		}
		std::shared_ptr<Scene> last;
	};
	{
		const Engine running;
		single<Model>().last = leaves([] { events().dispatch("over"); });
		director().runScene(leaves([] { director().replaceScene(make<Scene>()); }));
		// The engine is const here, so the frame goes through the pointer from current().
		running.current()->frame(1.0 / 60);
		director().replaceScene(leaves([&] { director().replaceScene(leaves([] {})); }));
		director().setNotificationNode(leaves([] { director().setNotificationNode(nullptr); }));
		events().listen("over", [scene = leaves([] { events().dispatch("over"); })](const Value&) {});
		http().get(
		    "http://127.0.0.1:9/", [](bool, int, const std::string&) { FAIL(); }, Life::endless());
		Socket socket("nowhere.invalid", 80, true);
		socket.connect();
		// The task ends only when it is asked to stop, so the engine has to ask before it waits.
		// The returned function must not be called any more.
		background().run(
		    [](const std::stop_token& stop) -> Background::Result {
			    while (!stop.stop_requested()) {
				    std::this_thread::yield();
			    }
			    return [] { FAIL(); };
		    },
		    Life::endless());
	}
	EXPECT_EQ(Engine::current(), nullptr);
	// The scenes of the model, of the start, of the replacement, of the replacement's own cleanup,
	// of the notification node and of the listener. The plain scene isn't counted.
	EXPECT_EQ(left, 6);
}

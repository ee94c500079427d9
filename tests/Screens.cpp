/*
 * Tests the rules that all screens share: in which order they are told of entering and leaving,
 * that their timers and listeners end with them, how scene changes follow each other, and what
 * becomes of their requests. Telling writes its hooks into one common story, which told() empties,
 * so each expectation covers only what has happened since the last call. Busy and Speaker count
 * their callbacks instead. Tests of requests first bring the player into the city, as they need a
 * server that answers.
 */
#include "tests/Play.h"

#include "kq/component/WaitingBar.h"
#include "kq/interact/InteractChat.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Layout.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/GameOverManager.h"
#include "kq/scene/Scene.h"
#include "kq/util/EventManager.h"
#include "kq/util/SceneManager.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"
#include "engine/Events.h"

using engine::director;
using engine::make;

namespace {

using Story = std::vector<std::string>;

// What happens to the screens of these tests, in order.
Story& story()
{
	return engine::single<Story>();
}

Story told()
{
	return std::exchange(story(), {});
}

// A screen or a scene that tells what it goes through.
template <class Base>
class Telling : public Base {
public:
	explicit Telling(std::string called) : called(std::move(called)) {}

private:
	void onEnter() override { tell("enters"); }
	void onEnterTransitionFinish() override { tell("is there"); }
	void OnExit() override { tell("is gone"); }
	void dtor() override { tell("leaves"); }
	void tell(const char* what) { story().push_back(called + " " + what); }

	const std::string called;
};

// Starts one of everything and counts what comes of it.
class Busy : public Layer {
public:
	Busy()
	{
		const auto count = [this] { ++calls; };
		listen(EventManager::getInstance(), EventManager::EQUIP_CHANGED, count);
		every(0.1, count);
		once(0.5, count);
		// Returning false keeps the poll going, so it counts like a timer.
		poll(0.1, 100, [this] {
			++calls;
			return false;
		});
		// The wrapped callback can still be called after the screen has left, but then does
		// nothing.
		later = whileHere(count);
	}

	// Sets off the two callbacks that need a trigger, so a living screen gives at least 2 even if
	// no time has passed.
	int callsSince()
	{
		later();
		EventManager::getInstance().dispatchEvent({EventManager::EQUIP_CHANGED});
		return std::exchange(calls, 0);
	}

private:
	std::function<void()> later;
	int calls = 0;
};

// Says something to the world, and counts how often it was heard.
template <class Base>
class Speaker : public Base {
public:
	void say(Refusal refusal = Refusal::Toast)
	{
		// The base depends on the template's argument, so ask() is found only with the `Base::` in
		// front. The callback runs for answers, not for refusals.
		Base::ask(
		    InteractChat::getInstance().sayToWorld("喝!"), [this](const Event&) { ++heard; }, refusal);
	}

	int heard = 0;
};

class Screens : public Play {
public:
	// The scene owns the new screen. The reference is good only as long as the scene or somebody
	// else keeps it.
	template <class T, class... Arguments>
	T& add(Arguments&&... arguments)
	{
		const auto screen = make<T>(std::forward<Arguments>(arguments)...);
		director().runningScene()->addChild(screen);
		return *screen;
	}
};

// With somebody to talk to.
class Requests : public Screens {
public:
	Requests()
	{
		play();
		goOn();
	}
};

// Lets SceneManager build the scene by this name and pass it one string, under which it tells its
// story.
const ScreenEntry<Telling<Scene>, std::string> entry("SceneTelling");

} // namespace

TEST_F(Screens, TellWhatTheyGoThrough)
{
	SceneManager::relpaceScene("SceneTelling", "the city");
	wait(0.1);
	auto& window = add<Telling<Layer>>("a window");
	EXPECT_EQ(told(), (Story{"the city enters", "the city is there", "a window enters", "a window is there"}));

	SceneManager::pushScene("SceneTelling", "a preview");
	frames();
	// A covered scene is gone but doesn't leave, since it comes back. Children go before their
	// parent, and on the way back the parent enters first.
	EXPECT_EQ(told(), (Story{"a window is gone", "the city is gone", "a preview enters", "a preview is there"}));
	SceneManager::popScene();
	frames();
	EXPECT_EQ(told(), (Story{"a preview leaves", "a preview is gone", "the city enters", "a window enters",
	                         "the city is there", "a window is there"}));

	window.removeFromParent();
	EXPECT_EQ(told(), (Story{"a window leaves", "a window is gone"}));
	// Nobody keeps the cell, so it ends at once, and it is told to leave although it has never
	// entered.
	make<Telling<Layout>>("a cell that nobody has seen");
	EXPECT_EQ(told().front(), "a cell that nobody has seen leaves");
}

TEST_F(Screens, WhatTheyStartEndsWithThem)
{
	auto& screen = add<Busy>();
	wait(0.55);
	// In 0.55 seconds the repeated timer runs five times, the single one once and the poll five
	// times; callsSince() adds its two.
	EXPECT_EQ(screen.callsSince(), 5 + 1 + 5 + 2);

	SceneManager::pushScene("SceneTelling", "a preview");
	wait(0.25);
	EXPECT_GE(screen.callsSince(), 4 + 2) << "whoever is covered goes on";
	SceneManager::popScene();
	frames();

	// Held beyond its removal so that the counter can still be read. It is leaving the scene that
	// ends the callbacks, not the end of the object.
	const auto kept = std::static_pointer_cast<Busy>(director().runningScene()->children().back());
	screen.removeFromParent();
	wait(1);
	EXPECT_EQ(kept->callsSince(), 0);
}

TEST_F(Screens, OneSceneHasGoneBeforeTheNextIsMade)
{
	SceneManager::relpaceScene("SceneTelling", "the city");
	wait(0.1);
	add<Telling<Layer>>("a window");
	told();
	SceneManager::relpaceScene("SceneTelling", "a fight");
	SceneManager::relpaceScene("SceneTelling", "the fight of a double tap");
	frames();
	// After one frame the old scene is gone and the new one not yet made. The second change was
	// asked for while the first was under way and is ignored, so its scene never enters.
	EXPECT_EQ(told(), (Story{"a window leaves", "the city leaves", "a window is gone", "the city is gone"}));
	EXPECT_TRUE(SceneManager::isChanging());
	wait(0.1);
	EXPECT_FALSE(SceneManager::isChanging());
	EXPECT_EQ(told(), (Story{"a fight enters", "a fight is there"}));
}

TEST_F(Screens, WhoQuitsAFightComesBackToTheCity)
{
	GameOverManager::listenGameOverQuit(*director().runningScene());
	engine::events().dispatch(ZK_GAME_EVENT_GAME_QUIT);
	waitFor("SceneMain");
	frames(2);
	// The listener went with the scene it was given, so the event no longer changes anything.
	engine::events().dispatch(ZK_GAME_EVENT_GAME_QUIT);
	EXPECT_FALSE(SceneManager::isChanging());
}

TEST_F(Screens, ThatAreStillToBeBuiltTellTheirNames)
{
	open("ChapterChest", 1, 3);
	EXPECT_EQ(text("ChapterChest"), "ChapterChest");
	tap("ChapterChest");
	EXPECT_FALSE(exists("ChapterChest"));
}

TEST_F(Screens, ComplainAboutArgumentsThatDoNotFit)
{
	SceneManager::relpaceScene("SceneTelling", 7, "surplus");
	wait(0.1);
	// One mistake is the number in place of a string, the other the surplus argument. Taking them
	// keeps TearDown() from failing the test.
	EXPECT_EQ(takeMistakes().size(), 2);
	// Arguments may be left out.
	open("SceneTelling");
}

TEST_F(Requests, AreSentOnceAndAnsweredOnce)
{
	auto& screen = add<Speaker<Layer>>();
	server.setSilent(true);
	screen.say();
	// The same request is still unanswered, so this one is dropped and the server counts one.
	screen.say();
	wait(1);
	EXPECT_TRUE(WaitingBar::isUp());
	server.setSilent(false);
	wait(0.2);
	EXPECT_FALSE(WaitingBar::isUp());
	EXPECT_EQ(screen.heard, 1);
	EXPECT_EQ(server.asked("sayToWorld"), 1);
	screen.say();
	wait(0.2);
	EXPECT_EQ(screen.heard, 2);
}

TEST_F(Requests, ARefusalIsShownAsTheScreenWantsIt)
{
	auto& screen = add<Speaker<Layer>>();
	const std::string why = LocaleEMError::label(EMError::STRING_ILLEGAL);
	// Each row has the kind of refusal, the expected toast and the expected dialog; the reason
	// appears in one of the two or in neither.
	for (const auto& [refusal, line, dialog] :
	     {std::tuple(Refusal::Toast, why, std::string()), std::tuple(Refusal::Dialog, std::string(), why),
	      std::tuple(Refusal::Silence, std::string(), std::string())}) {
		server.refuse("sayToWorld", EMError::STRING_ILLEGAL);
		screen.say(refusal);
		wait(0.3);
		EXPECT_EQ(toast(), line);
		EXPECT_EQ(question(), dialog);
		EXPECT_FALSE(WaitingBar::isUp());
		if (!dialog.empty()) {
			agree();
		}
		// Lets the toast disappear, or the next round would find it.
		wait(1);
	}
	EXPECT_EQ(screen.heard, 0);
}

TEST_F(Requests, EndWithTheLineAndMayBeSentAgain)
{
	auto& screen = add<Speaker<Layer>>();
	server.setSilent(true);
	screen.say();
	server.disconnectClients();
	server.setSilent(false);
	wait(0.3);
	EXPECT_FALSE(WaitingBar::isUp());
	screen.say();
	EXPECT_FALSE(WaitingBar::isUp()) << "nothing leaves while the line is down";
	goOn();
	screen.say();
	wait(0.3);
	// Only the third call is answered: the first was lost with the line, and the second never went
	// out.
	EXPECT_EQ(screen.heard, 1);
}

TEST_F(Requests, OfAPanelKeepTheWholeScreenWaitingUntilItLeaves)
{
	const auto screen = make<Layer>();
	director().runningScene()->addChild(screen);
	const auto panel = make<Speaker<Layout>>();
	screen->addChild(panel);
	server.setSilent(true);
	panel->say();
	constexpr int spinner = 10;
	// The waiting bar hangs in the layer around the panel, where it is found by its tag, and not
	// in the panel itself.
	EXPECT_TRUE(screen->childByTag(spinner));
	panel->removeFromParent();
	EXPECT_FALSE(WaitingBar::isUp());
	server.setSilent(false);
	wait(0.3);
	// The panel is still held here when the server speaks again, yet its callback must not run
	// after it has left the screen.
	EXPECT_EQ(panel->heard, 0);
}

TEST_F(Requests, ThatThisServerDoesNotKnowSayWhy)
{
	class Stranger : public Layer {
	public:
		void go()
		{
			Request unsupported = InteractChat::getInstance().sayToWorld("喝!");
			unsupported.id = 0;
			ask(unsupported, nullptr);
		}
	};
	add<Stranger>().go();
	// No frame has run since the request, so the toast comes from the client itself and not from a
	// reply.
	EXPECT_EQ(toast(), LocaleGlobal::FUNNOTOPEN);
	EXPECT_FALSE(WaitingBar::isUp());
}

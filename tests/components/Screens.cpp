/*
 * Checks what screens and scenes share: their lifecycle hooks, the end of their timers and
 * listeners, the handling of exceptions, and requests to the server. Small helper classes record
 * hooks, start timers or send a chat message, and the tests then add, cover, replace or remove
 * them. Hooks are collected in one global list that each check empties. Two tests open every
 * registered screen, so a new screen is covered as soon as it is registered. Scene changes and
 * replies need frames, which is why nearly every step is followed by a wait.
 */
#include "tests/Play.h"

#include "kq/component/dialog/WaitingBar.h"
#include "kq/component/frame/Windows.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/interact/InteractChat.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Layout.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/GameOverManager.h"
#include "kq/model/HandlerCache.h"
#include "kq/scene/Scene.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/EventManager.h"
#include "vtk/PlayerField.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Hero.h"

#include "host/ZKGameScene.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Events.h"

#include <set>

using engine::director;
using engine::make;

namespace {

using Hooks = std::vector<std::string>;

// The lifecycle hooks that were called, in order.
Hooks& hooks()
{
	return engine::single<Hooks>();
}

Hooks takeHooks()
{
	// Leaves an empty list behind, so each check sees only the hooks called since the one before.
	return std::exchange(hooks(), {});
}

// How many texts the player can read.
int countTexts(const engine::Node& node)
{
	// Children of a hidden node can't be seen either, whatever their own visibility is.
	if (!node.isVisible()) {
		return 0;
	}
	const auto* const widget = dynamic_cast<const engine::Widget*>(&node);
	int texts = widget && !widget->text().empty() ? 1 : 0;
	for (const engine::NodePtr& child : node.children()) {
		texts += countTexts(*child);
	}
	return texts;
}

// A screen or a scene that records the calls of its lifecycle hooks.
template <class Base>
class Recorder : public Base {
public:
	explicit Recorder(std::string title) : title(std::move(title)) {}

private:
	void onEnter() override { record("enter"); }
	void onEnterTransitionFinish() override { record("entered"); }
	void OnExit() override { record("exit"); }
	void dtor() override { record("dtor"); }
	void record(const char* hook) { hooks().push_back(title + " " + hook); }

	const std::string title;
};

// Starts one of everything that ends with a screen, and counts the calls.
class Busy : public Layer {
public:
	Busy()
	{
		const auto count = [this] { ++calls; };
		listen(EventManager::getInstance(), EventManager::EQUIP_CHANGED, count);
		every(0.1, count);
		once(0.5, count);
		// Returning false keeps the poll going, so it counts again at each interval.
		poll(0.1, 100, [this] {
			++calls;
			return false;
		});
		// The wrapped function can still be called after the screen has been removed, but then
		// does nothing.
		later = whileHere(count);
	}

	int takeCalls()
	{
		// Triggers the two sources that don't run by time. While the screen is in use, they add 2
		// to the result.
		later();
		EventManager::getInstance().dispatchEvent({EventManager::EQUIP_CHANGED});
		return std::exchange(calls, 0);
	}

private:
	std::function<void()> later;
	int calls = 0;
};

// Sends a chat message and counts the successful replies.
template <class Base>
class Speaker : public Base {
public:
	void say(Refusal refusal = Refusal::Toast)
	{
		// The prefix is needed because Base is a template parameter, and names from such a base
		// aren't found without it.
		Base::ask(
		    InteractChat::getInstance().sayToWorld("喝!"), [this](const Event&) { ++replies; }, refusal);
	}

	int replies = 0;
};

class Screens : public Play {
public:
	// Puts the screen straight into the running scene. The reference is only good while the screen
	// stays there.
	template <class T, class... Arguments>
	T& add(Arguments&&... arguments)
	{
		const auto screen = make<T>(std::forward<Arguments>(arguments)...);
		director().runningScene()->addChild(screen);
		return *screen;
	}
};

// The tests of requests need a connection to the game server.
class Requests : public Screens {
public:
	Requests()
	{
		play();
		goOn();
	}
};

// Registers the scene by name, so that SceneManager can create it with a title as its argument.
const ScreenEntry<Recorder<Scene>, std::string> entry("SceneRecorder");

} // namespace

TEST_F(Screens, CallTheirLifecycleHooksInOrder)
{
	SceneManager::relpaceScene("SceneRecorder", "city");
	wait(0.1);
	auto& window = add<Recorder<Layer>>("window");
	EXPECT_EQ(takeHooks(), (Hooks{"city enter", "city entered", "window enter", "window entered"}));

	SceneManager::pushScene("SceneRecorder", "preview");
	frames();
	// The covered city only exits and gets no dtor, because it returns when the preview is popped.
	// Children exit before their scene and enter after it.
	EXPECT_EQ(takeHooks(), (Hooks{"window exit", "city exit", "preview enter", "preview entered"}));
	SceneManager::popScene();
	frames();
	// A scene that is given up gets its dtor before its exit.
	EXPECT_EQ(takeHooks(),
	          (Hooks{"preview dtor", "preview exit", "city enter", "window enter", "city entered", "window entered"}));

	window.removeFromParent();
	EXPECT_EQ(takeHooks(), (Hooks{"window dtor", "window exit"}));
	make<Recorder<Layout>>("unused cell");
	// A node that was never added to anything is still told about its end.
	EXPECT_EQ(takeHooks().front(), "unused cell dtor");
}

TEST_F(Screens, EndTheirListenersAndTimersWhenRemoved)
{
	auto& screen = add<Busy>();
	wait(0.55);
	// After 0.55 seconds: 5 calls from the repeated timer, 1 from the single one, 5 from the poll,
	// and 2 made by takeCalls itself.
	EXPECT_EQ(screen.takeCalls(), 5 + 1 + 5 + 2);

	SceneManager::pushScene("SceneRecorder", "preview");
	wait(0.25);
	// In 0.25 seconds the timer and the poll run twice each. The single timer is already over.
	EXPECT_GE(screen.takeCalls(), 4 + 2) << "a covered scene continues";
	SceneManager::popScene();
	frames();

	// This pointer keeps the object alive after its removal, so the count can still be read. It
	// also shows that removal ends the calls, and not destruction.
	const auto kept = std::static_pointer_cast<Busy>(director().runningScene()->children().back());
	screen.removeFromParent();
	wait(1);
	EXPECT_EQ(kept->takeCalls(), 0);
}

TEST_F(Screens, AreReleasedBeforeTheNextSceneIsCreated)
{
	SceneManager::relpaceScene("SceneRecorder", "city");
	wait(0.1);
	add<Recorder<Layer>>("window");
	takeHooks();
	SceneManager::relpaceScene("SceneRecorder", "fight");
	SceneManager::relpaceScene("SceneRecorder", "ignored");
	frames();
	// Both nodes are gone before "fight" is created. The second request came during the change and
	// was dropped, so "ignored" never appears.
	EXPECT_EQ(takeHooks(), (Hooks{"window dtor", "city dtor", "window exit", "city exit"}));
	EXPECT_TRUE(SceneManager::isChanging());
	wait(0.1);
	EXPECT_FALSE(SceneManager::isChanging());
	EXPECT_EQ(takeHooks(), (Hooks{"fight enter", "fight entered"}));
}

TEST_F(Screens, QuittingAFightLeadsToTheCity)
{
	GameOverManager::listenGameOverQuit(*director().runningScene());
	engine::events().dispatch(ZK_GAME_EVENT_GAME_QUIT);
	waitFor("SceneMain");
	frames(2);
	engine::events().dispatch(ZK_GAME_EVENT_GAME_QUIT);
	// In the city the event has nothing left to do and must not start another change.
	EXPECT_FALSE(SceneManager::isChanging());
}

TEST_F(Screens, UnknownOnesShowAPlaceholder)
{
	open("ChapterChest", 1, 3);
	EXPECT_EQ(takeMistakes(), std::vector<std::string>{"unknown screen: ChapterChest"});
	EXPECT_EQ(text("ChapterChest"), "ChapterChest");
	// The placeholder can be closed with a tap, so the player isn't stuck behind it.
	tap("ChapterChest");
	EXPECT_FALSE(exists("ChapterChest"));
}

TEST_F(Screens, AreClosedAfterAnException)
{
	// Throws from a timer, a listener or a button, depending on `way`. Each of these calls has to
	// catch the exception, report it and close the screen.
	class Faulty : public Layer {
	public:
		explicit Faulty(int way)
		{
			const auto fail = [] { throw std::out_of_range("no such hero"); };
			switch (way) {
			case 1: once(0, fail); break;
			case 2: listen(EventManager::getInstance(), EventManager::EQUIP_CHANGED, fail); break;
			default:
				const auto button = make<engine::Button>("", contentSize());
				button->setPosition(director().centre());
				button->name = "Button";
				onRelease(*button, fail);
				addChild(button);
			}
		}
	};
	for (const int way : {1, 2, 3}) {
		// The screen may be destroyed during the wait, so only its life is kept and not a
		// reference.
		const engine::Life life = add<Faulty>(way).life();
		wait(0.1);
		EventManager::getInstance().dispatchEvent({EventManager::EQUIP_CHANGED});
		if (way == 3) {
			tap("Button");
		}
		// One mistake for each round also means that the closed screen didn't fail a second time.
		EXPECT_EQ(takeMistakes(), Hooks{"exception: no such hero"});
		EXPECT_FALSE(life) << way;
	}
}

TEST_F(Screens, OpenWhateverNumbersTheServerSends)
{
	play("lv80");
	goOn();
	InteractUser& player = InteractUser::getInstance();
	for (const double number : {-1e9, 1e9}) {
		SCOPED_TRACE(number);
		for (const PlayerField& field : PlayerField::all()) {
			if (field.length == 0) {
				// Overwrites the player's fields as a push from the server would, with numbers far
				// outside their usual range.
				applyPush(*player.user, field.push, engine::Value::list({number, number}));
			}
		}
		player.announceChange();
		for (const screens::Registered& each : screens::all()) {
			// Scenes would replace the running one, so only the other screens are opened.
			if (!each.name.starts_with("Scene")) {
				const engine::NodePtr screen = screens::create(each.name, each.example());
				open(screen);
				wait(0.05);
				screen->removeFromParent();
			}
		}
		for (const std::string& mistake : takeMistakes()) {
			// Other mistakes, such as complaints about the odd values, are accepted. Only
			// exceptions fail the test.
			EXPECT_FALSE(mistake.starts_with("exception")) << mistake;
		}
	}
}

TEST_F(Screens, AreFilledEvenIfTheConnectionIsLostWhileTheyOpen)
{
	// These lead away from the city or belong below all others, and the last one hears that there is no war.
	const std::set<std::string_view> others{"MainUILayer", "MissionFailedResultLayer", "RoleName",
	                                        "GuildCityKingPrepare"};
	play("lv60-busy");
	goOn("lv60-busy");
	const auto textsIn = [this](const screens::Registered& each, bool isInterrupted) {
		const engine::NodePtr screen = screens::create(each.name, each.example());
		// Has to come before the screen opens, so that its requests are still unanswered when the
		// connection breaks.
		server.setSilent(isInterrupted);
		open(screen);
		if (isInterrupted) {
			wait(0.1);
			server.disconnectClients();
			// The server must answer again before the client reconnects, or the new connection
			// would hang as well.
			server.setSilent(false);
			reconnect();
		}
		wait(3);
		const int texts = countTexts(*screen);
		screen->removeFromParent();
		return texts;
	};
	for (const screens::Registered& each : screens::all()) {
		if (!each.name.starts_with("Scene") && !others.contains(each.name)) {
			// The undisturbed screen sets the standard. After the interruption it may show more
			// texts, but not fewer.
			const int usual = textsIn(each, false);
			EXPECT_GE(textsIn(each, true), usual) << each.name << ": pass .mustArrive for what it loads";
		}
	}
}

TEST_F(Screens, OpenWhileHeroesLeave)
{
	play("lv80");
	goOn();
	const HeroPtr hero = InteractUser::getInstance().getHeroesByorder().owned.back();
	openScreen("HeroesLayer");
	wait(0.15);
	openScreen("HeroDetailLayer", hero);
	// Takes all heroes away on the server while two screens still show them. The detail screen
	// holds its own pointer to the hero and has to stay open.
	std::ranges::fill(server.player("lv80").heroes, packed::Hero());
	wait(1);
	EXPECT_TRUE(exists("HeroDetailLayer"));
}

TEST_F(Screens, LogWhereTheirCodeIs)
{
	play();
	logged();
	open("BarLayer");
	EXPECT_EQ(
	    std::ranges::count_if(
	        logged(), [](const std::string& line) { return line.starts_with("opened BarLayer (ShopMainLayer.cpp:"); }),
	    1);
}

TEST_F(Screens, LogWrongArgumentsAsMistakes)
{
	SceneManager::relpaceScene("SceneRecorder", 7, "surplus");
	wait(0.1);
	// One mistake for the number in place of a title, one for the surplus argument.
	EXPECT_EQ(takeMistakes().size(), 2);
	// Missing arguments are allowed.
	open("SceneRecorder");
}

TEST_F(Requests, AreNotRepeatedWhileOneIsWaiting)
{
	auto& screen = add<Speaker<Layer>>();
	server.setSilent(true);
	screen.say();
	// Ignored because the first request is still waiting. The server is asked once and replies
	// once.
	screen.say();
	wait(1);
	EXPECT_TRUE(WaitingBar::isUp());
	server.setSilent(false);
	wait(0.2);
	EXPECT_FALSE(WaitingBar::isUp());
	EXPECT_EQ(screen.replies, 1);
	EXPECT_EQ(server.asked("sayToWorld"), 1);
	screen.say();
	wait(0.2);
	EXPECT_EQ(screen.replies, 2);
}

TEST_F(Requests, ShowARefusalAsRequested)
{
	auto& screen = add<Speaker<Layer>>();
	const std::string why = LocaleEMError::label(EMError::STRING_ILLEGAL);
	// Each row holds the kind of refusal, the expected toast and the expected dialog. An empty
	// string means that nothing may appear.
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
		// Gives the toast time to disappear, as the next round may expect none.
		wait(1);
	}
	EXPECT_EQ(screen.replies, 0);
}

TEST_F(Requests, EndWhenTheConnectionIsLost)
{
	auto& screen = add<Speaker<Layer>>();
	server.setSilent(true);
	screen.say();
	server.disconnectClients();
	server.setSilent(false);
	wait(0.3);
	// A lost connection ends the waiting without a reply, so the bar can't block the screen for
	// good.
	EXPECT_FALSE(WaitingBar::isUp());
	screen.say();
	EXPECT_FALSE(WaitingBar::isUp()) << "requests need a connection";
	goOn();
	screen.say();
	wait(0.3);
	// Only the last message was answered. The first two are neither counted nor sent again.
	EXPECT_EQ(screen.replies, 1);
}

TEST_F(Requests, AreForgottenAfterTheirReplies)
{
	const auto kept = std::make_shared<int>();
	for (int i = 0; i < 3; ++i) {
		// Its life ends with each pass of the loop, which marks the handler as no longer needed.
		const engine::Living request{};
		HandlerCache::getInstance().add([kept] {}, request.life());
	}
	// One count for `kept` itself and one for the handler added last. Without the clean-up in add
	// there would be four.
	EXPECT_EQ(kept.use_count(), 2) << "the next request drops the last one";
}

TEST_F(Requests, OfAPanelCoverTheWholeScreenUntilThePanelIsRemoved)
{
	const auto screen = make<Layer>();
	director().runningScene()->addChild(screen);
	const auto panel = make<Speaker<Layout>>();
	screen->addChild(panel);
	server.setSilent(true);
	panel->say();
	constexpr int spinner = 10;
	// The spinner belongs to the surrounding screen and not to the panel, so it has to be removed
	// when the panel goes.
	EXPECT_TRUE(screen->childByTag(spinner));
	panel->removeFromParent();
	EXPECT_FALSE(WaitingBar::isUp());
	server.setSilent(false);
	wait(0.3);
	// The reply arrives after the panel was removed and must not reach it. The panel can still be
	// read because `panel` holds it.
	EXPECT_EQ(panel->replies, 0);
}

TEST_F(Requests, UnsupportedOnesTellThePlayer)
{
	class Stranger : public Layer {
	public:
		void go()
		{
			Request unsupported = InteractChat::getInstance().sayToWorld("喝!");
			// A request with this id is not sent. The player gets a toast instead, and no waiting
			// bar appears.
			unsupported.id = 0;
			ask(unsupported, nullptr);
		}
	};
	add<Stranger>().go();
	EXPECT_EQ(toast(), LocaleGlobal::FUNNOTOPEN);
	EXPECT_FALSE(WaitingBar::isUp());
}

/*
 * Checks how an EventProtocol registers, calls and forgets its listeners, also when they change
 * the list or destroy the sender in the middle of a dispatch. Listeners made by heard() add their
 * names to a story, which told() returns and empties, so one comparison shows who was called, how
 * often and in what order.
 */
#include "api/EventProtocol.h"

#include <gtest/gtest.h>

#include <memory>
#include <vector>

using engine::Value;

namespace {

class Events : public testing::Test {
protected:
	// Creates a listener that records its calls.
	auto heard(const std::string& name, Event::Answer answer = Event::GoOn)
	{
		return [this, name, answer] {
			story.push_back(name);
			return answer;
		};
	}

	std::vector<std::string> told() { return std::exchange(story, {}); }

	EventProtocol screen;
	std::vector<std::string> story;
};

using Story = std::vector<std::string>;

} // namespace

TEST_F(Events, NamesAreCaseInsensitive)
{
	screen.addEventListener("EventManager.error_Network", [&](const Event& event) {
		story.push_back(event.name());
		EXPECT_EQ(event["count"], 3);
		EXPECT_TRUE(event["other"].isNone());
		EXPECT_EQ(event.target, &screen);
	});
	// The spellings differ only in case, and the listener sees the name in capitals. The second
	// event merely shares its beginning and must not match.
	screen.dispatchEvent({"EventManager.ERROR_NETWORk", {{"count", 3}}});
	screen.dispatchEvent({"EventManager.ERROR"});
	EXPECT_EQ(told(), Story{"EVENTMANAGER.ERROR_NETWORK"});
}

TEST_F(Events, HandlesAreUniqueAndRemoveOnlyTheirListener)
{
	// Handles are counted across all event names and not used again: "b" takes the third, so the
	// listener added after everything was removed gets HANDLE_4.
	EXPECT_EQ(screen.addEventListener("a", heard("first")), "HANDLE_1");
	const std::string second = screen.addEventListener("a", heard("second"));
	screen.addEventListener("b", heard("other"));
	screen.removeEventListener("A", second);
	// A handle that is already gone, an empty one and an event without listeners must all be
	// ignored.
	screen.removeEventListener("a", second);
	screen.removeEventListener("a", "");
	screen.removeEventListener("c", second);
	screen.dispatchEvent({"a"});
	EXPECT_EQ(told(), Story{"first"});

	screen.removeAllEventListenersForEvent("A");
	screen.dispatchEvent({"a"});
	screen.dispatchEvent({"b"});
	EXPECT_EQ(told(), Story{"other"});
	screen.removeAllEventListeners();
	screen.dispatchEvent({"b"});
	EXPECT_EQ(told(), Story{});
	EXPECT_EQ(screen.addEventListener("a", heard("late")), "HANDLE_4");
}

TEST_F(Events, ListenersMayStopTheDispatchOrRemoveThemselves)
{
	screen.addEventListener("a", heard("once", Event::Remove));
	screen.addEventListener("a", heard("stop", Event::Stop));
	screen.addEventListener("a", heard("never"));
	screen.dispatchEvent({"a"});
	// "once" has removed itself by now, and "stop" ends both dispatches before "never".
	screen.dispatchEvent({"a"});
	EXPECT_EQ(told(), (Story{"once", "stop", "stop"}));
}

TEST_F(Events, ListenersMayBeAddedAndRemovedDuringADispatch)
{
	std::string later;
	// The handle is captured by reference, because it is known only after the listener that
	// receives it has been added below.
	screen.addEventListener("a", [&] {
		screen.removeEventListener("a", later);
		screen.addEventListener("a", heard("new"));
	});
	later = screen.addEventListener("a", heard("removed"));
	screen.addEventListener("a", heard("last"));
	screen.dispatchEvent({"a"});
	// A removed listener is skipped even in the running dispatch, while an added one has to wait
	// for the next.
	EXPECT_EQ(told(), Story{"last"});

	// Removing all listeners does not stop a running dispatch.
	screen.removeAllEventListeners();
	screen.addEventListener("a", [&] { screen.removeAllEventListeners(); });
	screen.addEventListener("a", heard("still called"));
	screen.dispatchEvent({"a"});
	screen.dispatchEvent({"a"});
	EXPECT_EQ(told(), Story{"still called"});
}

TEST_F(Events, ListenersEndWithTheirOwner)
{
	auto owner = std::make_unique<engine::Living>();
	// The number of users tells whether the listener is still stored: in the end only this pointer
	// may remain.
	auto kept = std::make_shared<int>(0);
	screen.addEventListener(
	    "a", [kept] { ++*kept; }, owner->life());
	screen.dispatchEvent({"a"});
	owner = nullptr;
	screen.dispatchEvent({"a"});
	EXPECT_EQ(*kept, 1);
	EXPECT_EQ(kept.use_count(), 1);
}

TEST_F(Events, TheSenderMayBeDestroyedDuringADispatch)
{
	auto connection = std::make_unique<EventProtocol>();
	// This destroys the object that is calling it, so the dispatch must itself keep what it needs
	// to tell the remaining listeners.
	connection->addEventListener("lost", [&] {
		connection = nullptr;
		return Event::Remove;
	});
	connection->addEventListener("lost", heard("told"));
	connection->dispatchEvent({"lost"});
	EXPECT_EQ(told(), Story{"told"});
}

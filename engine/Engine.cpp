/*
 * Starts, runs and ends the one engine of the process and stores the objects behind single<T>().
 * Each type has a place in a vector, and a second list records the order of creation. The
 * destructor follows that list backwards, so objects can still use those created before them.
 * Objects handed to keepThroughFrame() are released by letGo() at the end of the frame.
 */
#include "engine/Engine.h"

#include "engine/Actions.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Safely.h"
#include "engine/Scheduler.h"
#include "engine/Single.h"
#include "engine/Timeline.h"

#include <chrono>
#include <cstdlib>
#include <thread>
#include <utility>

namespace engine {

namespace {

Engine* running = nullptr;

} // namespace

// Gives single<T>() access to the objects of the running engine.
struct SinglesOfEngine {
	static Engine& owner()
	{
		if (!running) {
			log("single<T>() was called while no engine is running");
			std::abort();
		}
		return *running;
	}

	static std::shared_ptr<void>& at(std::size_t place)
	{
		auto& singles = owner().singles;
		if (place >= singles.size()) {
			// Growing may move the entries, so a returned reference is valid only until a higher
			// place is asked for.
			singles.resize(place + 1);
		}
		return singles[place];
	}

	static void created(std::size_t place) { owner().singlesInOrder.push_back(place); }
};

namespace singles {

std::size_t newPlace()
{
	// Counts for the whole process, not per engine, so a place stays valid when another engine is
	// started later.
	static std::size_t places = 0;
	return places++;
}

std::shared_ptr<void>& at(std::size_t place)
{
	return SinglesOfEngine::at(place);
}

void created(std::size_t place)
{
	SinglesOfEngine::created(place);
}

void forget(std::size_t place)
{
	// The slot is free at once, but the object lives until the frame ends, since one of its
	// functions may be calling this.
	SinglesOfEngine::owner().keepThroughFrame(std::exchange(at(place), nullptr));
}

} // namespace singles

Engine::Engine() : Engine(Settings{}) {}

Engine::Engine(Settings settings) : settings(std::move(settings))
{
	if (running) {
		log("a second engine was started while another one is running");
		std::abort();
	}
	// Set before the first single<T>(), which needs a running engine.
	running = this;
	// Created first, so that they are destroyed last: other objects use them in their destructors.
	single<Log>();
	deviceClock();
	scheduler();
	events();
	motion();
	input();
	director();
}

Engine::~Engine()
{
	director().end();
	letGo();
	while (!singlesInOrder.empty()) {
		const std::size_t place = singlesInOrder.back();
		// Removed before the object is destroyed, since its destructor may add new entries at the
		// end.
		singlesInOrder.pop_back();
		// If its destructor asks for it again, a new object is created, which is destroyed next.
		std::exchange(singles[place], nullptr).reset();
		letGo();
	}
	// Cleared last, because the destructors above may still call single<T>().
	running = nullptr;
}

Engine* Engine::current()
{
	return running;
}

void Engine::frame(double elapsed)
{
	++frames;
	deviceClock().advance(elapsed);
	bool more = true;
	while (more) {
		more = false;
		// Goes by index and asks for the size each time, since a poll may register another one.
		for (std::size_t i = 0; i < polls.size(); ++i) {
			// The poll stands before "||", so it is called even if an earlier one has already
			// reported more.
			safely([&] { more = polls[i]() || more; });
		}
		more = more && !settings.realTime;
		if (more) {
			std::this_thread::sleep_for(std::chrono::microseconds(50));
		}
	}
	scheduler().step(elapsed);
	motion().step(elapsed);
	timelines().step(elapsed);
	safely([] { director().changeScene(); });
	director().draw();
	events().dispatch(afterDraw);
	letGo();
}

void Engine::letGo()
{
	// Repeats until nothing is added, as objects destroyed here may hand over others.
	while (!leaving.empty()) {
		// Destructors may add further objects.
		const std::vector<std::shared_ptr<void>> last = std::exchange(leaving, {});
	}
}

std::uint64_t frameNumber()
{
	return running ? running->frameNumber() : 0;
}

} // namespace engine

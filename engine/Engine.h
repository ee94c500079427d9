#pragma once

#include <cstdint>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

// The whole running client: every service, model and scene lives in here and ends with it.
class Engine {
public:
	struct Settings {
		std::filesystem::path application; // the files that ship with the client
		std::filesystem::path writable;    // what it keeps; empty: nothing outlives the run
		bool realTime = false;             // the device's clock, or one that only frames move on
	};

	Engine();
	explicit Engine(Settings settings);
	~Engine();
	Engine(const Engine&) = delete;
	Engine& operator=(const Engine&) = delete;

	static Engine* current();

	// Asked in every frame for what has come in from outside; says whether more is on its way. A clock that only
	// frames move on stands still until nothing is, so that no time-out passes while bytes travel.
	void pollInEveryFrame(std::function<bool()> arrivals) { polls.push_back(std::move(arrivals)); }

	// Arrivals, timers, actions, the change of scene, the picture. Input has been reported before.
	void frame(double elapsed);
	std::uint64_t frameNumber() const { return frames; }

	// Whoever is inside a call of something that has just ended may finish it.
	void keepThroughFrame(std::shared_ptr<void> last) { leaving.push_back(std::move(last)); }

	const Settings settings;

private:
	friend struct SinglesOfEngine;

	void letGo();

	std::uint64_t frames = 0;
	// They stay where they are while one of them, running, leads to another.
	std::deque<std::function<bool()>> polls;
	std::vector<std::shared_ptr<void>> leaving;
	std::vector<std::shared_ptr<void>> singles;
	std::vector<std::size_t> singlesInOrder;
};

// Things started in a frame begin to count with the next one.
std::uint64_t frameNumber();

} // namespace engine

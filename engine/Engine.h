#pragma once

#include <cstdint>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

// The running client. It owns every service, model and scene, so that nothing outlives it.
class Engine {
public:
	struct Settings {
		std::filesystem::path application; // the folder of the files that ship with the client
		std::filesystem::path writable;    // the folder for settings and downloads; empty to store nothing
		bool realTime = false;             // uses the device's clock; otherwise time advances only with the frames
	};

	Engine();
	explicit Engine(Settings settings);
	~Engine();
	Engine(const Engine&) = delete;
	Engine& operator=(const Engine&) = delete;

	static Engine* current();

	// Registers a function that handles data from outside once per frame and returns whether more is on its way.
	// Without real time, the frame waits until nothing is, so that no timeout expires while data is being transferred.
	void pollInEveryFrame(std::function<bool()> arrivals) { polls.push_back(std::move(arrivals)); }

	// Runs one frame: data from outside, timers, actions, the change of scene and drawing, in this order. Input events
	// come before it.
	void frame(double elapsed);
	std::uint64_t frameNumber() const { return frames; }

	// Keeps an object alive until the end of the frame, so that its own functions can return safely.
	void keepThroughFrame(std::shared_ptr<void> last) { leaving.push_back(std::move(last)); }

	const Settings settings;

private:
	friend struct SinglesOfEngine;

	void letGo();

	std::uint64_t frames = 0;
	// A deque, since a running function may register another one.
	std::deque<std::function<bool()>> polls;
	std::vector<std::shared_ptr<void>> leaving;
	std::vector<std::shared_ptr<void>> singles;
	std::vector<std::size_t> singlesInOrder;
};

// The current frame, or 0 while no engine runs.
std::uint64_t frameNumber();

} // namespace engine

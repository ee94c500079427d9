#pragma once

#include "practice/Server.h"
#include "tests/Screen.h"
#include "tour/GameVisitor.h"

#include <filesystem>
#include <string>

// The whole client with a practice server in the same process. "SceneOfTests" and "LayerOfTests" are registered for tests
// that need any other scene or screen.
class Play : public Screen, public GameVisitor {
public:
	// What the client stores in the folder outlives the run.
	explicit Play(int edition = 2, std::filesystem::path folder = {});

	void start() override;
	// Lets a long time pass in few frames.
	void pass(double seconds);

	int edition;
	practice::Server server;
};

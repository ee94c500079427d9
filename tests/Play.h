#pragma once

#include "practice/Server.h"
#include "tests/Screen.h"
#include "tour/GameVisitor.h"

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

// Runs the whole client with a practice server in the same process. The empty screens "SceneOfTests" and "LayerOfTests"
// are registered for tests that need any scene or screen.
class Play : public Screen, public GameVisitor {
public:
	// With a folder, the client's settings and downloads and the server's worlds are kept for a later run.
	explicit Play(int edition = 2, std::filesystem::path folder = {});

	void start() override;
	// Simulates a long time with few frames.
	void pass(double seconds);

	// The connection breaks as soon as the server has done what the next request of this name wants, so that the client
	// doesn't hear of it.
	void loseAnswerTo(std::string_view request);
	// Waits until the client tells the player that the connection is lost, and lets it connect again.
	void reconnect();

	// Taps through the open talk with a person in the city and returns its lines.
	std::vector<std::string> hearOut();

	// What the client knows must be what the server keeps. Call it when no request is under way. After tests in which a
	// connection was lost and restored, it is called by itself.
	void expectSameRecords();
	// The fields that differ, with both values.
	std::vector<std::string> recordDifferences();
	void TearDown() override;

	int edition;
	practice::Server server;
};

#pragma once

#include "engine/Engine.h"
#include "engine/Visitor.h"
#include "engine/Widget.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Runs the engine without a window and controls the screen like a player. Logged mistakes, such as a missing control,
// fail the test unless it takes them.
class Screen : public testing::Test, public virtual engine::Visitor {
public:
	explicit Screen(engine::Engine::Settings settings = {});

	// Returns the lines logged since the last call.
	std::vector<std::string> logged();
	// Returns the mistakes logged since the last call.
	std::vector<std::string> takeMistakes();
	// Records the custom events of this name. `heard` returns the names recorded since its last call.
	void hear(std::string_view event);
	std::vector<std::string> heard();

	void complain(const std::string& what) override { ADD_FAILURE() << what; }

	void TearDown() override;

	engine::Engine running;
	std::shared_ptr<engine::Scene> scene;

private:
	std::vector<std::string> events;
};

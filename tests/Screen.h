#pragma once

#include "engine/Engine.h"
#include "engine/Visitor.h"
#include "engine/Widget.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A client without a window that a test plays. Mistakes that the client logs, such as a missing control, fail the test
// unless it takes them.
class Screen : public testing::Test, public virtual engine::Visitor {
public:
	explicit Screen(engine::Engine::Settings settings = {});

	// What was logged since the last call.
	std::vector<std::string> logged();
	// The mistakes logged since the last call.
	std::vector<std::string> takeMistakes();
	// From now on the custom events of this name are written down; `heard` gives their names since the last time.
	void hear(std::string_view event);
	std::vector<std::string> heard();

	void complain(const std::string& what) override { ADD_FAILURE() << what; }

	void TearDown() override;

	engine::Engine running;
	std::shared_ptr<engine::Scene> scene;

private:
	std::vector<std::string> events;
};

#pragma once

#include "engine/Engine.h"
#include "engine/Visitor.h"
#include "engine/Widget.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A client without a window that a test plays. A control that is missing fails the test.
class Screen : public testing::Test, public engine::Visitor {
public:
	explicit Screen(engine::Engine::Settings settings = {});

	// What was logged since the last time.
	std::vector<std::string> logged();
	// From now on the custom events of this name are written down; `heard` gives their names since the last time.
	void hear(std::string_view event);
	std::vector<std::string> heard();

	void complain(const std::string& what) override { ADD_FAILURE() << what; }

	engine::Engine running;
	std::shared_ptr<engine::Scene> scene;

private:
	std::vector<std::string> events;
};

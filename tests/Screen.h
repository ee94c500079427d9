#pragma once

#include "engine/Engine.h"
#include "engine/Widget.h"

#include <gtest/gtest.h>

#include <memory>
#include <ostream>
#include <string>
#include <string_view>
#include <vector>

// How a failed test shows them.
namespace engine {
inline void PrintTo(Point point, std::ostream* out)
{
	*out << point.x << ", " << point.y;
}
inline void PrintTo(Size size, std::ostream* out)
{
	*out << size.width << " x " << size.height;
}
inline void PrintTo(Rect area, std::ostream* out)
{
	*out << area.width << " x " << area.height << " at " << area.x << ", " << area.y;
}
} // namespace engine

// A client without a window, played as a person would play it: controls are found by their names, tapped where they
// are seen, and looked at. Time moves only when the test says so.
//
// Names are looked for in the running scene; "Panel_Info/T_Text" is the text within that panel.
class Screen : public testing::Test {
protected:
	explicit Screen(engine::Engine::Settings settings = {});

	// Frames of a sixtieth of a second.
	void frames(int count = 1);
	void wait(double seconds);

	// What a finger does. Each ends with a frame, so that what it caused can be seen.
	void tap(std::string_view name);
	void tapAt(engine::Point point);
	void hold(std::string_view name);
	void move(engine::Point distance);
	void release();
	// Taps an edit box, or the panel around it, and writes in place of what it held.
	void type(std::string_view name, std::string_view text);
	void pressBack();

	// What a person would see. A control that is missing fails the test, and so does every question about it.
	engine::Widget& control(std::string_view name);
	bool exists(std::string_view name);
	// It and everything around it is visible.
	bool shown(std::string_view name);
	// What is written on the control, else on the first one in it.
	std::string text(std::string_view name);

	// What was logged since the last time.
	std::vector<std::string> logged();
	// From now on the custom events of this name are written down; `heard` gives their names since the last time.
	void hear(std::string_view event);
	std::vector<std::string> heard();

	engine::Engine running;
	std::shared_ptr<engine::Scene> scene;

private:
	engine::Node* find(std::string_view name);

	engine::Point finger;
	std::vector<std::string> events;
};

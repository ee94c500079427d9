#pragma once

#include "engine/Geometry.h"

#include <string>
#include <string_view>

namespace engine {

class Node;
class Widget;

// Operates the client as a person would: taps, types and reads controls by their names. Tests and the tour use it. Time
// passes only with its frames.
//
// A name is searched in the running scene and everything above it, the topmost node first. It can be a path, see
// Node::find.
class Visitor {
public:
	virtual ~Visitor() = default;

	// Runs frames of a sixtieth of a second.
	void frames(int count = 1);
	void wait(double seconds);
	// Runs frames until there is a control with this name. Complains and returns false after the time-out.
	bool waitFor(std::string_view name, double seconds = 30);

	// Touches. Each ends with a frame, so that its effect can be seen. A finger goes down only when a tap counts there.
	void tap(std::string_view name);
	// Taps the control with this text. In a list, all cells have the same names.
	void tapText(std::string_view text);
	void tapAt(Point point);
	// Doesn't wait, as people do who click twice out of habit.
	void tapAtOnce(std::string_view name);
	void tapAtOnce(Point point);
	void hold(std::string_view name);
	void move(Point distance);
	void release();
	// Taps an edit box and replaces its text.
	void type(std::string_view name, std::string_view text);
	void pressBack();

	bool exists(std::string_view name) { return find(name) != nullptr; }
	// Are the control and all its parents visible?
	bool shown(std::string_view name);
	std::string text(std::string_view name);
	// Complains and returns a hidden stand-in if there is no such control.
	Widget& control(std::string_view name);

protected:
	// Reports that something is not as a player expects it.
	virtual void complain(const std::string& what);

private:
	// Until a tap at this point counts.
	void waitForInput(Point point);
	Node* find(std::string_view name);
	static const Widget* findText(const Node& node, std::string_view text);

	Point finger;
};

} // namespace engine

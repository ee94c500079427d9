#pragma once

#include "engine/Geometry.h"

#include <string>
#include <string_view>

namespace engine {

class Node;
class Widget;

// Plays as a person would: finds controls by their names, taps them where they are seen, and looks. For tests, and for
// the tour that leaves a picture of each screen. Time moves only with its frames.
//
// Names are looked for in the running scene and above it, what lies on top first; "Panel_Info/T_Text" is the text
// within that panel.
class Visitor {
public:
	virtual ~Visitor() = default;

	// Of a sixtieth of a second.
	void frames(int count = 1);
	void wait(double seconds);
	// Gives up after some time, and says so.
	bool waitFor(std::string_view name, double seconds = 30);

	// What a finger does. Each ends with a frame, so that what it caused can be seen.
	void tap(std::string_view name);
	// Where this is written: in a list all cells have the same names.
	void tapText(std::string_view text);
	void tapAt(Point point);
	void hold(std::string_view name);
	void move(Point distance);
	void release();
	// Taps an edit box and writes into it in place of what it held.
	void type(std::string_view name, std::string_view text);
	void pressBack();

	bool exists(std::string_view name) { return find(name) != nullptr; }
	// It and everything around it is visible.
	bool shown(std::string_view name);
	std::string text(std::string_view name);
	// One that is missing is answered for by one that nobody sees.
	Widget& control(std::string_view name);

protected:
	// Something is not as the player expects it.
	virtual void complain(const std::string& what);

private:
	Node* find(std::string_view name);
	static const Widget* findText(const Node& node, std::string_view text);

	Point finger;
};

} // namespace engine

/*
 * Operates the running client through its input and its frames, and finds controls by name or by
 * text. A lookup by name takes the director's roots in touch order and goes through the draw order
 * of each one backwards, so what is drawn last wins. The touch methods share one finger position:
 * hold() and the taps set it, while move() and release() go on from it. Problems go to complain(),
 * which a subclass can override.
 */
#include "engine/Visitor.h"

#include "engine/Director.h"
#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Widget.h"

#include <chrono>
#include <cmath>
#include <ranges>
#include <thread>

namespace engine {

namespace {

// The control's text, or the first one inside it: panels can be used like buttons.
std::string writtenOn(const Widget& widget)
{
	std::string text = widget.text();
	for (const NodePtr& child : widget.children()) {
		// Goes depth first. If a panel has no text and the first label in it says "42", the result
		// is "42", and the test for empty keeps later siblings from replacing it. Children that
		// are no widgets are skipped with what they contain.
		if (const auto* inside = dynamic_cast<const Widget*>(child.get()); inside && text.empty()) {
			text = writtenOn(*inside);
		}
	}
	return text;
}

// Several screens may have a control with this name: finds that of the topmost one.
Node* findFromTop(Node& root, std::string_view name)
{
	for (Node* screen : std::views::reverse(root.drawOrder())) {
		if (Node* found = screen->find(name)) {
			return found;
		}
	}
	// The root's own name is compared last, as a whole and not as a path.
	return root.name == name ? &root : nullptr;
}

} // namespace

void Visitor::complain(const std::string& what)
{
	log(what);
}

void Visitor::frames(int count)
{
	constexpr std::chrono::duration<double> length(1.0 / 60);
	Engine& engine = *Engine::current();
	while (count-- > 0) {
		// The game is told the same step however long the frame really took, so results don't
		// depend on the computer's speed.
		engine.frame(length.count());
		// Remote servers need real time.
		if (engine.settings.realTime) {
			std::this_thread::sleep_for(length);
		}
	}
}

void Visitor::wait(double seconds)
{
	// Keeps a product that lies a hair above a whole number from costing an extra frame. 0.5
	// seconds give 30 frames; 0.51 give 30.6, so 31.
	constexpr double rounding = 1e-6;
	frames(static_cast<int>(std::ceil(seconds * 60 - rounding)));
}

bool Visitor::waitFor(std::string_view name, double seconds)
{
	// Looks before the first frame, so a control that is there already costs no time. The time-out
	// counts frames, not the clock: 30 seconds are about 1800 frames.
	for (double left = seconds; !exists(name); left -= 1.0 / 60) {
		if (left <= 0) {
			complain("no control \"" + std::string(name) + "\" appeared");
			return false;
		}
		frames();
	}
	return true;
}

Node* Visitor::find(std::string_view name)
{
	for (Node* root : director().touchOrder()) {
		if (Node* const found = findFromTop(*root, name)) {
			return found;
		}
	}
	return nullptr;
}

Widget& Visitor::control(std::string_view name)
{
	// A node that is no widget counts as missing here, although exists() finds it.
	if (auto* widget = dynamic_cast<Widget*>(find(name))) {
		return *widget;
	}
	complain("no control \"" + std::string(name) + "\"");
	return engine::control(*director().runningScene(), name);
}

bool Visitor::shown(std::string_view name)
{
	const Node* node = &control(name);
	while (node && node->isVisible()) {
		node = node->parent();
	}
	return node == nullptr;
}

std::string Visitor::text(std::string_view name)
{
	return writtenOn(control(name));
}

const Widget* Visitor::findText(const Node& node, std::string_view text)
{
	const auto* widget = dynamic_cast<const Widget*>(&node);
	// A hidden node ends the search of its whole branch. Otherwise the node itself is compared
	// before its children, and the text must match completely.
	if (!node.isVisible() || (widget && widget->text() == text)) {
		return node.isVisible() ? widget : nullptr;
	}
	for (const NodePtr& child : node.children()) {
		if (const Widget* found = findText(*child, text)) {
			return found;
		}
	}
	return nullptr;
}

void Visitor::hold(std::string_view name)
{
	// Waiting can run frames that rebuild the screen, so the control is looked up by name again
	// afterwards.
	waitForInput(control(name).worldBounds().centre());
	// Things may have moved.
	finger = control(name).worldBounds().centre();
	input().touch(TouchPhase::Began, finger);
	frames();
}

void Visitor::move(Point distance)
{
	// Moves add up: from {100, 50}, two moves by {10, 0} end at {120, 50}.
	finger = finger + distance;
	input().touch(TouchPhase::Moved, finger);
	frames();
}

void Visitor::release()
{
	input().touch(TouchPhase::Ended, finger);
	frames();
}

void Visitor::tap(std::string_view name)
{
	hold(name);
	release();
}

void Visitor::tapText(std::string_view text)
{
	for (const Node* root : director().touchOrder()) {
		if (const Widget* widget = findText(*root, text)) {
			return tapAt(widget->worldBounds().centre());
		}
	}
	complain("no control shows the text \"" + std::string(text) + "\"");
}

void Visitor::tapAt(Point point)
{
	waitForInput(point);
	tapAtOnce(point);
}

void Visitor::tapAtOnce(std::string_view name)
{
	tapAtOnce(control(name).worldBounds().centre());
}

void Visitor::tapAtOnce(Point point)
{
	finger = point;
	input().touch(TouchPhase::Began, finger);
	frames();
	release();
}

void Visitor::waitForInput(Point point)
{
	while (!input().takesTapAt(point)) {
		frames();
	}
}

void Visitor::type(std::string_view name, std::string_view text)
{
	tap(name);
	// The focus after the tap decides which box gets the text, so the name may also be that of a
	// panel around the box.
	auto* box = dynamic_cast<EditBox*>(input().focus());
	if (!box) {
		complain("\"" + std::string(name) + "\" is no edit box");
		return;
	}
	while (!box->text().empty()) {
		// The same call that the window makes for the backspace key.
		input().erase();
	}
	input().type(text);
	frames();
}

void Visitor::pressBack()
{
	input().releaseKey(Key::Back);
	frames();
}

} // namespace engine

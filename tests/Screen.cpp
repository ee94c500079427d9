#include "tests/Screen.h"

#include "engine/Director.h"
#include "engine/EditBox.h"
#include "engine/Events.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/Text.h"

#include <cmath>
#include <utility>

using namespace engine;

namespace {

std::string writtenOn(const Widget& widget)
{
	std::string text = widget.text();
	for (const NodePtr& child : widget.children()) {
		if (const auto* inside = dynamic_cast<const Widget*>(child.get()); inside && text.empty()) {
			text = writtenOn(*inside);
		}
	}
	return text;
}

} // namespace

Screen::Screen(Engine::Settings settings) : running(std::move(settings)), scene(make<Scene>())
{
	director().runScene(scene);
}

void Screen::frames(int count)
{
	while (count-- > 0) {
		running.frame(1.0 / 60);
	}
}

void Screen::wait(double seconds)
{
	constexpr double rounding = 1e-6;
	frames(static_cast<int>(std::ceil(seconds * 60 - rounding)));
}

Node* Screen::find(std::string_view name)
{
	Node* found = director().runningScene();
	for (const std::string& part : split(name, '/')) {
		found = found ? found->find(part) : nullptr;
	}
	return found;
}

Widget& Screen::control(std::string_view name)
{
	Node* const found = find(name);
	if (auto* widget = dynamic_cast<Widget*>(found)) {
		return *widget;
	}
	ADD_FAILURE() << "no control " << name;
	return engine::control(*scene, name);
}

bool Screen::exists(std::string_view name)
{
	return find(name) != nullptr;
}

bool Screen::shown(std::string_view name)
{
	const Node* node = &control(name);
	while (node && node->isVisible()) {
		node = node->parent();
	}
	return node == nullptr;
}

std::string Screen::text(std::string_view name)
{
	return writtenOn(control(name));
}

void Screen::hold(std::string_view name)
{
	const Widget& widget = control(name);
	finger = widget.toWorld() * Point{widget.contentSize().width / 2, widget.contentSize().height / 2};
	input().touch(TouchPhase::Began, finger);
	frames();
}

void Screen::move(Point distance)
{
	finger = finger + distance;
	input().touch(TouchPhase::Moved, finger);
	frames();
}

void Screen::release()
{
	input().touch(TouchPhase::Ended, finger);
	frames();
}

void Screen::tap(std::string_view name)
{
	hold(name);
	release();
}

void Screen::tapAt(Point point)
{
	finger = point;
	input().touch(TouchPhase::Began, point);
	frames();
	release();
}

void Screen::type(std::string_view name, std::string_view text)
{
	tap(name);
	auto* box = dynamic_cast<EditBox*>(input().focus());
	if (!box) {
		ADD_FAILURE() << name << " can't be typed into";
		return;
	}
	while (!box->text().empty()) {
		input().erase();
	}
	input().type(text);
	frames();
}

void Screen::pressBack()
{
	input().releaseKey(Key::Back);
	frames();
}

std::vector<std::string> Screen::logged()
{
	auto& lines = single<Log>().lines;
	std::vector<std::string> all(lines.begin(), lines.end());
	lines.clear();
	return all;
}

void Screen::hear(std::string_view event)
{
	engine::events().listen(event, [this, name = std::string(event)](const Value&) { events.push_back(name); });
}

std::vector<std::string> Screen::heard()
{
	return std::exchange(events, {});
}

/*
 * Records where the layout has put each button of a panel, then hands out those places anew to
 * whichever buttons are to be seen. arrange() pairs buttons with places, and setOpen() and slide()
 * work on these pairs, the one at once and the other with actions. All running slides carry the
 * same action tag, so that a new one can replace the old.
 */
#include "kq/layer/city/ButtonGroup.h"

#include "engine/Actions.h"

#include <algorithm>

using engine::Point;
using engine::Widget;

namespace {

constexpr int sliding = 1;

} // namespace

ButtonGroup::ButtonGroup(Widget& panel, End end, Widget* handle, std::size_t staying)
    : handle(handle), panel(panel), end(end), staying(staying)
{
	for (const engine::NodePtr& child : panel.children()) {
		if (auto* const button = dynamic_cast<Widget*>(child.get())) {
			all.push_back(button);
			places.push_back(button->position());
			button->setVisible(false);
		}
	}
}

void ButtonGroup::arrange(const std::vector<Widget*>& buttons)
{
	// An unchanged list leaves everything alone, even a slide that is still running.
	if (std::ranges::equal(buttons, shown, {}, {}, &Shown::button)) {
		return;
	}
	shown.clear();
	for (Widget* const button : all) {
		button->setVisible(false);
	}
	// With 5 places and 3 buttons, End::Last starts at 5 - 3 = 2 and fills places 2, 3 and 4.
	// There must not be more buttons than places, or the unsigned difference wraps round.
	const std::size_t first = end == End::First ? 0 : places.size() - buttons.size();
	for (Widget* const button : buttons) {
		shown.push_back({button, first + shown.size()});
	}
	setOpen(open);
}

void ButtonGroup::setOpen(bool isOpen)
{
	open = isOpen;
	for (const auto& [button, place] : shown) {
		// A slide that went on would move the button away again and could hide it at its end.
		button->stopAction(sliding);
		button->setPosition(places[place]);
		button->setVisible(open || place < staying);
	}
}

void ButtonGroup::slide(bool isOpen, double delay)
{
	open = isOpen;
	// The buttons move in the panel's coordinates, so the handle's world position is taken
	// relative to the panel's origin. Only a group with a handle may get here.
	const Point inHandle = handle->worldPosition() - panel.toWorld() * Point();
	for (const auto& [button, place] : shown) {
		if (place < staying) {
			continue;
		}
		button->stopAction(sliding);
		if (open) {
			button->setVisible(true);
			button->setPosition(inHandle);
			button->run(engine::moveTo(slideTime, places[place]), sliding);
		} else {
			const auto hide = [button = button] { button->setVisible(false); };
			button->run(engine::sequence(engine::wait(delay), engine::moveTo(slideTime, inHandle), engine::call(hide)),
			            sliding);
		}
	}
}

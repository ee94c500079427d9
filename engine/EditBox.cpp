/*
 * Edits one line of text through the input events that a focused box receives, and draws it.
 * typed() and erased() change the text and then report it through tell(), while text that is still
 * being composed is kept apart in unfinished and only shown. A selection always covers the whole
 * text, so a single flag stands for it. focusNext() moves the focus between the boxes that can be
 * reached.
 */
#include "engine/EditBox.h"

#include "engine/Caption.h"
#include "engine/Director.h"
#include "engine/Input.h"
#include "engine/Measure.h"
#include "engine/Palette.h"
#include "engine/Text.h"

#include <algorithm>
#include <vector>

namespace engine {

namespace {

constexpr double margin = 10;
constexpr double radius = 6;

// Adds the edit boxes of a subtree that the player can tap, in the order of the layout.
void addBoxes(Node& node, std::vector<EditBox*>& boxes)
{
	auto* const box = dynamic_cast<EditBox*>(&node);
	// A box counts only if a touch at its centre would reach it. Its children are searched in
	// either case.
	if (box && input().nodeAt(box->worldBounds().centre()) == box) {
		boxes.push_back(box);
	}
	for (const NodePtr& child : node.children()) {
		addBoxes(*child, boxes);
	}
}

} // namespace

EditBox::EditBox(Size size)
{
	caption = std::make_unique<Caption>();
	caption->setStyle({.color = palette::ink});
	isForTouches = true;
	setContentSize(size);
}

void EditBox::setPassword(bool on)
{
	isPassword = on;
}

void EditBox::tell(Event event)
{
	// Calls a copy, so that the handler may replace itself through onEdit() while it runs.
	if (const auto call = editHandler) {
		call(event);
	}
}

void EditBox::focusNext(bool backwards)
{
	std::vector<EditBox*> boxes;
	for (Node* const root : director().touchOrder()) {
		addBoxes(*root, boxes);
	}
	if (boxes.empty()) {
		return;
	}
	if (backwards) {
		std::ranges::reverse(boxes);
	}
	// With boxes A, B and C and the focus on B, C is next; backwards, the reversed list C, B, A
	// gives A. From the last box, or if none of them has the focus, it goes to the first of the
	// list.
	const auto focused = std::ranges::find(boxes, input().focus());
	const bool isLast = focused == boxes.end() || focused + 1 == boxes.end();
	EditBox& next = isLast ? *boxes.front() : **(focused + 1);
	input().setFocus(&next);
	// Must follow setFocus(), since focusChanged() clears the selection.
	next.selectAll();
}

void EditBox::touch(TouchPhase phase, Point point)
{
	isSelected = false;
	Widget::touch(phase, point);
}

void EditBox::focusChanged(bool focused)
{
	unfinished.clear();
	isSelected = false;
	tell(focused ? Event::Began : Event::Ended);
}

void EditBox::typed(std::string_view added)
{
	unfinished.clear();
	std::string content = isSelected ? "" : text();
	// Tells below whether anything was added. If all characters were rejected, the old text and
	// its selection stay and no Changed is sent.
	const std::size_t kept = content.size();
	std::size_t length = characterCount(content);
	for (std::size_t position = 0; position < added.size();) {
		const char32_t character = nextCharacter(added, position);
		const bool printable = character >= ' ' && character != 0x7F;
		// Control characters are dropped, including the line break. With a limit of 5, typing
		// "xyz" after "abcd" gives "abcdx".
		if (printable && (longest == 0 || length < longest)) {
			content += utf8(character);
			++length;
		}
	}
	if (content.size() > kept) {
		isSelected = false;
		setText(content);
		tell(Event::Changed);
	}
	if (added.find('\n') != std::string_view::npos && input().focus() == this) {
		tell(Event::Return);
		// The handler of Return may have moved the focus already, which must not be undone.
		if (input().focus() == this) {
			input().setFocus(nullptr);
		}
	}
}

void EditBox::erased()
{
	// A copy, since setText() gets a view of it while the text itself is replaced.
	const std::string content = text();
	if (!content.empty()) {
		const std::size_t rest = isSelected ? 0 : previousCharacter(content, content.size());
		isSelected = false;
		setText(std::string_view(content).substr(0, rest));
		tell(Event::Changed);
	}
}

std::string EditBox::visibleText() const
{
	const double size = caption->style().size;
	// Half a letter stays free for the cursor that draw() appends. A box 240 wide with size 20 has
	// 240 - 20 - 10 = 210 points of room.
	const double room = contentSize().width - 2 * margin - size / 2;
	const std::string& content = caption->text();
	std::string shown;
	if (isPassword) {
		const double count = std::min(static_cast<double>(characterCount(content)), room / size);
		for (int i = 0; i < count; ++i) {
			shown += "●";
		}
	} else {
		shown = fittingEnd(content, size, room);
	}
	shown += unfinished;
	// Fitted again, since the composed text has been added at the end.
	return std::string(fittingEnd(shown, size, room));
}

void EditBox::draw(Canvas& canvas) const
{
	const Rect area{0, 0, contentSize().width, contentSize().height};
	const bool focused = input().focus() == this;
	const Rect line{margin, 0, area.width - 2 * margin, area.height};
	canvas.fill(area, palette::paper, 255, radius);
	canvas.frame(area, focused ? palette::jade : palette::bronze, 2, radius);
	TextStyle style = caption->style();
	// Shrinks the text if a line of it would be higher than the box.
	style.size = std::min(style.size, area.height / lineHeight);
	std::string shown = visibleText();
	if (shown.empty() && !focused) {
		shown = caption->placeholderText();
		style.color = palette::ash;
	}
	if (isSelected) {
		const double height = style.size * lineHeight;
		// Drawn before the text, so that it lies behind the letters.
		canvas.fill({line.x, (line.height - height) / 2, line.width, height}, palette::jade, 110);
	}
	canvas.draw(focused && !isSelected ? shown + "|" : shown, style, line);
}

std::shared_ptr<Widget> EditBox::another() const
{
	const auto copy = make<EditBox>();
	// The handler, the selection and composed text are not taken over here.
	copy->longest = longest;
	copy->isPassword = isPassword;
	return copy;
}

} // namespace engine

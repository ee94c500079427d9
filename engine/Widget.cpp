#include "engine/Widget.h"

#include "engine/Caption.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Signs.h"
#include "engine/Single.h"

#include <algorithm>

namespace engine {

namespace {

// Controls that a layout lacks. They are part of no tree, so that nobody else finds them.
struct StandIn {
	// Serves only for comparing addresses. A later root could get the same address, so standIn()
	// drops entries whose root is gone before it compares.
	const Node* root;
	Life life; // of the root
	std::string name;
	// This share keeps the references that standIn() hands out valid while the root lives.
	std::shared_ptr<Widget> widget;
};

std::vector<StandIn>& standIns()
{
	return single<std::vector<StandIn>>();
}

} // namespace

Widget::Widget()
{
	setAnchor({0.5, 0.5});
}

Widget::~Widget() = default;

void Widget::missing(std::string_view what) const
{
	const bool isStandIn =
	    std::ranges::any_of(standIns(), [this](const StandIn& each) { return &*each.widget == this; });
	if (!isStandIn) {
		logMistake("the " + std::string(kind()) + " \"" + name + "\" has no " + std::string(what));
	}
}

bool Widget::isTouchEnabled() const
{
	// Unset follows the handlers, so adding one is enough to take touches. An explicit Off wins
	// even over a handler.
	return touchable == Switch::Unset ? reactsToTaps() : touchable == Switch::On;
}

bool Widget::isPressed() const
{
	// fingerInside keeps its last value when a touch ends, so the input must also still hold this
	// control.
	return fingerInside && input().holds(*this);
}

void Widget::touch(TouchPhase phase, Point point)
{
	const bool inside = touchArea().contains(point);
	fingerInside = inside;
	// A finger that is lifted beside the control cancels the tap: the touch handler gets
	// Cancelled, and there is no click.
	if (phase == TouchPhase::Ended && !inside) {
		phase = TouchPhase::Cancelled;
	}
	// Any of the handlers may remove the control or put another handler in its place.
	const Life still = life();
	if (phase == TouchPhase::Ended) {
		tapped();
	}
	if (const auto call = touchHandler; call && still) {
		call(*this, phase);
	}
	if (const auto call = clickHandler; call && phase == TouchPhase::Ended && still) {
		call();
	}
}

void Widget::setText(std::string_view text)
{
	if (caption) {
		caption->setText(text);
		contentChanged();
	} else {
		missing("text");
	}
}

void Widget::setPlaceholder(std::string_view text)
{
	if (caption) {
		caption->setPlaceholder(text);
	} else {
		missing("text");
	}
}

bool Widget::showsPlaceholder() const
{
	return caption && caption->showsPlaceholder() && !caption->placeholderText().empty();
}

std::string Widget::text() const
{
	return caption ? caption->text() : std::string();
}

void Widget::restyle(const std::function<void(TextStyle&)>& change)
{
	if (caption) {
		// Changes a copy of the whole style, so that properties which the change doesn't touch
		// keep their values.
		TextStyle style = caption->style();
		change(style);
		caption->setStyle(style);
		contentChanged();
	} else {
		missing("text");
	}
}

void Widget::setTextColor(Color textColor)
{
	restyle([&](TextStyle& style) { style.color = textColor; });
}

Color Widget::textColor() const
{
	return caption ? caption->style().color : Color();
}

void Widget::setFontSize(double size)
{
	restyle([&](TextStyle& style) { style.size = size; });
}

double Widget::fontSize() const
{
	return caption ? caption->style().size : 0;
}

void Widget::setOutline(Color outlineColor, double width)
{
	restyle([&](TextStyle& style) {
		style.outline = width;
		style.outlineColor = outlineColor;
	});
}

void Widget::setShadow(Color shadowColor, double blur)
{
	restyle([&](TextStyle& style) {
		style.shadow = blur;
		style.shadowColor = shadowColor;
	});
}

void Widget::setPicture(std::string_view picture, Look look)
{
	if (!hasPictures) {
		missing("picture");
		return;
	}
	// Drops the old entry with its art, so even the same name is looked up again. An empty name is
	// stored like others; art() passes over it.
	std::erase_if(pictures, [look](const Shown& shown) { return shown.look == look; });
	pictures.push_back({look, std::string(picture), nullptr});
	// The sign and the colour belong to the previous subject. Without this, a control used again
	// for another picture could still show them.
	if (look == Look::Normal) {
		fieldColor.reset();
		std::erase_if(pictures, [](const Shown& shown) { return shown.look == Look::Sign; });
	}
	contentChanged();
}

void Widget::setPicture(std::string_view file, const Subject& subject)
{
	// Has to come first, since setting the normal picture clears the sign and the field colour
	// that the next lines set.
	setPicture(file);
	setPicture(signPicture(subject.sign, subject.name, subject.color), Look::Sign);
	setPlaceholder(subject.name);
	fieldColor = subject.color;
}

void Widget::setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled)
{
	setPicture(normal);
	setPicture(pressed, Look::Pressed);
	setPicture(disabled, Look::Disabled);
}

const std::string& Widget::picture(Look look) const
{
	// The method returns a reference, so the empty result must outlive the call. A reference to a
	// known name holds only until the pictures change.
	static const std::string none;
	const auto known = std::ranges::find(pictures, look, &Shown::look);
	return known == pictures.end() ? none : known->name;
}

const Picture* Widget::art(std::initializer_list<Look> looks) const
{
	// The order of the looks is the order of preference: {Pressed, Normal} gives the normal
	// picture if there is no art for the pressed one.
	for (const Look look : looks) {
		const auto shown = std::ranges::find(pictures, look, &Shown::look);
		if (shown == pictures.end() || shown->name.empty()) {
			continue;
		}
		// Marks the entry before the result is known, so that a missing file is searched for once
		// and not at each drawing.
		if (!std::exchange(shown->isLookedUp, true)) {
			shown->art = engine::pictures().find(shown->name);
		}
		if (shown->art) {
			return shown->art.get();
		}
	}
	return nullptr;
}

void Widget::setPercent(double)
{
	missing("percentage");
}

void Widget::setSelected(bool)
{
	missing("selection");
}

std::shared_ptr<Widget> Widget::clone() const
{
	// Has to be of the same kind: the caption is copied below into the one that the new control
	// made for itself.
	std::shared_ptr<Widget> copy = another();
	copy->name = name;
	copy->color = color;
	copy->setPosition(position());
	copy->setScale(scaleX(), scaleY());
	copy->setRotation(rotation());
	copy->setAnchor(anchor());
	copy->setOpacity(opacity());
	copy->setVisible(isVisible());
	copy->setGlobalZ(globalZ());
	copy->touchable = touchable;
	copy->reach = reach;
	copy->usable = usable;
	copy->shining = shining;
	copy->pictures = pictures;
	copy->fieldColor = fieldColor;
	if (caption) {
		*copy->caption = *caption;
	}
	// Names the version of Node to pass by what a kind may do on a change of size; the copy takes
	// the size as it is.
	copy->Node::setContentSize(contentSize());
	for (const NodePtr& child : children()) {
		if (const auto* widget = dynamic_cast<const Widget*>(child.get())) {
			copy->addChild(widget->clone(), widget->z(), widget->tag);
		}
	}
	return copy;
}

Widget& standIn(Node& root, std::string_view name, bool (*fits)(Widget*), std::shared_ptr<Widget> (*create)())
{
	std::vector<StandIn>& all = standIns();
	std::erase_if(all, [](const StandIn& each) { return !each.life; });
	for (const StandIn& known : all) {
		if (known.root == &root && known.name == name && fits(known.widget.get())) {
			return *known.widget;
		}
	}
	// Made before the message, which names the kind that was wanted.
	const std::shared_ptr<Widget> made = create();
	const std::string wanted = "\"" + std::string(name) + "\"";
	// Tells two mistakes apart: the name exists but belongs to another kind of node, or it doesn't
	// exist at all.
	if (const Node* other = root.find(name)) {
		const auto* widget = dynamic_cast<const Widget*>(other);
		logMistake(wanted + " is a " + std::string(widget ? widget->kind() : "node") + ", not a " +
		           std::string(made->kind()));
	} else {
		logMistake("no control " + wanted + " in \"" + root.name + "\"");
	}
	all.push_back({&root, root.life(), std::string(name), made});
	return *made;
}

} // namespace engine

#include "engine/LayoutReader.h"

#include "engine/Caption.h"
#include "engine/Controls.h"
#include "engine/EditBox.h"
#include "engine/Lists.h"
#include "engine/Log.h"
#include "engine/Palette.h"
#include "engine/RichText.h"

#include <algorithm>
#include <map>
#include <tuple>

namespace engine {

namespace {

using Kind = Blueprint::Kind;
using ValueKind = Value::Kind;

// Far beyond every window, and near enough to calculate with.
constexpr double farthest = 100000;

double number(const Value& value)
{
	return std::clamp(value.number(), -farthest, farthest);
}

Point point(const Value& value)
{
	return {number(value[1]), number(value[2])};
}

Color colorOf(const Value& value)
{
	const auto channel = [&](int position) { return std::clamp(static_cast<int>(number(value[position])), 0, 255); };
	return {channel(1), channel(2), channel(3)};
}

template <class T>
std::shared_ptr<Widget> makeKind()
{
	return make<T>();
}

std::shared_ptr<Widget> makeNumber()
{
	return make<Text>("", 24, palette::gold);
}

const std::map<std::string_view, std::pair<Kind, std::shared_ptr<Widget> (*)()>> kinds{
    {"panel", {Kind::Panel, makeKind<Panel>}},        {"button", {Kind::Button, makeKind<Button>}},
    {"image", {Kind::Image, makeKind<Image>}},        {"text", {Kind::Text, makeKind<Text>}},
    {"check", {Kind::Check, makeKind<CheckBox>}},     {"bar", {Kind::Bar, makeKind<ProgressBar>}},
    {"edit", {Kind::Edit, makeKind<EditBox>}},        {"list", {Kind::List, makeKind<ListView>}},
    {"scroll", {Kind::Scroll, makeKind<ScrollView>}}, {"page", {Kind::Page, makeKind<PageView>}},
    {"rich", {Kind::Rich, makeKind<RichText>}},       {"number", {Kind::Number, makeNumber}},
    {"bitmapText", {Kind::BitmapText, makeNumber}},
};

const std::map<std::string_view, Look> looks{
    {"normal", Look::Normal},     {"pressed", Look::Pressed}, {"disabled", Look::Disabled},
    {"selected", Look::Selected}, {"mark", Look::Mark},       {"markDisabled", Look::MarkDisabled},
};

const std::map<std::string_view, TextStyle::Align> aligns{
    {"left", TextStyle::Align::Left}, {"centre", TextStyle::Align::Centre}, {"right", TextStyle::Align::Right}};

const std::map<std::string_view, ScrollView::Direction> directions{
    {"vertical", ScrollView::Direction::Vertical},
    {"horizontal", ScrollView::Direction::Horizontal},
    {"both", ScrollView::Direction::Both},
};

const std::map<std::string_view, Blueprint::Flow> flows{
    {"row", Blueprint::Flow::Row}, {"column", Blueprint::Flow::Column}, {"pile", Blueprint::Flow::Pile}};

// Of a word that stands for nothing, the first one holds.
template <class T>
T meaning(const std::map<std::string_view, T>& words, const Value& word)
{
	const auto found = words.find(word.text());
	return found == words.end() ? T() : found->second;
}

void setColor(Widget& widget, const Value& value)
{
	if (auto* panel = dynamic_cast<Panel*>(&widget)) {
		panel->setBackground(colorOf(value));
	} else if (widget.fontSize() > 0) {
		widget.setTextColor(colorOf(value));
	} else {
		widget.color = colorOf(value);
	}
}

void setScale(Widget& widget, const Value& value)
{
	if (value.kind() == ValueKind::Table) {
		widget.setScale(number(value[1]), number(value[2]));
	} else {
		widget.setScale(number(value));
	}
}

void setPictures(Widget& widget, const Value& value)
{
	for (const auto& [look, picture] : value.fields()) {
		if (looks.contains(look)) {
			widget.setPicture(picture.text(), looks.at(look));
		}
	}
}

void setDirection(Widget& widget, const Value& value)
{
	if (auto* view = dynamic_cast<ScrollView*>(&widget)) {
		view->setDirection(meaning(directions, value));
	} else if (auto* bar = dynamic_cast<ProgressBar*>(&widget)) {
		bar->setFillsUpwards(value.text() == "vertical");
	}
}

// What a control looks like when the file doesn't say.
void showPlaceholder(Widget& widget, const Value& text)
{
	widget.setPlaceholder(text.text());
}

void becomeCentredText(Widget& widget, const Value& text)
{
	widget.setPlaceholder(text.text());
	static_cast<Text&>(widget).setAlign(TextStyle::Align::Centre);
}

void becomeShade(Widget& widget, const Value&)
{
	static_cast<Panel&>(widget).setBackground(palette::ink);
	widget.setOpacity(150);
	widget.setTouchEnabled(true);
}

void becomeBackground(Widget& widget, const Value&)
{
	static_cast<Panel&>(widget).setBackground(palette::ink);
}

void becomeBoard(Widget& widget, const Value&)
{
	static_cast<Panel&>(widget).setBackground(palette::board);
	static_cast<Panel&>(widget).setRim(true);
}

void becomeInlay(Widget& widget, const Value&)
{
	static_cast<Panel&>(widget).setBackground(palette::paper, 16);
}

void stayAsMade(Widget&, const Value&) {}

auto ownLook(const Blueprint& control, int depth, bool isEmpty) -> void (*)(Widget&, const Value&)
{
	const auto named = [&](std::string_view word) { return control.name.find(word) != std::string::npos; };
	switch (control.kind) {
	case Kind::Text:
	case Kind::Number:
	case Kind::BitmapText: return becomeCentredText;
	case Kind::Button:
	case Kind::Image:
	case Kind::Check: return showPlaceholder;
	case Kind::Panel:
		if (isEmpty) {
			return named("Shade") ? becomeShade : named("Background") ? becomeBackground : stayAsMade;
		}
		return depth == 0 ? stayAsMade : depth == 1 ? becomeBoard : becomeInlay;
	default: return stayAsMade;
	}
}

struct Key {
	ValueKind kind;
	void (*apply)(Widget& widget, const Value& value);
};

const std::map<std::string_view, Key> keys{
    {"align",
     {ValueKind::Text,
      [](Widget& widget, const Value& value) {
	      if (auto* text = dynamic_cast<Text*>(&widget)) {
		      text->setAlign(meaning(aligns, value));
	      }
      }}},
    {"anchor", {ValueKind::Table, [](Widget& widget, const Value& value) { widget.setAnchor(point(value)); }}},
    {"bright", {ValueKind::Flag, [](Widget& widget, const Value& value) { widget.setBright(value.flag()); }}},
    {"color", {ValueKind::Table, setColor}},
    {"direction", {ValueKind::Text, setDirection}},
    {"enabled", {ValueKind::Flag, [](Widget& widget, const Value& value) { widget.setEnabled(value.flag()); }}},
    {"fontSize", {ValueKind::Number, [](Widget& widget, const Value& value) { widget.setFontSize(number(value)); }}},
    {"margin",
     {ValueKind::Number,
      [](Widget& widget, const Value& value) {
	      if (auto* list = dynamic_cast<ListView*>(&widget)) {
		      list->setMargin(number(value));
	      }
      }}},
    {"opacity", {ValueKind::Number, [](Widget& widget, const Value& value) { widget.setOpacity(number(value)); }}},
    {"percent", {ValueKind::Number, [](Widget& widget, const Value& value) { widget.setPercent(number(value)); }}},
    {"pictures", {ValueKind::Table, setPictures}},
    {"rotation", {ValueKind::Number, [](Widget& widget, const Value& value) { widget.setRotation(number(value)); }}},
    {"scale", {ValueKind::None, setScale}},
    {"selected", {ValueKind::Flag, [](Widget& widget, const Value& value) { widget.setSelected(value.flag()); }}},
    {"text", {ValueKind::Text, [](Widget& widget, const Value& value) { widget.setText(value.text()); }}},
    {"touch", {ValueKind::Flag, [](Widget& widget, const Value& value) { widget.setTouchEnabled(value.flag()); }}},
    {"visible", {ValueKind::Flag, [](Widget& widget, const Value& value) { widget.setVisible(value.flag()); }}},
    {"z",
     {ValueKind::Number, [](Widget& widget, const Value& value) { widget.setZ(static_cast<int>(number(value))); }}},
};

constexpr std::string_view readElsewhere[] = {"name", "kind", "children", "timelines", "font"};

// Reads what a file says of one control and of those in it.
class Reader {
public:
	explicit Reader(std::string_view layout) : layout(layout) {}

	Blueprint read(const Value& description, int depth = 0)
	{
		Blueprint control;
		control.name = description["name"].text();
		control.number = controls++;
		auto kind = kinds.find(description["kind"].text());
		if (kind == kinds.end()) {
			complain(control, "kind");
			kind = kinds.find("panel");
		}
		std::tie(control.kind, control.create) = kind->second;
		const bool isBox = control.kind == Kind::Panel || control.kind == Kind::List || control.kind == Kind::Scroll ||
		                   control.kind == Kind::Page;
		control.anchor = isBox ? Point{0, 0} : Point{0.5, 0.5};
		const bool isEmpty = description["children"].size() == 0;
		control.text = readableName(control.name);
		control.settings = {{ownLook(control, depth, isEmpty), control.text}};
		for (const auto& [name, value] : description.fields()) {
			readKey(control, name, value);
		}
		for (const Value& child : description["children"].items()) {
			control.children.push_back(read(child, depth + 1));
		}
		control.count = controls - control.number;
		return control;
	}

private:
	void readKey(Blueprint& control, std::string_view name, const Value& value)
	{
		const ValueKind kind = value.kind();
		if (name == "pos" && kind == ValueKind::Table) {
			control.pos = point(value);
		} else if (name == "size" && kind == ValueKind::Table) {
			control.size = {std::abs(number(value[1])), std::abs(number(value[2]))};
		} else if (name == "flow" && flows.contains(value.text())) {
			control.flow = meaning(flows, value);
		} else if (name == "wrap" && kind == ValueKind::Flag) {
			control.wraps = value.flag();
		} else if (const auto key = keys.find(name);
		           key != keys.end() && (key->second.kind == kind || key->second.kind == ValueKind::None)) {
			control.settings.push_back({key->second.apply, value});
			control.text = name == "text" ? value.text() : control.text;
			control.fontSize = name == "fontSize" ? number(value) : control.fontSize;
			control.anchor = name == "anchor" ? point(value) : control.anchor;
		} else if (std::ranges::find(readElsewhere, name) == std::end(readElsewhere)) {
			complain(control, name);
		}
	}

	void complain(const Blueprint& control, std::string_view key)
	{
		log("layout \"" + layout + "\": the " + std::string(key) + " of \"" + control.name + "\" can't be used");
	}

	std::string layout;
	std::size_t controls = 0;
};

} // namespace

Blueprint readLayout(std::string_view name, const Value& description)
{
	return Reader(name).read(description);
}

} // namespace engine

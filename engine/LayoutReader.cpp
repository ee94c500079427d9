#include "engine/LayoutReader.h"

#include "engine/Caption.h"
#include "engine/Controls.h"
#include "engine/EditBox.h"
#include "engine/LayoutShorthand.h"
#include "engine/Lists.h"
#include "engine/Log.h"
#include "engine/Palette.h"
#include "engine/RichText.h"

#include <algorithm>
#include <array>
#include <map>
#include <tuple>

namespace engine {

namespace {

using Kind = Blueprint::Kind;
using Flow = Blueprint::Flow;
using ValueKind = Value::Kind;
template <class T>
using Words = std::map<std::string_view, T>;

// Far beyond every window, and near enough to calculate with.
constexpr double farthest = 100000;

double number(const Value& value)
{
	return std::clamp(value.number(), -farthest, farthest);
}

double length(const Value& value)
{
	return std::abs(number(value));
}

Point point(const Value& value)
{
	return {number(value[1]), number(value[2])};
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

const Words<std::pair<Kind, std::shared_ptr<Widget> (*)()>> kinds{
    {"panel", {Kind::Panel, makeKind<Panel>}},        {"button", {Kind::Button, makeKind<Button>}},
    {"image", {Kind::Image, makeKind<Image>}},        {"text", {Kind::Text, makeKind<Text>}},
    {"check", {Kind::Check, makeKind<CheckBox>}},     {"bar", {Kind::Bar, makeKind<ProgressBar>}},
    {"edit", {Kind::Edit, makeKind<EditBox>}},        {"list", {Kind::List, makeKind<ListView>}},
    {"scroll", {Kind::Scroll, makeKind<ScrollView>}}, {"page", {Kind::Page, makeKind<PageView>}},
    {"rich", {Kind::Rich, makeKind<RichText>}},       {"number", {Kind::Number, makeNumber}},
    {"bitmapText", {Kind::BitmapText, makeNumber}},
};

const Words<Color> colors{
    {"ink", palette::ink},      {"board", palette::board}, {"lacquer", palette::lacquer}, {"bronze", palette::bronze},
    {"gold", palette::gold},    {"jade", palette::jade},   {"paper", palette::paper},     {"ash", palette::ash},
    {"white", {255, 255, 255}}, {"black", {0, 0, 0}},
};

const Words<Look> looks{
    {"normal", Look::Normal},     {"pressed", Look::Pressed}, {"disabled", Look::Disabled},
    {"selected", Look::Selected}, {"mark", Look::Mark},       {"markDisabled", Look::MarkDisabled},
};

const Words<TextStyle::Align> aligns{
    {"left", TextStyle::Align::Left}, {"centre", TextStyle::Align::Centre}, {"right", TextStyle::Align::Right}};

const Words<ScrollView::Direction> directions{
    {"vertical", ScrollView::Direction::Vertical},
    {"horizontal", ScrollView::Direction::Horizontal},
    {"both", ScrollView::Direction::Both},
};

const Words<Flow> flows{
    {"lines", Flow::Lines}, {"row", Flow::Row}, {"column", Flow::Column}, {"cell", Flow::Cell}, {"pile", Flow::Pile}};

const Words<Blueprint::Role> roles{{"title", Blueprint::Role::Title}, {"exit", Blueprint::Role::Exit}};

struct Background {
	Color color;
	double strength;
	std::optional<Color> rim;
};
const Words<Background> backgrounds{
    {"none", {{}, 0, {}}},
    {"board", {palette::board, 255, palette::bronze}},
    {"inlay", {palette::paper, 16, {}}},
    {"light", {palette::gold, 24, palette::gold}},
    {"screen", {palette::ink, 255, {}}},
    {"shade", {palette::ink, 150, {}}},
};

// An unknown word stands for the first one.
template <class T>
T meaning(const Words<T>& words, const Value& word)
{
	const auto found = words.find(word.text());
	return found == words.end() ? T() : found->second;
}

// By its name in the palette, or as [red, green, blue].
Color colorOf(const Value& value)
{
	if (value.kind() == ValueKind::Text) {
		return meaning(colors, value);
	}
	const auto channel = [&](int position) { return std::clamp(static_cast<int>(number(value[position])), 0, 255); };
	return {channel(1), channel(2), channel(3)};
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

void setBackground(Widget& widget, const Value& value)
{
	if (auto* panel = dynamic_cast<Panel*>(&widget)) {
		const Background background = meaning(backgrounds, value);
		panel->setBackground(background.color, background.strength);
		panel->setRim(background.rim);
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

struct Key {
	ValueKind kind; // none: of any kind
	void (*apply)(Widget& widget, const Value& value);
};

// What a control shows and does.
const Words<Key> keys{
    {"align",
     {ValueKind::Text,
      [](Widget& widget, const Value& value) {
	      if (auto* text = dynamic_cast<Text*>(&widget)) {
		      text->setAlign(meaning(aligns, value));
	      }
      }}},
    {"anchor", {ValueKind::Table, [](Widget& widget, const Value& value) { widget.setAnchor(point(value)); }}},
    {"background", {ValueKind::Text, setBackground}},
    {"bright", {ValueKind::Flag, [](Widget& widget, const Value& value) { widget.setBright(value.flag()); }}},
    {"color", {ValueKind::None, setColor}},
    {"direction", {ValueKind::Text, setDirection}},
    {"enabled", {ValueKind::Flag, [](Widget& widget, const Value& value) { widget.setEnabled(value.flag()); }}},
    {"fontSize", {ValueKind::Number, [](Widget& widget, const Value& value) { widget.setFontSize(length(value)); }}},
    {"label",
     {ValueKind::Text,
      [](Widget& widget, const Value& value) {
	      if (auto* text = dynamic_cast<Text*>(&widget)) {
		      text->setLabel(value.text());
	      }
      }}},
    {"margin",
     {ValueKind::Number,
      [](Widget& widget, const Value& value) {
	      if (auto* list = dynamic_cast<ListView*>(&widget)) {
		      list->setMargin(number(value));
	      }
      }}},
    {"opacity", {ValueKind::Number, [](Widget& widget, const Value& value) { widget.setOpacity(number(value)); }}},
    {"percent", {ValueKind::Number, [](Widget& widget, const Value& value) { widget.setPercent(number(value)); }}},
    {"picture", {ValueKind::Text, [](Widget& widget, const Value& value) { widget.setPicture(value.text()); }}},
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

// What the reader itself asks for.
const Words<ValueKind> otherKeys{
    {"name", ValueKind::Text},     {"kind", ValueKind::Text},      {"children", ValueKind::Table},
    {"role", ValueKind::Text},     {"flow", ValueKind::Text},      {"timelines", ValueKind::Table},
    {"pos", ValueKind::Table},     {"size", ValueKind::Table},     {"width", ValueKind::Number},
    {"height", ValueKind::Number}, {"inset", ValueKind::Number},   {"left", ValueKind::Number},
    {"right", ValueKind::Number},  {"top", ValueKind::Number},     {"bottom", ValueKind::Number},
    {"copy", ValueKind::Table},    {"columns", ValueKind::Number}, {"gap", ValueKind::Number},
    {"wrap", ValueKind::Flag},     {"font", ValueKind::Text},
};

bool isText(const Blueprint& control)
{
	return control.kind == Kind::Text || control.kind == Kind::Number || control.kind == Kind::BitmapText;
}

bool fillsItsPanel(const Blueprint& control)
{
	return control.left == 0 && control.right == 0 && control.top == 0 && control.bottom == 0;
}

void readPlace(Blueprint& control, const Value& description)
{
	using Length = std::optional<double>;
	const auto read = [](const Value& value, Length otherwise = {}) {
		return value.kind() == ValueKind::Number ? number(value) : otherwise;
	};
	const Length inset = read(description["inset"]);
	control.left = read(description["left"], inset);
	control.right = read(description["right"], inset);
	control.top = read(description["top"], inset);
	control.bottom = read(description["bottom"], inset);
	control.width = read(description["width"], read(description["size"][1]));
	control.height = read(description["height"], read(description["size"][2]));
	if (description["pos"].kind() == ValueKind::Table) {
		control.pos = point(description["pos"]);
	}
	if (description["anchor"].kind() == ValueKind::Table) {
		control.anchor = point(description["anchor"]);
	}
	const Value& copy = description["copy"];
	control.grid.index = static_cast<int>(copy[1].number());
	control.grid.count = static_cast<int>(copy[2].number(1));
	control.grid.columns = std::clamp(static_cast<int>(number(description["columns"])), 0, control.grid.count);
	if (control.grid.columns == 0) {
		control.grid.columns = control.grid.count;
	}
	control.grid.gap = description["gap"].number(control.grid.gap);
}

// Reads what a file says of one control and of those in it.
class Reader {
public:
	explicit Reader(std::string_view layout) : layout(layout) {}

	// `depth` counts the boards and boxes around the control, `flow` is how its panel arranges it.
	Blueprint read(const Value& description, Flow flow = Flow::Lines, int depth = 0)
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
		control.role = meaning(roles, description["role"]);
		control.flow = meaning(flows, description["flow"]);
		control.wraps = description["wrap"].flag();
		control.text = description["text"].text();
		control.fontSize = std::clamp(description["fontSize"].number(control.fontSize), 1.0, farthest);
		readPlace(control, description);
		const Value& children = description["children"];
		const bool isGroup = control.name.empty() || fillsItsPanel(control) || children.size() == 0;
		if (control.kind == Kind::List) {
			set(control, "margin", 8);
		} else if (control.kind == Kind::Panel) {
			set(control, "background", isGroup || depth == 0 ? "none" : depth == 1 ? "board" : "inlay");
		} else if (isText(control)) {
			finishText(control, flow);
		}
		if (isText(control) || control.kind == Kind::Button || control.kind == Kind::Check ||
		    control.kind == Kind::Image) {
			const std::string name = readableName(control.name);
			control.settings.push_back({showPlaceholder, name});
			control.text = description["text"] || isText(control) ? description["label"].text() + control.text : name;
		}
		for (const auto& [name, value] : description.fields()) {
			readKey(control, name, value);
		}
		for (const Value& child : children.items()) {
			control.children.push_back(read(child, control.flow, isGroup && depth > 0 ? depth : depth + 1));
		}
		control.count = controls - control.number;
		return control;
	}

private:
	static void showPlaceholder(Widget& widget, const Value& text) { widget.setPlaceholder(text.text()); }

	static void set(Blueprint& control, std::string_view key, const Value& value)
	{
		control.settings.push_back({keys.at(key).apply, value});
	}

	// Texts of a cell or a column, and paragraphs that are placed by hand, begin at the left. Others stand at the edge
	// that they are tied to, or in the middle. A text that is tied to one edge has the room up to the other one.
	static void finishText(Blueprint& text, Flow flow)
	{
		const bool isInColumn = (flow == Flow::Cell || flow == Flow::Column) && text.role == Blueprint::Role::Content;
		const bool beginsLeft = text.isPlaced() ? text.left && (!text.right || text.wraps) : isInColumn;
		set(text, "align", beginsLeft ? "left" : text.right && !text.left ? "right" : "centre");
		if (text.isPlaced() && !text.pos && !text.width && text.grid.count == 1) {
			text.left = text.left.value_or(0);
			text.right = text.right.value_or(0);
		}
	}

	void readKey(Blueprint& control, std::string_view name, const Value& value)
	{
		if (const auto key = keys.find(name); key != keys.end()) {
			if (key->second.kind == value.kind() || key->second.kind == ValueKind::None) {
				control.settings.push_back({key->second.apply, value});
				return;
			}
		} else if (const auto other = otherKeys.find(name); other != otherKeys.end() && other->second == value.kind()) {
			return;
		}
		complain(control, name);
	}

	void complain(const Blueprint& control, std::string_view key)
	{
		logMistake("layout \"" + layout + "\": can't use the " + std::string(key) + " of \"" + control.name + "\"");
	}

	std::string layout;
	std::size_t controls = 0;
};

} // namespace

Blueprint readLayout(std::string_view name, const Value& description, const Value& styles)
{
	return Reader(name).read(writeOutLayout(name, description, styles));
}

} // namespace engine

/*
 * Turns the description of a layout into a tree of Blueprints, from which controls can be created
 * and placed. readLayout first has the shorthand written out, so that Reader meets only plain
 * controls with a kind and no styles or repeats. Reader then goes through the tree from the
 * outside in, reading each control's kind, place, grid and text before its look and its children,
 * since the later steps depend on the earlier ones. The look becomes a list of settings, each a
 * function with its value: the usual ones for the kind first, then those of the file. Values that
 * can't be used are logged and skipped.
 */
#include "engine/LayoutReader.h"

#include "engine/Caption.h"
#include "engine/Controls.h"
#include "engine/EditBox.h"
#include "engine/LayoutLook.h"
#include "engine/LayoutShorthand.h"
#include "engine/Lists.h"
#include "engine/Log.h"
#include "engine/Palette.h"
#include "engine/RichText.h"

#include <cmath>
#include <tuple>

namespace engine {

namespace {

using Kind = Blueprint::Kind;
using Flow = Blueprint::Flow;
using Role = Blueprint::Role;

template <class T>
std::shared_ptr<Widget> makeKind()
{
	return make<T>();
}

// A number is a Text with other starting values, which makeKind can't pass on. The signature is
// the same, so that the table of kinds can hold either function.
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
};

const Words<Flow> flows{
    {"lines", Flow::Lines}, {"row", Flow::Row}, {"column", Flow::Column}, {"cell", Flow::Cell}, {"pile", Flow::Pile}};

const Words<Role> roles{{"title", Role::Title}, {"exit", Role::Exit}};

constexpr Accepts isNumber = isKind<Value::Kind::Number>;
constexpr Accepts isText = isKind<Value::Kind::Text>;
constexpr Accepts isTable = isKind<Value::Kind::Table>;

// The keys that are read in this file. Those for the look of controls are in LayoutLook.cpp.
const Words<Accepts> keys{
    {"name", isText},          {"kind", isWordOf<kinds>}, {"children", isTable}, {"timelines", isTable},
    {"role", isWordOf<roles>}, {"flow", isWordOf<flows>}, {"pos", isTable},      {"size", isTable},
    {"width", isNumber},       {"height", isNumber},      {"inset", isNumber},   {"left", isNumber},
    {"right", isNumber},       {"top", isNumber},         {"bottom", isNumber},  {"copy", isTable},
    {"columns", isNumber},     {"gap", isNumber},         {"lines", isNumber},
};

// Boxes are anchored at their lower left corner, everything else in its middle.
bool isBox(Kind kind)
{
	return kind == Kind::Panel || kind == Kind::List || kind == Kind::Scroll || kind == Kind::Page;
}

// An edge that isn't given is an empty optional, which doesn't equal 0. So this is true only if
// all four edges are 0, for example through an `inset` of 0.
bool fillsItsPanel(const Blueprint& control)
{
	return control.left == 0 && control.right == 0 && control.top == 0 && control.bottom == 0;
}

void readPlace(Blueprint& control, const Value& description)
{
	// Gives the fallback for everything that isn't a number, also for a value of the wrong type;
	// readKey logs that one later.
	const auto read = [](const Value& value, std::optional<double> otherwise = {}) {
		return isNumber(value) ? layoutNumber(value) : otherwise;
	};
	// The inset is only the fallback for each edge: with `inset` 10 and `left` 4, the left
	// distance is 4 and the other three are 10.
	const std::optional<double> inset = read(description["inset"]);
	control.left = read(description["left"], inset);
	control.right = read(description["right"], inset);
	control.top = read(description["top"], inset);
	control.bottom = read(description["bottom"], inset);
	// `width` and `height` go before the entries of `size`: a `size` of [760, 560] with a `height`
	// of 300 gives 760 by 300.
	control.width = read(description["width"], read(description["size"][1]));
	control.height = read(description["height"], read(description["size"][2]));
	// A negative size counts as a positive one, and a missing size stays empty, so that the
	// arrangement can still tell that none was given.
	for (std::optional<double>* side : {&control.width, &control.height}) {
		*side = *side ? std::abs(**side) : *side;
	}
	if (isTable(description["pos"])) {
		control.pos = layoutPoint(description["pos"]);
	}
	// Only a given anchor replaces the one that read() has chosen by the kind, which is why read()
	// sets that one first.
	if (isTable(description["anchor"])) {
		control.anchor = layoutPoint(description["anchor"]);
	}
}

// The place of a repeated control among its copies.
Blueprint::Grid readGrid(const Value& description)
{
	Blueprint::Grid grid;
	const Value& copy = description["copy"];
	// `copy` is [index from 0, count], as the shorthand writes it. The count comes first here,
	// because it limits the index and the columns: with `copy` [4, 6] and 3 columns, the count is
	// 6, the index 4 and the columns 3. Without `columns`, there are as many as copies, which
	// makes a single row. At least one column is left, whatever the file says.
	grid.count = copy ? static_cast<int>(std::clamp(copy[2].number(), 1.0, 10000.0)) : 1;
	grid.index = static_cast<int>(std::clamp(copy[1].number(), 0.0, grid.count - 1.0));
	grid.columns = static_cast<int>(std::clamp(description["columns"].number(grid.count), 1.0, 1.0 * grid.count));
	grid.gap = isNumber(description["gap"]) ? layoutNumber(description["gap"]) : grid.gap;
	return grid;
}

void set(Blueprint& control, std::string_view key, const Value& value)
{
	// The key has to be one of those in LayoutLook.cpp, because the result of the lookup is used
	// without a check for null. The value isn't tested either.
	control.settings.push_back({findLookKey(key)->apply, value});
}

// Reads the text of the control, and how many lines it needs room for.
void readText(Blueprint& control, const Value& description)
{
	// Label and text are joined, because both take up room in the same line.
	control.text = description["label"].text() + description["text"].text();
	control.fontSize = std::clamp(description["fontSize"].number(control.fontSize), 1.0, 1000.0);
	control.lines = static_cast<int>(std::clamp(description["lines"].number(1), 1.0, 100.0));
	const bool isNamed = control.kind == Kind::Button || control.kind == Kind::Check || control.kind == Kind::Image;
	if (isNamed || control.isText()) {
		const std::string name = readableName(control.name);
		control.settings.push_back(
		    {[](Widget& widget, const Value& text) { widget.setPlaceholder(text.text()); }, name});
		// The readable name stands in for a missing text here too, so that room is reckoned for
		// the placeholder.
		if (isNamed && !description["text"]) {
			control.text = name;
		}
	}
}

// Texts of a cell or a column, texts with a label, and paragraphs that are placed by hand begin at the left. Others
// stand at the edge that they are tied to. What is in the middle of its panel is centred, also with a label.
const char* alignOf(const Blueprint& text, Flow flow, bool hasLabel)
{
	// What counts is whether an edge is given, not its distance: a `left` of 0 ties the text to
	// that edge as well.
	if (hasLabel && (!text.isPlaced() || text.left || text.right)) {
		return "left";
	}
	if (text.isPlaced()) {
		// A text that is stretched between both edges starts at the left only if it has several
		// lines; a single line is centred. With `right` alone it stands at the right.
		return text.left && (!text.right || text.lines > 1) ? "left" : text.right && !text.left ? "right" : "centre";
	}
	const bool isLine = flow == Flow::Cell || (flow == Flow::Column && text.role == Role::Content);
	return isLine ? "left" : "centre";
}

// A text that is tied to one edge may go on to the opposite one.
void useWholeWidth(Blueprint& text)
{
	// A position, a width or a grid of copies already decides how wide the text is, so those texts
	// are left alone. For the others a missing edge becomes 0: `left` 20 alone gives 20 and 0.
	if (text.isPlaced() && !text.pos && !text.width && text.grid.count == 1) {
		text.left = text.left.value_or(0);
		text.right = text.right.value_or(0);
	}
}

// Reads what a file says of one control and of those in it.
class Reader {
public:
	explicit Reader(std::string_view layout) : layout(layout) {}

	// `flow` is how the control's panel arranges it, `depth` counts the boards and boxes around it.
	Blueprint read(const Value& description, Flow flow = Flow::Lines, int depth = 0)
	{
		Blueprint control;
		control.name = description["name"].text();
		// Controls are numbered in the order of the file, each before its children, so a control
		// and everything in it have consecutive numbers.
		control.number = controls++;
		const auto kind = kinds.find(description["kind"].text());
		// An unknown kind becomes a panel, and readKey logs the word.
		std::tie(control.kind, control.create) = kind == kinds.end() ? kinds.at("panel") : kind->second;
		control.role = meaning(roles, description["role"]);
		control.flow = meaning(flows, description["flow"]);
		control.anchor = isBox(control.kind) ? Point{0, 0} : Point{0.5, 0.5};
		readPlace(control, description);
		control.grid = readGrid(description);
		readText(control, description);

		const Value& children = description["children"];
		// Groups get no background of their own. Apart from the root, they don't count as a level
		// either, so that panels inside a group on the root still become boards.
		const bool isGroup = control.name.empty() || fillsItsPanel(control) || children.size() == 0;
		if (control.isText()) {
			set(control, "align", alignOf(control, flow, !description["label"].isNone()));
			// This must follow alignOf, which looks at the edges as the file gives them.
			// Afterwards, a text tied only to the right would have both edges and be centred.
			useWholeWidth(control);
		} else {
			addUsualLook(control, isGroup ? 0 : depth);
		}
		for (const auto& [name, value] : description.fields()) {
			readKey(control, name, value);
		}
		// The root always passes on depth 1, even if it is a group. A named panel with children on
		// the root has depth 1 and is a board, and such a panel inside it has depth 2 and is an
		// inlay.
		for (const Value& child : children.items()) {
			control.children.push_back(read(child, control.flow, isGroup && depth > 0 ? depth : depth + 1));
		}
		// The number of controls in this subtree, with the control itself. If the root is 0, its
		// first child 1 with one child 2, and its second child 3, then the first child has the
		// count 3 - 1 = 2 and the root 4.
		control.count = controls - control.number;
		return control;
	}

private:
	static void addUsualLook(Blueprint& control, int depth)
	{
		if (control.kind == Kind::Panel) {
			set(control, "background", depth == 0 ? "none" : depth == 1 ? "board" : "inlay");
		} else if (control.kind == Kind::List) {
			set(control, "margin", 8);
		}
	}

	// Stores the keys for the look. For the keys of this file, which read() takes directly from
	// the description, it only tests the value. A new key that read() uses needs an entry in the
	// table above, or else it is logged as a mistake.
	void readKey(Blueprint& control, std::string_view name, const Value& value)
	{
		const LookKey* const look = findLookKey(name);
		const auto key = keys.find(name);
		if (look && look->accepts(value)) {
			control.settings.push_back({look->apply, value});
		} else if (key == keys.end() || !key->second(value)) {
			logMistake("layout \"" + layout + "\": can't use the " + std::string(name) + " of \"" + control.name +
			           "\"");
		}
	}

	std::string layout;
	std::size_t controls = 0;
};

} // namespace

Blueprint readLayout(std::string_view name, const Value& description, const Value& styles)
{
	// Each layout gets a new Reader, so that its numbers start at 0.
	return Reader(name).read(writeOutLayout(name, description, styles));
}

} // namespace engine

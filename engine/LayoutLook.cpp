/*
 * Holds the vocabulary for the look of controls in layout files: for each key, a test of its value
 * and a function that puts the value on a widget. The layout reader finds a key with findLookKey,
 * runs the test while it reads, and stores the function with the value in the settings of the
 * blueprint. So the functions count on values that have passed the test of their key. Those that
 * suit only certain classes of widgets find them with a dynamic_cast and leave other widgets as
 * they are. Tests and functions use the same word tables, so that they agree on the words.
 */
#include "engine/LayoutLook.h"

#include "engine/Caption.h"
#include "engine/Controls.h"
#include "engine/Lists.h"
#include "engine/Palette.h"

#include <cmath>
#include <optional>

namespace engine {

namespace {

using ValueKind = Value::Kind;
constexpr Accepts isFlag = isKind<ValueKind::Flag>;
constexpr Accepts isNumber = isKind<ValueKind::Number>;
constexpr Accepts isText = isKind<ValueKind::Text>;
constexpr Accepts isTable = isKind<ValueKind::Table>;

const Words<Color> colors{
    {"ink", palette::ink},   {"board", palette::board},  {"lacquer", palette::lacquer}, {"bronze", palette::bronze},
    {"gold", palette::gold}, {"jade", palette::jade},    {"paper", palette::paper},     {"mist", palette::mist},
    {"ash", palette::ash},   {"white", {255, 255, 255}}, {"black", {0, 0, 0}},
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

struct Background {
	Color color;
	double strength;
	std::optional<Color> rim;
};
// A word that isn't in this table would get a value-initialised Background from meaning():
// strength 0 and no rim, as with "none".
const Words<Background> backgrounds{
    {"none", {{}, 0, {}}},
    {"board", {palette::board, 255, palette::bronze}},
    {"inlay", {palette::paper, 16, {}}},
    {"light", {palette::gold, 24, palette::gold}},
    {"screen", {palette::ink, 255, {}}},
    {"shade", {palette::ink, 150, {}}},
};

// A name from the palette, or [red, green, blue].
Color colorOf(const Value& value)
{
	if (isText(value)) {
		return meaning(colors, value);
	}
	const auto channel = [&](int position) {
		// layoutNumber limits the value before the cast, because converting a double that doesn't
		// fit into an int is undefined. The clamp then brings it into the range of a channel:
		// [300, -5, 12.7] becomes 255, 0, 12.
		return std::clamp(static_cast<int>(layoutNumber(value[position])), 0, 255);
	};
	return {channel(1), channel(2), channel(3)};
}

bool isColor(const Value& value)
{
	// The entries of a table aren't checked here, since colorOf forces each channel into its
	// range. A word has to be in the palette table.
	return isTable(value) || colors.contains(value.text());
}

void setColor(Widget& widget, const Value& value)
{
	// The order of the cases matters: a panel takes the colour behind its content, whatever its
	// font size is. Of the others, those with a font size colour their letters, and the rest, such
	// as bars, take it as their own colour.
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
		// The rim is set even if it is empty, so that a background without one replaces the rim of
		// an earlier setting. The reader may have stored "board" with its bronze rim before the
		// file's own "inlay".
		panel->setRim(background.rim);
	}
}

bool isScale(const Value& value)
{
	return isNumber(value) || isTable(value);
}

void setScale(Widget& widget, const Value& value)
{
	// A table holds separate factors for the two directions, counted from 1 like all entries of a
	// Value; a single number applies to both.
	if (isTable(value)) {
		widget.setScale(layoutNumber(value[1]), layoutNumber(value[2]));
	} else {
		widget.setScale(layoutNumber(value));
	}
}

bool isPictures(const Value& value)
{
	// Every field name has to be known, because setPictures looks them up with at(), which throws
	// for a missing one. One wrong name therefore rejects the whole key, and the reader logs it. A
	// value without fields passes and changes nothing.
	return std::ranges::all_of(value.fields(), [](const auto& field) { return looks.contains(field.first); });
}

void setPictures(Widget& widget, const Value& value)
{
	for (const auto& [look, picture] : value.fields()) {
		widget.setPicture(picture.text(), looks.at(look));
	}
}

void setDirection(Widget& widget, const Value& value)
{
	if (auto* view = dynamic_cast<ScrollView*>(&widget)) {
		view->setDirection(meaning(directions, value));
	} else if (auto* bar = dynamic_cast<ProgressBar*>(&widget)) {
		// A bar knows only two ways to fill, so "both" counts as horizontal here.
		bar->setFillsUpwards(value.text() == "vertical");
	}
}

// Both halves of an entry are plain function pointers, so the lambdas can't capture anything. A
// key in this table must not be handled by the reader's own table as well: the reader asks this
// one first.
const Words<LookKey> keys{
    {"align",
     {isWordOf<aligns>,
      [](Widget& widget, const Value& value) {
	      if (auto* text = dynamic_cast<Text*>(&widget)) {
		      text->setAlign(meaning(aligns, value));
	      }
      }}},
    {"anchor", {isTable, [](Widget& widget, const Value& value) { widget.setAnchor(layoutPoint(value)); }}},
    {"background", {isWordOf<backgrounds>, setBackground}},
    {"bright", {isFlag, [](Widget& widget, const Value& value) { widget.setBright(value.flag()); }}},
    {"color", {isColor, setColor}},
    {"direction", {isWordOf<directions>, setDirection}},
    {"enabled", {isFlag, [](Widget& widget, const Value& value) { widget.setEnabled(value.flag()); }}},
    {"fontSize",
     {isNumber, [](Widget& widget, const Value& value) { widget.setFontSize(std::abs(layoutNumber(value))); }}},
    {"label",
     {isText,
      [](Widget& widget, const Value& value) {
	      if (auto* text = dynamic_cast<Text*>(&widget)) {
		      text->setLabel(value.text());
	      }
      }}},
    {"margin",
     {isNumber,
      [](Widget& widget, const Value& value) {
	      if (auto* list = dynamic_cast<ListView*>(&widget)) {
		      list->setMargin(layoutNumber(value));
	      }
      }}},
    {"opacity", {isNumber, [](Widget& widget, const Value& value) { widget.setOpacity(layoutNumber(value)); }}},
    {"outline", {isColor, [](Widget& widget, const Value& value) { widget.setOutline(colorOf(value)); }}},
    {"percent", {isNumber, [](Widget& widget, const Value& value) { widget.setPercent(layoutNumber(value)); }}},
    {"picture", {isText, [](Widget& widget, const Value& value) { widget.setPicture(value.text()); }}},
    {"pictures", {isPictures, setPictures}},
    {"reach",
     {isTable,
      [](Widget& widget, const Value& value) {
	      widget.setReach(
	          {layoutNumber(value[1]), layoutNumber(value[2]), layoutNumber(value[3]), layoutNumber(value[4])});
      }}},
    {"rotation", {isNumber, [](Widget& widget, const Value& value) { widget.setRotation(layoutNumber(value)); }}},
    {"scale", {isScale, setScale}},
    {"selected", {isFlag, [](Widget& widget, const Value& value) { widget.setSelected(value.flag()); }}},
    {"text", {isText, [](Widget& widget, const Value& value) { widget.setText(value.text()); }}},
    {"touch", {isFlag, [](Widget& widget, const Value& value) { widget.setTouchEnabled(value.flag()); }}},
    {"visible", {isFlag, [](Widget& widget, const Value& value) { widget.setVisible(value.flag()); }}},
    {"z", {isNumber, [](Widget& widget, const Value& value) { widget.setZ(static_cast<int>(layoutNumber(value))); }}},
};

} // namespace

// The pointer leads into a constant map and stays valid until the program ends. The reader copies
// the function out of it for each setting.
const LookKey* findLookKey(std::string_view name)
{
	const auto key = keys.find(name);
	return key == keys.end() ? nullptr : &key->second;
}

} // namespace engine

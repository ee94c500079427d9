/*
 * Expands the short forms of a layout description into a plain tree. Writer goes down from the
 * root: for each control it collects the fields and children from the guessed kind, the styles and
 * the control itself, writes the children, and then replaces "#" in its own fields. A stack with
 * the numbers of the repeated controls around the current one supplies these replacements. Limits
 * on the number of controls and on the depth end the work for styles that contain themselves.
 * wordsOf splits names, from which kinds and styles are derived.
 */
#include "engine/LayoutShorthand.h"

#include "engine/Log.h"

#include <algorithm>
#include <cctype>
#include <iterator>
#include <string>
#include <utility>

namespace engine {

namespace {

// Far more than a screen has; a wrong number of copies must not take all memory.
constexpr int mostControls = 2000;
// Limits both the nesting of controls and the chain of styles that build on each other.
constexpr int deepest = 50;

// What the words in a control's name tell about its kind.
constexpr std::pair<std::string_view, std::string_view> kindWords[] = {
    {"Panel", "panel"},   {"panel", "panel"}, {"Btn", "button"},       {"btn", "button"},  {"Bnt", "button"},
    {"Button", "button"}, {"Image", "image"}, {"Icon", "image"},       {"Text", "text"},   {"Label", "text"},
    {"words", "text"},    {"Value", "text"},  {"Title", "text"},       {"Check", "check"}, {"List", "list"},
    {"Scroll", "scroll"}, {"Bar", "bar"},     {"Background", "panel"}, {"Input", "edit"},
};

std::string_view kindByName(std::string_view name)
{
	// The first known word decides, so "T_Btn_Title" is a button and not a text. Whole words are
	// compared, with their capitals.
	for (const std::string_view word : wordsOf(name)) {
		const auto known = std::ranges::find(kindWords, word, &std::pair<std::string_view, std::string_view>::first);
		if (known != std::end(kindWords)) {
			return known->second;
		}
	}
	return "panel";
}

// The last "#" stands for the number of the innermost repeated control, the one before it for the next one outwards.
std::string numbered(std::string text, const std::vector<int>& numbers)
{
	// The search goes backwards and continues before the last replacement. With the numbers 2 and
	// 5, "T_Btn_#_#" becomes "T_Btn_#_5" and then "T_Btn_2_5". The check for 0 keeps position - 1
	// from wrapping around when the text is empty or starts with "#".
	std::size_t position = text.size();
	for (auto number = numbers.rbegin(); number != numbers.rend() && position > 0; ++number) {
		position = text.rfind('#', position - 1);
		if (position == std::string::npos) {
			break;
		}
		text.replace(position, 1, std::to_string(*number));
	}
	return text;
}

// The texts in a value, those of a record too.
Value numbered(const Value& value, const std::vector<int>& numbers)
{
	if (value.kind() == Value::Kind::Text) {
		return numbered(value.text(), numbers);
	}
	std::vector<Value::Field> fields;
	for (const auto& [name, field] : value.fields()) {
		fields.emplace_back(name, numbered(field, numbers));
	}
	// A value without fields, such as a number, comes back unchanged.
	return fields.empty() ? value : Value::record(std::move(fields));
}

class Writer {
public:
	Writer(std::string_view layout, const Value& styles) : layout(layout), styles(styles) {}

	Value write(const Value& description, int depth = 0)
	{
		// The fields go from the weakest to the strongest: the guessed kind, the styles, the
		// control's own keys. This order carries the precedence, so keep it when adding a source.
		std::vector<Value::Field> fields{{"kind", kindByName(description["name"].text())}};
		Value children = Value::list();
		addStyle(styleOf(description), fields, children, deepest);
		addOwn(description, fields, children);
		Value all = Value::list();
		for (const Value& child : children.items()) {
			writeCopies(child, all, depth + 1);
		}
		for (auto& [name, value] : fields) {
			value = numbers.empty() ? value : numbered(value, numbers);
		}
		// The children join only after the numbering, because each has been numbered by its own
		// write(). A second pass would also fill a "#" that was left over there for lack of
		// numbers.
		if (all.size() > 0) {
			fields.emplace_back("children", all);
		}
		return Value::record(std::move(fields));
	}

private:
	void writeCopies(const Value& child, Value& all, int depth)
	{
		const Value& repeat = child["repeat"];
		// One more than the limit is let through, so that the loop runs into the check and logs
		// the mistake. With a cap of 2000, a repeat of 5000 would be cut without a word. A repeat
		// of 0 or less leaves the control out.
		const int count = static_cast<int>(std::clamp(repeat.number(1), 0.0, mostControls + 1.0));
		for (int i = 0; i < count; ++i) {
			if (++controls > mostControls || depth > deepest) {
				// Logged only once for a layout, although many branches may run into the limits.
				if (!std::exchange(isTooLarge, true)) {
					logMistake("layout \"" + layout + "\" has too many controls");
				}
				return;
			}
			// Without a repeat, no number is added, and a "#" belongs to the repeated controls
			// further out. A repeat of 1 does add one.
			if (repeat.isNone()) {
				all.append(write(child, depth));
				continue;
			}
			// The number stays on the stack while the copy and everything in it are written. It
			// counts from 1, but the index in `copy` from 0: the second of three copies has the
			// number 2 and `copy` [1, 3].
			numbers.push_back(i + 1);
			Value copy = write(child, depth);
			copy.set("copy", Value::list({i, count}));
			all.append(std::move(copy));
			numbers.pop_back();
		}
	}

	// The style that a control names. An image or a button without a look of its own takes the one that is called like
	// a word of its name.
	std::string styleOf(const Value& control) const
	{
		if (control["style"]) {
			return control["style"].text();
		}
		const std::string& name = control["name"].text();
		const std::string_view kind = control["kind"] ? control["kind"].text() : kindByName(name);
		// The text of a text control is its content and not a look, so it may still take a style
		// by its name.
		const bool hasLook = kind != "text" && (control["text"] || control["picture"] || control["pictures"]);
		if (hasLook || control["children"].size() > 0) {
			return "";
		}
		for (const std::string_view word : wordsOf(name)) {
			// Only the style's own `kind` is compared, not one that it takes over from the style
			// it builds on.
			if (styles[word]["kind"].text() == kind) {
				return std::string(word);
			}
		}
		return "";
	}

	void addStyle(const std::string& name, std::vector<Value::Field>& fields, Value& children, int depthLeft)
	{
		if (name.empty()) {
			return;
		}
		const Value& style = styles[name];
		// A style that leads back to itself also ends here, once the steps are used up. The styles
		// that named it still add their own keys.
		if (style.isNone() || depthLeft == 0) {
			logMistake("layout \"" + layout + "\" names the unknown style \"" + name + "\"");
			return;
		}
		// The style that this one builds on comes first, so that the fields of this one follow and
		// take precedence. Its children come first, too.
		addStyle(style["style"].text(), fields, children, depthLeft - 1);
		addOwn(style, fields, children);
	}

	static void addOwn(const Value& control, std::vector<Value::Field>& fields, Value& children)
	{
		for (const auto& [name, value] : control.fields()) {
			// Children are collected separately, and the style has been resolved by now. A repeat
			// counts only on the control itself, where writeCopies reads it, so one in a style has
			// no effect.
			if (name != "children" && name != "style" && name != "repeat") {
				fields.emplace_back(name, value);
			}
		}
		for (const Value& child : control["children"].items()) {
			children.append(child);
		}
	}

	std::string layout;
	const Value& styles;
	std::vector<int> numbers;
	int controls = 0;
	bool isTooLarge = false;
};

} // namespace

Value writeOutLayout(std::string_view layout, const Value& root, const Value& styles)
{
	return Writer(layout, styles).write(root);
}

// The words are views into the name, which has to outlive them.
std::vector<std::string_view> wordsOf(std::string_view name)
{
	const auto isUpper = [&](std::size_t at) { return std::isupper(static_cast<unsigned char>(name[at])) != 0; };
	const auto isLetter = [&](std::size_t at) { return std::isalpha(static_cast<unsigned char>(name[at])) != 0; };
	std::vector<std::string_view> words;
	std::size_t start = 0;
	// Runs one step past the end to finish the last word. A word ends before anything that isn't a
	// letter, and before a capital that follows a small letter: "T_BtnSkill" is cut at 1, 5 and
	// 10. Capitals in a row stay together, so "UITips" is one word.
	for (std::size_t i = 0; i <= name.size(); ++i) {
		const bool isInside = i < name.size() && isLetter(i);
		if (i > start && (!isInside || (isUpper(i) && !isUpper(i - 1)))) {
			words.push_back(name.substr(start, i - start));
			start = i;
		}
		start = isInside ? start : i + 1;
	}
	return words;
}

} // namespace engine

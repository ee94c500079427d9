/*
 * Turns the text of a property list into nested values in a single forward pass. Every step goes
 * through nextTag(), which shortens the unread rest and leaves the text before the tag in a shared
 * field. element() and container() call each other to follow the nesting, and each must pick up
 * that text before the next tag replaces it.
 */
#include "engine/PropertyList.h"

#include <charconv>
#include <optional>
#include <string>

namespace engine {

namespace {

// A minimal XML reader: property lists need no attributes.
class Reader {
public:
	explicit Reader(std::string_view text) : rest(text) {}

	Value read()
	{
		// Skips wrappers such as <plist> until the outermost container opens.
		while (const auto tag = nextTag()) {
			if (tag->starts_with("dict") || tag->starts_with("array")) {
				return element(*tag, 0);
			}
		}
		return {};
	}

private:
	// Returns the text between the next two angle brackets, skipping comments and declarations, and sets `content` to
	// the text before them.
	std::optional<std::string_view> nextTag()
	{
		while (true) {
			const std::size_t open = rest.find('<');
			// Without a '<', the search starts at npos and finds nothing either, so one test
			// covers both.
			const std::size_t close = rest.find('>', open);
			if (close == std::string_view::npos) {
				rest = {};
				return std::nullopt;
			}
			content = rest.substr(0, open);
			const std::string_view tag = rest.substr(open + 1, close - open - 1);
			rest.remove_prefix(close + 1);
			if (!tag.starts_with('?') && !tag.starts_with('!')) {
				return tag;
			}
		}
	}

	Value element(std::string_view tag, int depth)
	{
		// Containers open at depths 0 to 49 only, which bounds the recursion.
		constexpr int deepest = 50;
		if (tag == "true/" || tag == "false/") {
			return tag == "true/";
		}
		if (tag == "dict" || tag == "array") {
			return depth < deepest ? container(tag, depth) : Value();
		}
		nextTag();
		if (tag == "integer" || tag == "real") {
			// Stays 0 if the text does not begin with a number.
			double number = 0;
			std::from_chars(content.data(), content.data() + content.size(), number);
			return number;
		}
		return tag.ends_with('/') ? Value("") : Value(plain(content));
	}

	Value container(std::string_view kind, int depth)
	{
		Value all = kind == "dict" ? Value::record() : Value::list();
		std::string key;
		while (const auto tag = nextTag()) {
			if (tag->starts_with('/')) {
				break;
			}
			if (*tag == "key") {
				nextTag();
				key = plain(content);
			} else if (kind == "dict") {
				all.set(key, element(*tag, depth + 1));
			} else {
				all.append(element(*tag, depth + 1));
			}
		}
		return all;
	}

	static std::string plain(std::string_view text)
	{
		// "&amp;" comes last: "&amp;lt;" must become "&lt;" and not go on to '<'.
		constexpr std::pair<std::string_view, char> entities[] = {
		    {"&lt;", '<'}, {"&gt;", '>'}, {"&quot;", '"'}, {"&amp;", '&'}};
		std::string plain(text);
		for (const auto& [entity, letter] : entities) {
			for (std::size_t at = 0; (at = plain.find(entity, at)) != std::string::npos; ++at) {
				plain.replace(at, entity.size(), 1, letter);
			}
		}
		return plain;
	}

	// Both are views into the caller's text, which must outlive the reader.
	std::string_view rest;
	std::string_view content;
};

} // namespace

Value readPropertyList(std::string_view text)
{
	return Reader(text).read();
}

} // namespace engine

/*
 * Splits marked-up text into plain runs and runs with the attributes of a tag. The parser consumes
 * the text from the front, pairing each closing bracket with the nearest opening one before it.
 * Plain pieces gather in a buffer that is emptied before a tagged run is added, which keeps the
 * runs in order.
 */
#include "kq/util/Markup.h"

#include "engine/Text.h"

#include <algorithm>
#include <utility>

namespace {

// Empty if this is not a tag but text in brackets.
Utils::Attributes attributesOf(std::string_view tag)
{
	Utils::Attributes attributes;
	for (const std::string& part : engine::split(tag, ' ')) {
		if (const auto sign = part.find('='); sign != part.npos) {
			attributes[part.substr(0, sign)] = part.substr(sign + 1);
		}
	}
	return attributes;
}

} // namespace

std::string_view Utils::MarkupRun::attribute(std::string_view name) const
{
	const auto found = attributes.find(name);
	return found == attributes.end() ? std::string_view() : found->second;
}

std::vector<Utils::MarkupRun> Utils::parseMarkup(std::string_view markup)
{
	std::vector<MarkupRun> runs;
	std::string plain;
	const auto endPlainText = [&] {
		if (!plain.empty()) {
			runs.push_back({std::exchange(plain, ""), {}});
		}
	};
	for (auto end = markup.find(']'); end != markup.npos; end = markup.find(']')) {
		const auto start = markup.substr(0, end).rfind('[');
		const std::string_view tag = start == markup.npos ? "" : markup.substr(start + 1, end - start - 1);
		const Attributes attributes = attributesOf(tag);
		// Brackets without an attribute stay in the text: "a[b]c" adds "a[b]" here and "c" after
		// the loop.
		plain += markup.substr(0, attributes.empty() ? end + 1 : start);
		markup.remove_prefix(end + 1);
		if (!attributes.empty()) {
			endPlainText();
			// The tag still points into the caller's text, so it outlasts the removal of the
			// prefix above.
			const std::string closing = "[/" + std::string(tag.substr(0, tag.find('='))) + "]";
			// Without a closing tag, find() gives npos, and the run takes all the remaining text.
			const auto length = std::min(markup.find(closing), markup.size());
			runs.push_back({std::string(markup.substr(0, length)), attributes});
			markup.remove_prefix(std::min(length + closing.size(), markup.size()));
		}
	}
	plain += markup;
	endPlainText();
	return runs;
}

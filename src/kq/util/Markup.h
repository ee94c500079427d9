#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Utils {

using Attributes = std::map<std::string, std::string, std::less<>>;

// A part of a text in markup. Text without a tag has no attributes.
struct MarkupRun {
	std::string text;
	Attributes attributes;

	// Empty if there is no such attribute.
	std::string_view attribute(std::string_view name) const;
};

// Parses a text such as "恭喜[fontColor=ffe92a fontSize=25]关羽[/fontColor]". The closing tag names the first
// attribute; tags aren't nested. Other brackets are part of the text.
//
// There is no way to escape brackets, so markup must not contain what players have written.
std::vector<MarkupRun> parseMarkup(std::string_view markup);

} // namespace Utils

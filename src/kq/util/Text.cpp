/*
 * Cuts and trims UTF-8 texts, writes values as text, and turns markup and hex digits into chat
 * elements and colours. The cutting functions return views into the caller's text, which has to
 * outlive them. parseStr uses convertColor for runs with attributes.
 */
#include "kq/util/Text.h"

#include "kq/util/Markup.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Measure.h"
#include "engine/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

std::string_view Utils::getStringByWidth(std::string_view text, double width, double fontSize)
{
	std::size_t end = 0;
	for (double taken = 0; taken < width && end < text.size();) {
		const std::size_t start = end;
		engine::nextCharacter(text, end);
		taken += engine::textWidth(text.substr(start, end - start), fontSize);
	}
	return text.substr(0, end);
}

std::string_view Utils::utf8sub(std::string_view text, std::size_t first, std::size_t count)
{
	// first has to be at least 1: it is unsigned, and 0 - 1 would wrap round.
	text.remove_prefix(engine::firstCharacters(text, first - 1).size());
	return engine::firstCharacters(text, count);
}

std::string_view Utils::DelS(std::string_view text)
{
	constexpr std::string_view blanks = " \t\n\v\f\r";
	// In a text of blanks alone both searches give npos: min then cuts off the whole text, and
	// npos + 1 is 0.
	text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
	return text.substr(0, text.find_last_not_of(blanks) + 1);
}

std::string Utils::textOf(const engine::Value& value)
{
	return value.kind() == engine::Value::Kind::Number ? engine::numberText(value.number()) : value.text();
}

std::string Utils::numbered(std::string_view control, int number)
{
	return std::string(control) + std::to_string(number);
}

std::string Utils::convertBigNum(double number)
{
	constexpr double tenThousand = 10'000;
	// 99,999 is still written in full, while 129,999 gives floor(12.9999) = 12 units.
	return number < 10 * tenThousand ? engine::numberText(number)
	                                 : LocaleGlobal::TEN_THOUSAND(std::floor(number / tenThousand));
}

std::vector<Utils::ChatElement> Utils::parseStr(std::string_view markup)
{
	constexpr int chatSize = 20;
	std::vector<ChatElement> elements;
	for (const MarkupRun& run : parseMarkup(markup)) {
		ChatElement& element = elements.emplace_back(run.text);
		if (!run.attributes.empty()) {
			element.fontColor = convertColor(run.attribute("fontColor"));
			element.fontSize = chatSize;
		}
	}
	return elements;
}

engine::Color Utils::convertColor(std::string_view text, engine::Color fallback)
{
	// Read from the end, because there may be a "#" in front of the digits.
	const auto lastChannel = [&text](int otherwise) {
		const std::string_view pair = text.substr(text.size() - std::min<std::size_t>(text.size(), 2));
		text.remove_suffix(pair.size());
		int value = 0;
		const auto read = std::from_chars(pair.data(), pair.data() + pair.size(), value, 16);
		// The whole pair has to be hex digits. from_chars accepts a minus sign, hence the check
		// for values below 0.
		return read.ec == std::errc() && read.ptr == pair.data() + pair.size() && value >= 0 ? value : otherwise;
	};
	// Each call takes two characters off the end, so the order must stay blue, green, red:
	// "#FF8000" gives 0, 128, 255.
	const int blue = lastChannel(fallback.blue);
	const int green = lastChannel(fallback.green);
	const int red = lastChannel(fallback.red);
	return {red, green, blue};
}

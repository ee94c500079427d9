#include "kq/util/Text.h"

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
	text.remove_prefix(engine::firstCharacters(text, first - 1).size());
	return engine::firstCharacters(text, count);
}

std::string_view Utils::DelS(std::string_view text)
{
	constexpr std::string_view blanks = " \t\n\v\f\r";
	text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
	return text.substr(0, text.find_last_not_of(blanks) + 1);
}

std::string Utils::textOf(const engine::Value& value)
{
	return value.kind() == engine::Value::Kind::Number ? engine::numberText(value.number()) : value.text();
}

std::string Utils::convertBigNum(double number)
{
	constexpr double tenThousand = 10'000;
	return number < 10 * tenThousand ? engine::numberText(number)
	                                 : LocaleGlobal::TEN_THOUSAND(std::floor(number / tenThousand));
}

std::vector<Utils::ChatElement> Utils::parseStr(std::string_view markup)
{
	constexpr std::string_view opening = "[fontColor=";
	constexpr std::string_view closing = "[/fontColor]";
	constexpr int chatSize = 20;
	std::vector<ChatElement> elements;
	std::string_view rest = markup;
	for (auto start = rest.find(opening); start != rest.npos; start = rest.find(opening)) {
		rest.remove_prefix(start + opening.size());
		const auto tagEnd = std::min(rest.find(']'), rest.size());
		const std::string_view color = rest.substr(0, std::min(rest.find(' '), tagEnd));
		rest.remove_prefix(std::min(tagEnd + 1, rest.size()));
		const auto end = std::min(rest.find(closing), rest.size());
		elements.push_back({std::string(rest.substr(0, end)), convertColor(color), chatSize});
		rest.remove_prefix(end);
	}
	if (elements.empty()) {
		elements.push_back({std::string(markup), {}, {}});
	}
	return elements;
}

engine::Color Utils::convertColor(std::string_view text)
{
	constexpr std::size_t digits = 6;
	text.remove_prefix(text.size() - std::min(text.size(), digits));
	const auto channel = [text](std::size_t place) {
		const std::string_view pair = text.substr(std::min(place, text.size()), 2);
		int value = 0;
		const auto read = std::from_chars(pair.data(), pair.data() + pair.size(), value, 16);
		return pair.size() == 2 && value >= 0 && read.ptr == pair.data() + pair.size() ? value : 255;
	};
	return {channel(0), channel(2), channel(4)};
}

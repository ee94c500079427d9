/*
 * Converts JSON text to a Value and back. For reading, the text is wrapped in a list and given to
 * simdjson; a Reader then walks the document recursively and collects tables in one shared
 * builder. Errors travel up as simdjson exceptions to readJson(), which turns them into none and a
 * message with a line number. For writing, a Writer walks the Value and appends to one string.
 * Both sides stop at the same nesting depth, Value::deepest.
 */
#include "engine/Json.h"

#include "engine/Log.h"
#include "engine/Table.h"
#include "engine/Text.h"

#include <simdjson.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

namespace engine {

namespace {

class Reader {
public:
	Reader(std::string_view listName, const ItemTaker& take) : listName(listName), take(take) {}

	// `depth` is that of the surrounding table. readJson() starts with -1, so the list it has
	// wrapped around the text gets depth 0 and the outermost table of the text itself gets 1.
	Value read(simdjson::ondemand::value json, int depth)
	{
		using Type = simdjson::ondemand::json_type;
		switch (json.type().value()) {
		case Type::array:
		case Type::object: return readTable(json, depth + 1);
		case Type::number: return json.get_double().value();
		case Type::string: return json.get_string().value();
		case Type::boolean: return json.get_bool().value();
		case Type::null: break;
		}
		// The parser tells the type from the first character alone, so a word such as "nothing"
		// gets here too and must not pass as null.
		if (!json.is_null()) {
			throw simdjson::simdjson_error(simdjson::N_ATOM_ERROR);
		}
		return {};
	}

private:
	Value readTable(simdjson::ondemand::value json, int depth)
	{
		if (depth > Value::deepest) {
			throw simdjson::simdjson_error(simdjson::DEPTH_ERROR);
		}
		const auto start = tables.begin();
		if (json.type() == simdjson::ondemand::json_type::array) {
			for (simdjson::ondemand::value item : json.get_array()) {
				tables.add(read(item, depth));
			}
		} else {
			for (simdjson::ondemand::field field : json.get_object()) {
				const std::string_view name = field.unescaped_key();
				// Depth 1 is the outermost object. In {"a": {"items": []}} the list belongs to an
				// object at depth 2 and is read as usual, even if `listName` is "items".
				const bool taken = take && depth == 1 && name == listName;
				tables.add(name, taken ? handOver(field.value(), depth) : read(field.value(), depth));
			}
		}
		return tables.end(start);
	}

	// Items go to `take` as they are read, so some may have been passed on already when a later
	// mistake makes readJson() return none.
	Value handOver(simdjson::ondemand::value json, int depth)
	{
		if (json.type() != simdjson::ondemand::json_type::array) {
			return read(json, depth);
		}
		for (simdjson::ondemand::value item : json.get_array()) {
			take(read(item, depth + 1));
		}
		return Value::list();
	}

	std::string_view listName;
	const ItemTaker& take;
	TableBuilder tables;
};

// Finds the position of an error. JSON strings can't contain line breaks, so the first one inside a string shows where
// a closing quote is missing.
std::size_t firstBrokenCharacter(std::string_view text)
{
	bool quoted = false;
	for (std::size_t position = 0; position < text.size();) {
		const std::size_t start = position;
		const char32_t character = nextCharacter(text, position);
		// A real U+FFFD takes three bytes; after a single byte it stands for one that couldn't be
		// decoded.
		const bool broken = character == 0xFFFD && position == start + 1;
		if (broken || (quoted && character < ' ')) {
			return start;
		}
		if (character == '"') {
			quoted = !quoted;
		} else if (quoted && character == '\\' && position < text.size()) {
			// Skips the escaped character, so that \" doesn't end the string.
			++position;
		}
	}
	return text.size();
}

class Writer {
public:
	void write(const Value& value, int depth)
	{
		switch (value.kind()) {
		case Value::Kind::Flag: text += value.flag() ? "true" : "false"; break;
		case Value::Kind::Number: write(value.number()); break;
		case Value::Kind::Text: write(value.text()); break;
		case Value::Kind::Bytes:
			// Without the cast, bytes from 128 up could become negative: 0xFF must give 255, not
			// -1.
			writeAll('[', ']', value.text(), [this](char byte) { write(static_cast<unsigned char>(byte)); });
			break;
		case Value::Kind::Table: writeTable(value, depth + 1); break;
		default: text += "null";
		}
	}

	std::string text;

private:
	void writeTable(const Value& table, int depth)
	{
		if (depth > Value::deepest) {
			log("left a table out of a JSON text because it is nested too deeply");
			text += "null";
		} else if (table.fields().empty()) {
			writeAll('[', ']', table.items(), [&](const Value& item) { write(item, depth); });
		} else if (table.size() == 0) {
			writeAll('{', '}', table.fields(), [&](const auto& field) {
				write(field.first);
				text += ':';
				write(field.second, depth);
			});
		} else {
			writeTable(withNamedPositions(table), depth);
		}
	}

	// A JSON object has no list part, so the positions become keys.
	static Value withNamedPositions(const Value& table)
	{
		Value named = Value::record();
		for (const auto& [name, value] : table.fields()) {
			named.set(name, value);
		}
		for (const Value& item : table.items()) {
			named.set(std::to_string(&item - table.items().data() + 1), item);
		}
		return named;
	}

	void writeAll(char open, char close, const auto& parts, auto writePart)
	{
		text += open;
		bool first = true;
		for (const auto& part : parts) {
			if (!std::exchange(first, false)) {
				text += ',';
			}
			writePart(part);
		}
		text += close;
	}

	void write(double number)
	{
		constexpr double exactWhole = 9007199254740992.0;
		char digits[32];
		std::to_chars_result end{};
		if (!std::isfinite(number)) {
			text += "null";
			return;
		}
		// Whole numbers go through an integer because the shortest form of 100000 would be 1e+05.
		// Above 2^53 not every whole number has a double of its own, and far above it the cast
		// would overflow.
		if (std::abs(number) <= exactWhole && number == std::floor(number)) {
			end = std::to_chars(digits, std::end(digits), static_cast<std::int64_t>(number));
		} else {
			end = std::to_chars(digits, std::end(digits), number);
		}
		text.append(digits, end.ptr);
	}

	void write(const std::string& characters)
	{
		text += '"';
		for (std::size_t position = 0; position < characters.size();) {
			const std::size_t start = position;
			const char32_t character = nextCharacter(characters, position);
			if (character == '"' || character == '\\') {
				text += '\\';
				text += static_cast<char>(character);
			} else if (character < ' ') {
				constexpr char hexadecimal[] = "0123456789abcdef";
				text += "\\u00";
				text += hexadecimal[character >> 4];
				text += hexadecimal[character & 15];
			} else if (character == 0xFFFD) {
				text += utf8(character);
			} else {
				text.append(characters, start, position - start);
			}
		}
		text += '"';
	}
};

} // namespace

std::optional<Value> readJson(std::string_view text, std::string* mistake)
{
	return readJson(text, mistake, {}, nullptr);
}

std::optional<Value> readJson(std::string_view text, std::string* mistake, std::string_view listName,
                              const ItemTaker& take)
{
	constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
	if (text.starts_with(byteOrderMark)) {
		text.remove_prefix(byteOrderMark.size());
	}
	// The parser doesn't fully check a number or word that stands alone, so the text is read as an item of a list.
	std::string list;
	// The parser may read past the end of the text, so the string needs spare room. The document
	// and `place` point into it, so it must not change once it is parsed.
	list.reserve(text.size() + 2 + simdjson::SIMDJSON_PADDING);
	list.append("[").append(text).append("]");
	simdjson::ondemand::parser parser;
	simdjson::ondemand::document document;
	const char* place = nullptr;
	auto error = parser.iterate(list).get(document);
	if (error) {
		place = list.data() + firstBrokenCharacter(list);
	} else {
		try {
			const Value items = Reader(listName, take).read(document.get_value(), -1);
			// A text such as 1] [2 closes the added list early: that gives one item, but the
			// parser isn't at the end yet.
			if (items.size() == 1 && document.current_location().get(place) == simdjson::OUT_OF_BOUNDS) {
				return items[1];
			}
			error = items.size() == 0 ? simdjson::EMPTY : simdjson::TRAILING_CONTENT;
		} catch (const simdjson::simdjson_error& failure) {
			error = failure.error();
		}
		if (error == simdjson::INCOMPLETE_ARRAY_OR_OBJECT || document.current_location().get(place)) {
			place = list.data() + list.size();
		}
	}
	if (mistake) {
		// The added bracket contains no line break, so lines count as in the original text. A
		// place on a line break belongs to the line it ends.
		const auto line = 1 + std::count(std::as_const(list).data(), place, '\n');
		*mistake = "line " + std::to_string(line) + ": " + simdjson::error_message(error);
	}
	return std::nullopt;
}

std::string writeJson(const Value& value)
{
	Writer writer;
	writer.write(value, 0);
	return std::move(writer.text);
}

} // namespace engine

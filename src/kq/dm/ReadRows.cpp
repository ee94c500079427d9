/*
 * Reads values from design tables and decides what becomes of wrong ones. The lenient readers log
 * a mistake and go on with a converted value or a default, while the strict ones throw a
 * DesignMistake, which tryToRead() logs. Messages take their path from the DesignPlace objects
 * alive at that moment, so a place must be entered before its contents are read.
 */
#include "kq/dm/ReadRows.h"

#include "engine/Text.h"

#include <charconv>
#include <cmath>
#include <system_error>

using engine::Value;

namespace {

void report(const char* column, const std::string& what)
{
	engine::log(DesignMistake(column, what).text);
}

void reportReading(const char* column, const Value& value, const Value& as)
{
	report(column, describe(value) + " is read as " + describe(as));
}

// A missing value gives `otherwise` silently. The text "5" gives 5 and is logged; "abc" is logged
// and gives `otherwise`.
double toNumber(const Value& value, const char* column, double otherwise)
{
	if (value.kind() == Value::Kind::Number) {
		return value.number();
	}
	if (value.isNone()) {
		return otherwise;
	}
	const auto number = numberIn(value);
	if (number) {
		reportReading(column, value, *number);
	} else {
		report(column, "is not a number");
	}
	return number.value_or(otherwise);
}

int toInt(const Value& value, const char* column, int otherwise)
{
	const double number = toNumber(value, column, otherwise);
	const int whole = Value(number).toInt();
	// Differs if the number has a fraction or doesn't fit, for example 2.5.
	if (whole != number) {
		reportReading(column, number, whole);
	}
	return whole;
}

} // namespace

// Walks from the innermost place outwards and puts each part in front: "id" becomes
// "creatures/2/id", and then the file's name is added. Position 0 means that the part isn't in a
// list.
std::string DesignPlace::pathTo(const std::string& column)
{
	std::string path = column;
	for (const DesignPlace* place = innermost; place; place = place->outer) {
		const std::string part = place->name + (place->position > 0 ? "/" + std::to_string(place->position) : "");
		path = path.empty() ? part : part + "/" + path;
	}
	return path;
}

void checkObject(const Value& row)
{
	// Lists and objects are both tables, so list items give away a list. An empty table passes
	// both here and in readList().
	if (row.kind() != Value::Kind::Table || row.size() > 0) {
		throw DesignMistake("", row.isNone() ? "is missing" : "is not an object");
	}
}

const Value& readList(const Value& row, const char* column)
{
	const Value& list = row[column];
	if (list.kind() != Value::Kind::Table || !list.fields().empty()) {
		throw DesignMistake(column, list.isNone() ? "is missing" : "is not a list");
	}
	return list;
}

Value readInts(const Value& row, const char* column)
{
	Value numbers = Value::list();
	int position = 0;
	for (const Value& number : readList(row, column).items()) {
		// The place already names the column and position, hence the empty column name below. An
		// unreadable number becomes 0, so the others keep their positions.
		const DesignPlace place(column, ++position);
		numbers.append(toInt(number, "", 0));
	}
	return numbers;
}

Value readOptionalInts(const Value& row, const char* column)
{
	Value numbers;
	if (!row[column].isNone()) {
		tryToRead([&] { numbers = readInts(row, column); });
	}
	return numbers;
}

int checkNumber(const Value& number, const char* column)
{
	// -1 stands for everything that isn't a number, so the range check rejects it, too. That check
	// must come before the cast, and its upper limit also bounds the table in RowPlaces, which
	// grows up to the highest number.
	const double place = numberIn(number).value_or(-1);
	if (place < 0 || place > Rows<void>::highestNumber || place != std::floor(place)) {
		throw DesignMistake(column, number.isNone() ? "is missing" : "is not a whole number from 0 up");
	}
	return static_cast<int>(place);
}

std::optional<double> numberIn(const Value& value)
{
	if (value.kind() == Value::Kind::Flag) {
		return value.flag() ? 1 : 0;
	}
	if (value.kind() != Value::Kind::Text) {
		return value.kind() == Value::Kind::Number ? std::optional(value.number()) : std::nullopt;
	}
	double number = 0;
	const std::string& text = value.text();
	const char* const end = text.data() + text.size();
	const auto read = std::from_chars(text.data(), end, number);
	// The whole text must be a number, so "5a" gives nothing. from_chars also accepts "inf" and
	// "nan", which isfinite() excludes.
	return read.ec == std::errc() && read.ptr == end && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

int readInt(const Value& row, const char* column, int otherwise)
{
	return toInt(row[column], column, otherwise);
}

int readNeededInt(const Value& row, const char* column, int otherwise)
{
	const Value& value = row[column];
	const auto number = numberIn(value);
	// Rejects what toInt() would replace or round. A missing value still gives `otherwise`.
	if (!value.isNone() && (!number || Value(*number).toInt() != *number)) {
		throw DesignMistake(column, "is not a whole number");
	}
	return toInt(value, column, otherwise);
}

double readNumber(const Value& row, const char* column, double otherwise)
{
	return toNumber(row[column], column, otherwise);
}

std::string readText(const Value& row, const char* column)
{
	const Value& value = row[column];
	if (value.kind() == Value::Kind::Number) {
		const std::string text = engine::numberText(value.number());
		reportReading(column, value, text);
		return text;
	}
	if (value.kind() != Value::Kind::Text && !value.isNone()) {
		report(column, "is not a text");
	}
	return value.text();
}

bool readFlag(const Value& row, const char* column)
{
	const Value& value = row[column];
	if (value.kind() == Value::Kind::Flag || value.isNone()) {
		return value.flag();
	}
	const auto number = numberIn(value);
	// An empty optional equals neither number, so unclear values end up as false, like 2.
	const bool isFlag = number == 0 || number == 1;
	if (isFlag) {
		reportReading(column, value, number == 1);
	} else {
		report(column, "is not true or false");
	}
	return isFlag && number == 1;
}

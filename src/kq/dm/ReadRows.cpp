#include "kq/dm/ReadRows.h"

#include <cmath>
#include <limits>

using engine::Value;

namespace {

// False if there is no value.
bool checkKind(const Value& row, const char* column, Value::Kind kind, const char* expected)
{
	const Value& value = row[column];
	if (!value.isNone() && value.kind() != kind) {
		throw DesignMistake{column, std::string("is not ") + expected};
	}
	return !value.isNone();
}

} // namespace

void checkObject(const Value& row)
{
	if (row.kind() != Value::Kind::Table || row.size() > 0) {
		throw DesignMistake{"", row.isNone() ? "is missing" : "is not an object"};
	}
}

const Value& readList(const Value& row, const char* column)
{
	const Value& list = row[column];
	if (list.kind() != Value::Kind::Table || !list.fields().empty()) {
		throw DesignMistake{column, list.isNone() ? "is missing" : "is not a list"};
	}
	return list;
}

int checkNumber(const Value& number, const char* column)
{
	const double place = number.number(-1);
	if (place < 0 || place > Rows<void>::highestNumber || place != std::floor(place)) {
		throw DesignMistake{column, number.isNone() ? "is missing" : "is not a whole number from 0 up"};
	}
	return static_cast<int>(place);
}

int readInt(const Value& row, const char* column, int otherwise)
{
	const double number = readNumber(row, column, otherwise);
	if (number != std::floor(number) || std::abs(number) > std::numeric_limits<int>::max()) {
		throw DesignMistake{column, "is not a whole number"};
	}
	return static_cast<int>(number);
}

double readNumber(const Value& row, const char* column, double otherwise)
{
	return checkKind(row, column, Value::Kind::Number, "a number") ? row[column].number() : otherwise;
}

std::string readText(const Value& row, const char* column)
{
	return checkKind(row, column, Value::Kind::Text, "a text") ? row[column].text() : "";
}

bool readFlag(const Value& row, const char* column)
{
	return checkKind(row, column, Value::Kind::Flag, "true or false") && row[column].flag();
}

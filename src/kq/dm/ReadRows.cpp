#include "kq/dm/ReadRows.h"

#include <cmath>

void checkObject(const engine::Value& row)
{
	if (row.kind() != engine::Value::Kind::Table || row.size() > 0) {
		throw DesignMistake{"", row.isNone() ? "is missing" : "is not an object"};
	}
}

const engine::Value& readList(const engine::Value& row, const char* column)
{
	const engine::Value& list = row[column];
	if (list.kind() != engine::Value::Kind::Table || !list.fields().empty()) {
		throw DesignMistake{column, list.isNone() ? "is missing" : "is not a list"};
	}
	return list;
}

int checkNumber(const engine::Value& number, const char* column)
{
	const double place = number.number(-1);
	if (place < 0 || place > Rows<void>::highestNumber || place != std::floor(place)) {
		throw DesignMistake{column, number.isNone() ? "is missing" : "is not a whole number from 0 up"};
	}
	return static_cast<int>(place);
}

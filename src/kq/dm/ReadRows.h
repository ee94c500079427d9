#pragma once

#include "kq/dm/Rows.h"

#include <string>

// An error in a design table, with its path from the file down to the column.
struct DesignMistake {
	std::string place;
	std::string what;

	DesignMistake inside(const std::string& outer) const { return {outer + (place.empty() ? "" : "/" + place), what}; }
	std::string text() const { return place + ": " + what; }
};

// These check and read required values, and throw a DesignMistake if they are missing or wrong.
void checkObject(const engine::Value& row);
const engine::Value& readList(const engine::Value& row, const char* column);
// Returns the number of a row, which was read from `column`.
int checkNumber(const engine::Value& number, const char* column);

// These read a plain value. If the row has none, the result is `otherwise`; a value of another kind is a mistake.
int readInt(const engine::Value& row, const char* column, int otherwise = 0);
double readNumber(const engine::Value& row, const char* column, double otherwise = 0);
std::string readText(const engine::Value& row, const char* column);
bool readFlag(const engine::Value& row, const char* column);

template <class Row>
Found<Row> readRow(const engine::Value& row, const char* column)
{
	try {
		checkObject(row[column]);
		return std::make_shared<Row>(row[column]);
	} catch (const DesignMistake& mistake) {
		throw mistake.inside(column);
	}
}

// Adds a row under the number in the column `key`, or under its position if `key` is null.
template <class Row>
void addRow(Rows<Row>& rows, const engine::Value& row, int position, const char* key)
{
	auto built = std::make_shared<Row>(row);
	rows.put(key ? checkNumber(row[key], key) : position, std::move(built));
}

template <class Row>
Rows<Row> readRows(const engine::Value& row, const char* column, const char* key = nullptr)
{
	const engine::Value& list = readList(row, column);
	auto rows = Rows<Row>::none(list.size());
	int position = 0;
	try {
		for (const engine::Value& nested : list.items()) {
			++position;
			checkObject(nested);
			addRow(rows, nested, position, key);
		}
	} catch (const DesignMistake& mistake) {
		throw mistake.inside(column + ("/" + std::to_string(position)));
	}
	return rows;
}

template <class Row>
Found<Row> copyOf(const Found<Row>& row)
{
	return row ? std::make_shared<Row>(*row) : nullptr;
}

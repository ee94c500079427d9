#pragma once

#include "engine/Log.h"
#include "kq/dm/Rows.h"

#include <optional>
#include <string>
#include <utility>

// The part of the design tables that is being read: a file, a nested row, or the row at a position of a list. Parts
// are read inside each other, so mistakes can tell where they are.
class DesignPlace {
public:
	explicit DesignPlace(const char* name, int position = 0)
	    : name(name), position(position), outer(std::exchange(innermost, this))
	{
	}
	DesignPlace(const DesignPlace&) = delete;
	DesignPlace& operator=(const DesignPlace&) = delete;
	~DesignPlace() { innermost = outer; }

	// The way from the file to a column of the current part, for example "res/datas/creature.json/creatures/2/id".
	static std::string pathTo(const std::string& column);

private:
	static inline const DesignPlace* innermost = nullptr;

	const char* const name;
	const int position;
	const DesignPlace* const outer;
};

// An error in a design table, with its place. What is thrown takes along the row that is being read.
struct DesignMistake {
	// `column` is "" for the current part itself.
	DesignMistake(const std::string& column, const std::string& what) : text(DesignPlace::pathTo(column) + ": " + what)
	{
	}

	std::string text;
};

// Logs a mistake, and goes on without what the function reads.
template <class Read>
void tryToRead(Read read)
{
	try {
		read();
	} catch (const DesignMistake& mistake) {
		engine::log(mistake.text);
	}
}

// These check and read required values, and throw a DesignMistake if they are missing or wrong.
void checkObject(const engine::Value& row);
const engine::Value& readList(const engine::Value& row, const char* column);
// A list of whole numbers, each of which is read like one in a column of its own.
engine::Value readInts(const engine::Value& row, const char* column);
// Returns the number of a row, which was read from `column`.
int checkNumber(const engine::Value& number, const char* column);

// What a value means as a number: true is 1, and "5" is 5. Nothing if it isn't clear.
std::optional<double> numberIn(const engine::Value& value);

// These read a plain value. If the row has none, the result is `otherwise`. A value of another kind is converted if its
// meaning is clear, and else counts as missing. Both are logged.
int readInt(const engine::Value& row, const char* column, int otherwise = 0);
double readNumber(const engine::Value& row, const char* column, double otherwise = 0);
std::string readText(const engine::Value& row, const char* column);
bool readFlag(const engine::Value& row, const char* column);
// The same for numbers that mustn't count as missing, such as prices: throws a DesignMistake if there is something
// else.
int readNeededInt(const engine::Value& row, const char* column, int otherwise = 0);

template <class Row>
Found<Row> readRow(const engine::Value& row, const char* column)
{
	const DesignPlace place(column);
	checkObject(row[column]);
	return std::make_shared<Row>(row[column]);
}

// Adds a row under the number in the column `key`, or under its position if `key` is null.
template <class Row>
void addRow(Rows<Row>& rows, const engine::Value& row, int position, const char* key)
{
	const int number = key ? checkNumber(row[key], key) : position;
	rows.put(number, std::make_shared<Row>(row));
}

// Leaves out invalid rows.
template <class Row>
Rows<Row> readRows(const engine::Value& row, const char* column, const char* key = nullptr)
{
	const engine::Value& list = readList(row, column);
	auto rows = Rows<Row>::none(list.size());
	int position = 0;
	for (const engine::Value& nested : list.items()) {
		const DesignPlace place(column, ++position);
		tryToRead([&] {
			checkObject(nested);
			addRow(rows, nested, position, key);
		});
	}
	return rows;
}

// The same for lists that are wrong without one of their rows, such as prices.
template <class Row>
Rows<Row> readAllRows(const engine::Value& row, const char* column)
{
	auto rows = readRows<Row>(row, column);
	if (rows.size() < std::ssize(row[column].items())) {
		throw DesignMistake(column, "is incomplete");
	}
	return rows;
}

// These read what may be missing. What is there, but can't be read, counts as missing, too.
engine::Value readOptionalInts(const engine::Value& row, const char* column);

template <class Row>
Found<Row> readOptionalRow(const engine::Value& row, const char* column)
{
	Found<Row> found;
	if (!row[column].isNone()) {
		tryToRead([&] { found = readRow<Row>(row, column); });
	}
	return found;
}

template <class Row>
Rows<Row> readOptionalRows(const engine::Value& row, const char* column, Rows<Row> missing, const char* key = nullptr)
{
	if (!row[column].isNone()) {
		tryToRead([&] { missing = readRows<Row>(row, column, key); });
	}
	return missing;
}

template <class Row>
Found<Row> copyOf(const Found<Row>& row)
{
	return row ? std::make_shared<Row>(*row) : nullptr;
}

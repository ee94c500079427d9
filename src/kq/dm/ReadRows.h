#pragma once

#include "kq/dm/Rows.h"

#include <string>

// What is wrong with a design table, and where: from the file down to the column.
struct DesignMistake {
	std::string place;
	std::string what;

	DesignMistake inside(const std::string& outer) const { return {outer + (place.empty() ? "" : "/" + place), what}; }
	std::string text() const { return place + ": " + what; }
};

// What a row can't do without; each throws a DesignMistake.
void checkObject(const engine::Value& row);
const engine::Value& readList(const engine::Value& row, const char* column);
// A row's place among the others, which stands in `column`.
int checkNumber(const engine::Value& number, const char* column);

template <class Row>
std::shared_ptr<Row> readRow(const engine::Value& row, const char* column)
{
	try {
		checkObject(row[column]);
		return std::make_shared<Row>(row[column]);
	} catch (const DesignMistake& mistake) {
		throw mistake.inside(column);
	}
}

// Hands a row over, as keep(row, its position in the list, what it was built from). One that can't be built or kept
// goes to report(position, mistake).
template <class Row>
void buildRow(const engine::Value& source, int position, auto& keep, auto& report)
{
	try {
		checkObject(source);
		keep(std::make_shared<Row>(source), position, source);
	} catch (const DesignMistake& mistake) {
		report(position, mistake);
	}
}

// By their position, or by the number that each of them holds in the column `key`.
template <class Row>
auto keepIn(Rows<Row>& rows, const char* key)
{
	return [&rows, key](std::shared_ptr<Row> row, int position, const engine::Value& source) {
		rows.put(key ? checkNumber(source[key], key) : position, std::move(row));
	};
}

template <class Row>
Rows<Row> readRows(const engine::Value& row, const char* column, const char* key = nullptr)
{
	const engine::Value& list = readList(row, column);
	auto rows = Rows<Row>::none(list.size());
	const auto keep = keepIn(rows, key);
	const auto report = [column](int position, const DesignMistake& mistake) {
		throw mistake.inside(column + ("/" + std::to_string(position)));
	};
	int position = 0;
	for (const engine::Value& nested : list.items()) {
		buildRow<Row>(nested, ++position, keep, report);
	}
	return rows;
}

template <class Row>
std::shared_ptr<Row> copyOf(const std::shared_ptr<Row>& row)
{
	return row ? std::make_shared<Row>(*row) : nullptr;
}

#pragma once

#include "engine/Value.h"
#include "kq/dm/Found.h"

#include <memory>
#include <vector>

// Maps the numbers of rows to their places in a list, counted from 1.
class RowPlaces {
public:
	// Returns 0 or a place behind the last row if there is no such row.
	std::int64_t of(std::int64_t number) const;
	// Stores the number of the last row, which is at `place`.
	void add(int number, int place);
	// The number after the highest one in a list of `size` rows.
	int next(int size) const;

private:
	// Empty as long as every number equals its place, as in most tables.
	std::vector<int> places;
};

// The rows of a design table, numbered by an id or by their position in the file, from 1. Iterating keeps the order of
// the file. Copies share the rows.
//
// A list that the file doesn't have converts to false, an empty one to true.
template <class Row>
class Rows {
public:
	static constexpr int highestNumber = 1 << 20;

	// Returns an empty list with memory reserved for that many rows.
	static Rows none(std::size_t room = 0)
	{
		Rows none;
		none.present = true;
		none.rows.reserve(room);
		return none;
	}

	explicit operator bool() const { return present; }
	int size() const { return static_cast<int>(rows.size()); }
	// The highest number of a row, or 0.
	int lastNumber() const { return places.next(size()) - 1; }
	auto begin() const { return rows.begin(); }
	auto end() const { return rows.end(); }

	// Nothing if there is no such row.
	Found<Row> operator[](const engine::Value& number) const
	{
		const auto place = places.of(number.integer(-1));
		return place >= 1 && place <= size() ? rows[place - 1] : nullptr;
	}

	// In the order of the file. Nothing if the list is empty.
	Found<Row> first() const { return rows.empty() ? nullptr : rows.front(); }

	// Replaces a row with the same number.
	void put(int number, Found<Row> row)
	{
		present = true;
		if (const auto place = places.of(number); place >= 1 && place <= size()) {
			rows[place - 1] = std::move(row);
			return;
		}
		rows.push_back(std::move(row));
		places.add(number, size());
	}

	// Adds a row after the highest number.
	void append(Found<Row> row) { put(places.next(size()), std::move(row)); }

	// Returns the same rows, numbered by a column.
	Rows by(auto column) const
	{
		Rows numbered = none(rows.size());
		for (const Found<Row>& row : rows) {
			const auto number = engine::Value((*row).*column).integer(-1);
			if (number >= 0 && number <= highestNumber) {
				numbered.put(static_cast<int>(number), row);
			}
		}
		return numbered;
	}

	// Returns a deep copy.
	Rows copy() const
	{
		Rows copy = *this;
		for (Found<Row>& row : copy.rows) {
			row = std::make_shared<Row>(*row);
		}
		return copy;
	}

private:
	std::vector<Found<Row>> rows;
	RowPlaces places;
	bool present = false;
};

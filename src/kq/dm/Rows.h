#pragma once

#include "engine/Value.h"

#include <memory>
#include <vector>

// Where the row with a number lies among the others, counted from 1.
class RowPlaces {
public:
	// 0, or past the last row, where there is none.
	std::int64_t of(std::int64_t number) const;
	// The latest row, which lies at `place`, has this number.
	void add(int number, int place);
	// Behind the highest number of `size` rows.
	int next(int size) const;

private:
	// Left out while every number is its place.
	std::vector<int> places;
};

// Rows of a design table by their number: an id, or the position in the file, counted from 1.
//
// A walk keeps the file's order. What the file leaves out is absent (false), which differs from empty. Copies share
// the rows themselves.
template <class Row>
class Rows {
public:
	static constexpr int highestNumber = 1 << 20;

	// Empty, with room for as many as will come.
	static Rows none(std::size_t room = 0)
	{
		Rows none;
		none.present = true;
		none.rows.reserve(room);
		return none;
	}

	explicit operator bool() const { return present; }
	int size() const { return static_cast<int>(rows.size()); }
	auto begin() const { return rows.begin(); }
	auto end() const { return rows.end(); }

	// Nothing where there is no such row.
	std::shared_ptr<Row> operator[](const engine::Value& number) const
	{
		const auto place = places.of(number.integer(-1));
		return place >= 1 && place <= size() ? rows[place - 1] : nullptr;
	}

	// A row with the same number is replaced.
	void put(int number, std::shared_ptr<Row> row)
	{
		present = true;
		if (const auto place = places.of(number); place >= 1 && place <= size()) {
			rows[place - 1] = std::move(row);
			return;
		}
		rows.push_back(std::move(row));
		places.add(number, size());
	}

	// Behind the highest number.
	void append(std::shared_ptr<Row> row) { put(places.next(size()), std::move(row)); }

	// The same rows by the number that each of them holds in `column`.
	Rows by(auto column) const
	{
		Rows numbered = none(rows.size());
		for (const std::shared_ptr<Row>& row : rows) {
			const auto number = ((*row).*column).integer(-1);
			if (number >= 0 && number <= highestNumber) {
				numbered.put(static_cast<int>(number), row);
			}
		}
		return numbered;
	}

	// With rows of its own.
	Rows copy() const
	{
		Rows copy = *this;
		for (std::shared_ptr<Row>& row : copy.rows) {
			row = std::make_shared<Row>(*row);
		}
		return copy;
	}

private:
	std::vector<std::shared_ptr<Row>> rows;
	RowPlaces places;
	bool present = false;
};

#pragma once

#include "engine/Value.h"

#include <array>
#include <atomic>

namespace engine {

// What a value refers to when it is more than a number. All copies of the value share it.
struct Content {
	virtual ~Content() = default;

	std::atomic<int> owners = 1;
};

// The content of a table: a list counted from 1, which may have gaps, and named fields.
class Table final : public Content {
public:
	using Names = std::vector<std::string>;

	std::vector<Value> items;

	// Null if there is no such field.
	const Value* find(std::string_view name) const;
	void set(std::string_view name, Value value);
	// Setting the last item to none shortens the list. A position far behind the end is refused, so that a wrong
	// number doesn't use up the memory.
	void set(std::int64_t position, Value value);
	Fields fields() const { return names ? Fields(*names, values) : Fields(); }

private:
	friend class TableBuilder;

	// The names for a change, which other tables must not notice.
	Names& ownNames();

	// In ascending order. Tables from one TableBuilder share the list if they have the same fields.
	std::shared_ptr<Names> names;
	std::vector<Value> values;
};

// Builds nested tables for a parser. It keeps the parts of unfinished tables on common stacks, so that each table
// allocates exactly what it needs.
class TableBuilder {
public:
	struct Start {
		std::size_t items;
		std::size_t fields;
	};

	Start begin() const { return {items.size(), names.size()}; }
	void add(Value item) { items.push_back(std::move(item)); }
	// The characters of the name must outlive the builder. The last field of a name counts.
	void add(std::string_view name, Value value);
	// The table with everything that was added since `start`.
	Value end(Start start);

private:
	// How to sort the fields of a table. The rows of a list mostly name the same fields in the same order.
	struct Arrangement {
		std::vector<std::string_view> given;
		std::vector<std::size_t> order;
		std::shared_ptr<Table::Names> names;
	};

	static Arrangement arrange(std::span<const std::string_view> given);

	std::vector<Value> items;
	std::vector<std::string_view> names;
	std::vector<Value> values;
	// The latest arrangements, by number of fields.
	std::array<Arrangement, 32> arrangements;
};

} // namespace engine

#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <iosfwd>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

class Table;
class Value;

// Anything with an identity of its own that travels inside values: a node, a model, a design row.
class Object {
public:
	virtual ~Object() = default;
	// What a value that holds the object reads by this name.
	virtual const Value& field(std::string_view name) const;
};

// A byte string. Equal to a text with the same bytes, but the wire keeps the two apart.
struct Bytes {
	std::string data;
};

template <class T>
concept Numeric = (std::integral<T> && !std::same_as<T, bool> && !std::same_as<T, char>) || std::floating_point<T>;

// One value as the servers, the design tables and the events know it.
//
// Reading never fails: a value of another kind, a missing field and a position past the end read as none,
// and none reads as 0, "" or false. Tables are shared, never copied; tables and objects compare by identity.
class Value {
public:
	enum class Kind { None, Flag, Number, Text, Bytes, Table, Object };

	// Tables that come from outside lie no deeper inside each other.
	static constexpr int deepest = 100;

	Value() = default;
	Value(const Value& other);
	Value(Value&& other) noexcept;
	Value& operator=(const Value& other);
	Value& operator=(Value&& other) noexcept;
	~Value();
	Value(std::same_as<bool> auto flag) : data(flag) {}
	Value(Numeric auto number) : data(static_cast<double>(number)) {}
	Value(const char* text) : data(std::string(text)) {}
	Value(std::string text) : data(std::move(text)) {}
	Value(std::string_view text) : data(std::in_place_type<std::string>, text) {}
	Value(Bytes bytes) : data(std::move(bytes)) {}
	Value(std::shared_ptr<Table> table);
	template <std::derived_from<Object> T>
	Value(std::shared_ptr<T> object) : Value(std::shared_ptr<Object>(std::move(object)))
	{
	}
	Value(std::shared_ptr<Object> object);

	using Field = std::pair<std::string, Value>;
	static Value list(std::initializer_list<Value> items = {});
	static Value list(std::vector<Value> items);
	static Value record(std::initializer_list<Field> fields = {});
	// In any order; of two with the same name the later one holds.
	static Value record(std::vector<Field> fields);

	Kind kind() const { return static_cast<Kind>(data.index()); }
	bool isNone() const { return kind() == Kind::None; }
	// Something is there and it is not false; 0 and "" count as there.
	explicit operator bool() const { return !isNone() && !(kind() == Kind::Flag && !flag()); }

	bool flag() const;
	double number(double otherwise = 0) const;
	std::int64_t integer(std::int64_t otherwise = 0) const;
	// Of a text or a byte string.
	const std::string& text() const;
	template <class T>
	std::shared_ptr<T> as() const
	{
		return std::dynamic_pointer_cast<T>(object());
	}

	// Of a table: positions count from 1.
	const Value& operator[](std::int64_t position) const;
	const Value& operator[](std::string_view name) const;
	std::span<const Value> items() const;
	std::span<const Field> fields() const;
	std::size_t size() const { return items().size(); }

	// Writing turns none into a table; values of other kinds stay as they are.
	void set(std::string_view name, Value value);
	void set(std::int64_t position, Value value);
	void append(Value value);

	friend bool operator==(const Value& a, const Value& b);

private:
	std::shared_ptr<Object> object() const;
	Table* writable();

	std::variant<std::monostate, bool, double, std::string, Bytes, std::shared_ptr<Table>, std::shared_ptr<Object>>
	    data;
};

// A list counted from 1, which may have gaps, and named fields in ascending order of their names.
class Table {
public:
	Table() = default;
	// Fields may come in any order; of two with the same name the later one holds.
	explicit Table(std::vector<Value> items, std::vector<Value::Field> fields = {});

	std::vector<Value> items;

	const Value& get(std::string_view name) const;
	void set(std::string_view name, Value value);
	// Writing none at the end shortens the list; a position far past the end is refused, so that a wrong
	// number costs a log line and not the memory.
	void set(std::int64_t position, Value value);
	std::span<const Value::Field> fields() const { return named; }

private:
	std::vector<Value::Field> named;
};

// Builds tables from the inside out, as a reader meets them. What the open ones hold so far lies on one pile, and
// each takes exactly the room it needs once it is complete.
class TableBuilder {
public:
	struct Start {
		std::size_t items;
		std::size_t fields;
	};

	Start begin() const { return {items.size(), fields.size()}; }
	void add(Value item) { items.push_back(std::move(item)); }
	void add(std::string_view name, Value value) { fields.emplace_back(name, std::move(value)); }
	Value end(Start start);

private:
	std::vector<Value> items;
	std::vector<Value::Field> fields;
	// How the latest table with so many fields was sorted. Rows of one list name theirs in the same order, and fields
	// are large: each moves a single time.
	std::array<std::vector<std::size_t>, 32> orders;
};

// Do both hold the same, tables compared by what is in them?
bool sameContent(const Value& a, const Value& b);
// A copy that shares no table with the original; objects stay shared.
Value deepCopy(const Value& value);
// For logs and test messages, cut at a comfortable length. Of a password or another secret only its name is told.
std::string describe(const Value& value, std::string_view called = {});
std::ostream& operator<<(std::ostream& out, const Value& value);

} // namespace engine

#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <iosfwd>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class Fields;
class Table;
class Value;
struct Content;

// Base class of what values can hold by reference: nodes, models, design rows.
class Object {
public:
	virtual ~Object() = default;
	// The result of value[name] for a value that holds this object.
	virtual const Value& field(std::string_view name) const;
};

// A byte string. It equals a text with the same bytes, but messages distinguish the two.
struct Bytes {
	std::string data;
};

template <class T>
concept Numeric = (std::integral<T> && !std::same_as<T, bool> && !std::same_as<T, char>) || std::floating_point<T>;

// A dynamically typed value, as found in messages, design tables and events.
//
// Reading never fails: a missing field or a position past the end gives none, and a value of another kind reads as 0,
// "" or false. Copies share their content, so they are cheap, and a change of a table shows in all of them. Tables and
// objects are compared by identity.
class Value {
public:
	enum class Kind { None, Flag, Number, Text, Bytes, Table, Object };

	// Limit for nested tables when reading and writing files and messages.
	static constexpr int deepest = 100;

	Value() = default;
	Value(const Value& other) noexcept;
	Value(Value&& other) noexcept : type(std::exchange(other.type, Kind::None)), held(other.held) {}
	Value& operator=(Value other) noexcept
	{
		std::swap(type, other.type);
		std::swap(held, other.held);
		return *this;
	}
	~Value()
	{
		if (hasContent()) {
			release();
		}
	}
	Value(std::same_as<bool> auto flag) : type(Kind::Flag), held{.number = static_cast<double>(flag)} {}
	Value(Numeric auto number) : type(Kind::Number), held{.number = static_cast<double>(number)} {}
	Value(std::string text);
	Value(std::string_view text);
	Value(const char* text) : Value(std::string_view(text)) {}
	Value(Bytes bytes);
	Value(std::unique_ptr<Table> table);
	template <std::derived_from<Object> T>
	Value(std::shared_ptr<T> object) : Value(std::shared_ptr<Object>(std::move(object)))
	{
	}
	Value(std::shared_ptr<Object> object);

	using Field = std::pair<std::string, Value>;
	static Value list(std::initializer_list<Value> items = {});
	static Value list(std::vector<Value> items);
	static Value record(std::initializer_list<Field> fields = {});
	// Fields may come in any order. The last one of a name counts.
	static Value record(std::vector<Field> fields);

	Kind kind() const { return type; }
	bool isNone() const { return kind() == Kind::None; }
	// False for none and false only; 0 and "" are true.
	explicit operator bool() const { return !isNone() && !(kind() == Kind::Flag && !flag()); }

	bool flag() const;
	double number(double otherwise = 0) const;
	std::int64_t integer(std::int64_t otherwise = 0) const;
	// The same for what counts in int: larger and smaller numbers give the nearest one.
	int toInt() const;
	// The characters of a text or the bytes of a byte string.
	const std::string& text() const;
	template <class T>
	std::shared_ptr<T> as() const
	{
		return std::dynamic_pointer_cast<T>(object());
	}

	// Items and fields of a table. Positions count from 1.
	const Value& operator[](std::int64_t position) const;
	const Value& operator[](std::string_view name) const;
	std::span<const Value> items() const;
	Fields fields() const;
	std::size_t size() const { return items().size(); }

	// These turn none into a table and have no effect on values of other kinds.
	void set(std::string_view name, Value value);
	void set(std::int64_t position, Value value);
	void append(Value value);

	friend bool operator==(const Value& a, const Value& b);

private:
	Value(Kind type, std::unique_ptr<Content> content);

	bool hasContent() const { return type >= Kind::Text; }
	void release();
	std::shared_ptr<Object> object() const;
	const Table* table() const;
	Table* writable();

	Kind type = Kind::None;
	union {
		double number; // also 0 or 1 for a flag
		Content* content;
	} held = {.number = 0};
};

// The named fields of a table, in ascending order of their names.
class Fields {
public:
	class Iterator {
	public:
		using value_type = std::pair<const std::string&, const Value&>;
		using difference_type = std::ptrdiff_t;

		Iterator() = default;
		Iterator(const std::string* name, const Value* value) : name(name), value(value) {}
		value_type operator*() const { return {*name, *value}; }
		Iterator& operator++()
		{
			++name;
			++value;
			return *this;
		}
		Iterator operator++(int) { return {name++, value++}; }
		bool operator==(const Iterator&) const = default;

	private:
		const std::string* name = nullptr;
		const Value* value = nullptr;
	};

	Fields() = default;
	Fields(std::span<const std::string> names, std::span<const Value> values) : names(names), values(values) {}

	Iterator begin() const { return {names.data(), values.data()}; }
	Iterator end() const { return {names.data() + names.size(), values.data() + values.size()}; }
	std::size_t size() const { return names.size(); }
	bool empty() const { return names.empty(); }

private:
	std::span<const std::string> names;
	std::span<const Value> values;
};

// Compares tables by their items and fields.
bool sameContent(const Value& a, const Value& b);
// A copy that shares no table with the original; objects stay shared.
Value deepCopy(const Value& value);
// A short text for logs and test messages. `called` is the name of the value: passwords and tokens are masked.
std::string describe(const Value& value, std::string_view called = {});
std::ostream& operator<<(std::ostream& out, const Value& value);

} // namespace engine

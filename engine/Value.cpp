/*
 * Implements a value that is a kind plus either a number or a pointer to content with a count of
 * owners. Copies add an owner, and the last one to be released deletes the content. Reading checks
 * the kind before it touches the number or the pointer and falls back to a default, while writing
 * goes through writable, which finds or makes the table. The functions at the end walk through
 * nested tables to compare, copy or describe them.
 */
#include "engine/Value.h"

#include "engine/NearestInt.h"
#include "engine/Table.h"
#include "engine/Text.h"

#include <algorithm>
#include <cmath>
#include <ostream>

namespace engine {

namespace {

// Failed lookups return a reference to this, so lookups can be chained without checks in between.
const Value none;
const std::string emptyText;

// Content of a text or a byte string.
struct TextContent final : Content {
	explicit TextContent(std::string text) : text(std::move(text)) {}

	// Constant because all copies of a value share it.
	const std::string text;
};

struct ObjectContent final : Content {
	explicit ObjectContent(std::shared_ptr<Object> object) : object(std::move(object)) {}

	const std::shared_ptr<Object> object;
};

// The first letters are left out so that "Password" and "password", or "Token" and "token", both
// match the case-sensitive search.
bool isSecret(std::string_view name)
{
	constexpr std::string_view parts[] = {"pwd", "assword", "oken"};
	return std::ranges::any_of(parts,
	                           [name](std::string_view part) { return name.find(part) != std::string_view::npos; });
}

} // namespace

// Takes the content over without adding an owner. As release deletes at a count of 1, new content
// has to start with that count.
Value::Value(Kind type, std::unique_ptr<Content> content) : type(type), held{.content = content.release()} {}

Value::Value(std::string text) : Value(Kind::Text, std::make_unique<TextContent>(std::move(text))) {}

Value::Value(std::string_view text) : Value(std::string(text)) {}

Value::Value(Bytes bytes) : Value(Kind::Bytes, std::make_unique<TextContent>(std::move(bytes.data))) {}

Value::Value(std::unique_ptr<Table> table) : Value(Kind::Table, std::unique_ptr<Content>(std::move(table))) {}

// A null pointer gives none, so a value of kind Object has an object that can be used without a
// check.
Value::Value(std::shared_ptr<Object> object)
{
	if (object) {
		*this = Value(Kind::Object, std::make_unique<ObjectContent>(std::move(object)));
	}
}

// Relaxed order is enough, since the other value owns the content during the copy and it can't be
// deleted meanwhile.
Value::Value(const Value& other) noexcept : type(other.type), held(other.held)
{
	if (hasContent()) {
		held.content->owners.fetch_add(1, std::memory_order_relaxed);
	}
}

// May only be called if there is content. A count of 1 can't rise meanwhile, because adding an
// owner takes a value that already is one. The acquiring read makes the changes of former owners
// visible before the deletion.
void Value::release()
{
	// The last owner can skip the atomic subtraction, which is slow.
	if (held.content->owners.load(std::memory_order_acquire) == 1 ||
	    held.content->owners.fetch_sub(1, std::memory_order_acq_rel) == 1) {
		delete held.content;
	}
}

Value Value::list(std::initializer_list<Value> items)
{
	return list(std::vector<Value>(items));
}

Value Value::list(std::vector<Value> items)
{
	auto table = std::make_unique<Table>();
	table->items = std::move(items);
	return table;
}

Value Value::record(std::initializer_list<Field> fields)
{
	auto table = std::make_unique<Table>();
	for (const auto& [name, value] : fields) {
		table->set(name, value);
	}
	return table;
}

// The sort is stable, so among fields of the same name the last one given is also set last and
// wins.
Value Value::record(std::vector<Field> fields)
{
	// In ascending order, each field is simply appended.
	std::ranges::stable_sort(fields, {}, &Field::first);
	auto table = std::make_unique<Table>();
	for (auto& [name, value] : fields) {
		table->set(name, std::move(value));
	}
	return table;
}

const Value& Object::field(std::string_view) const
{
	return none;
}

// The number 1 is not a flag and gives false here, although it converts to true as a condition.
bool Value::flag() const
{
	return type == Kind::Flag && held.number != 0;
}

double Value::number(double otherwise) const
{
	return type == Kind::Number ? held.number : otherwise;
}

// The limit is 2 to the power of 53, up to which a double holds each whole number exactly. Beyond
// it, and for infinity and NaN, which fail the comparison, the other value is returned. Fractions
// are rounded down: 2.9 gives 2 and -2.5 gives -3.
std::int64_t Value::integer(std::int64_t otherwise) const
{
	constexpr double limit = 9007199254740992.0;
	const bool exact = type == Kind::Number && std::abs(held.number) <= limit;
	return exact ? static_cast<std::int64_t>(std::floor(held.number)) : otherwise;
}

int Value::toInt() const
{
	return nearestInt(integer());
}

// The reference lasts as long as some value still owns the content.
const std::string& Value::text() const
{
	const bool isText = type == Kind::Text || type == Kind::Bytes;
	return isText ? static_cast<const TextContent*>(held.content)->text : emptyText;
}

std::shared_ptr<Object> Value::object() const
{
	return type == Kind::Object ? static_cast<const ObjectContent*>(held.content)->object : nullptr;
}

const Table* Value::table() const
{
	return type == Kind::Table ? static_cast<const Table*>(held.content) : nullptr;
}

// Position 1 is the first item; 0 and negative positions give none. The reference leads into the
// table, so appending to the table can invalidate it.
const Value& Value::operator[](std::int64_t position) const
{
	const auto list = items();
	return position >= 1 && position <= std::ssize(list) ? list[static_cast<std::size_t>(position - 1)] : none;
}

const Value& Value::operator[](std::string_view name) const
{
	// Objects look up their names themselves, everything else is searched as a table.
	if (type == Kind::Object) {
		return static_cast<const ObjectContent*>(held.content)->object->field(name);
	}
	const Value* field = table() ? table()->find(name) : nullptr;
	return field ? *field : none;
}

std::span<const Value> Value::items() const
{
	return table() ? std::span<const Value>(table()->items) : std::span<const Value>();
}

Fields Value::fields() const
{
	return table() ? table()->fields() : Fields();
}

// None becomes a new table in this value alone; earlier copies of it stay none. If there already
// is a table, it is returned as it is, and all values that share it see the change.
Table* Value::writable()
{
	if (isNone()) {
		*this = list();
	}
	return type == Kind::Table ? static_cast<Table*>(held.content) : nullptr;
}

void Value::set(std::string_view name, Value value)
{
	if (Table* table = writable()) {
		table->set(name, std::move(value));
	}
}

void Value::set(std::int64_t position, Value value)
{
	if (Table* table = writable()) {
		table->set(position, std::move(value));
	}
}

void Value::append(Value value)
{
	if (Table* table = writable()) {
		table->items.push_back(std::move(value));
	}
}

bool operator==(const Value& a, const Value& b)
{
	const auto holdsBytes = [](const Value& value) {
		return value.kind() == Value::Kind::Text || value.kind() == Value::Kind::Bytes;
	};
	// Has to come before the comparison of kinds, which would tell a text from equal bytes.
	if (holdsBytes(a) && holdsBytes(b)) {
		return a.text() == b.text();
	}
	if (a.kind() != b.kind()) {
		return false;
	}
	switch (a.kind()) {
	case Value::Kind::None: return true;
	case Value::Kind::Table: return a.table() == b.table();
	case Value::Kind::Object: return a.object() == b.object();
	// Flags and numbers are left. As their kinds are equal here, true never equals 1.
	default: return a.held.number == b.held.number;
	}
}

bool sameContent(const Value& a, const Value& b)
{
	if (a.kind() != Value::Kind::Table || b.kind() != Value::Kind::Table) {
		return a == b;
	}
	const auto sameField = [](const auto& x, const auto& y) {
		return x.first == y.first && sameContent(x.second, y.second);
	};
	// Fields are in ascending order of their names, so comparing them pair by pair is enough.
	return std::ranges::equal(a.items(), b.items(), sameContent) &&
	       std::ranges::equal(a.fields(), b.fields(), sameField);
}

// Texts can stay shared because they never change. A table that occurs twice in the original
// becomes two tables in the copy, and one that contains itself must not be passed.
Value deepCopy(const Value& value)
{
	if (value.kind() != Value::Kind::Table) {
		return value;
	}
	Value copy = Value::record();
	for (const Value& item : value.items()) {
		copy.append(deepCopy(item));
	}
	for (const auto& [name, field] : value.fields()) {
		copy.set(name, deepCopy(field));
	}
	return copy;
}

std::string describe(const Value& value, std::string_view called)
{
	constexpr std::size_t comfortable = 200;
	// Comes first, so that a secret is masked whatever its kind. Nested fields get here with their
	// names, items of a list without one.
	if (isSecret(called)) {
		return "***";
	}
	switch (value.kind()) {
	case Value::Kind::None: return "none";
	case Value::Kind::Flag: return value.flag() ? "true" : "false";
	case Value::Kind::Number: return numberText(value.number());
	case Value::Kind::Text: return '"' + value.text().substr(0, comfortable) + '"';
	case Value::Kind::Bytes: return std::to_string(value.text().size()) + " bytes";
	case Value::Kind::Object: return "object";
	case Value::Kind::Table: break;
	}
	std::string text = "{";
	// The length is checked before a part is added, so the last part may exceed the limit. A
	// length of 1 means that only the brace is there and no comma is needed.
	const auto add = [&text](const std::string& part) {
		if (text.size() < comfortable) {
			text += (text.size() > 1 ? ", " : "") + part;
		}
	};
	for (const Value& item : value.items()) {
		// Once the limit is reached, the remaining items are no longer described, which saves the
		// work for big tables.
		add(text.size() < comfortable ? describe(item) : "");
	}
	for (const auto& [name, field] : value.fields()) {
		add(text.size() < comfortable ? name + ": " + describe(field, name) : "");
	}
	return text + (text.size() < comfortable ? "}" : " ...}");
}

std::ostream& operator<<(std::ostream& out, const Value& value)
{
	return out << describe(value);
}

} // namespace engine

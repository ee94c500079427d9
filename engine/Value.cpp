#include "engine/Value.h"

#include "engine/Log.h"
#include "engine/Text.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ostream>

namespace engine {

namespace {

const Value none;
const std::string emptyText;

bool byName(const Value::Field& field, std::string_view name)
{
	return field.first < name;
}

bool isSecret(std::string_view name)
{
	constexpr std::string_view parts[] = {"pwd", "assword", "oken"};
	return std::ranges::any_of(parts,
	                           [name](std::string_view part) { return name.find(part) != std::string_view::npos; });
}

} // namespace

// Here and not in the header, where every file would compile them anew.
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;

Value::Value(std::shared_ptr<Table> table)
{
	if (table) {
		data = std::move(table);
	}
}

Value::Value(std::shared_ptr<Object> object)
{
	if (object) {
		data = std::move(object);
	}
}

Value Value::list(std::initializer_list<Value> items)
{
	return list(std::vector<Value>(items));
}

Value Value::list(std::vector<Value> items)
{
	return std::make_shared<Table>(std::move(items));
}

Value Value::record(std::initializer_list<Field> fields)
{
	return record(std::vector<Field>(fields));
}

Value Value::record(std::vector<Field> fields)
{
	return std::make_shared<Table>(std::vector<Value>(), std::move(fields));
}

const Value& Object::field(std::string_view) const
{
	return none;
}

bool Value::flag() const
{
	const bool* flag = std::get_if<bool>(&data);
	return flag && *flag;
}

double Value::number(double otherwise) const
{
	const double* number = std::get_if<double>(&data);
	return number ? *number : otherwise;
}

std::int64_t Value::integer(std::int64_t otherwise) const
{
	constexpr double limit = 9007199254740992.0;
	const double* number = std::get_if<double>(&data);
	return number && std::abs(*number) <= limit ? static_cast<std::int64_t>(std::floor(*number)) : otherwise;
}

const std::string& Value::text() const
{
	if (const auto* text = std::get_if<std::string>(&data)) {
		return *text;
	}
	const auto* bytes = std::get_if<Bytes>(&data);
	return bytes ? bytes->data : emptyText;
}

std::shared_ptr<Object> Value::object() const
{
	const auto* object = std::get_if<std::shared_ptr<Object>>(&data);
	return object ? *object : nullptr;
}

const Value& Value::operator[](std::int64_t position) const
{
	const auto list = items();
	return position >= 1 && position <= std::ssize(list) ? list[static_cast<std::size_t>(position - 1)] : none;
}

const Value& Value::operator[](std::string_view name) const
{
	if (const auto* object = std::get_if<std::shared_ptr<Object>>(&data)) {
		return (*object)->field(name);
	}
	const auto* table = std::get_if<std::shared_ptr<Table>>(&data);
	return table ? (*table)->get(name) : none;
}

std::span<const Value> Value::items() const
{
	const auto* table = std::get_if<std::shared_ptr<Table>>(&data);
	return table ? std::span<const Value>((*table)->items) : std::span<const Value>();
}

std::span<const Value::Field> Value::fields() const
{
	const auto* table = std::get_if<std::shared_ptr<Table>>(&data);
	return table ? (*table)->fields() : std::span<const Field>();
}

Table* Value::writable()
{
	if (isNone()) {
		data = std::make_shared<Table>();
	}
	const auto* table = std::get_if<std::shared_ptr<Table>>(&data);
	return table ? table->get() : nullptr;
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
	if (holdsBytes(a) && holdsBytes(b)) {
		return a.text() == b.text();
	}
	if (a.kind() != b.kind()) {
		return false;
	}
	switch (a.kind()) {
	case Value::Kind::None: return true;
	case Value::Kind::Flag: return a.flag() == b.flag();
	case Value::Kind::Number: return a.number() == b.number();
	case Value::Kind::Table:
		return std::get<std::shared_ptr<Table>>(a.data) == std::get<std::shared_ptr<Table>>(b.data);
	default: return a.object() == b.object();
	}
}

Table::Table(std::vector<Value> items, std::vector<Value::Field> fields)
    : items(std::move(items)), named(std::move(fields))
{
	const auto name = [](const Value::Field& field) -> const std::string& { return field.first; };
	const auto descending = [](const std::string& a, const std::string& b) { return a >= b; };
	if (std::ranges::adjacent_find(named, descending, name) != named.end()) {
		std::ranges::stable_sort(named, {}, name);
		// Read backwards, the later one of two comes first and stays.
		const auto repeated = std::ranges::unique(named.rbegin(), named.rend(), {}, name);
		named.erase(named.begin(), repeated.begin().base());
	}
	std::erase_if(named, [](const Value::Field& field) { return field.second.isNone(); });
}

const Value& Table::get(std::string_view name) const
{
	// Names mostly differ in length already: looking at all of them is quicker than halving while they are few.
	constexpr std::size_t few = 32;
	if (named.size() <= few) {
		const auto field = std::ranges::find(named, name, &Value::Field::first);
		return field == named.end() ? none : field->second;
	}
	const auto field = std::lower_bound(named.begin(), named.end(), name, byName);
	return field != named.end() && field->first == name ? field->second : none;
}

void Table::set(std::string_view name, Value value)
{
	const auto field = std::lower_bound(named.begin(), named.end(), name, byName);
	const bool known = field != named.end() && field->first == name;
	if (value.isNone()) {
		if (known) {
			named.erase(field);
		}
	} else if (known) {
		field->second = std::move(value);
	} else {
		named.emplace(field, std::string(name), std::move(value));
	}
}

void Table::set(std::int64_t position, Value value)
{
	constexpr std::int64_t widestGap = 1 << 16;
	if (position < 1 || position > std::ssize(items) + widestGap) {
		log("a list refused position " + std::to_string(position));
		return;
	}
	const auto index = static_cast<std::size_t>(position - 1);
	if (index >= items.size() && !value.isNone()) {
		items.resize(index + 1);
	}
	if (index < items.size()) {
		items[index] = std::move(value);
	}
	while (!items.empty() && items.back().isNone()) {
		items.pop_back();
	}
}

Value TableBuilder::end(Start start)
{
	const auto firstItem = items.begin() + static_cast<std::ptrdiff_t>(start.items);
	std::vector<Value> ownItems(std::make_move_iterator(firstItem), std::make_move_iterator(items.end()));
	items.erase(firstItem, items.end());

	const auto first = fields.begin() + static_cast<std::ptrdiff_t>(start.fields);
	const auto before = [first](std::size_t a, std::size_t b) {
		const int names = first[a].first.compare(first[b].first);
		return names < 0 || (names == 0 && a < b);
	};
	const std::size_t count = fields.size() - start.fields;
	std::vector<std::size_t>& order = orders[count % orders.size()];
	if (order.size() != count) {
		order.resize(count);
		std::iota(order.begin(), order.end(), 0);
	}
	if (!std::ranges::is_sorted(order, before)) {
		std::ranges::sort(order, before);
	}
	std::vector<Value::Field> ownFields;
	ownFields.reserve(count);
	for (const std::size_t place : order) {
		ownFields.push_back(std::move(first[place]));
	}
	fields.resize(start.fields);
	return std::make_shared<Table>(std::move(ownItems), std::move(ownFields));
}

bool sameContent(const Value& a, const Value& b)
{
	if (a.kind() != Value::Kind::Table || b.kind() != Value::Kind::Table) {
		return a == b;
	}
	const auto sameField = [](const Value::Field& x, const Value::Field& y) {
		return x.first == y.first && sameContent(x.second, y.second);
	};
	return std::ranges::equal(a.items(), b.items(), sameContent) &&
	       std::ranges::equal(a.fields(), b.fields(), sameField);
}

Value deepCopy(const Value& value)
{
	if (value.kind() != Value::Kind::Table) {
		return value;
	}
	std::vector<Value> items;
	for (const Value& item : value.items()) {
		items.push_back(deepCopy(item));
	}
	std::vector<Value::Field> fields;
	for (const auto& [name, field] : value.fields()) {
		fields.emplace_back(name, deepCopy(field));
	}
	return std::make_shared<Table>(std::move(items), std::move(fields));
}

std::string describe(const Value& value, std::string_view called)
{
	constexpr std::size_t comfortable = 200;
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
	const auto add = [&text](const std::string& part) {
		if (text.size() < comfortable) {
			text += (text.size() > 1 ? ", " : "") + part;
		}
	};
	for (const Value& item : value.items()) {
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

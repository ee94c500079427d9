/*
 * Gives access by name to the members of records. A derived class passes its table of fields to
 * fill, which stores one value for each, and field and set then search the same table. The table
 * isn't copied, so it must outlive the record, and its members must belong to the object's own
 * class.
 */
#include "vtk/Record.h"

#include "engine/Log.h"

#include <algorithm>

using engine::Value;

namespace {

// A value that doesn't fit the type of its member becomes 0 or empty.
void assign(Value& member, const Value& value, int, int)
{
	member = value;
}

void assign(int& member, const Value& value, int lowest, int highest)
{
	// With a range from 0 to 255, 300 becomes 255. A missing value is 0 even where the range
	// excludes it.
	member = value.isNone() ? 0 : std::clamp(value.toInt(), lowest, highest);
}

void assign(std::int64_t& member, const Value& value, int, int)
{
	member = value.integer();
}

void assign(bool& member, const Value& value, int, int)
{
	member = value.flag();
}

void assign(std::string& member, const Value& value, int, int)
{
	member = value.text();
}

} // namespace

void Record::fill(std::string_view serverClass, std::span<const Field> declared, const Value& record)
{
	_class = serverClass;
	fields = declared;
	for (const Field& field : fields) {
		set(field, record[field.name]);
	}
}

const Value& Record::field(std::string_view name) const
{
	const auto found = std::ranges::find(fields, name, &Field::name);
	if (found == fields.end()) {
		return Object::field(name);
	}
	if (const auto* const value = std::get_if<Value Record::*>(&found->member)) {
		return this->**value;
	}
	// The reference stays valid when other fields are read, but reading this field again
	// overwrites its value.
	return converted[found->name] = std::visit([this](auto member) { return Value(this->*member); }, found->member);
}

void Record::set(std::string_view name, const Value& value)
{
	const auto found = std::ranges::find(fields, name, &Field::name);
	if (found == fields.end()) {
		engine::log(std::string(_class) + " has no field " + std::string(name));
		return;
	}
	set(*found, value);
}

void Record::set(const Field& field, const Value& value)
{
	// The type of the member chooses the assign that converts the value.
	std::visit([&](auto member) { assign(this->*member, value, field.lowest, field.highest); }, field.member);
}

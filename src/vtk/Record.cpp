#include "vtk/Record.h"

#include "engine/Log.h"

#include <algorithm>

using engine::Value;

void Record::fill(std::string_view serverClass, std::span<const Field> declared, const Value& record)
{
	_class = serverClass;
	fields = declared;
	for (const Field& field : fields) {
		this->*field.member = record[field.name];
	}
}

const Value& Record::field(std::string_view name) const
{
	const auto found = std::ranges::find(fields, name, &Field::name);
	return found == fields.end() ? Object::field(name) : this->*found->member;
}

void Record::set(std::string_view name, Value value)
{
	const auto found = std::ranges::find(fields, name, &Field::name);
	if (found == fields.end()) {
		engine::log(std::string(_class) + " has no field " + std::string(name));
		return;
	}
	this->*found->member = std::move(value);
}

#include "vtk/PlayerField.h"

#include "vtk/dp/User.h"

#include <algorithm>
#include <cmath>

using engine::Value;

namespace {

// A value that is no number counts as 0.
Value inRange(const PlayerField& field, const Value& value)
{
	const bool isLimited = std::isfinite(field.highest) && !value.isNone();
	return isLimited ? Value(std::clamp(static_cast<double>(value.integer()), field.lowest, field.highest)) : value;
}

void overwriteRecord(User& user, const PlayerField& field, const Value& number, std::string_view record)
{
	const auto offset = static_cast<std::size_t>(field.offset);
	Value records = user.field(field.name);
	packed::overwrite(records, {number.integer(), field.length, field.most, field.offset},
	                  record.substr(std::min(offset, record.size())));
	user.set(field.name, records);
}

} // namespace

void keepInRange(User& user)
{
	for (const PlayerField& field : PlayerField::all()) {
		user.set(field.name, inRange(field, user.field(field.name)));
	}
}

bool applyPush(User& user, std::string_view push, const Value& values)
{
	for (const PlayerField& field : PlayerField::all()) {
		if (field.recordPush == push) {
			overwriteRecord(user, field, values[1], values[2].text());
			return true;
		}
		if (field.push == push) {
			user.set(field.name, inRange(field, values[1]));
			if (!field.time.empty()) {
				user.set(field.time, values[2]);
			}
			return true;
		}
	}
	return false;
}

/*
 * Finds the field that a push changes and stores the new value in the player's record. The first
 * match ends the search.
 */
#include "vtk/PlayerField.h"

#include "vtk/dp/User.h"

#include <algorithm>

using engine::Value;

namespace {

void overwriteRecord(User& user, const PlayerField& field, const Value& number, std::string_view record)
{
	const auto offset = static_cast<std::size_t>(field.offset);
	Value records = user.field(field.name);
	// The push holds the whole record, of which only the bytes from the offset on are used: with
	// offset 4, the last 2 of 6. The limit keeps substr from throwing on a shorter record.
	packed::overwrite(records, {number.integer(), field.length, field.most, field.offset},
	                  record.substr(std::min(offset, record.size())));
	user.set(field.name, records);
}

} // namespace

bool applyPush(User& user, std::string_view push, const Value& values)
{
	for (const PlayerField& field : PlayerField::all()) {
		if (field.recordPush == push) {
			overwriteRecord(user, field, values[1], values[2].text());
			return true;
		}
		if (field.push == push) {
			user.set(field.name, values[1]);
			if (!field.time.empty()) {
				user.set(field.time, values[2]);
			}
			return true;
		}
	}
	return false;
}

/*
 * Splits a row's lists into views of its text, which must outlive the Message.
 */
#include "vtk/client/Message.h"

namespace {

std::vector<std::string_view> names(std::string_view row)
{
	std::vector<std::string_view> names;
	while (!row.empty()) {
		const std::string_view name = row.substr(0, row.find(' '));
		names.push_back(name);
		// The last name has no space behind it, hence the minimum.
		row.remove_prefix(std::min(name.size() + 1, row.size()));
	}
	return names;
}

} // namespace

Message::Message(const Row& row)
    : id(row.id), family(row.family), name(row.name), arguments(names(row.arguments)), values(names(row.values))
{
}

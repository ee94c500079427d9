/*
 * Tables of list items and named fields, and the builder that assembles them. The names are
 * sorted, and each value has the same index as its name. Several tables can share one list of
 * names, so a table copies a shared list before changing it. A field is never stored as none:
 * setting it to none removes it. The builder's end() takes everything behind the start mark off
 * the common stacks, so inner tables must be ended before outer ones.
 */
#include "engine/Table.h"

#include "engine/Log.h"

#include <algorithm>
#include <numeric>

namespace engine {

const Value* Table::find(std::string_view name) const
{
	if (!names) {
		return nullptr;
	}
	// Most names differ in length already, so a linear search is faster while there are few.
	constexpr std::size_t few = 32;
	// Without a match, lower_bound stops at the next greater name, which is why the name is
	// compared once more.
	const auto found = names->size() <= few ? std::ranges::find(*names, name) : std::ranges::lower_bound(*names, name);
	return found != names->end() && *found == name ? &values[static_cast<std::size_t>(found - names->begin())]
	                                               : nullptr;
}

void Table::set(std::string_view name, Value value)
{
	// An index, because ownNames() may replace the list and make iterators invalid. Below,
	// ownNames() is evaluated before its argument names->begin(), which therefore belongs to the
	// new list.
	const auto place = names ? std::ranges::lower_bound(*names, name) - names->begin() : 0;
	const bool known = place < std::ssize(values) && (*names)[static_cast<std::size_t>(place)] == name;
	if (known && !value.isNone()) {
		values[static_cast<std::size_t>(place)] = std::move(value);
	} else if (known) {
		ownNames().erase(names->begin() + place);
		values.erase(values.begin() + place);
	} else if (!value.isNone()) {
		ownNames().emplace(names->begin() + place, name);
		values.insert(values.begin() + place, std::move(value));
	}
}

Table::Names& Table::ownNames()
{
	if (!names) {
		names = std::make_shared<Names>();
	} else if (names.use_count() > 1) {
		names = std::make_shared<Names>(*names);
	}
	return *names;
}

void Table::set(std::int64_t position, Value value)
{
	// With 10 items, the last accepted position is 65546. The places between are filled with none.
	constexpr std::int64_t widestGap = 1 << 16;
	if (position < 1 || position > std::ssize(items) + widestGap) {
		log("ignored a list item at position " + std::to_string(position));
		return;
	}
	const auto index = static_cast<std::size_t>(position - 1);
	if (index >= items.size() && !value.isNone()) {
		items.resize(index + 1);
	}
	if (index < items.size()) {
		items[index] = std::move(value);
	}
	// The last item is never none. Clearing c in the list a, none, c therefore leaves only a.
	while (!items.empty() && items.back().isNone()) {
		items.pop_back();
	}
}

void TableBuilder::add(std::string_view name, Value value)
{
	if (!value.isNone()) {
		names.push_back(name);
		values.push_back(std::move(value));
	}
}

Value TableBuilder::end(Start start)
{
	auto table = std::make_unique<Table>();
	const auto firstItem = items.begin() + static_cast<std::ptrdiff_t>(start.items);
	table->items.assign(std::make_move_iterator(firstItem), std::make_move_iterator(items.end()));
	items.erase(firstItem, items.end());

	const auto given = std::span<const std::string_view>(names).subspan(start.fields);
	if (!given.empty()) {
		// Tables with 3 and with 35 fields use the same one of the 32 places, so the names
		// themselves must be compared. A mismatch replaces the older arrangement, while tables
		// made from it keep their names.
		Arrangement& arrangement = arrangements[given.size() % arrangements.size()];
		if (!std::ranges::equal(arrangement.given, given)) {
			arrangement = arrange(given);
		}
		table->names = arrangement.names;
		table->values.reserve(arrangement.order.size());
		for (const std::size_t place : arrangement.order) {
			table->values.push_back(std::move(values[start.fields + place]));
		}
		names.resize(start.fields);
		values.resize(start.fields);
	}
	return table;
}

// For the fields b, a, b the sorted places are 1, 2, 0. Dropping the repeated name leaves 1, 2, so
// the names are a, b and the value of b is the later one.
TableBuilder::Arrangement TableBuilder::arrange(std::span<const std::string_view> given)
{
	std::vector<std::size_t> order(given.size());
	std::iota(order.begin(), order.end(), 0);
	// Of fields with the same name, the last one comes first and is kept.
	std::ranges::sort(
	    order, [given](std::size_t a, std::size_t b) { return given[a] == given[b] ? a > b : given[a] < given[b]; });
	const auto repeated = std::ranges::unique(order, {}, [given](std::size_t place) { return given[place]; });
	order.erase(repeated.begin(), repeated.end());

	auto names = std::make_shared<Table::Names>();
	for (const std::size_t place : order) {
		names->emplace_back(given[place]);
	}
	return {{given.begin(), given.end()}, std::move(order), std::move(names)};
}

} // namespace engine

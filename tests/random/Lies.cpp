/*
 * Turns a true message into one with lies for random tests. withLies makes a deep copy and sends
 * it one to three times through lieWithin, which picks an item or field and lets lieAbout replace
 * it by its kind; for a nested table the two call each other and go one level deeper. All choices
 * come from the dice of the caller.
 */
#include "tests/random/Lies.h"

#include <cmath>
#include <iterator>
#include <limits>
#include <string>

using engine::Value;

namespace {

template <class T, std::size_t count>
const T& anyOf(const T (&all)[count], engine::Random& dice)
{
	return all[dice.whole(0, count - 1)];
}

Value anyNumber(engine::Random& dice)
{
	constexpr double highest = std::numeric_limits<int>::max();
	// The list holds both ends of int, numbers far beyond them, a fraction and NaN, which isn't
	// even equal to itself.
	static const double numbers[] = {0, -1, 1, 2, 99, 9999, highest, -highest - 1, 0.5, 1e15, 1e300, std::nan("")};
	return anyOf(numbers, dice);
}

// Some bytes of packed records get other values, or the end is missing.
std::string damaged(std::string bytes, engine::Random& dice)
{
	constexpr char values[] = {0, 1, 0x7f, static_cast<char>(0x80), static_cast<char>(0xff)};
	if (dice.whole(0, 5) == 0) {
		// The new length may be 0, which is why the loop below checks for an empty string before
		// it picks a place up to size - 1.
		bytes.resize(static_cast<std::size_t>(dice.whole(0, std::ssize(bytes))));
	}
	for (auto count = dice.whole(1, 4); count > 0 && !bytes.empty(); --count) {
		bytes[static_cast<std::size_t>(dice.whole(0, std::ssize(bytes) - 1))] = anyOf(values, dice);
	}
	return bytes;
}

Value lieAbout(const Value& truth, engine::Random& dice);

// Leaves out or changes an item or a field.
void lieWithin(Value& table, engine::Random& dice)
{
	const auto items = static_cast<std::int64_t>(table.size());
	const auto all = items + static_cast<std::int64_t>(table.fields().size());
	if (all == 0) {
		return;
	}
	// The places 1 to items are the items of the list, and the named fields follow. With 2 items,
	// place 3 is the first field, at the offset 3 - 2 - 1 = 0.
	const auto place = dice.whole(1, all);
	const bool isLeftOut = dice.whole(0, 4) == 0;
	if (place <= items) {
		return table.set(place, isLeftOut ? Value() : lieAbout(table[place], dice));
	}
	const std::string name = (*std::next(table.fields().begin(), place - items - 1)).first;
	table.set(name, isLeftOut ? Value() : lieAbout(table[name], dice));
}

Value lieAbout(const Value& truth, engine::Random& dice)
{
	static const Value texts[] = {"", "<font color=", std::string(500, 'W')};
	switch (truth.kind()) {
	case Value::Kind::Flag: return !truth.flag();
	case Value::Kind::Number: return anyNumber(dice);
	case Value::Kind::Text: return anyOf(texts, dice);
	case Value::Kind::Bytes: return engine::Bytes{damaged(truth.text(), dice)};
	case Value::Kind::Table: {
		Value table = truth;
		lieWithin(table, dice);
		return table;
	}
	default: return anyNumber(dice);
	}
}

} // namespace

Value withLies(const Value& truth, engine::Random& dice)
{
	// lieWithin also writes into nested tables, which must not reach the message that the caller
	// still holds.
	Value told = engine::deepCopy(truth);
	for (auto count = dice.whole(1, 3); count > 0; --count) {
		lieWithin(told, dice);
	}
	return told;
}

#pragma once

#include <initializer_list>
#include <utility>
#include <vector>

namespace practice {

// A collection whose elements are referred to by their numbers, which begin at 1, as in requests and pushes.
template <class Thing>
class Numbered {
public:
	using value_type = Thing;

	Numbered() = default;
	Numbered(std::initializer_list<Thing> things) : things(things) {}

	// nullptr if there is no such number.
	Thing* operator[](int number) { return has(number) ? &things[number - 1] : nullptr; }
	const Thing* operator[](int number) const { return has(number) ? &things[number - 1] : nullptr; }
	void add(Thing thing) { things.push_back(std::move(thing)); }
	void resize(int count, const Thing& each = {}) { things.resize(static_cast<std::size_t>(count), each); }

	int size() const { return static_cast<int>(things.size()); }
	auto begin() { return things.begin(); }
	auto end() { return things.end(); }
	auto begin() const { return things.begin(); }
	auto end() const { return things.end(); }

	bool operator==(const Numbered&) const = default;

private:
	bool has(int number) const { return number >= 1 && number <= size(); }

	std::vector<Thing> things;
};

} // namespace practice

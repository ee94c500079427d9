#pragma once

#include <initializer_list>
#include <utility>
#include <vector>

namespace practice {

// Things by their number, which counts from 1: how requests and pushes name them.
template <class Thing>
class Numbered {
public:
	Numbered() = default;
	Numbered(std::initializer_list<Thing> things) : things(things) {}

	// None where there is no such number.
	Thing* operator[](int number) { return number >= 1 && number <= size() ? &things[number - 1] : nullptr; }
	void add(Thing thing) { things.push_back(std::move(thing)); }
	void resize(int count, const Thing& each = {}) { things.resize(static_cast<std::size_t>(count), each); }

	int size() const { return static_cast<int>(things.size()); }
	auto begin() { return things.begin(); }
	auto end() { return things.end(); }
	auto begin() const { return things.begin(); }
	auto end() const { return things.end(); }

	bool operator==(const Numbered&) const = default;

private:
	std::vector<Thing> things;
};

} // namespace practice

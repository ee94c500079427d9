#pragma once

#include <optional>
#include <string_view>
#include <vector>

struct Member {
	std::string_view name;
	int value;
};

// Base class of all enumerations. Members are plain numbers, because they are compared with numbers from the servers
// and with members of other enumerations.
template <class Self>
struct Enumeration {
	static constexpr bool constains(double value)
	{
		for (const Member& member : Self::members) {
			if (member.value == value) {
				return true;
			}
		}
		return false;
	}

	// All values in the order of their declaration.
	static std::vector<int> ems()
	{
		std::vector<int> values;
		for (const Member& member : Self::members) {
			values.push_back(member.value);
		}
		return values;
	}

	static constexpr std::optional<int> byName(std::string_view name)
	{
		for (const Member& member : Self::members) {
			if (member.name == name) {
				return member.value;
			}
		}
		return std::nullopt;
	}
};

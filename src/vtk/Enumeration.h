#pragma once

#include <algorithm>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

struct Member {
	std::string_view name;
	int value;
};

// What every enumeration can be asked. Members are plain numbers, because they are compared with what the
// servers send and with members of other enumerations.
template <class Self>
struct Enumeration {
	static bool constains(double value)
	{
		return std::ranges::any_of(Self::members(), [value](const Member& member) { return member.value == value; });
	}

	// The values in the order of their declaration.
	static std::vector<int> ems()
	{
		std::vector<int> values;
		for (const Member& member : Self::members()) {
			values.push_back(member.value);
		}
		return values;
	}

	static std::optional<int> byName(std::string_view name)
	{
		const auto members = Self::members();
		const auto found = std::ranges::find(members, name, &Member::name);
		return found == members.end() ? std::nullopt : std::optional(found->value);
	}
};

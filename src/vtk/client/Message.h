#pragma once

#include <string_view>
#include <vector>

// A message of the protocol, for whoever speaks it without the client's classes.
struct Message {
	int id;
	std::string_view family; // Equip
	std::string_view name;   // upgradeEquip, pushUpdateCoin
	// In the order in which they travel. An argument marked with an @ comes back as the value of the same name.
	std::vector<std::string_view> arguments;
	// Of the reply or the push.
	std::vector<std::string_view> values;

	bool isPush() const { return name.starts_with("push"); }

	// All that the servers know.
	static const std::vector<Message>& all();
};

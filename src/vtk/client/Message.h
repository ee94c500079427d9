#pragma once

#include <string_view>
#include <vector>

// A message of the protocol, for whoever speaks it without the client's classes.
struct Message {
	// As the list has it; names are parted by blanks.
	struct Row {
		int id;
		std::string_view family;
		std::string_view name;
		std::string_view arguments;
		std::string_view values;
	};
	explicit Message(const Row& row);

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

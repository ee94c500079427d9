#pragma once

#include <string_view>
#include <vector>

// The description of a protocol message, for the practice server, tests and tools.
struct Message {
	// Names are separated by spaces.
	struct Row {
		int id;
		std::string_view family;
		std::string_view name;
		std::string_view arguments;
		std::string_view values;
	};
	explicit Message(const Row& row);

	int id;
	std::string_view family; // for example Equip
	std::string_view name;   // for example upgradeEquip or pushUpdateCoin
	// The arguments in the order in which they are sent. One that begins with @ is a token, which the server returns as
	// the value of the same name.
	std::vector<std::string_view> arguments;
	// The values of the reply or the push.
	std::vector<std::string_view> values;

	bool isPush() const { return name.starts_with("push"); }

	// All messages that the server supports.
	static const std::vector<Message>& all();
};

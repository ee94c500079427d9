#pragma once

#include "vtk/Packing.h"

#include <span>
#include <string_view>

class User;

// A field of the player's record and the pushes that change it, from schema/records.list.
struct PlayerField {
	std::string_view name;
	// Set by the same push: the seconds until `name` grows by one.
	std::string_view time;
	// Where the field is a collection: the length of one record, and the largest number of records.
	int length = 0;
	int most = packed::largest;
	std::string_view push;
	// Replaces one record of the collection from this offset on.
	std::string_view recordPush;
	int offset = 0;

	static std::span<const PlayerField> all();
};

// Stores the values of a push in the player's record. False if the push changes none of its fields.
bool applyPush(User& user, std::string_view push, const engine::Value& values);

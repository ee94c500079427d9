#pragma once

#include "engine/Geometry.h"

#include <string>
#include <string_view>
#include <vector>

// How the parts of a puppet are turned, in degrees. Positive angles turn a part towards the side to which the puppet
// looks. Unless told otherwise, it stands at ease.
struct Pose {
	engine::Point move; // of the hips
	double turn = 0;    // of the whole puppet around its hips
	double lean = 0;    // of its body
	double nod = 0;     // of its head
	double legs[2] = {0, 0};
	double arms[2] = {40, -10}; // 0 hangs down; the first one holds the weapon
	double weapon = 0;          // from the angle at which it is carried
};

// What puppets can do. A strike lands in the middle of its time.
struct Movement {
	struct Key {
		double share; // of the whole time
		Pose pose;
	};

	double length; // in seconds
	enum class End { Repeat, Stay, Stand } end;
	std::vector<Key> keys;

	Pose at(double seconds) const;
};

// Unknown names stand still.
const Movement& movement(std::string_view name);
std::vector<std::string> movementNames();

#pragma once

#include "vtk/dp/User.h"

#include <memory>

// The record that the game server keeps of the player. Each part of the player model derives from it virtually, so that
// all of them read the same record.
class CurrentPlayer {
public:
	// Null before the first game login.
	std::shared_ptr<User> user;

	// An empty record before the first game login.
	const User& record() const
	{
		static const User none;
		return user ? *user : none;
	}
};

#pragma once

#include "vtk/dp/PublicActivity.h"

// An activity that runs on the game server.
class ActivityDM {
public:
	explicit ActivityDM(const engine::Value& record) : pubActivity(record) {}

	const PublicActivity& getPublicActivity() const { return pubActivity; }

private:
	PublicActivity pubActivity;
};

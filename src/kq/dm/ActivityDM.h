#pragma once

#include "vtk/dp/PublicActivity.h"

// An activity that runs on the game server.
class ActivityDM {
public:
	explicit ActivityDM(const engine::Value& record);

	const PublicActivity& getPublicActivity() const { return pubActivity; }

	// The trial (EMActivityCopy) that the activity opens; 0 if it opens none.
	int em_activityCopy = 0;

private:
	PublicActivity pubActivity;
};

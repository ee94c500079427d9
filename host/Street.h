#pragma once

#include "host/Walker.h"

#include <memory>
#include <string_view>

// The street of the city with everything that stands there, as drawings/city.json describes it. What is further down is
// nearer to the viewer.
class Street : public engine::Node {
public:
	Street();

	std::shared_ptr<Walker> add(std::string_view skeleton, const Walker::Pace& pace, engine::Point place);

	// The nearest place where somebody can walk.
	static engine::Point reachable(engine::Point place);
	static engine::Point anyPlace();
	// Where somebody who strolls about goes next.
	static engine::Point anyGoal();
	// Where the player arrives, and where a person with missions stands.
	static engine::Point entrance();
	static engine::Point standOf(int npc);
};

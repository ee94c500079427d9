#pragma once

#include "host/Walker.h"

#include "engine/Value.h"

#include <memory>
#include <string_view>

// A street with everything that stands there, as drawings/city.json describes it. What is further down is nearer to the
// viewer.
class Street : public engine::Node {
public:
	explicit Street(std::string_view name);

	std::shared_ptr<Walker> add(std::string_view skeleton, const Walker::Pace& pace, engine::Point place);

	// The nearest place where somebody can walk.
	engine::Point reachable(engine::Point place) const;
	engine::Point anyPlace() const;
	// Where many players come and go.
	engine::Point gate() const;
	// Where the player arrives, and where a person with missions stands.
	engine::Point entrance() const;
	engine::Point standOf(int npc) const;

private:
	const engine::Value plan;
};

#pragma once

#include "engine/Node.h"

// Looks at the street of the city: it follows the lord, and comes closer for a talk.
class CityCamera {
public:
	void lookAt(engine::Point lord) { seen = lord; }
	void approach(engine::Point talk);
	void leave() { isNear = false; }
	bool isApproaching() const { return isNear; }

	void advance(engine::Point lord, double elapsed);
	// How far it has come to the talk, from 0 to 1.
	double closeness() const { return way; }
	bool hasArrived() const { return way == (isNear ? 1 : 0); }

	// Places the street in the window, and the hills behind it, which move more slowly.
	void show(engine::Node& street, engine::Node& hills, engine::Size window) const;

private:
	engine::Point seen;
	engine::Point talk;
	bool isNear = false;
	double way = 0;
};

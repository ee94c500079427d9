#pragma once

#include "engine/Value.h"

#include <cstdint>
#include <vector>

namespace practice {

class Player;
class Server;

// An activity that the calendar has begun.
struct Event {
	int id = 0;
	int em_activity = 0;
	std::int64_t begins = 0;
	std::int64_t ends = 0;
};

// What takes place in a week: each day has its own event, and contests last for some days. Only worlds that people play
// in follow it, so that tests don't depend on the day on which they run.
struct Calendar {
	bool isFollowed = false;
	std::vector<Event> running;
	// Everything that begins until then has begun.
	std::int64_t planned = 0;
	int lastId = 2000;

	// Begins an activity of a kind (EMActivity) now. Returns whether there is such a kind.
	bool begin(Server& server, int em_activity, int days = 1);
	// Ends all activities of the kind.
	void end(Server& server, int em_activity);
	// Ends and begins what is due.
	void update(Server& server);
};

bool isRunning(const Server& server, int em_activity);

// A feature that keeps the players' progress in activities declares a constant of this type. The function returns the
// player's records, such as a DailyLifeActivityDataVO with the id of its activity.
struct ProgressSource {
	using Tell = engine::Value (*)(Player& player);

	explicit ProgressSource(Tell tell) { all().push_back(tell); }
	static std::vector<Tell>& all();
};

} // namespace practice

#pragma once

namespace practice {

// How many opponents a player has defeated in today's melee.
struct MeleeKills {
	int today = 0;
};

} // namespace practice

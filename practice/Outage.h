#pragma once

namespace practice {

// What the server remembers of itself after a change that couldn't be stored, such as on a full disk: it then has
// closed all connections and accepts no new ones. A new server goes on with what was stored last.
struct Outage {
	bool hasBegun = false;
};

} // namespace practice

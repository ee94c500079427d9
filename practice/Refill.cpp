#include "practice/Refill.h"

namespace practice {

void Refill::update(std::int64_t now, int full, int interval)
{
	for (; amount < full && next > 0 && next <= now; next += interval) {
		++amount;
	}
	if (amount >= full) {
		next = 0;
	} else if (next == 0 || next > now + interval) {
		// Without the second condition, it would wait for days after the clock was wrong.
		next = now + interval;
	}
}

} // namespace practice

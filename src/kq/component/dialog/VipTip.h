#pragma once

namespace Utils {

// If a higher VIP level allows something more often (EmVipRight), asks whether the player wants to reach it, and
// returns true.
bool vipLimiteTips(int em_vipRight);

} // namespace Utils

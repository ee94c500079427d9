#pragma once

namespace packed {
struct EliteAttempts;
}

// How often players can still fight today. Purchases add to the attempts that everybody has.
int arenaAttemptsLeft(int fought, int bought);
int eliteAttemptsLeft(const packed::EliteAttempts& today);

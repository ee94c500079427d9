#pragma once

namespace packed {
struct EliteAttempts;
}

// How often players can still do something today. Purchases add to the attempts that everybody has.
int arenaAttemptsLeft(int fought, int bought);
int eliteAttemptsLeft(const packed::EliteAttempts& today);
int siegeResetsLeft(int resets);
// Changes of the boss in a hall of the hero temple that cost nothing.
int freeBossChangesLeft(int changes);
// Trainings of the guild's beast that cost nothing. VIP levels add some.
int freeTrainingsLeft(int trained, double allowedByVip);
int beastFightsLeft(int fought);
// Whether a player who has congratulated others so often may do so once more.
bool canCongratulate(int congratulated);

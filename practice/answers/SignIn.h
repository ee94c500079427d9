#pragma once

namespace practice {

class Player;

// Called at each login, before the player's record is sent, and at five in the morning for those who are online. The
// first call of a calendar day signs the player in: he gets the day's reward by mail, and the next packs of the first
// seven days can be taken.
void signIn(Player& player);
// Tells the client of the latest sign-in, unless it knows of it.
void announceSignIn(Player& player);

} // namespace practice

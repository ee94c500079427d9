#pragma once

namespace practice {

class Player;

// Called at each login, before the player's record is sent. The first login of a calendar day signs the player in: he
// gets the day's reward by mail, and the next packs of the first seven days can be taken.
void signIn(Player& player);

} // namespace practice

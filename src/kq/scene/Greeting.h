#pragma once

// Opens what is due when the player comes into the city and no guide waits for him: offers once in a run; otherwise
// advice after a lost fight, or the screen from which the last fight was started.
void greetPlayer();

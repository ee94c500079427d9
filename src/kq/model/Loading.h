#pragma once

// Loads the design data behind the loading overlay, then starts the login.
void loadGame();

#pragma once

// Loads the design data behind the loading overlay, and then opens the login scene.
void loadGame();

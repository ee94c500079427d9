#pragma once

class Album;

// Takes a picture of every layout file without its screen, for whoever writes it. Empty panels, which the screen fills
// later, show their names.
void showLayouts(Album& album);

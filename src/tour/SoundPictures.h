#pragma once

class Album;

// Saves every described sound as a WAV file, and one picture with the waveforms and the spectra of all of them.
void showSounds(Album& album);

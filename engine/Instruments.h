#pragma once

#include <string_view>
#include <vector>

namespace engine {

// One note for an instrument. Plucked and struck instruments ring on after the note has been held.
struct Note {
	double frequency = 440; // in Hz
	double seconds = 0.5;   // how long it is held
	int rate = 32000;       // samples per second
	unsigned seed = 1;      // of the noise in it; equal notes with equal seeds are identical
};

// Computes the samples of a note. All instruments are about equally loud. It uses no state, so any thread may call it.
using Instrument = std::vector<float> (*)(const Note& note);

// The instruments are "zither", "lute", "flute", "fiddle", "bell", "coin", "drum", "tom", "gong", "wood", "steel",
// "wind", "hiss", "man" and "lady". Returns null for other names.
Instrument instrumentNamed(std::string_view name);

} // namespace engine

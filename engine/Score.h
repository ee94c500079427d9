#pragma once

#include "engine/Instruments.h"
#include "engine/Sound.h"

#include <string_view>
#include <vector>

namespace engine {

class Value;

// A sound that is described by its notes, in the files of the folder sounds:
//
//	"ui_equip_gem": {"step": 0.07, "lines": ["wood mp: 1", "bell: 0 5' 1''"]}
//
// Each line is played by one instrument (see Instruments.h), and all lines begin together. Before the colon may follow
// how loud it is (pp, p, mp, mf, f, ff), where it stands (left, right) and whether it plays an octave "low" or "high".
//
// Notes are the numbers of the scale, with ' for a higher and , for a lower octave. Each lasts one step. 0 is a rest,
// and - holds the note for another step. 1+3+5 is a chord, ! accents a note, * repeats it quickly as long as it is
// held, and | only separates bars for the reader.
//
// The fields of a description:
//
//	step        the length of a step in seconds
//	key         the name of the note 1, from "C" to "B"
//	room        how much echo there is, from 0 to 1
//	loudness    in decibels; by default, all sounds are equally loud
//	important   the music gives way while it sounds
//	varies      it sounds a little higher or lower each time, because it is often repeated
//	order       for music that repeats: its sections, each with the names of the lines that play in it. `lines` is a
//	            record then. Lines that are shorter than the longest one of the section are repeated.
class Score {
public:
	// Mistakes in the description are logged.
	explicit Score(const Value& description);

	// Takes some milliseconds, and longer for music. Any thread may call it.
	Sound play(int rate = Sound().rate) const;

private:
	struct Strike {
		Instrument instrument;
		double start = 0; // in steps
		double steps = 1;
		double frequency = 0;
		double strength = 1;
		double side = 0; // from -1, left, to 1
		bool isRepeated = false;
	};
	struct Line {
		std::vector<Strike> strikes;
		double steps = 0;
	};

	Line read(std::string_view text) const;
	void add(const Line& line, double start, double steps);
	// In frames; 0 unless the sound repeats.
	std::size_t loopLength(int rate) const;
	std::vector<Frame<float>> mix(int rate) const;

	double step;
	double key; // the frequency of the note 1
	double room;
	double loudness;
	double loopSteps = 0;
	std::vector<Strike> strikes;
};

} // namespace engine

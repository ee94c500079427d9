/*
 * Defines the text colours in two forms: engine::Color for code that takes a colour, and
 * hexadecimal strings for rich texts. The two lists are separate literals, so a change to one
 * needs the same change in the other. ColorToGrey and the beauty colours have no string.
 */
#pragma once

#include "engine/Geometry.h"

// The colours of texts, as all screens use them.
struct Colors {
	static constexpr engine::Color ColorWhite{255, 255, 255};
	static constexpr engine::Color ColorRed{255, 0, 0};
	// Matches fontColorGreen: 48 is 30, 218 is da and 0 is 00 in hexadecimal.
	static constexpr engine::Color ColorGreen{48, 218, 0};
	static constexpr engine::Color ColorBlue{14, 173, 255};
	static constexpr engine::Color ColorPurple{247, 7, 244};
	static constexpr engine::Color ColorOrange{255, 139, 14};
	static constexpr engine::Color ColorGrey{174, 174, 174};
	static constexpr engine::Color ColorYellow{255, 233, 42};
	static constexpr engine::Color ColorToGrey{50, 50, 50};
	// An alias, so a new value for ColorGreen changes this one too, whereas beautyColorPurple and
	// beautyColorYellow have values of their own.
	static constexpr engine::Color beautyColorGreen = ColorGreen;
	static constexpr engine::Color beautyColorBlue = ColorBlue;
	static constexpr engine::Color beautyColorPurple{241, 9, 255};
	static constexpr engine::Color beautyColorOrange = ColorPurple;
	static constexpr engine::Color beautyColorYellow{241, 255, 0};

	// The same for rich texts.
	static constexpr const char* fontColorWhite = "ffffff";
	static constexpr const char* fontColorRed = "ff0000";
	static constexpr const char* fontColorGreen = "30da00";
	static constexpr const char* fontColorBlue = "0eadff";
	static constexpr const char* fontColorPurple = "f707f4";
	static constexpr const char* fontColorOrange = "ff8b0e";
	static constexpr const char* fontColorGrey = "aeaeae";
	static constexpr const char* fontColorYellow = "ffe92a";
};

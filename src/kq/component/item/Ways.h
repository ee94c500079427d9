#pragma once

#include "kq/dm/Found.h"

#include <optional>
#include <string>
#include <vector>

class PropFromDM;

// Leads to a place where players find what they lack, such as a stage or a shop.
class Way {
public:
	struct Place;

	// Returns nothing for places without a screen.
	static std::optional<Way> to(int em_dropLocation, int value = 0);
	// The first ways in a row of the design data, which may be null. Dialogs have room for this many.
	static constexpr std::size_t most = 3;
	static std::vector<Way> in(const Found<PropFromDM>& sources);

	int em_dropLocation() const;
	// The stage, the chapter or the trial (EMActivityCopy) of a place that has several.
	int value() const { return number; }
	// The kind of place; "" if its name says it all.
	std::string group() const;
	std::string name() const;
	// The path of the picture without its ending. For a pressed button, "_L" follows.
	std::string picture() const;

	bool isOpen() const;
	// Returns true if a mission must unlock the place first, and tells the player which.
	bool isLocked() const;
	// Shows the place above all other screens, or tells the player that the stage can't be entered yet.
	void open() const;
	// Closes the screen that `open` has shown, if it is still there.
	static void closeOpened();

private:
	Way(const Place& place, int value) : place(&place), number(value) {}
	bool isReached() const;

	const Place* place;
	int number;
};

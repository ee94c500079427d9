#pragma once

#include "kq/util/Text.h"

#include <vector>

class AlertDM;
class Event;

// News that the game server sends to all players, for example of a rare find. The text is composed from a template of
// the design data and the values of the push.
class LevelAlertDM {
public:
	// `push` is the event USER_PUSHALERTS.
	LevelAlertDM(const AlertDM& row, const Event& push);

	int em_alertType;
	// 0 for ordinary news, 1 for important ones. From 1000 on it is also the id for sending congratulations.
	int is_important;
	bool canCongratulate() const { return is_important >= 1000; }
	// In an invitation to a tour, the id of the player who invites.
	int value;

	// The parts of the text with their colours. They may contain any characters that players use in their names, so
	// they must not be read as markup. Empty for unknown kinds of news.
	std::vector<Utils::ChatElement> text;
};

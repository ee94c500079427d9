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
	// 0 for ordinary news, 1 for important ones. From `firstCongratulation` on, it is also the id for sending
	// congratulations.
	int is_important;
	static constexpr int firstCongratulation = 1000;
	bool canCongratulate() const { return is_important >= firstCongratulation; }
	// In an invitation to a tour, the id of the player who invites.
	int value;

	// The button that the chat adds to the news: the id for sending congratulations, `joinTour`, or 0 for none. Chat
	// messages hold it in place of the sender's VIP level.
	int chatButton() const;
	static constexpr int joinTour = 999;

	// The parts of the text with their colours. They may contain any characters that players use in their names, so
	// they must not be read as markup. Empty for unknown kinds of news.
	std::vector<Utils::ChatElement> text;
};

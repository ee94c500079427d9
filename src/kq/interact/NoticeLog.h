#pragma once

#include "engine/Single.h"
#include "kq/dm/LevelAlertDM.h"

#include <deque>
#include <optional>

// The server's news for all players that no banner has shown yet. They wait here while the player is between two
// scenes.
class NoticeLog {
public:
	static NoticeLog& getInstance() { return engine::single<NoticeLog>(); }

	// Takes the news of a push, USER_PUSHALERTS, and adds them to the chat, too. Unknown ones are only logged.
	void add(const Event& push);
	// Removes and returns the next news to show, if there are any.
	std::optional<LevelAlertDM> next();

private:
	std::deque<LevelAlertDM> waiting;
};

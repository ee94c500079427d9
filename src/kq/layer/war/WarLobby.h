#pragma once

#include "kq/layer/Layer.h"
#include "kq/layer/war/GuildWar.h"

// The interface above the waiting square of a guild war, as far as both wars have it in common: the player with his
// money, the chat, a switch that hides the other players, the rules and the way back to the city. Its layout uses the
// styles "playerBar", "warChat", "warMenu", "warAttendance" and "warPrompt".
class WarLobby : public Layer {
public:
	// Shows a new record of the war. The square calls this, but not for the record of the constructor.
	virtual void update(const engine::Value& record) = 0;

protected:
	// Some buttons make a sound in one of the wars only.
	WarLobby(const GuildWar& war, std::string_view layout, ClickSound sound);

	// How many members of the player's guild are in the square.
	void showAttendance(const engine::Value& present, const engine::Value& members);
	// Shows the text with the seconds from 10 to 1, and then acts.
	void countDown(std::function<std::string(int seconds)> text, std::function<void()> act);
	// At the end of the war. Further calls do nothing.
	void returnToCity();

private:
	void showPlayerBar();
	void switchOthers(bool areVisible);

	const GuildWar& war;
	bool isReturning = false;
};

#pragma once

#include "kq/layer/ScreenBase.h"

// One of the two wars between guilds. Before and between the fights, its players wait in a square, with an interface
// above it that derives from WarLobby.
struct GuildWar {
	const char* square;
	const char* lobby;
	int em_gameSceneType;
	int em_activity;
	int em_function; // its description tells the rules
	Request (*enter)();
	Request (*leave)();
	// The server describes the state of the war in a record. It comes with the reply to `enter`, and again with this
	// push whenever it has changed.
	const char* record;
	std::string_view push;
	// What the players read in the last seconds before they return to the city.
	std::string (*farewell)(const engine::Value& seconds);

	// What happens when a player comes back after a fight or a lost connection. Who isn't let in goes to the city.
	Answer reentry(std::function<void(const Event& reply)> onSuccess = nullptr) const;
};

// Every guild storms the city of Chang'an. The best ones qualify for the other war, in which their members fight duels
// for the title of the city king.
extern const GuildWar capitalSiege;
extern const GuildWar cityKingWar;

// Asks for the matches of the latest war for the city king and opens them.
void showMatches(engine::Node& screen);

#pragma once

#include "kq/component/frame/UnitLayout.h"

class AbsInteractGuild;
class Guild;

// The head of a tab for a building of the player's guild: its level, the guild's fund and, for the president, the
// button that raises the level. It also loads the guild's record when the tab opens.
class GuildBuilding : public UnitLayout {
public:
	struct Kind {
		const char* name;
		engine::Value Guild::*level;
		// What the fund pays for the next level.
		double (*cost)(double level);
		Request (AbsInteractGuild::*upgrade)();
		// The toast for a new level.
		const char* upgraded;
	};
	explicit GuildBuilding(const Kind& kind);

private:
	void onEnter() override;
	void refresh();
	void upgrade();

	const Kind kind;
};

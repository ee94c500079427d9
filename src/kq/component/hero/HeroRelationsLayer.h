#pragma once

#include "kq/layer/PopUp.h"
#include "kq/vo/LineUp.h"

// Lists the relations of heroes: what the lord gains if certain heroes are in his team. Those that hold are marked.
class HeroRelationsLayer : public PopUp {
public:
	// The relations of all heroes of a team.
	explicit HeroRelationsLayer(const LineUp& team);
	// The relations of one hero of the player.
	explicit HeroRelationsLayer(const HeroPtr& hero);

private:
	HeroRelationsLayer();
	void addRelations(const LevelHeroDM& hero, const LineUp& team);
};

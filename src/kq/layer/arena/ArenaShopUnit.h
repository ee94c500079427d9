#pragma once

#include "kq/component/frame/UnitLayout.h"
#include "kq/dm/Found.h"

class GuildShopsDM;

// A cell that sells a costume for honour, and lets the player wear it once it is his.
class ArenaShopUnit : public UnitLayout {
public:
	// The row of the arena's costumes, from 1.
	explicit ArenaShopUnit(int place);

private:
	void showState();

	const int place;
	const Found<GuildShopsDM> offer;
	const int fashionId;
};

#pragma once

#include "kq/component/hero/HeroesSelect.h"

// The formation of the battle team as a part of another screen, which hands over the panel for it:
//
//	HeroStylesLayer::fill(control("Panel_ToPlay"));
//
// A tap on a slot always asks the server to empty it. No screen uses this class yet.
class HeroStylesLayer : public HeroesSelect {
public:
	static void fill(engine::Widget& panel);

private:
	void tapSlot(const TeamSlot& slot) override;
};

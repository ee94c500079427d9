#pragma once

#include "engine/Controls.h"

#include <memory>
#include <string_view>

class CreatureFigure;

// The figure of a hero or a beauty on a stand in the colour of the quality:
//
//	Unit::showIn(control("T_Panel_HeroProperty"), make<HeroShowUnit>(hero.qualityLevel, hero.skeleton()));
class HeroShowUnit : public engine::Panel {
public:
	HeroShowUnit(int quality, std::string_view skeleton);

	void ChangeToQuality(int quality);

	const std::shared_ptr<CreatureFigure> figure;
};

/*
 * Implements what the hero screen's pages share: holding the hero on display, counting his stars
 * and filling the panels of his special properties.
 */
#include "kq/layer/hero/HeroPage.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/hero/PropUnit.h"
#include "kq/interact/InteractUser.h"

void showSpecials(engine::Node& parent, const std::string& panels, const LevelHeroDM& hero, int quality)
{
	const std::map<int, double> levels = hero.getAdvance(quality);
	for (int number = 1; const int special : specialProperties) {
		engine::Widget& panel = engine::control(parent, panels + std::to_string(number++));
		// levels.at throws if a property is absent, so getAdvance has to hold all of
		// specialProperties for the quality passed in.
		Unit::showIn(panel, PropUnit::create(special, static_cast<int>(levels.at(special))));
	}
}

int HeroOwner::starsOf(const LevelHeroDM& hero) const
{
	// For the player's own heroes `stars` is ignored and the present counts are fetched on each
	// call.
	const std::map<int, int> all = isPlayer ? InteractUser::getInstance().getHeroStarsInfo() : stars;
	const auto found = all.find(hero.id);
	return found == all.end() ? 0 : found->second;
}

HeroPage::HeroPage(std::string_view panel, HeroOwner owner)
    : UnitLayout("HeroesInfoDetail_Pages", panel), owner(std::move(owner))
{
}

void HeroPage::show(const HeroPtr& shown)
{
	hero = shown;
	refresh();
}

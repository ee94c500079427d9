#include "tests/economy/Life.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesign.h"

using practice::number;

namespace {

// Draws a hero by the weights in the design data.
int draw(Life& life, const engine::Value HeroInfoDM::*weight)
{
	int total = 0;
	for (const auto& hero : life.design().heroes) {
		total += number((*hero->info).*weight);
	}
	auto rest = life.lord().server.dice.whole(1, total);
	for (const auto& hero : life.design().heroes) {
		rest -= number((*hero->info).*weight);
		if (rest <= 0) {
			return number(hero->id);
		}
	}
	return 0;
}

void recruit(Life& life, int em_properties, int price, double chance, const engine::Value HeroInfoDM::*weight)
{
	practice::Goods gains;
	if (life.lord().server.dice.real() < chance) {
		gains.push_back({.em_properties = EMProperties::HERO, .id = draw(life, weight)});
	}
	life.trade({{.em_properties = em_properties, .count = price}}, gains);
}

// The practice server doesn't recruit heroes yet, so this happens here: a draw brings a hero or nothing worth counting.
const DailyHabit habit("tavern", [](Life& life) {
	practice::Player& lord = life.lord();
	if (!life.isOpen(EMFunction::bar)) {
		return;
	}
	while (lord.money >= PubDesign::MONEY_RAFFLE_ONE_COST) {
		recruit(life, EMProperties::MONEY, PubDesign::MONEY_RAFFLE_ONE_COST, 0.6, &HeroInfoDM::recruit_super_weight);
	}
	if (life.isFirstToday("tavern")) {
		recruit(life, EMProperties::COIN, PubDesign::COIN_RAFFLE_ONE_COST, 0.15, &HeroInfoDM::recruit_normal_weight);
	}
});

} // namespace

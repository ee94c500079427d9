#include "tests/economy/Life.h"

#include "kq/dm/CimeliaDM.h"
#include "kq/dm/CimeliaSlots.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Levels.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/Cimelia.h"

#include <algorithm>

namespace {

constexpr int refining = 6;

int countOf(const practice::Numbered<packed::Cimelia>& places)
{
	return static_cast<int>(std::ranges::count_if(places, [](const packed::Cimelia& each) { return each.id > 0; }));
}

// An EMPropType; 0 for what can't be worn.
int propertyOf(const Life& life, const packed::Cimelia& cimelia)
{
	const auto row = cimelia.id > 0 ? life.design().getCimelia(cimelia.id) : nullptr;
	return row && row->properties ? row->properties.first()->em_propType : 0;
}

int qualityOf(const Life& life, const packed::Cimelia& cimelia)
{
	const auto row = cimelia.id > 0 ? life.design().getCimelia(cimelia.id) : nullptr;
	return row ? row->quality : 0;
}

// Treasures take the coin that nothing else needs.
void melt(Life& life)
{
	const practice::Player& lord = life.lord();
	const int reserve = 5000 * lord.level;
	constexpr double quickTap = 0.3;
	do {
		if (lord.cimeliaStep == refining) {
			life.does("refineFrament");
		}
	} while (lord.coin > reserve && life.does("meltingOneByCoin", {}, quickTap));
	life.does("pickupAllCoinPool");
}

// Wears the treasure at this place of the bag instead of a worse one, and gives it the experience of the other.
void replace(Life& life, int slot, int place)
{
	practice::Player& lord = life.lord();
	const packed::Cimelia worn = *lord.usedCimelias[slot];
	if (qualityOf(life, *lord.cimelias[place]) > qualityOf(life, worn) && life.does("takeOffCilima", {slot}) &&
	    life.does("useCilima", {place, slot})) {
		const auto old = std::ranges::find_if(
		    lord.cimelias, [&](const packed::Cimelia& each) { return each.id == worn.id && each.exp == worn.exp; });
		life.does("eatOneCimelia", {true, slot, engine::Value::list({old - lord.cimelias.begin() + 1})});
	}
}

// Wears the best treasure of each property that makes him stronger, and the best ones of all.
void wear(Life& life)
{
	practice::Player& lord = life.lord();
	for (int place = 1; place <= lord.cimelias.size(); ++place) {
		const int property = propertyOf(life, *lord.cimelias[place]);
		if (property == 0 || property == EMPropType::HIT || property == EMPropType::DODGE) {
			continue;
		}
		const auto same = std::ranges::find_if(
		    lord.usedCimelias, [&](const packed::Cimelia& worn) { return propertyOf(life, worn) == property; });
		if (same != lord.usedCimelias.end()) {
			replace(life, static_cast<int>(same - lord.usedCimelias.begin()) + 1, place);
			continue;
		}
		int worst = 1;
		for (int slot = 1; slot <= std::ssize(cimeliaSlotLevels) && lord.level >= cimeliaSlotLevels[slot - 1]; ++slot) {
			const auto qualityIn = [&](int each) {
				const packed::Cimelia* const worn = lord.usedCimelias[each];
				return worn ? qualityOf(life, *worn) : 0;
			};
			worst = qualityIn(slot) < qualityIn(worst) ? slot : worst;
		}
		if (const packed::Cimelia* const worn = lord.usedCimelias[worst]; worn && worn->id > 0) {
			replace(life, worst, place);
		} else {
			life.does("useCilima", {place, worst});
		}
	}
}

// The best treasure that can still grow gets the experience of those that he doesn't wear.
void devour(Life& life)
{
	const practice::Player& lord = life.lord();
	engine::Value food = engine::Value::list();
	for (int place = 1; place <= lord.cimelias.size(); ++place) {
		if (lord.cimelias[place]->id > 0) {
			food.append(place);
		}
	}
	int eater = 0;
	const auto need = [&](int slot) {
		const packed::Cimelia& worn = *lord.usedCimelias[slot];
		return std::pair(qualityOf(life, worn), -worn.exp);
	};
	for (int slot = 1; slot <= lord.usedCimelias.size(); ++slot) {
		const packed::Cimelia& worn = *lord.usedCimelias[slot];
		const bool canGrow = Utils::getCimeliaLevelByExp(worn.exp) < PubDesignGlobal::MAX_CIMELIA_LEVEL;
		if (worn.id > 0 && canGrow && (eater == 0 || need(slot) > need(eater))) {
			eater = slot;
		}
	}
	if (eater > 0 && food.size() > 0) {
		life.does("eatOneCimelia", {true, eater, food});
	}
}

// Fragments become an orange treasure with a property that he lacks, or later one that the others can devour.
void buy(Life& life)
{
	const practice::Player& lord = life.lord();
	int wanted = 0;
	for (const auto& row : life.design().getAllCimelias()) {
		const int id = row->id;
		if (row->quality == EMQuality::ORANGE &&
		    (wanted == 0 || std::ranges::count(lord.usedCimelias, wanted, &packed::Cimelia::id) > 0)) {
			wanted = id;
		}
	}
	if (lord.cimeliaFragment >= PubDesignGlobal::BUY_ORANGE_CIMELIA_NEED) {
		life.does("Cimelia.buyShopItem", {wanted});
	}
}

const DailyHabit habit("treasures", [](Life& life) {
	if (!life.isOpen(EMFunction::cimelia)) {
		return;
	}
	melt(life);
	wear(life);
	constexpr int room = 5;
	if (countOf(life.lord().cimelias) + room >= life.lord().cimeliaPackNum) {
		devour(life);
	}
	buy(life);
});

} // namespace

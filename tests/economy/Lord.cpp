/*
 * Spends on skill upgrades until each is refused, and puts on or sells the accessories in the bag,
 * as two habits that register themselves when they are constructed.
 */
#include "tests/economy/Life.h"

#include "kq/dm/WearDM.h"
#include "kq/model/PubModel.h"

namespace {

const DailyHabit skills("skills", [](Life& life) {
	constexpr int chains = 4;
	constexpr int parts = 5;
	for (int skill = 1; skill <= chains; ++skill) {
		for (int part = 0; part < parts; ++part) {
			while (life.does("upgradeSkill", {skill, part})) {
			}
		}
	}
});

// The lord wears the best ones and sells the others.
const DailyHabit accessories("accessories", [](Life& life) {
	practice::Player& lord = life.lord();
	for (int place = 1; place <= lord.wears.size(); ++place) {
		const auto row = life.design().getWear(lord.wears[place]->id);
		if (!row) {
			continue;
		}
		const auto worn = life.design().getWear(lord.usedWears[row->em_wear]->id);
		const bool isBetter = !worn || row->quality > worn->quality;
		// A better piece that asks for a higher level than his meets neither condition and stays
		// in the bag. Where he wears nothing yet, any piece counts as better.
		if (isBetter && lord.level >= row->requireLevel) {
			life.does("changeWear", {place});
		} else if (!isBetter) {
			life.does("sellWears", {place});
		}
	}
});

} // namespace

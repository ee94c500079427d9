/*
 * Collects what a lord has earned without fighting: rewards for daily tasks, mails, gifts for
 * purchases, and the contents of his bag. Each is a habit of its own and compares the lord's data
 * with the design tables before it sends a request, so that it asks only for what seems due.
 */
#include "tests/economy/Life.h"

#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/DailyValueRewardDM.h"
#include "kq/dm/FirstChargePackDM.h"
#include "kq/dm/PropDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMPropGroupType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/DailyMission.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/Slot.h"

#include <algorithm>

namespace {

const DailyHabit tasks("daily tasks", [](Life& life) {
	practice::Player& lord = life.lord();
	if (!life.isOpen(EMFunction::dailytask)) {
		return;
	}
	int points = 0;
	for (const auto& task : life.design().getAllDailyMissions()) {
		const int id = task->emDailyMission;
		// A task that he hasn't begun today has no entry and counts as done 0 times.
		const auto done = std::ranges::find(lord.dailyMission, id, &packed::DailyMission::em_dailyMission);
		const int times = done == lord.dailyMission.end() ? 0 : done->times;
		// Unfinished tasks give points as well: two of five times at 10 points each add 20.
		points += times * task->countValue;
		if (times >= task->maxCount && std::ranges::count(lord.everyDayTaskGetReward, id, &packed::Id::id) == 0) {
			life.does("receiveEveryDayTaskReward", {id});
		}
	}
	for (int chest = 1; chest <= lord.dailyMissionReward.size(); ++chest) {
		const auto row = life.design().getDailyMissionReward(chest);
		// Chests without a row in the design are skipped, and state 0 marks one that is still
		// closed.
		if (row && lord.dailyMissionReward[chest]->state == 0 && points >= row->value) {
			life.does("openDailyMissionReward", {chest});
		}
	}
});

const DailyHabit mails("mails", [](Life& life) {
	if (!life.lord().mails.empty()) {
		life.does("acceptRewardAll");
	}
});

const DailyHabit chargeGifts("gifts for purchases", [](Life& life) {
	practice::Player& lord = life.lord();
	for (const auto& gift : life.design().getFirstChargePack()) {
		const int id = gift->id;
		if (lord.moneyBought < gift->charge_amount) {
			continue;
		}
		// The first gift has a flag and a request of its own. The others are found by their id in
		// the list of those already drawn.
		if (id == 1 && !lord.firstCharge_reward) {
			life.does("acceptFirstChargePackReward");
		} else if (id > 1 && std::ranges::count(lord.drawGrandTotalRecord, id, &packed::Id::id) == 0) {
			life.does("drawGrandTotalChargeReward", {id});
		}
	}
});

// Pills for stamina and energy are used at once.
const DailyHabit props("bag", [](Life& life) {
	practice::Player& lord = life.lord();
	for (int place = 1; place <= lord.items.size(); ++place) {
		const packed::Slot& item = *lord.items[place];
		// Other goods have ids as well, so only props may be looked up by theirs.
		const auto prop = item.em_properties == EMProperties::PROP ? life.design().getProp(item.id) : nullptr;
		const int group = prop ? prop->propgroup : 0;
		const bool isPill = group == EMPropGroupType::life_prop || group == EMPropGroupType::energy_prop;
		// The count is read again after each use. A refused request ends the loop, even if some
		// are left.
		while (isPill && lord.items[place]->count > 0 && life.does("useProp2", {place})) {
		}
		while (prop && prop->key() != 0 && lord.items[place]->count > 0 && life.does("openPropBox", {place})) {
		}
	}
});

} // namespace

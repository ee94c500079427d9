/*
 * Collects the activities that the server announces and hands them to the city. Announcements wait
 * in activityTemps until a city exists, then takeTemps() turns them into ActivityDM objects in
 * activityDMs. Progress records are kept apart in ActivityVOs. The handlers update this state
 * first and then call the base class, so whatever the base class triggers finds the new state.
 */
#include "kq/interact/InteractActivity.h"

#include "kq/dm/ActivityDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/TimedBattles.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMError.h"

#include <algorithm>
#include <utility>

using engine::Value;

void InteractActivity::pushStartActivity(const Value& publicActivity)
{
	const Value& id = publicActivity["id"];
	// A repeated announcement replaces the waiting record, which keeps each id in the list once.
	const auto known =
	    std::ranges::find(activityTemps, id, [](const Value& activity) -> const Value& { return activity["id"]; });
	if (known == activityTemps.end()) {
		activityTemps.push_back(publicActivity);
	} else {
		*known = publicActivity;
	}
	if (publicActivity["em_activity"] == EMActivity::SUPER_MYSTERY_SHOP) {
		mysteryShops.insert(id.integer());
	}
	// Without a city the record stays in activityTemps until showIn() is called.
	if (city) {
		takeTemps();
	}
	AbsInteractActivity::pushStartActivity(publicActivity);
}

void InteractActivity::pushEndActivity(const Value& publicActivity_id)
{
	// The activity may still be waiting or already be in the city, so it is removed from both.
	std::erase_if(activityTemps, [&](const Value& activity) { return activity["id"] == publicActivity_id; });
	activityDMs.erase(publicActivity_id.integer());
	mysteryShops.erase(publicActivity_id.integer());
	AbsInteractActivity::pushEndActivity(publicActivity_id);
}

void InteractActivity::pushSynActivityStatus(const Value& activityType, const Value& activityStatus,
                                             const Value& leftTime)
{
	TimedBattles::getInstance().update(activityType.toInt(), activityStatus.toInt(), leftTime.integer());
	AbsInteractActivity::pushSynActivityStatus(activityType, activityStatus, leftTime);
}

void InteractActivity::loadActivityDatasResponse(const Value& activityDataVOs)
{
	ActivityVOs = activityDataVOs;
	AbsInteractActivity::loadActivityDatasResponse(activityDataVOs);
}

void InteractActivity::loadActivityDataResponse(const Value& activityDataVO)
{
	// The new record comes first, followed by the old ones of other activities. This replaces a
	// record with the same id, or adds one that was not there.
	Value records = Value::list({activityDataVO});
	for (const Value& record : ActivityVOs.items()) {
		if (record["publicActivity_id"] != activityDataVO["publicActivity_id"]) {
			records.append(record);
		}
	}
	ActivityVOs = records;
	AbsInteractActivity::loadActivityDataResponse(activityDataVO);
}

void InteractActivity::acceptOnlineRewardResponse(const Value& em_error, const Value& rewards)
{
	if (em_error == EMError::SUCCESS) {
		InteractUser::getInstance().passOnlinePack();
	}
	AbsInteractActivity::acceptOnlineRewardResponse(em_error, rewards);
}

Value InteractActivity::getActivityDataVO(std::int64_t activityId) const
{
	for (const Value& record : ActivityVOs.items()) {
		if (record["publicActivity_id"] == activityId) {
			return record;
		}
	}
	return {};
}

void InteractActivity::forgetActivities()
{
	activityTemps.clear();
	activityDMs.clear();
	mysteryShops.clear();
}

void InteractActivity::showIn(engine::Life newCity)
{
	city = std::move(newCity);
	takeTemps();
}

void InteractActivity::takeTemps()
{
	// The exchange empties activityTemps, so each record is converted once. An activity with a
	// known id gets a new object in place of the old one.
	for (const Value& activity : std::exchange(activityTemps, {})) {
		activityDMs[activity["id"].integer()] = std::make_shared<ActivityDM>(activity);
	}
}

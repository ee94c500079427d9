#pragma once

#include "engine/Life.h"
#include "engine/Single.h"
#include "kq/dm/Found.h"
#include "vtk/interact/AbsInteractActivity.h"

#include <cstdint>
#include <map>
#include <set>
#include <vector>

class ActivityDM;

// The messages about activities, and the activities that run on the game server.
class InteractActivity : public AbsInteractActivity {
public:
	static InteractActivity& getInstance() { return engine::single<InteractActivity>(); }

	void pushStartActivity(const engine::Value& publicActivity) override;
	void pushEndActivity(const engine::Value& publicActivity_id) override;
	void pushSynActivityStatus(const engine::Value& activityType, const engine::Value& activityStatus,
	                           const engine::Value& leftTime) override;
	void loadActivityDatasResponse(const engine::Value& activityDataVOs) override;
	void loadActivityDataResponse(const engine::Value& activityDataVO) override;
	void acceptOnlineRewardResponse(const engine::Value& em_error, const engine::Value& rewards) override;
	// Each game login does this, since the server then announces all running activities.
	void forgetActivities();

	// Fills activityDMs with the activities announced so far, and keeps it up to date while the city lasts.
	void showIn(engine::Life city);

	bool isShowMysteryShop() const { return !mysteryShops.empty(); }

	// The records of announced activities, each activity once, until a city shows them.
	std::vector<engine::Value> activityTemps;
	// The activities of the city, by their ids.
	std::map<std::int64_t, Found<ActivityDM>> activityDMs;

	// The player's progress in an activity, such as a CopyActivityDataVO, as it was last loaded. None if there is none.
	engine::Value getActivityDataVO(std::int64_t activityId) const;

private:
	void takeTemps();

	engine::Value ActivityVOs;
	std::set<std::int64_t> mysteryShops;
	engine::Life city;
};

#pragma once

#include "engine/Single.h"
#include "vtk/interact/AbsInteractActivity.h"

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <vector>

class ActivityDM;

// Besides the family's messages, the activities that the server has announced.
class InteractActivity : public AbsInteractActivity {
public:
	static InteractActivity& getInstance() { return engine::single<InteractActivity>(); }

	// The online reward has fallen due, or the meal has begun or ended.
	static constexpr std::string_view TIMEMANAGER_CALL = "TIMEMANAGER_CALL";

	void pushStartActivity(const engine::Value& publicActivity) override;
	void pushEndActivity(const engine::Value& publicActivity_id) override;

	// Does a super mystery shop run?
	bool isShowMysteryShop() const { return !mysteryShops.empty(); }

	// Records as they came, each activity once, until the main city makes its models of them.
	std::vector<engine::Value> activityTemps;
	// By the activity's id.
	std::map<std::int64_t, std::shared_ptr<ActivityDM>> activityDMs;

private:
	std::set<std::int64_t> mysteryShops;
};

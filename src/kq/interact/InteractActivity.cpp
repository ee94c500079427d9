#include "kq/interact/InteractActivity.h"

#include "vtk/em/EMActivity.h"

#include <algorithm>

using engine::Value;

void InteractActivity::pushStartActivity(const Value& publicActivity)
{
	const Value& id = publicActivity["id"];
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
	AbsInteractActivity::pushStartActivity(publicActivity);
}

void InteractActivity::pushEndActivity(const Value& publicActivity_id)
{
	std::erase_if(activityTemps, [&](const Value& activity) { return activity["id"] == publicActivity_id; });
	activityDMs.erase(publicActivity_id.integer());
	mysteryShops.erase(publicActivity_id.integer());
	AbsInteractActivity::pushEndActivity(publicActivity_id);
}

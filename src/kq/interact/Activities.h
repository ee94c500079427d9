#pragma once

#include <memory>

class ActivityDM;

namespace Utils {

// Whether an activity of a kind (EMActivity) runs.
bool checkActivityExist(int em_activity);
// Null if none of this kind runs.
std::shared_ptr<ActivityDM> findActivityDmByEm(int em_activity);

// Whether the player can still get a gift of the first seven days.
bool hasPanelGiving();

// The panel (EMActivityViewType) for a kind of activity (EMActivity), or 0 if it has none.
int getEMActivityViewType(int em_activity);

} // namespace Utils

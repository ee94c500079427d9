#pragma once

#include "kq/dm/Found.h"

#include <string>

class ActivityDM;
class ForeNoticeDM;

namespace Utils {

// Whether an activity of a kind (EMActivity) runs.
bool checkActivityExist(int em_activity);
// Null if none of this kind runs.
Found<ActivityDM> findActivityDmByEm(int em_activity);

// The first gift for signing in on the first seven days that the player has not taken yet, or null.
Found<ForeNoticeDM> nextForeNotice();
bool hasPanelGiving();

// The panel (EMActivityViewType) for a kind of activity (EMActivity), or 0 if it has none.
int getEMActivityViewType(int em_activity);
// The server can name contests of purchases. All other activities have a fixed name for each kind.
std::string getActivityName(const ActivityDM& activity);

} // namespace Utils

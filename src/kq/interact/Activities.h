#pragma once

namespace Utils {

// Whether the player can still get a gift of the first seven days.
bool hasPanelGiving();

// The panel (EMActivityViewType) for a kind of activity (EMActivity), or 0 if it has none.
int getEMActivityViewType(int em_activity);

} // namespace Utils

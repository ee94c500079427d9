#pragma once

// What is going on for the player at the moment.
namespace Utils {

// Is a gift of the first seven days still to be had?
bool hasPanelGiving();

// The panel (EMActivityViewType) that shows a kind of activity; 0 for those without one.
int getEMActivityViewType(int em_activity);

} // namespace Utils

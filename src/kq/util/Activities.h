#pragma once

// What is going on for the player at the moment.
namespace Utils {

// Is a gift of the first seven days still to be had?
bool hasPanelGiving();

} // namespace Utils

#pragma once

// How far the player has come in the story.
namespace Utils {

// Whether the player has finished all main missions.
bool isLastMission();
// The latest chapter of the campaign that the player has reached.
int getCopyId();

} // namespace Utils

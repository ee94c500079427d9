#pragma once

// How far the player has come in the story.
namespace Utils {

// Whether the player has finished all main missions.
bool isLastMission();
// The latest chapter of the campaign that the player has reached.
int getCopyId();
// Whether the player may fight a stage of the campaign. He must have accepted the mission that leads there.
bool isStageOpen(int stage);
// Whether the player may fight a chapter's elite stage. The chapter itself must have been won before.
bool isEliteStageOpen(int chapter);

} // namespace Utils

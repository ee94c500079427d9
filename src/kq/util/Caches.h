#pragma once

// Gives back the pictures and animations that nothing on the screen uses any more. What is needed again is loaded
// again. Nothing happens while Globals::NO_MEMORY_FREE is set.
void releaseCaches();

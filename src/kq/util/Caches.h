#pragma once

// Frees the pictures and animations that nothing on the screen uses, unless Globals::NO_MEMORY_FREE is set.
void releaseCaches();

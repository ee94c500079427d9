#pragma once

// After a fight, opens the screen from which it was started. The city calls this once it is ready and nothing else has
// opened.
void autoOpenBeforeFightView();

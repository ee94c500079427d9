#pragma once

// Lords who have lost a fight can go on for yuanbao (EMFightRevivalType), a few times in each fight.
inline constexpr int mostRevivals = 3;
int revivalPrice(int em_fightRevivalType);

#pragma once

#include "host/ZKGameScene.h"

class Record;

// The lords in fights between players. They have more hit points than usual, so that these fights last longer.

// Sets the final hit points, which no percentage raises further.
void setHp(ZKGameScene::Role& role, double hp);
// Raises the lord's attacks by a percentage that players buy.
void raiseAttacks(ZKGameScene::Role& role, double percent);
// Another player, from a record such as GCLDCityData.
ZKGameScene::Role opponentFrom(const Record& data);

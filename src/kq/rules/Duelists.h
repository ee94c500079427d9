#pragma once

#include "host/ZKGameScene.h"

class Record;

// Players as they come into fights against each other. These last longer than other fights, because the lords have more
// hit points. These are the final ones, which no percentage raises further.
void setHp(ZKGameScene::Role& role, double hp);
// Raises the lord's attacks by a percentage that players buy.
void raiseAttacks(ZKGameScene::Role& role, double percent);
// Another player, from a record such as GCLDCityData.
ZKGameScene::Role opponentFrom(const Record& data);

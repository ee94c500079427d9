#include "kq/model/BattleChange.h"

#include "engine/Single.h"

BattleChange& BattleChange::getInstance()
{
	return engine::single<BattleChange>();
}

void BattleChange::EndWork()
{
	if (const auto node = floating.lock()) {
		node->removeFromParent();
	}
}

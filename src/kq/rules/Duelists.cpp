/*
 * Prepares lords for duels. opponentFrom() decodes a record, computes the lord's properties and
 * fighters from it, and then scales the hit points that came out.
 */
#include "kq/rules/Duelists.h"

#include "kq/rules/Lords.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <cmath>

void setHp(ZKGameScene::Role& role, double hp)
{
	// The hit points are stored twice, and both copies must agree.
	role.record.hp = role.record.levelCreature.hp = hp;
	role.record.levelCreature.hp_percent = 0;
}

void raiseAttacks(ZKGameScene::Role& role, double percent)
{
	auto& lord = role.record.levelCreature;
	// Rounds up: 101 raised by 10 percent is 111.1 and becomes 112. Repeated calls build on the
	// raised value, so percentages compound.
	lord.attack_magic = std::ceil(lord.attack_magic * (100 + percent) / 100);
	lord.attack_physics = std::ceil(lord.attack_physics * (100 + percent) / 100);
}

ZKGameScene::Role opponentFrom(const Record& data)
{
	const RoleSources lord = lords::decodeRole(data);
	ZKGameScene::Role opponent{RolePropertiesVO(lord), lords::fightersOf(lord.team)};
	setHp(opponent, opponent.record.hp * PubDesignGlobal::PVP_HP_RATE);
	return opponent;
}

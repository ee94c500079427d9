#pragma once

#include "kq/interact/player/Derived.h"
#include "kq/vo/RolePropertiesVO.h"

#include "host/ZKGameScene.h"

// What the player and other lords are worth, for screens and for the host's game scene.
class RoleProp {
public:
	RoleProp();

	// The player as he is now.
	static const RolePropertiesVO& getRoleProperties();
	// The player with another team.
	static RolePropertiesVO getPropretiesVOByUsedHeros(const LineUp& team);
	// Another player, from a record such as PVPRank, GCLDCityData or RankUserVO. Beauties are packed differently in
	// rankings.
	static RolePropertiesVO userRankInfo2RolePropertiesVO(const Record& record, bool isRank = false);
	// The same without any knowledge of the player who asks.
	static RoleSources decodeRole(const Record& record, bool isRank = false);

	// The main heroes of the player and of another player, who fight at their lord's side.
	static std::vector<FighterRecord> getPartners();
	static std::vector<FighterRecord> getOppPartners(const Record& record);
	// Adds the player's main heroes to a fight.
	static void addPartners(ZKGameScene& scene, ZKGameScene::Role& role);

private:
	Derived<RolePropertiesVO> role;
};

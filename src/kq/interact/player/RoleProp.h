#pragma once

#include "kq/interact/player/Derived.h"
#include "kq/vo/RolePropertiesVO.h"

// How strong the player and others are, for screens and for the host's game scene.
class RoleProp {
public:
	RoleProp();

	// The player's own lord. Reading it again costs nothing as long as nothing has changed.
	static const RolePropertiesVO& getRoleProperties();
	// How strong the lord would be with another team.
	static RolePropertiesVO getPropretiesVOByUsedHeros(const LineUp& team);
	// Another player's lord, from a record such as PVPRank or GCLDCityData. Records of rankings (RankUserVO) pack the
	// beauties in another way.
	static RolePropertiesVO userRankInfo2RolePropertiesVO(const Record& record, bool isRank = false);

	// The main heroes of the player and of another player, as they fight beside their lord.
	static std::vector<FighterRecord> getPartners();
	static std::vector<FighterRecord> getOppPartners(const Record& record);

private:
	Derived<RolePropertiesVO> role;
};

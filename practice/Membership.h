#pragma once

#include "practice/Numbered.h"
#include "vtk/packed/GuildSkill.h"
#include "vtk/packed/State.h"

#include <cstdint>

namespace practice {

// What a player has earned in guilds. It stays when he leaves one, except for his post and his total contribution.
struct Membership {
	int guildJob = 0;
	// What he can spend.
	int contribution = 0;
	int totalContribution = 0;
	// Today's trainings of the beast and fights against it, and the damage that he has done in all of them.
	int feedTimes = 0;
	int attackPetTimes = 0;
	double totalHitPetAttack = 0;
	// One for each skill of the design table.
	Numbered<packed::GuildSkill> skills;
	// How often he has bought each offer of the shop today.
	Numbered<packed::State> shopBuyFlag;
	std::int64_t joinedAt = 0;
	// When he last quit or dismissed a guild.
	std::int64_t leftAt = 0;

	bool operator==(const Membership&) const = default;
};

} // namespace practice

#pragma once

#include "engine/Single.h"
#include "kq/dm/Found.h"
#include "vtk/interact/AbsInteractGuild.h"
#include "vtk/packed/GuildSkill.h"

#include <map>
#include <string>
#include <vector>

class Guild;
class UserGuild;

// The guild messages, and the player's membership.
class InteractGuild : public AbsInteractGuild {
public:
	static InteractGuild& getInstance() { return engine::single<InteractGuild>(); }

	// Null until the server sends it for the first time. It stays when the player leaves the guild.
	Found<UserGuild> userGuild;
	// The player's guild, as the latest reply to loadMyGuild tells. Null before that. There is no push for it, so this
	// class sends loadMyGuild after each push of the membership, and screens do so when they open.
	Found<Guild> guild;
	// Its members, as the latest reply to loadGuildMembers tells: a list of records such as GuildMemberVO.
	engine::Value members;
	// Whether there are applications to the player's guild; none until the server tells.
	engine::Value applyCount;

	// The player's post (EMGuildMemberJob).
	int guildJob() const;
	bool isPresident() const;
	// The president and the governors manage the guild.
	bool isLeader() const;
	// Empty as long as the members are unknown.
	std::string presidentName() const;

	void SetUserGuild(const engine::Value& membership);
	const Found<UserGuild>& GetUserGuild() const { return userGuild; }

	using GuildSkills = std::vector<packed::Entry<packed::GuildSkill>>;
	// The guild skills that the player has learned, packed.
	const engine::Value& guildSkills() const;
	GuildSkills getGuildProperties() const;

	// How many of the members have each job (EMGuildMemberJob).
	static std::map<int, int> calGuildMemberInfo(const engine::Value& members);

	void loadGuildMembersResponse(const engine::Value& em_error, const engine::Value& guildMemberVOs) override;
	void loadMyGuildResponse(const engine::Value& em_error, const engine::Value& guild,
	                         const engine::Value& membership) override;
	void pushUpdateUserGuild(const engine::Value& membership) override;
	void pushUpdateAdminApplyCount(const engine::Value& count) override;
};

#pragma once

#include "engine/Single.h"
#include "vtk/interact/AbsInteractGuild.h"

#include <memory>
#include <vector>

class UserGuild;

// Besides the family's messages, the player's membership.
class InteractGuild : public AbsInteractGuild {
public:
	static InteractGuild& getInstance() { return engine::single<InteractGuild>(); }

	// None until the server has told it for the first time; leaving the guild does not end it.
	std::shared_ptr<UserGuild> userGuild;
	// Does somebody wait to be let into the player's guild? None until the server has told.
	engine::Value applyCount;

	void SetUserGuild(const engine::Value& membership);
	const std::shared_ptr<UserGuild>& GetUserGuild() const { return userGuild; }

	// What a guild skill raises, and its level.
	struct Property {
		int eMPropType;
		int level;

		bool operator==(const Property&) const = default;
	};
	std::vector<Property> getGuildProperties() const;
	// Of any player, but only while there is a membership of one's own.
	std::vector<Property> decodeGuildProperties(const engine::Value& bytes) const;

	void pushUpdateUserGuild(const engine::Value& membership) override;
	void pushUpdateAdminApplyCount(const engine::Value& count) override;
};

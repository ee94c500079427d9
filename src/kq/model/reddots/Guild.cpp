/*
 * Marks the guild for a member when applications wait or its beast can be trained or fought.
 */
#include "kq/interact/InteractGuild.h"
#include "kq/model/reddots/Rules.h"
#include "vtk/dp/UserGuild.h"

bool dots::guild()
{
	return isOpen(EMFunction::guild) && (guildApplications() || guildTraining());
}

bool dots::guildApplications()
{
	return record().guild_id > 0 && InteractGuild::getInstance().applyCount.flag();
}

// Whether the player can train or fight the guild's beast.
bool dots::guildTraining()
{
	const auto& guild = InteractGuild::getInstance().GetUserGuild();
	// The guild may be null, so it is tested before its flags.
	return record().guild_id > 0 && guild && (guild->canfeeds.flag() || guild->canfight.flag());
}

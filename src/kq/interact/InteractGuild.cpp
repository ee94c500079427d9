/*
 * Keeps the player's guild, its members and the membership in step with the server. Successful
 * replies and pushes replace these records as a whole, and failed replies leave them alone. A
 * changed membership passes through SetUserGuild(), which derives what the player may still do and
 * announces the change through InteractUser.
 */
#include "kq/interact/InteractGuild.h"

#include "kq/interact/InteractUser.h"
#include "kq/model/hub/CurrentLogin.h"
#include "kq/rules/Lords.h"
#include "vtk/dp/Guild.h"
#include "vtk/dp/UserGuild.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/pub/PubDesign.h"

#include <algorithm>

using engine::Value;

namespace {

bool isBelow(const Value& count, int limit)
{
	// A missing count gives false, so canfeeds and canfight stay off until the server has sent the
	// number.
	return !count.isNone() && count.number() < limit;
}

} // namespace

int InteractGuild::guildJob() const
{
	return userGuild ? userGuild->guildJob.toInt() : EMGuildMemberJob::no_job;
}

bool InteractGuild::isPresident() const
{
	return guildJob() == EMGuildMemberJob::president;
}

bool InteractGuild::isLeader() const
{
	return isPresident() || guildJob() == EMGuildMemberJob::governor;
}

std::string InteractGuild::presidentName() const
{
	// Without a guild no member matches, so the name is empty then, too.
	const auto president = std::ranges::find_if(
	    members.items(), [this](const Value& member) { return guild && member["user_id"] == guild->user_id_admin; });
	return president == members.items().end() ? "" : (*president)["user_name"].text();
}

void InteractGuild::SetUserGuild(const Value& membership)
{
	userGuild = std::make_shared<UserGuild>(membership);
	userGuild->canfeeds = isBelow(userGuild->feedTimes, PubDesign::GUILD_TIMES_FREE_TRAIN_PET);
	userGuild->canfight = isBelow(userGuild->attackPetTimes, PubDesign::GUILD_FIGHT_PET_MAX_TIME);
	InteractUser::getInstance().announceChange();
}

const Value& InteractGuild::guildSkills() const
{
	// The result is a reference, so the empty value must outlive the call. Don't keep the
	// reference across SetUserGuild(), which replaces the membership that it points into.
	static const Value none;
	return userGuild ? userGuild->properties : none;
}

InteractGuild::GuildSkills InteractGuild::getGuildProperties() const
{
	return lords::decodeGuildProperties(guildSkills());
}

std::map<int, int> InteractGuild::calGuildMemberInfo(const Value& members)
{
	std::map<int, int> counts;
	// Going through all jobs gives each one an entry, with 0 for jobs that nobody has.
	for (const int job : EMGuildMemberJob::ems()) {
		counts[job] = static_cast<int>(
		    std::ranges::count_if(members.items(), [job](const Value& member) { return member["guildJob"] == job; }));
	}
	return counts;
}

void InteractGuild::loadGuildMembersResponse(const Value& em_error, const Value& guildMemberVOs)
{
	if (em_error == EMError::SUCCESS) {
		members = guildMemberVOs;
		InteractUser::getInstance().announceChange();
	}
	AbsInteractGuild::loadGuildMembersResponse(em_error, guildMemberVOs);
}

void InteractGuild::loadMyGuildResponse(const Value& em_error, const Value& record, const Value& membership)
{
	if (em_error == EMError::SUCCESS) {
		guild = std::make_shared<Guild>(record);
		CurrentLogin::getInstance().guildName = guild->name.text();
		SetUserGuild(membership);
	}
	AbsInteractGuild::loadMyGuildResponse(em_error, record, membership);
}

void InteractGuild::pushUpdateUserGuild(const Value& membership)
{
	SetUserGuild(membership);
	// A guild id of 0 means that the player is in no guild. The membership itself stays, but the
	// old guild and its members must go, or presidentName() would still find them.
	if (userGuild->guild_id.number() > 0) {
		loadMyGuild().send();
	} else {
		guild = nullptr;
		members = {};
	}
	AbsInteractGuild::pushUpdateUserGuild(membership);
}

void InteractGuild::pushUpdateAdminApplyCount(const Value& count)
{
	// Stores only whether there are any: 3 becomes true, 0 becomes false.
	applyCount = count.number() > 0;
	AbsInteractGuild::pushUpdateAdminApplyCount(count);
}

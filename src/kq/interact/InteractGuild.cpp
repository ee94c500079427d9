#include "kq/interact/InteractGuild.h"

#include "vtk/Packed.h"
#include "vtk/dp/UserGuild.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/pub/PubDesign.h"

#include <algorithm>

using engine::Value;

namespace {

constexpr int GUILD_SKILL_NUM = 5;

bool isBelow(const Value& count, int limit)
{
	return !count.isNone() && count.number() < limit;
}

} // namespace

void InteractGuild::SetUserGuild(const Value& membership)
{
	userGuild = std::make_shared<UserGuild>(membership);
	userGuild->canfeeds = isBelow(userGuild->feedTimes, PubDesign::GUILD_TIMES_FREE_TRAIN_PET);
	userGuild->canfight = isBelow(userGuild->attackPetTimes, PubDesign::GUILD_FIGHT_PET_MAX_TIME);
}

std::vector<InteractGuild::Property> InteractGuild::getGuildProperties() const
{
	return userGuild ? decodeGuildProperties(userGuild->properties) : std::vector<Property>();
}

std::vector<InteractGuild::Property> InteractGuild::decodeGuildProperties(const Value& bytes) const
{
	std::vector<Property> properties;
	if (userGuild) {
		for (const packed::GuildSkill& skill : unpack<packed::GuildSkill>(bytes, GUILD_SKILL_NUM)) {
			properties.push_back({skill.em_propType, skill.level});
		}
	}
	return properties;
}

std::map<int, int> InteractGuild::calGuildMemberInfo(const Value& members)
{
	std::map<int, int> counts;
	for (const int job : EMGuildMemberJob::ems()) {
		counts[job] = static_cast<int>(
		    std::ranges::count_if(members.items(), [job](const Value& member) { return member["guildJob"] == job; }));
	}
	return counts;
}

void InteractGuild::pushUpdateUserGuild(const Value& membership)
{
	SetUserGuild(membership);
	AbsInteractGuild::pushUpdateUserGuild(membership);
}

void InteractGuild::pushUpdateAdminApplyCount(const Value& count)
{
	applyCount = count.number() > 0;
	AbsInteractGuild::pushUpdateAdminApplyCount(count);
}

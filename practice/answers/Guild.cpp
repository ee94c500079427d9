/*
 * Carries a guild from its founding through applications, posts and departures to its dismissal.
 * Each request checks the player's rights and the state of the guild first and changes something
 * only after the last refusal. An application waits in the guild's own list until it is withdrawn,
 * refused or accepted, either by a leader or, where no leader has a client, by a handler that runs
 * every second. A president can't simply quit: he hands his post over, or dismisses the guild once
 * he is alone in it, which also erases it from the world's list.
 */
#include "practice/Guilds.h"

#include "engine/Text.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/GuildWars.h"
#include "vtk/em/EMGuildLog.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/em/EMGuildMemberJobNum.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesign.h"

#include <algorithm>
#include <utility>

using engine::Value;

// Who belongs to a guild, and who may do what there.
namespace practice {

namespace {

// The guild_id is tested as well, so a true result means that the player is in a guild. allotJob,
// transfer and dismiss rely on this when they use the guild without a null check.
bool isPresident(const Player& player)
{
	return player.guild_id > 0 && player.membership.guildJob == EMGuildMemberJob::president;
}

// nullptr if there is no such member.
Player* memberOf(const Guild& guild, const Player& asking, int user_id)
{
	// Ids are looked up over the whole server, so the world is compared as well as the guild.
	Player* const member = asking.server.players.withId(user_id);
	return member && &member->world == &asking.world && member->guild_id == guild.id ? member : nullptr;
}

// The list of guilds

Reply listGuilds(Player& player, int page)
{
	constexpr std::size_t perPage = PubDesign::DEAFAULT_GUILD_PAGE_COUNT;
	const std::vector<const Guild*> guilds = player.world.of<Guilds>().ranked();
	// Pages count from 1, and anything lower is read as page 1. A page past the end starts beyond
	// the last place, so the loop adds nothing and the list stays empty.
	const std::size_t first = static_cast<std::size_t>(std::max(page, 1) - 1) * perPage;
	Value list = Value::list();
	for (std::size_t place = first; place < std::min(first + perPage, guilds.size()); ++place) {
		const Guild& guild = *guilds[place];
		// The first member is reported as the guild's head, so a guild in the list must have at
		// least one. dismiss keeps to this by erasing the guild when its last member goes.
		const std::vector<Player*> members = membersOf(player.world, guild.id);
		list.append(Value::record({{"id", guild.id},
		                           {"name", guild.name},
		                           {"exp", guild.exp},
		                           {"wealth", guild.wealth},
		                           {"vitality", guild.vitality},
		                           {"notice", guild.notice},
		                           {"user_id_admin", members.front()->id},
		                           {"user_name_admin", members.front()->name},
		                           {"userCount", members.size()},
		                           {"minLevel", guild.levelLimit},
		                           {"minFightValue", guild.fightLimit}}));
	}
	return {{"totalPage", (guilds.size() + perPage - 1) / perPage}, {"guildInfoVOs", list}};
}

Reply listMembers(Player& player, int guild_id)
{
	if (!player.world.of<Guilds>().withId(guild_id)) {
		return EMError::GUILD_NOT_EXIST;
	}
	return {{"guildMemberVOs", memberRecords(player.world, guild_id)}};
}

Reply loadMine(Player& player)
{
	const Guild* const guild = guildOf(player);
	if (!guild) {
		return EMError::GUILD_NOT_MEMBER;
	}
	return {{"guild", guildRecord(player.world, *guild)}, {"userGuild", membershipRecord(player)}};
}

Reply listLog(Player& player)
{
	const Guild* const guild = guildOf(player);
	if (!guild) {
		return EMError::GUILD_NOT_MEMBER;
	}
	Value list = Value::list();
	for (const GuildLogEntry& entry : guild->log) {
		list.append(Value::record({{"id", list.size() + 1},
		                           {"guild_id", guild->id},
		                           {"em_guildLog", entry.em_guildLog},
		                           {"user_id", entry.user_id},
		                           {"user_name", entry.user_name},
		                           {"logValue", entry.logValue},
		                           {"time", entry.time}}));
	}
	return {{"guildLogs", list}};
}

// Founding

// Why the player can neither found a guild nor apply to one.
int refusalToJoin(const Player& player)
{
	if (player.guild_id > 0) {
		return EMError::GUILD_USER_ALREADY_HAVE_JOIN_GUILD;
	}
	// quit and dismiss set leftAt. A time that lies in the future gives a negative difference and
	// doesn't hold the player back.
	const std::int64_t sinceLeft = player.server.now() - player.membership.leftAt;
	return sinceLeft >= 0 && sinceLeft < PubDesign::MIN_APPLY_GUILD_TIME ? EMError::GUILD_CAN_NOT_APPLY
	                                                                     : EMError::SUCCESS;
}

// A name has to be unique only among the guilds of its own world, and it is compared exactly.
int refusalOfName(const World& world, const std::string& name)
{
	if (!isValidName(name, PubDesign::GUILD_NAMEMAXLEN)) {
		return EMError::NAME_INVAID;
	}
	return std::ranges::count(world.of<Guilds>().all, name, &Guild::name) > 0 ? EMError::GUILD_NAME_EXIST
	                                                                          : EMError::SUCCESS;
}

Reply checkName(Player& player, std::string name)
{
	const int refusal = refusalOfName(player.world, name);
	return refusal ? Reply(refusal) : Reply{{"is_available", true}};
}

Reply create(Player& player, std::string name)
{
	// Both refusals are worked out before the loop starts, and the first that isn't 0 wins, so a
	// player who may not join hears of that rather than of a bad name.
	for (const int refusal : {refusalToJoin(player), refusalOfName(player.world, name)}) {
		if (refusal) {
			return refusal;
		}
	}
	// Paying is the last step that can fail, so the coins are taken only when nothing else stands
	// in the way.
	if (const int refusal =
	        player.trade({{.em_properties = EMProperties::COIN, .count = PubDesign::COIN_NEED_CREATE_GUILD}})) {
		return refusal;
	}
	Guild& guild = foundGuild(player, std::move(name));
	guild.note(EMGuildLog::JOIN, player);
	return {};
}

// Applications

Reply apply(Player& player, int guild_id)
{
	if (const int refusal = refusalToJoin(player)) {
		return refusal;
	}
	Guilds& guilds = player.world.of<Guilds>();
	Guild* const guild = guilds.withId(guild_id);
	if (!guild) {
		return EMError::GUILD_NOT_EXIST;
	}
	// Serves twice: for this guild, and then to count the other guilds that still hold an
	// application of his.
	const auto hasApplied = [&](const Guild& to) {
		return std::ranges::count(to.applications, player.id, &GuildApplication::user_id) > 0;
	};
	if (hasApplied(*guild)) {
		return EMError::GUILD_USER_ALREADY_HAVE_APPLY_THIS_GUILD;
	}
	if (std::ranges::count_if(guilds.all, hasApplied) >= PubDesign::COUNT_ONE_USER_GUILD_APPLY) {
		return EMError::GUILD_APPLY_TIME_MAX;
	}
	if (player.level < guild->levelLimit || player.fightValue() < guild->fightLimit) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	if (std::ssize(membersOf(player.world, guild->id)) >= guild->mostMembers()) {
		return EMError::GUILD_MEMBERS_FULL;
	}
	applyTo(*guild, player);
	tellApplications(player.world, *guild);
	return {};
}

// Takes the application out of the guild. None if somebody else was faster.
std::optional<GuildApplication> takeApplication(Guild& guild, int id)
{
	const auto found = std::ranges::find(guild.applications, id, &GuildApplication::id);
	if (found == guild.applications.end()) {
		return std::nullopt;
	}
	// A copy, because erase destroys the entry that found points to.
	const GuildApplication application = *found;
	guild.applications.erase(found);
	return application;
}

// A guild that doesn't exist and one to which he hasn't applied give the same answer. erase_if
// returns the number of entries removed, and 0 counts as false.
Reply withdraw(Player& player, int guild_id)
{
	Guild* const guild = player.world.of<Guilds>().withId(guild_id);
	const bool hasApplied = guild && std::erase_if(guild->applications, [&](const GuildApplication& application) {
		                        return application.user_id == player.id;
	                        });
	if (!hasApplied) {
		return EMError::GUILD_APPLY_NOT_EXIST;
	}
	tellApplications(player.world, *guild);
	return {};
}

Reply listMyApplications(Player& player)
{
	Value list = Value::list();
	for (const Guild& guild : player.world.of<Guilds>().all) {
		if (std::ranges::count(guild.applications, player.id, &GuildApplication::user_id) > 0) {
			list.append(Value::record({{"id", guild.id}}));
		}
	}
	return {{"guildIdInfoVOs", list}};
}

Reply listApplications(Player& player, int page)
{
	const Guild* const guild = guildOf(player);
	if (!guild || !isLeader(player)) {
		return EMError::GUILD_PERMISSION_NOT_ENOUGH;
	}
	constexpr std::size_t perPage = 50;
	const std::size_t first = static_cast<std::size_t>(std::max(page, 1) - 1) * perPage;
	Value list = Value::list();
	for (std::size_t place = first; place < std::min(first + perPage, guild->applications.size()); ++place) {
		const GuildApplication& application = guild->applications[place];
		// The result is dereferenced at once, so an application must name a player whom the server
		// still knows.
		const Player& applicant = *player.server.players.withId(application.user_id);
		list.append(Value::record({{"id", application.id},
		                           {"server_id", player.server_id},
		                           {"guild_id", guild->id},
		                           {"user_id", applicant.id},
		                           {"user_name", applicant.name},
		                           {"user_level", applicant.level},
		                           {"time", application.time},
		                           {"user_fightValue", applicant.fightValue()}}));
	}
	// Rounds up: 50 applications make (50 + 49) / 50 = 1 page, 51 make 2, and none make 0.
	return {{"totalPage", (guild->applications.size() + perPage - 1) / perPage}, {"guildApplys", list}};
}

// Tests nothing itself: callers must have taken the application out of the list and made sure of a
// free seat.
void accept(Guild& guild, Player& applicant)
{
	enterGuild(applicant, guild);
	guild.note(EMGuildLog::JOIN, applicant);
	// He hears of his guild before he is told that he was accepted.
	applicant.pushChanges();
	applicant.push("pushUpdateNewMemberApplyAgree");
	tellApplications(applicant.world, guild);
}

Reply agree(Player& player, int id)
{
	Guild* const guild = guildOf(player);
	if (!guild || !isLeader(player)) {
		return EMError::GUILD_PERMISSION_NOT_ENOUGH;
	}
	// Tested before the application is taken out, so that one that can't be granted now stays in
	// the list for later.
	if (std::ssize(membersOf(player.world, guild->id)) >= guild->mostMembers()) {
		return EMError::GUILD_MEMBERS_FULL;
	}
	const auto application = takeApplication(*guild, id);
	if (!application) {
		return EMError::GUILD_APPLY_NOT_EXIST;
	}
	accept(*guild, *player.server.players.withId(application->user_id));
	return {};
}

Reply refuse(Player& player, int id)
{
	Guild* const guild = guildOf(player);
	if (!guild || !isLeader(player)) {
		return EMError::GUILD_PERMISSION_NOT_ENOUGH;
	}
	const auto application = takeApplication(*guild, id);
	if (!application) {
		return EMError::GUILD_APPLY_NOT_EXIST;
	}
	player.server.players.withId(application->user_id)->push("pushUpdateNewMemberApplyRefuse");
	tellApplications(player.world, *guild);
	return {};
}

Reply setConditions(Player& player, double level, double fightValue)
{
	Guild* const guild = guildOf(player);
	if (!guild || !isLeader(player)) {
		return EMError::GUILD_PERMISSION_NOT_ENOUGH;
	}
	constexpr double mostFightValue = 1e9;
	// Written as a negated range so that NaN, for which every comparison is false, is refused too.
	// The bounds also keep both values within the range of int for the casts below.
	if (!(level >= 0 && level <= PubDesign::MAX_USER_LEVEL && fightValue >= 0 && fightValue <= mostFightValue)) {
		return EMError::PARAM_ERROR;
	}
	// The fraction is cut off and the lowest limit is 1: 0 and 0.5 both become 1, and 2.5 becomes
	// 2.
	guild->levelLimit = std::max(static_cast<int>(level), 1);
	guild->fightLimit = std::max(static_cast<int>(fightValue), 1);
	return {};
}

Reply tellConditions(Player& player)
{
	const Guild* const guild = guildOf(player);
	return guild ? Reply{{"level", guild->levelLimit}, {"fightValue", guild->fightLimit}} : Reply();
}

// Posts and notice

Reply setNotice(Player& player, std::string notice)
{
	Guild* const guild = guildOf(player);
	if (!guild || !isLeader(player)) {
		return EMError::GUILD_PERMISSION_NOT_ENOUGH;
	}
	if (engine::characterCount(notice) > PubDesign::GUILD_MESSAGEMAXLEN) {
		return EMError::GUILD_NOTICE_TEXT_INVAID;
	}
	guild->notice = std::move(notice);
	guild->note(EMGuildLog::CHANGE_NOTICE, player);
	return {};
}

// The presidency and unknown posts have no seats here, so allotJob refuses them, and the
// presidency changes hands only through transfer.
int seatsOf(int em_guildMemberJob)
{
	switch (em_guildMemberJob) {
	case EMGuildMemberJob::governor: return EMGuildMemberJobNum::governor_num;
	case EMGuildMemberJob::zhongjun: return EMGuildMemberJobNum::zhongjun_num;
	case EMGuildMemberJob::xianfeng: return EMGuildMemberJobNum::xianfeng_num;
	default: return 0;
	}
}

Reply allotJob(Player& player, int user_id, int job)
{
	const Guild* const guild = guildOf(player);
	if (!isPresident(player)) {
		return EMError::GUILD_NOT_ADMIN;
	}
	Player* const member = memberOf(*guild, player, user_id);
	if (!member || member == &player) {
		return EMError::GUILD_USER_NOT_EXIST;
	}
	// Losing a post needs no seat, and neither does keeping the same one. Without the second test,
	// the holder of a post with a single seat would be counted against himself, 1 >= 1, and
	// refused.
	if (job != EMGuildMemberJob::no_job && member->membership.guildJob != job) {
		const auto taken = std::ranges::count_if(
		    membersOf(player.world, guild->id), [job](const Player* each) { return each->membership.guildJob == job; });
		if (taken >= seatsOf(job)) {
			return EMError::GUILD_JOB_ENOUGH;
		}
	}
	member->membership.guildJob = job;
	tellApplications(player.world, *guild);
	return {};
}

Reply transfer(Player& player, int user_id)
{
	Guild* const guild = guildOf(player);
	if (!isPresident(player)) {
		return EMError::GUILD_NOT_ADMIN;
	}
	Player* const member = memberOf(*guild, player, user_id);
	if (!member || member == &player) {
		return EMError::GUILD_USER_NOT_EXIST;
	}
	// Both posts change before anything is pushed, so nobody is told of a guild with two
	// presidents or none. The old president is left without a post.
	member->membership.guildJob = EMGuildMemberJob::president;
	player.membership.guildJob = EMGuildMemberJob::no_job;
	guild->note(EMGuildLog::TRANSFER, player);
	tellApplications(player.world, *guild);
	member->pushChanges();
	member->push("pushUpdateTransferGuild");
	return {};
}

// Leaving

Reply quit(Player& player)
{
	Guild* const guild = guildOf(player);
	if (!guild) {
		return EMError::GUILD_NOT_MEMBER;
	}
	if (isPresident(player)) {
		return EMError::GUILD_ADMIN_CANT_QUIT;
	}
	if (const int war = refusalDuringWars(player.world)) {
		return war;
	}
	// The guild was looked up while the player still belonged to it, as the log and the push need
	// it afterwards. leftAt is written after leaveGuild and starts the wait that refusalToJoin
	// checks.
	leaveGuild(player);
	player.membership.leftAt = player.server.now();
	guild->note(EMGuildLog::QUIT, player);
	pushToGuild(player.world, guild->id, "pushUpdateQuitGuild");
	return {};
}

// The president may expel anybody but himself, other leaders only members who aren't leaders, and
// the rest nobody.
Reply expel(Player& player, int user_id)
{
	Guild* const guild = guildOf(player);
	Player* const member = guild ? memberOf(*guild, player, user_id) : nullptr;
	if (!member || member == &player) {
		return EMError::GUILD_USER_NOT_EXIST;
	}
	// Governors can't expel each other.
	if (!isPresident(player) && (!isLeader(player) || isLeader(*member))) {
		return EMError::GUILD_PERMISSION_NOT_ENOUGH;
	}
	if (const int war = refusalDuringWars(player.world)) {
		return war;
	}
	leaveGuild(*member);
	guild->note(EMGuildLog::BAN, *member);
	member->pushChanges();
	member->push("pushUpdateKickMember");
	return {};
}

Reply dismiss(Player& player)
{
	const Guild* const guild = guildOf(player);
	if (!isPresident(player)) {
		return EMError::GUILD_NOT_ADMIN;
	}
	if (membersOf(player.world, guild->id).size() > 1) {
		return EMError::GUILD_CAN_NOT_DISMISS;
	}
	if (const int war = refusalDuringWars(player.world)) {
		return war;
	}
	// The id is copied because erase_if destroys or moves guilds while it runs, so the pointer
	// can't be used for the comparison.
	const int id = guild->id;
	leaveGuild(player);
	player.membership.leftAt = player.server.now();
	std::erase_if(player.world.of<Guilds>().all, [id](const Guild& each) { return each.id == id; });
	return {};
}

// Players without a client

bool isLedByClients(const World& world, const Guild& guild)
{
	// One leader with a client is enough, whether or not he is the president. The guild's
	// applications are then left to the leaders.
	return std::ranges::any_of(membersOf(world, guild.id),
	                           [](const Player* member) { return isLeader(*member) && member->hasClient(); });
}

// They accept everybody after a short while, since nobody else could.
void answerApplications(World& world)
{
	constexpr int delay = 20;
	for (Guild& guild : world.of<Guilds>().all) {
		// Works from the front, so the list has to be in order of time: as soon as the front one
		// is younger than 20 seconds, the guild is done for now. One made at 100 is answered from
		// 120 on.
		while (!guild.applications.empty() && guild.applications.front().time + delay <= world.server.now() &&
		       !isLedByClients(world, guild)) {
			// Copied and erased first, so that accept reports a list without it. The entry goes
			// even if the guild is full; otherwise it would stay at the front and the loop would
			// never end.
			const GuildApplication application = guild.applications.front();
			guild.applications.erase(guild.applications.begin());
			if (std::ssize(membersOf(world, guild.id)) < guild.mostMembers()) {
				accept(guild, *world.server.players.withId(application.user_id));
			}
		}
	}
}

// Each day some of those without a guild apply to one that is led by a player. Chance brings lords of all levels.
void applyToPlayers(World& world)
{
	constexpr int perDay = 3;
	std::vector<Player*> lords = world.neighbours();
	for (Guild& guild : world.of<Guilds>().all) {
		if (!isLedByClients(world, guild)) {
			continue;
		}
		// Shuffled anew for each guild, or the same lords would come first everywhere.
		world.server.dice.shuffle(lords);
		int count = 0;
		for (const Player* player : lords) {
			// Only this guild's own list is searched, so one lord may apply to several guilds on
			// the same day.
			const bool hasApplied = std::ranges::count(guild.applications, player->id, &GuildApplication::user_id) > 0;
			if (count < perDay && player->guild_id == 0 && !hasApplied && player->level >= guild.levelLimit &&
			    player->fightValue() >= guild.fightLimit) {
				applyTo(guild, *player);
				++count;
			}
		}
		// Told once after the whole round rather than for each of up to 3 new applications.
		tellApplications(world, guild);
	}
}

void greet(Player& player)
{
	const Guild* const guild = guildOf(player);
	if (!guild) {
		return;
	}
	player.push("pushUpdateUserGuild", {membershipRecord(player)});
	player.push("pushUpdateAdminApplyCount", {applicationsFor(player)});
}

const Feature guilds([](Answers& answer) {
	answer.greeting(greet);
	answer.eachSecond(answerApplications);
	answer.eachDay(applyToPlayers);

	answer("loadGuildInfoList", listGuilds);
	answer("loadGuildMembers", listMembers);
	answer("loadMyGuild", loadMine);
	answer("loadMyGuildLogs", listLog);
	answer("checkGuildName", checkName);
	answer("createGuild", create);

	answer("applyGuild", apply);
	answer("cancel_apply", withdraw);
	answer("loadMyGuildApplyList", listMyApplications);
	answer("loadGuildApplyList", listApplications);
	answer("agreeGuildApply", agree);
	answer("refuseGuildApply", refuse);
	answer("updateGuildApplyConditon", setConditions);
	answer("queryGuildApplyConditon", tellConditions);

	answer("setNotice", setNotice);
	answer("allotGuildJob", allotJob);
	answer("transferGuild", transfer);
	answer("quitGuild", quit);
	answer("kickMember", expel);
	answer("dismissGuild", dismiss);
});

} // namespace

} // namespace practice

/*
 * Runs the guilds of a world: founds and grows them, moves players in and out, and packs the
 * results into records for clients. Guilds stand in one vector, but membership is stored with the
 * players, so member lists, presidents and counts come from a scan of the players in membersOf. A
 * guild is built in a fixed order: foundGuild gives it an id, a stock and a president, develop
 * sets its experience and buildings, enterGuild resets a member's record, and earn then fills that
 * record and raises the guild's vitality.
 */
#include "practice/Guilds.h"

#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/GuildSkillDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Levels.h"
#include "practice/Server.h"
#include "vtk/em/EMGuildLog.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/packed/Id.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <iterator>
#include <tuple>
#include <utility>

using engine::Value;

namespace practice {

namespace {

constexpr const char* names[] = {"青龙", "白虎", "朱雀", "玄武", "麒麟", "凤鸣", "铁血", "霸业",
                                 "逐鹿", "卧龙", "虎啸", "天策", "破军", "苍狼", "飞鹰", "赤壁"};
constexpr const char* kinds[] = {"盟", "会", "阁", "堂"};

// The suffix changes only after all 16 names are used, so the first 64 places get different names.
// Place 17 gives 白虎会. From place 64 on, a number replaces the suffix: 青龙4.
std::string nameOf(std::size_t place)
{
	const std::size_t kind = place / std::size(names);
	return names[place % std::size(names)] + (kind < std::size(kinds) ? kinds[kind] : std::to_string(kind));
}

// Sums what each level below the given one takes, so level 1 needs 0. The sum stays a double until
// the end and is cut to a whole number once.
int expAtLevel(int level)
{
	double exp = 0;
	for (int reached = 1; reached < level; ++reached) {
		exp += PubDesignGlobal::guild_level_exp(reached);
	}
	return static_cast<int>(exp);
}

// The first member becomes the president, and the next ones take the other posts, as far as there are enough members.
int jobOf(int place)
{
	return place == 0   ? EMGuildMemberJob::president
	       : place <= 2 ? EMGuildMemberJob::governor
	       : place <= 5 ? EMGuildMemberJob::zhongjun
	       : place <= 9 ? EMGuildMemberJob::xianfeng
	                    : EMGuildMemberJob::no_job;
}

// A guild that has existed for some time.
void develop(Guild& guild, int level)
{
	// A third of what the level takes is added on top of its start, so the guild stands inside the
	// level and not on its edge.
	guild.exp = expAtLevel(level) + static_cast<int>(PubDesignGlobal::guild_level_exp(level) / 3);
	guild.wealth = guild.exp / 10;
	guild.vitality = guild.exp / 5;
	guild.notice = "每日捐献，人人有责。周二晚上一起围攻长安！";
	// Buildings lag behind the guild but never fall below 1: a guild of level 3 gets 2, 2 and 1.
	guild.petHouseLevel = std::max(1, level - 1);
	guild.templeLevel = std::max(1, level - 1);
	guild.shopLevel = std::max(1, level - 2);
	const int beast = 3 * level;
	// At level 3, beast is 9, which gives 50 * 9 * 8 + 40 * 9 = 3960.
	guild.petExp = 50 * beast * (beast - 1) + 40 * beast;
}

// Gives a member the past that fits his level. It has to follow enterGuild, which resets these
// fields and adds the skills, and develop, which overwrites the vitality and sets the temple level
// read here.
void earn(Player& member, Guild& guild)
{
	Membership& membership = member.membership;
	membership.joinedAt = 0; // long ago, because new members can't take part in wars
	membership.contribution = 20 * member.level;
	membership.totalContribution = 100 * member.level + member.id % 100;
	constexpr int daysBefore = 2;
	membership.totalHitPetAttack = member.hasClient() ? 0 : daysBefore * dailyDamageToBeast(member);
	guild.vitality += membership.contribution;
	int place = 0;
	for (const auto& skill : member.design().getAllGuildSkills()) {
		const bool isOpen = skill->guild_level_required <= guild.templeLevel;
		// Skills are numbered from 1 in the order of the design table, the order in which
		// enterGuild adds them. At level 30 an open skill gets level 10, or its maximum if that is
		// lower.
		membership.skills[++place]->level = isOpen ? std::min(member.level / 3, skill->max_level) : 0;
	}
}

// Players without a client come at the same time each day, and to the wars of the guilds.
std::int64_t lastOnlineOf(const Player& player)
{
	if (player.hasClient()) {
		return player.lastOnline;
	}
	constexpr int day = 24 * 60 * 60;
	constexpr int apart = 4999;
	// The remainder is the time since the latest visit, and each id shifts the visits by 4999
	// seconds. With now = 100000 and id 2, 90002 % 86400 = 3602, so the visit was at 96398. The id
	// is widened first because the product can exceed an int.
	const std::int64_t sinceVisit = (player.server.now() - std::int64_t{player.id} * apart) % day;
	return std::max(player.lastOnline, player.server.now() - sinceVisit);
}

} // namespace

// The level is not stored but follows from exp, so a change of exp is enough to raise a guild.
int Guild::level() const
{
	return Utils::getGuildLevel(exp).level;
}

int Guild::mostMembers() const
{
	return static_cast<int>(PubDesignGlobal::guild_member_count(level()));
}

void Guild::note(int em_guildLog, const Player& player, int logValue)
{
	constexpr std::size_t kept = 50;
	log.push_back({em_guildLog, player.id, player.name, logValue, player.server.now()});
	// One entry is added per call, so dropping one keeps the log at 50.
	if (log.size() > kept) {
		log.erase(log.begin());
	}
}

// Replaces the whole stock, so earlier purchases no longer count against it. Offers without a
// positive guild limit are marked with unlimitedStock. The new key goes out in both guildRecord
// and membershipRecord.
void Guild::renewStock(const PubModel& design)
{
	stock = {};
	for (const auto& offer : design.getAllGuildShops()) {
		const int most = offer->max_count_guild;
		stock.add({most > 0 ? most : unlimitedStock, offer->max_count_user});
	}
	++shopKey;
}

void Guilds::begin(World& world)
{
	// Every fourth one has no guild yet.
	std::vector<Player*> neighbours;
	for (int count = 0; Player* const neighbour : world.neighbours()) {
		if (++count % 4 != 0) {
			neighbours.push_back(neighbour);
		}
	}
	// The strongest come first, so the first places become the presidents. Equal levels keep their
	// order, which makes the result repeatable.
	std::ranges::stable_sort(neighbours, std::greater(), &Player::level);
	constexpr std::size_t usualSize = 10;
	// With 40 neighbours, 30 are left here and form 3 guilds. Fewer than 4 form none, and from 4
	// on there are at least 2.
	const std::size_t guilds = neighbours.size() < 4 ? 0 : std::max<std::size_t>(2, neighbours.size() / usualSize);
	// They are young, and grow from now on.
	constexpr int highest = 3;
	for (std::size_t place = 0; place < guilds; ++place) {
		Guild& guild = foundGuild(*neighbours[place], nameOf(place));
		// Levels fall evenly from 3 to 1 along the places: 6 guilds get 3, 3, 2, 2, 1, 1, while 2
		// guilds get 3 and 2.
		develop(guild, highest - static_cast<int>(place * highest / guilds));
		// Members are dealt out in turn, so each guild gets strong and weak ones: with 3 guilds,
		// the first takes places 0, 3, 6 and so on. The first round enters the president again,
		// with the same post. The guild is finished before the next founding can move the vector
		// and invalidate the reference.
		for (std::size_t member = place; member < neighbours.size(); member += guilds) {
			enterGuild(*neighbours[member], guild, jobOf(static_cast<int>(member / guilds)));
			earn(*neighbours[member], guild);
		}
	}
}

// Ids start at 1, so the 0 of a player without a guild finds nothing.
Guild* Guilds::withId(int id)
{
	const auto guild = std::ranges::find(all, id, &Guild::id);
	return guild == all.end() ? nullptr : &*guild;
}

std::vector<const Guild*> Guilds::ranked() const
{
	std::vector<const Guild*> guilds;
	for (const Guild& guild : all) {
		guilds.push_back(&guild);
	}
	// Level decides first, then vitality. Guilds equal in both stay in the order of their
	// founding.
	std::ranges::stable_sort(guilds, std::greater(),
	                         [](const Guild* guild) { return std::tuple(guild->level(), guild->vitality); });
	return guilds;
}

int dailyDamageToBeast(const Player& neighbour)
{
	constexpr int fights = 2;
	// The skill depends on the id and lies between 70 and 109, so the damage changes only with the
	// level. Id 5 at level 30 does 2 * 75 * 900 = 135000.
	const int skill = 70 + neighbour.id % 40;
	return fights * skill * neighbour.level * neighbour.level;
}

Guild* guildOf(const Player& player)
{
	return player.world.of<Guilds>().withId(player.guild_id);
}

std::vector<Player*> membersOf(const World& world, int guild_id)
{
	std::vector<Player*> members;
	for (Player* player : world.players()) {
		// Without the second condition, guild 0 would consist of all players who have no guild.
		if (player->guild_id == guild_id && guild_id > 0) {
			members.push_back(player);
		}
	}
	std::ranges::stable_sort(members, std::greater(), [](const Player* member) {
		return std::tuple(member->membership.guildJob == EMGuildMemberJob::president,
		                  member->membership.totalContribution);
	});
	return members;
}

// The guild must have at least one member, since front() of an empty list is undefined. If nobody
// holds the post, this is the member with the highest contribution.
Player& presidentOf(const World& world, const Guild& guild)
{
	return *membersOf(world, guild.id).front();
}

void dismissEmptyGuilds(World& world)
{
	std::erase_if(world.of<Guilds>().all, [&](const Guild& guild) { return membersOf(world, guild.id).empty(); });
}

bool isLeader(const Player& player)
{
	const int job = player.membership.guildJob;
	return job == EMGuildMemberJob::president || job == EMGuildMemberJob::governor;
}

int applicationsFor(const Player& player)
{
	const Guild* const guild = isLeader(player) ? guildOf(player) : nullptr;
	return guild ? static_cast<int>(guild->applications.size()) : 0;
}

// Each member gets his own number, so one who has just lost his post is told 0.
void tellApplications(const World& world, const Guild& guild)
{
	for (Player* member : membersOf(world, guild.id)) {
		member->push("pushUpdateAdminApplyCount", {applicationsFor(*member)});
	}
}

Guild& foundGuild(Player& president, std::string name)
{
	Guilds& guilds = president.world.of<Guilds>();
	Guild& guild = guilds.all.emplace_back();
	// The id and the stock have to be set before enterGuild, which copies the id to the player and
	// sizes his purchase counters by the stock.
	guild.id = ++guilds.lastId;
	guild.name = std::move(name);
	guild.renewStock(president.design());
	enterGuild(president, guild, EMGuildMemberJob::president);
	return guild;
}

void leadGuild(Player& president)
{
	Guild& guild = foundGuild(president, "");
	// The name contains the id, which is known only after the founding.
	guild.name = "群英会" + std::to_string(guild.id);
	develop(guild, 5);
	guild.wealth = 100000;
	earn(president, guild);
	bool joins = true;
	for (Player* player : president.world.neighbours()) {
		if (player->guild_id == 0) {
			if (joins) {
				enterGuild(*player, guild);
				earn(*player, guild);
				guild.note(EMGuildLog::JOIN, *player);
				guild.note(EMGuildLog::CONTRIBUTE_COIN, *player, 10000);
			} else {
				applyTo(guild, *player);
			}
			// Neighbours join and apply in turn until the guild is full; from then on the rest
			// only apply. The limit depends on the level, so develop has to come before this loop.
			joins = !joins && std::ssize(membersOf(president.world, guild.id)) < guild.mostMembers();
		}
	}
}

void applyTo(Guild& guild, const Player& applicant)
{
	// Applications are counted across the whole world, so an id is not repeated in another guild.
	guild.applications.push_back(
	    {++applicant.world.of<Guilds>().lastApplication, applicant.id, applicant.server.now()});
}

// Starts the membership afresh, but contribution and the levels of known skills are kept from an
// earlier guild. Guild and post are set before the applications are withdrawn, so that
// tellApplications already counts the player as a member.
void enterGuild(Player& player, Guild& guild, int em_guildMemberJob)
{
	player.touch();
	player.guild_id = guild.id;
	Membership& membership = player.membership;
	membership.guildJob = em_guildMemberJob;
	membership.totalContribution = 0;
	membership.totalHitPetAttack = 0;
	membership.joinedAt = player.server.now();
	for (const auto& skill : player.design().getAllGuildSkills()) {
		const int em_propType = skill->em_propType;
		// Only missing skills are added, at level 0; a second entry of the same kind would shift
		// the numbering that earn relies on.
		if (std::ranges::count(membership.skills, em_propType, &packed::GuildSkill::em_propType) == 0) {
			membership.skills.add({em_propType, 0});
		}
	}
	membership.shopBuyFlag.resize(guild.stock.size());
	for (Guild& other : player.world.of<Guilds>().all) {
		if (std::erase_if(other.applications,
		                  [&](const GuildApplication& application) { return application.user_id == player.id; })) {
			tellApplications(player.world, other);
		}
	}
}

// Contribution and skills stay with the player, and enterGuild builds on them later.
void leaveGuild(Player& player)
{
	player.guild_id = 0;
	player.membership.guildJob = EMGuildMemberJob::no_job;
	player.membership.totalContribution = 0;
}

void pushToGuild(const World& world, int guild_id, std::string_view push)
{
	for (Player* member : membersOf(world, guild_id)) {
		member->push(push);
	}
}

Value guildRecord(const World& world, const Guild& guild)
{
	// The list puts the president first, so it yields both user_id_admin and userCount. A guild
	// without members reports 0 as its president.
	const std::vector<Player*> members = membersOf(world, guild.id);
	return Value::record({{"id", guild.id},
	                      {"server_id", world.server_id},
	                      {"name", guild.name},
	                      {"exp", guild.exp},
	                      {"wealth", guild.wealth},
	                      {"vitality", guild.vitality},
	                      {"notice", guild.notice},
	                      {"user_id_admin", members.empty() ? 0 : members.front()->id},
	                      {"petHouseLevel", guild.petHouseLevel},
	                      {"petExp", guild.petExp},
	                      {"templateLevel", guild.templeLevel},
	                      {"shopLevel", guild.shopLevel},
	                      {"shopItems", pack(guild.stock)},
	                      {"shopKey", guild.shopKey},
	                      {"userCount", members.size()},
	                      {"userLevelLimit", guild.levelLimit},
	                      {"userFightLimit", guild.fightLimit}});
}

Value membershipRecord(const Player& player)
{
	const Membership& membership = player.membership;
	const Guild* const guild = guildOf(player);
	return Value::record({{"id", player.id},
	                      {"server_id", player.server_id},
	                      {"guild_id", player.guild_id},
	                      {"user_id", player.id},
	                      {"contribution", membership.contribution},
	                      {"totalContribution", membership.totalContribution},
	                      {"feedTimes", membership.feedTimes},
	                      {"attackPetTimes", membership.attackPetTimes},
	                      {"properties", pack(membership.skills)},
	                      {"guild_shopKey", guild ? guild->shopKey : 0},
	                      {"shopBuyFlag", pack(membership.shopBuyFlag)},
	                      {"userLevel", player.level},
	                      {"userName", player.name},
	                      {"userFightValue", player.fightValue()},
	                      {"lastExitGuildTime", membership.leftAt},
	                      {"usedFashions", pack(player.usedFashions)},
	                      {"totalHitPetAttack", membership.totalHitPetAttack},
	                      {"emRoleType", player.em_roleType},
	                      {"lastOnlineTime", lastOnlineOf(player)},
	                      {"guildJob", membership.guildJob}});
}

Value memberRecords(const World& world, int guild_id)
{
	Value list = Value::list();
	for (const Player* member : membersOf(world, guild_id)) {
		list.append(Value::record({{"id", member->id},
		                           {"guild_id", guild_id},
		                           {"user_id", member->id},
		                           {"user_name", member->name},
		                           {"user_level", member->level},
		                           {"user_fightValue", member->fightValue()},
		                           {"contribution", member->membership.contribution},
		                           {"totalContribution", member->membership.totalContribution},
		                           {"feedTimes", member->membership.feedTimes},
		                           {"guildJob", member->membership.guildJob},
		                           {"online", member->online()},
		                           {"lastOnlineTime", lastOnlineOf(*member)}}));
	}
	return list;
}

} // namespace practice

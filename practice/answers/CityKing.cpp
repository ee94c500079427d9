/*
 * Runs the war as a count of steps against the clock. Each second, pass takes the steps that are
 * due: an odd one begins a round, an even one ends it, and the last one leads to finish, which
 * keeps the places and sends the rewards. Before that, open has set up the guilds, the first turn
 * and the bounties. The requests work on the same CityKing state of the world. A duel goes through
 * them in the order of leaving the square, sending a result and entering again.
 */
#include "practice/answers/CityKing.h"

#include "kq/dm/CityKingRewardsDM.h"
#include "kq/dm/DropDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Guilds.h"
#include "practice/RewardMail.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"
#include "practice/answers/Activities.h"
#include "practice/answers/CityKingDuels.h"
#include "practice/answers/GuildWars.h"
#include "practice/answers/News.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMGameSceneType.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"
#include "vtk/em/EMStriveMatchResultType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <bit>
#include <utility>

using engine::Value;

// The war for the city king, each Thursday evening. The guilds on the short list of the capital's siege meet in two or
// three turns of three rounds. In each round, the members who stand in the square fight one duel each.
namespace practice {

namespace {

constexpr int minute = 60;
constexpr int square = EMGameSceneType::BATTLE_STRIVE_SCENE;

// The state of a world's war. Only begins and steps are stored for the timetable; turn, round,
// stage and times are derived from them, so moving begins moves the whole war. The state stays
// after the war, for the requests that look back on it, until open replaces it.
struct CityKing {
	CityKingWar war;
	// When the first round begins. 0 if there has been no war yet.
	std::int64_t begins = 0;
	// How many rounds have begun and ended, counted together.
	int steps = 0;
	std::set<int> fighters;           // the ids of the players who have fought
	std::map<int, int> bounties;      // in yuanbao, by the ids of the guilds
	std::map<int, int> contributions; // how often players have added to them
	std::map<int, int> present;       // the members in the square of whom their guilds know
	// The places of the latest war that is over.
	std::vector<CityKingGuild> places;
	// The latest Thursday whose war has been opened or left out.
	std::int64_t planned = 0;

	// The players have so many seconds from the invitation to the result, and then a pause.
	static constexpr int duelTime = 100;
	static constexpr int pause = 20;

	int rounds() const { return CityKingWar::rounds * war.turns(); }
	// Each round takes two steps, so a war of six rounds is over when steps reaches 12. The
	// countdown before the first round counts as on, too.
	bool isOn() const { return begins > 0 && steps < 2 * rounds(); }
	// An odd number of steps means that a round has begun and not yet ended.
	bool isFighting() const { return steps % 2 == 1; }
	// Both are 0 before the first round.
	int turn() const { return (steps + 2 * CityKingWar::rounds - 1) / (2 * CityKingWar::rounds); }
	// With three rounds to a turn, steps 5 and 6 belong to round 3 of turn 1, and step 7 is round
	// 1 of turn 2. A round that has ended remains the current one during the pause, which endRound
	// relies on.
	int round() const { return steps == 0 ? 0 : (steps - 1) / 2 % CityKingWar::rounds + 1; }
	// When the next round begins, or when the current one ends.
	std::int64_t due() const { return begins + steps / 2 * (duelTime + pause) + steps % 2 * duelTime; }
	// When the latest round has begun or ended.
	std::int64_t changedAt() const { return due() - (isFighting() ? duelTime : pause); }
	// No pause follows the last round. Counted from begins, steps 0 to 3 are due after 0, 100, 120
	// and 220 seconds, and six rounds end after 6 * 120 - 20 = 700. That is exactly when the last
	// step is due.
	std::int64_t ends() const { return begins + rounds() * (duelTime + pause) - pause; }

	int em_activitystage() const
	{
		return !isOn() ? EMActivitystage::ENDING : steps == 0 ? EMActivitystage::COUNTDOWN : EMActivitystage::RUNNING;
	}
};

// The stage, and the seconds until the next one.
std::pair<int, std::int64_t> statusOf(const World& world)
{
	const CityKing& king = world.of<CityKing>();
	// The countdown runs to the first round. From then on, the time left is that of the whole war,
	// not of the round.
	const std::int64_t next = king.steps == 0 ? king.begins : king.ends();
	return {king.em_activitystage(), king.isOn() ? std::max<std::int64_t>(next - world.server.now(), 0) : 0};
}

std::vector<Value> statusPush(const World& world)
{
	const auto [em_activitystage, secondsLeft] = statusOf(world);
	return {EMActivity::ACTIVITY_BATTLE_STRIVE, em_activitystage, secondsLeft};
}

// The match of a guild as its members see it, a StriveGuildFightInfoVO.
Value matchRecord(World& world, int guild_id)
{
	CityKing& king = world.of<CityKing>();
	const CityKingMatch* const match = king.war.matchOf(guild_id);
	if (!match) {
		return Value::record();
	}
	// A guild that is out keeps its match of an earlier turn. Without comparing the turns, that
	// match would seem to go on while others fight.
	const bool isFighting = king.isFighting() && match->turn == king.turn();
	Value record = Value::record({{"redGuildId", match->red},
	                              {"redGuildName", king.war.nameOf(match->red)},
	                              {"redGuildScore", match->redScore},
	                              {"blueGuildId", match->blue},
	                              {"blueGuildName", king.war.nameOf(match->blue)},
	                              {"blueGuildScore", match->blueScore},
	                              {"winGuildId", match->winner},
	                              {"guildMemberNum", membersOf(world, guild_id).size()},
	                              {"inpreSceneNum", membersThere(world, guild_id).size()},
	                              {"infight", isFighting},
	                              {"leftTime", isFighting ? king.due() - world.server.now() : 0},
	                              {"lastTurn", king.steps > 0 && match->turn == king.war.turnsOf(*match)}});
	// Before the first round, turn() is 0 while the matches of turn 1 already exist, so both
	// fields are left out. Later, a match of an earlier turn is shown at its last round.
	if (king.steps > 0) {
		record.set("turn", match->turn);
		record.set("round", match->turn == king.turn() ? king.round() : CityKingWar::rounds);
	}
	return record;
}

void tellMatch(World& world, int guild_id)
{
	const std::vector<Player*> members = membersThere(world, guild_id);
	// Noted even if nobody is online to be told, so that tellAttendance doesn't come back to the
	// same number each second.
	world.of<CityKing>().present[guild_id] = static_cast<int>(members.size());
	Value record;
	for (Player* member : members) {
		if (member->online()) {
			// The record is made for the first member online and then shared, as it is the same
			// for the whole guild. Without such a member, it isn't made at all.
			record = record.isNone() ? matchRecord(world, guild_id) : record;
			member->push("pushSynStrivePreSceneGuildInfo", {record});
		}
	}
}

void tellMatches(World& world)
{
	for (const CityKingGuild& guild : world.of<CityKing>().war.guilds) {
		tellMatch(world, guild.id);
	}
}

// For guilds whose members have come or gone.
void tellAttendance(World& world)
{
	CityKing& king = world.of<CityKing>();
	for (const CityKingGuild& guild : king.war.guilds) {
		// A guild that has not been noted yet counts as 0 here, so an empty square brings no
		// message.
		if (king.present[guild.id] != std::ssize(membersThere(world, guild.id))) {
			tellMatch(world, guild.id);
		}
	}
}

// Duels

// The player's duel of the current round that has no result yet, and its match. Null if there is none.
struct OpenDuel {
	// Both pointers lead into the matches of the world's war, so an OpenDuel is for use at once
	// and must not be kept while turns or rounds change. Check duel for null before calling
	// opponent() or own().
	const CityKingMatch* match = nullptr;
	CityKingDuel* duel = nullptr;
	bool isBlue = false;

	int opponent() const { return (isBlue ? duel->red : duel->blue).user_id; }
	Duellist& own() const { return isBlue ? duel->blue : duel->red; }
};

OpenDuel duelOf(const Player& player)
{
	CityKing& king = player.world.of<CityKing>();
	CityKingMatch* const match = king.war.matchOf(player.guild_id);
	// Outside a round, or when the guild's match is of an earlier turn, no duel is open, whatever
	// the old list of duels still holds.
	if (match && king.isFighting() && match->turn == king.turn()) {
		for (CityKingDuel& duel : match->duels) {
			const bool isBlue = duel.blue.user_id == player.id;
			if ((isBlue || duel.red.user_id == player.id) && duel.winner() == CityKingDuel::undecided) {
				const OpenDuel open{match, &duel, isBlue};
				// The duel can be undecided because the other side's result is missing. For a
				// player whose own result is in, it is closed already, and he is neither invited
				// nor heard again.
				return open.own().result == Duellist::unknown ? open : OpenDuel();
			}
		}
	}
	return {};
}

// Rounds

// Kinds of news (EMAlertType) about a match: in the earlier turns of its bracket, and in the last one.
struct MatchNews {
	int earlier;
	int last;
};
constexpr MatchNews roundBegins{EMAlertType::GUILDFIGHT_HUANGCHENG_TURNX_START,
                                EMAlertType::GUILDFIGHT_HUANGCHENG_TURNFINAL_START};
constexpr MatchNews won{EMAlertType::GUILDFIGHT_HUANGCHENG_TURNX_WIN, EMAlertType::GUILDFIGHT_HUANGCHENG_TURNFINAL_WIN};
constexpr MatchNews lost{EMAlertType::GUILDFIGHT_HUANGCHENG_TURNX_FAIL,
                         EMAlertType::GUILDFIGHT_HUANGCHENG_TURNFINAL_FAIL};

// Tells the members of a guild. The earlier turns are named after a number of guilds, which halves each time.
void tellOfMatch(World& world, const CityKingMatch& match, int guild_id, const MatchNews& news)
{
	const CityKing& king = world.of<CityKing>();
	// Six guilds count as a bracket of 8: turn 1 is named after 8 guilds, turn 2 after 4 and turn
	// 3 after 2.
	const int guilds = static_cast<int>(std::bit_ceil(king.war.guilds.size()) >> (match.turn - 1));
	// The news carry the time at which the step was due, which can lie well back when pass catches
	// up on several steps.
	announceTo(world, king.changedAt(), guild_id, match.turn == king.war.turnsOf(match) ? news.last : news.earlier,
	           king.war.nameOf(guild_id), guilds, king.round());
}

void beginRound(World& world)
{
	CityKing& king = world.of<CityKing>();
	// The matches of the first turn were made by open, so that they could be seen during the
	// countdown. Later turns are set up here, when their first round begins and the turn before
	// has ended.
	if (king.round() == 1 && king.turn() > 1) {
		king.war.beginTurn(king.turn());
	}
	for (CityKingMatch& match : king.war.matches) {
		if (match.turn == king.turn()) {
			match.duels = pairUp(world, match);
			tellOfMatch(world, match, match.red, roundBegins);
			tellOfMatch(world, match, match.blue, roundBegins);
			for (const CityKingDuel& duel : match.duels) {
				// The set keeps a player once, however many rounds he fights. It decides among
				// whom the bounty is shared.
				king.fighters.insert({duel.red.user_id, duel.blue.user_id});
			}
		}
	}
	// Only the first step changes the stage, from countdown to running. Later rounds need no new
	// status.
	if (king.steps == 1) {
		world.push("pushSynActivityStatus", statusPush(world));
		announce(world, king.begins, EMAlertType::GUILDFIGHT_HUANGCHENG_START);
	}
	tellMatches(world);
	// Must come after the pairing, since inviteToDuel looks for the player's duel in the new
	// lists. It passes over those who have none.
	for (Player* player : world.players()) {
		inviteToDuel(*player);
	}
}

// What the place of a guild brings to a member.
Goods rewardsOf(const CityKingRewardsDM& row, int em_guildMemberJob)
{
	// Everybody gets these, and the job in the guild adds its own on top. Jobs that the switch
	// doesn't name add nothing.
	Goods goods = goodsOf(row.allRewards);
	const auto add = [&goods](const auto& rewards) {
		for (const packed::Item& item : goodsOf(rewards)) {
			// Members and leaders get yuanbao, which the mail tells in one sum.
			const auto same = std::ranges::find(goods, item.em_properties, &packed::Item::em_properties);
			// With 100 yuanbao for everybody and 50 for the job, the list holds one entry of 150.
			// Goods of other kinds are appended even if the list has them already.
			if (same != goods.end() && item.em_properties == EMProperties::MONEY) {
				same->count += item.count;
			} else {
				goods.push_back(item);
			}
		}
	};
	switch (em_guildMemberJob) {
	case EMGuildMemberJob::president: add(row.presidentRewards); break;
	case EMGuildMemberJob::governor:
	case EMGuildMemberJob::zhongjun: add(row.captaincyRewards); break;
	case EMGuildMemberJob::xianfeng: add(row.pioneerRewards); break;
	default: break;
	}
	return goods;
}

void reward(World& world, const CityKingGuild& guild, int place)
{
	const CityKing& king = world.of<CityKing>();
	const std::vector<Player*> members = membersOf(world, guild.id);
	const auto hasFought = [&king](const Player* member) { return king.fighters.contains(member->id); };
	const auto fighters = std::ranges::count_if(members, hasFought);
	const auto bounty = king.bounties.find(guild.id);
	// The division rounds down, and the rest isn't paid: 100 yuanbao among 3 fighters are 33 each.
	// Asking for fighters first avoids dividing by zero.
	const int share = bounty == king.bounties.end() || fighters == 0 ? 0 : static_cast<int>(bounty->second / fighters);
	for (Player* member : members) {
		// Members without a client get no mail, but those who fought were counted above, so their
		// shares are not spread over the others.
		if (!member->hasClient()) {
			continue;
		}
		for (const auto& row : world.server.design().getAllCityKingRewards()) {
			// A row covers the places from highRank to lowRank, both included; highRank is the
			// smaller number. Who joined the guild today gets nothing for its place.
			if (row->highRank <= place && place <= row->lowRank && !hasJoinedToday(*member)) {
				sendReward(*member, EMReward::BATTLE_STRIVE_RANK, rewardsOf(*row, member->membership.guildJob));
			}
		}
		// Paid apart from the rewards for the place, with a text of its own, and only to members
		// who have fought.
		if (share > 0 && hasFought(member)) {
			sendReward(*member, EMReward::BATTLE_STRIVE_RANK, {{.em_properties = EMProperties::MONEY, .count = share}},
			           LocaleGlobal::guildBounty);
		}
	}
}

void finish(World& world)
{
	CityKing& king = world.of<CityKing>();
	// Copied out of the war, since open replaces the war but hands the places on. They remain on
	// show until the next war is over.
	king.places = king.war.places();
	announce(world, king.ends(), EMAlertType::GUILDFIGHT_HUANGCHENG_END);
	const CityKingGuild& best = king.places.front();
	// A war that ended long ago, and is only now caught up on, brings its rewards but no
	// celebration.
	if (isRecent(world, king.ends())) {
		celebrate(*world.server.players.withId(best.user_id_admin),
		          {.em_alertType = EMAlertType::GUILD_FIGHT_BE_CHAMPION,
		           .name = best.name + "," + best.user_name_admin,
		           .isNewToHim = true});
	}
	// The number goes up after reward has taken it, so the first guild is rewarded for place 1.
	// Its news went out above; places 2 and 3 get theirs here.
	for (int place = 1; const CityKingGuild& guild : king.places) {
		if (place == 2 || place == 3) {
			announce(world, king.ends(), EMAlertType::GUILDFIGHT_HUANGCHENG_RESULT_TOP3, guild.name, place);
		}
		reward(world, guild, place++);
	}
	// By now isOn() is false, so this tells the clients that the war is over.
	world.push("pushSynActivityStatus", statusPush(world));
	emptySquare(world, square, king.ends());
}

void endRound(World& world)
{
	CityKing& king = world.of<CityKing>();
	// With no limit on the number, the duels still open are fought out here, before closeRound
	// counts the round.
	fightOut(world, king.war, std::numeric_limits<int>::max());
	for (CityKingMatch& match : king.war.matches) {
		if (match.turn == king.turn()) {
			match.closeRound();
		}
	}
	// After an even step, round() still gives the round that has just ended. The turn is closed
	// before the news, because they depend on the winner.
	if (king.round() == CityKingWar::rounds) {
		king.war.endTurn(king.turn());
		for (const CityKingMatch& match : king.war.matches) {
			if (match.turn == king.turn()) {
				tellOfMatch(world, match, match.red, match.winner == match.red ? won : lost);
				tellOfMatch(world, match, match.blue, match.winner == match.blue ? won : lost);
			}
		}
	}
	tellMatches(world);
	// pass has already counted this step, so after the last round the war is no longer on.
	if (!king.isOn()) {
		finish(world);
	}
}

void pass(World& world)
{
	constexpr int duelsEachSecond = 2;
	CityKing& king = world.of<CityKing>();
	if (!king.isOn()) {
		return;
	}
	// A loop, because several steps can be due at once, after a standstill or when endCityKing
	// moves the war back. Each is counted before it is carried out, as beginRound and endRound
	// read turn and round from steps.
	while (king.isOn() && king.due() <= world.server.now()) {
		++king.steps;
		king.isFighting() ? beginRound(world) : endRound(world);
	}
	// Within a round, duels are fought out a few at a time, so that the score grows gradually.
	// endRound does the rest.
	fightOut(world, king.war, duelsEachSecond);
	tellAttendance(world);
}

// Without enough guilds, there is no war.
bool open(World& world, std::int64_t begins)
{
	constexpr std::size_t fewest = 4;
	CityKing& king = world.of<CityKing>();
	std::vector<CityKingGuild> guilds;
	for (const int id : shortList(world)) {
		// A guild on the short list may be gone by now. It is passed over and doesn't count
		// towards the fewest.
		if (const Guild* const guild = world.of<Guilds>().withId(id)) {
			const Player& president = presidentOf(world, *guild);
			guilds.push_back({guild->id, guild->name, president.id, president.name, president.em_roleType,
			                  president.usedheroFashion});
		}
	}
	// Nothing has been changed up to here, so a refusal leaves a war that is on, or the last one,
	// as it was.
	if (king.isOn() || guilds.size() < fewest) {
		return false;
	}
	// Fields that aren't named start afresh: steps, fighters, bounties, contributions and
	// attendance. The places and planned must be handed on, or the ranking would be lost and the
	// latest Thursday forgotten.
	king = {.war = {.guilds = std::move(guilds)},
	        .begins = begins,
	        .places = std::move(king.places),
	        .planned = king.planned};
	// Needs the guilds, so it follows the assignment.
	king.war.beginTurn(1);
	emptySquare(world, square, begins);
	for (const CityKingGuild& guild : king.war.guilds) {
		for (Player* member : membersOf(world, guild.id)) {
			// Those who come add a little to the bounty. All leaders without a client do.
			constexpr int usual = 20;
			if (comesToWar(*member) || (!member->hasClient() && isLeader(*member))) {
				enterSquare(*member, square);
				// Ten members who come make a bounty of 200 before anybody has paid in.
				king.bounties[guild.id] += usual;
			}
		}
	}
	// Minutes are rounded up: 61 seconds are told as 2, and 60 as 1. A war whose beginning has
	// already passed isn't announced as coming.
	if (const std::int64_t secondsLeft = begins - world.server.now(); secondsLeft > 0) {
		announce(world, world.server.now(), EMAlertType::STRIVE_BATTLE_START_SOON, "",
		         static_cast<int>((secondsLeft + minute - 1) / minute));
	}
	world.push("pushSynActivityStatus", statusPush(world));
	return true;
}

// After a wrong clock. Whoever has fought is paid; a war that has only been announced is dropped.
void endWrongWar(World& world)
{
	CityKing& king = world.of<CityKing>();
	if (king.steps > 0) {
		return endCityKing(world);
	}
	// With begins back at 0, the war is no longer on and its rounds never become due. The places
	// and planned outlast it.
	king = {.places = std::move(king.places), .planned = king.planned};
	world.push("pushSynActivityStatus", statusPush(world));
}

// Requests

// Why a player can't enter the square. For a while after the last duel, those who still fought it may come back.
int refusalToEnter(const Player& player)
{
	// Callers take any value but 0 as a refusal, so SUCCESS has to be 0.
	const CityKing& king = player.world.of<CityKing>();
	if (player.guild_id == 0) {
		return EMError::GUILD_NOT_MEMBER;
	}
	// With begins at 0 there has been no war, and ends() would mean nothing. The minute after the
	// end lets the last fighters back into the square.
	if (king.begins == 0 || (!king.isOn() && player.server.now() > king.ends() + minute)) {
		return EMError::GUILD_BATTLE_ACTIVITE_END;
	}
	if (!king.war.has(player.guild_id)) {
		return EMError::GUILD_PERMISSION_NOT_ENOUGH;
	}
	return hasJoinedToday(player) ? EMError::GUILD_TODAY_JOIN_NOT_TO_PLAY_ACTIVITY : EMError::SUCCESS;
}

Reply enter(Player& player)
{
	if (const int refusal = refusalToEnter(player)) {
		return refusal;
	}
	// Who comes back without a result, for example because he has closed the game, has lost his duel.
	if (const OpenDuel open = duelOf(player); open.duel && open.own().isFighting) {
		open.duel->enter(open.isBlue, EMStriveMatchResultType::MATCH_FAILURE);
	}
	enterSquare(player, square);
	return {{"strivePreSceneInfo", matchRecord(player.world, player.guild_id)}};
}

void leave(Player& player)
{
	// Going out with an open duel counts as going to fight it. From here on, coming back without a
	// result is a defeat.
	if (const OpenDuel open = duelOf(player); open.duel) {
		open.own().isFighting = true;
	}
	leaveSquare(player, square);
}

// A guild with its place, a BattleStriveRankData.
Value placeRecord(const CityKingGuild& guild, int place)
{
	return Value::record({{"id", place},
	                      {"guildId", guild.id},
	                      {"guildName", guild.name},
	                      {"rank", place},
	                      {"adminId", guild.user_id_admin},
	                      {"adminName", guild.user_name_admin},
	                      {"adminSex", guild.em_roleType},
	                      {"adminFashionId", guild.fashion > 0 ? Value(guild.fashion) : Value()}});
}

Value placeRecords(const std::vector<CityKingGuild>& guilds, std::size_t most)
{
	Value records = Value::list();
	for (const CityKingGuild& guild : guilds) {
		// The number of records so far gives the place, so the guilds must come in the order of
		// their places. A list shorter than most is shown whole.
		if (records.size() < most) {
			records.append(placeRecord(guild, static_cast<int>(records.size()) + 1));
		}
	}
	return records;
}

Reply overview(Player& player)
{
	constexpr std::size_t podium = 3;
	const CityKing& king = player.world.of<CityKing>();
	const auto [em_activitystage, secondsLeft] = statusOf(player.world);
	return {{"actStatus", em_activitystage},
	        {"leftTime", secondsLeft},
	        {"canEnter", king.isOn() && !refusalToEnter(player)},
	        {"ranks", placeRecords(king.places, podium)},
	        {"enterFinalist", king.war.has(player.guild_id)}};
}

Reply guildCard(Player& player, int guild_id)
{
	const Guild* const guild = player.world.of<Guilds>().withId(guild_id);
	if (!guild) {
		return EMError::GUILD_NOT_EXIST;
	}
	const std::vector<CityKingGuild>& places = player.world.of<CityKing>().places;
	const auto place = std::ranges::find(places, guild_id, &CityKingGuild::id);
	// Counted from 1; 0 tells that the guild had no place in the latest war.
	return {{"guild", guildRecord(player.world, *guild)},
	        {"guildMemberVOs", memberRecords(player.world, guild_id)},
	        {"rank", place == places.end() ? 0 : place - places.begin() + 1}};
}

Reply allMatches(Player& player)
{
	const CityKing& king = player.world.of<CityKing>();
	Value matches = Value::list();
	for (const CityKingMatch& match : king.war.matches) {
		// The ids are numbered from 1 in the order of the matches, since the new record is made
		// before the list grows.
		matches.append(Value::record({{"id", matches.size() + 1},
		                              {"serverId", player.server_id},
		                              {"turn", match.turn},
		                              {"group", match.group},
		                              {"redGuildId", match.red},
		                              {"redGuildName", king.war.nameOf(match.red)},
		                              {"redScore", match.redScore},
		                              {"blueGuildId", match.blue},
		                              {"blueGuildName", king.war.nameOf(match.blue)},
		                              {"blueScore", match.blueScore},
		                              {"matchType", match.em_striveBattleMatchType},
		                              {"winId", match.winner}}));
	}
	return {{"lastDatas", !king.isOn()},
	        {"beInTurn", king.turn()},
	        {"finalistGuilds", placeRecords(king.war.guilds, king.war.guilds.size())},
	        {"allFightRecords", matches}};
}

// The guild that the player's own one meets, or 0.
int opponentOf(const Player& player)
{
	const CityKingMatch* const match = player.world.of<CityKing>().war.matchOf(player.guild_id);
	return !match ? 0 : match->red == player.guild_id ? match->blue : match->red;
}

Reply attendance(Player& player, int guild_id)
{
	return {{"memberVos", attendanceRecords(player.world, guild_id, square)},
	        {"inSceneNum", membersThere(player.world, guild_id).size()},
	        {"memberNum", membersOf(player.world, guild_id).size()}};
}

// The bounty

int priceOf(int contribution)
{
	constexpr int step = 20;
	// Each contribution costs more than the one before: 20, 40, then 60 yuanbao, 120 in all for
	// three.
	return step * (contribution + 1);
}

Reply bountyOf(Player& player)
{
	CityKing& king = player.world.of<CityKing>();
	if (!king.isOn() || !king.war.has(player.guild_id)) {
		return EMError::GUILD_BATTLE_ACTIVITE_END;
	}
	// Who has not paid in yet gets an entry of 0 here, and with it the first price of 20.
	const int contributed = king.contributions[player.id];
	return {{"feeNum", king.bounties[player.guild_id]},
	        {"myContributeNum", contributed},
	        {"costMoney", priceOf(contributed)}};
}

Reply addToBounty(Player& player)
{
	CityKing& king = player.world.of<CityKing>();
	if (!king.isOn() || !king.war.has(player.guild_id)) {
		return EMError::GUILD_BATTLE_ACTIVITE_END;
	}
	int& contributed = king.contributions[player.id];
	// Fixed before the purchase, so that the bounty and the news get the sum the player was asked
	// for, and not the price of the next contribution.
	const int price = priceOf(contributed);
	if (const int refusal = player.buy(
	        {.count = contributed, .most = PubDesignGlobal::GUILD_FIGHT_FEE_ADD_TIMES, .price = price * 1.0})) {
		return refusal;
	}
	king.bounties[player.guild_id] += price;
	announceTo(player.world, player.server.now(), player.guild_id, EMAlertType::BUY_GUILD_FIGHT_FEE, player.name,
	           price);
	// The answer is read afresh and so shows the new bounty and the price of the next
	// contribution.
	return bountyOf(player);
}

// Results

Value duelRecord(const Players& players, const CityKingDuel& duel)
{
	const auto nameOf = [&players](const Duellist& duellist) {
		// A side of a duel can be without a player, with the id 0. Such a side gets an empty name,
		// as there is nobody to look up.
		return duellist.user_id > 0 ? players.withId(duellist.user_id)->name : "";
	};
	return Value::record({{"matchType", duel.em_striveGroupType},
	                      {"redUserId", duel.red.user_id},
	                      {"redUserName", nameOf(duel.red)},
	                      {"redJob", duel.red.guildJob},
	                      {"blueUserId", duel.blue.user_id},
	                      {"blueUserName", nameOf(duel.blue)},
	                      {"blueJob", duel.blue.guildJob},
	                      {"winUserId", duel.winner()}});
}

// The latest round of the player's guild.
Reply report(Player& player)
{
	CityKing& king = player.world.of<CityKing>();
	const CityKingMatch* const match = king.war.matchOf(player.guild_id);
	if (!match) {
		return EMError::GUILD_BATTLE_ACTIVITE_END;
	}
	Value duels = Value::list();
	for (const CityKingDuel& duel : match->duels) {
		duels.append(duelRecord(player.server.players, duel));
	}
	// A match of an earlier turn is over, so its latest round is the last one. Before the war's
	// first round, turn() is 0 and matches no match, and round 1 is given.
	return {{"round", match->turn == king.turn() ? king.round()
	                  : king.steps == 0          ? 1
	                                             : CityKingWar::rounds},
	        {"redGuildId", match->red},
	        {"redGuildName", king.war.nameOf(match->red)},
	        {"redScore", match->pointsOf(false)},
	        {"blueGuildId", match->blue},
	        {"blueGuildName", king.war.nameOf(match->blue)},
	        {"blueScore", match->pointsOf(true)},
	        {"report", duels}};
}

// Late and repeated results change nothing.
void enterResult(Player& player, int turn, int group, int em_striveMatchResultType)
{
	const OpenDuel open = duelOf(player);
	// The client names the turn and group from its invitation. They must fit the duel that is open
	// now, and the result must be a known one, or the call is ignored.
	if (open.duel && open.match->turn == turn && open.match->group == group &&
	    EMStriveMatchResultType::constains(em_striveMatchResultType)) {
		open.duel->enter(open.isBlue, em_striveMatchResultType);
	}
}

const Feature cityKing([](Answers& answer) {
	answer.eachSecond([](World& world) {
		constexpr int thursday = 4;
		CityKing& king = world.of<CityKing>();
		// Comes before openWeekly, because open refuses while a war is on, and one from a wrong
		// clock could stay on for long.
		if (king.isOn() && world.server.isFromWrongClock(king.begins)) {
			endWrongWar(world);
		}
		openWeekly(world, thursday, king.planned, king.begins, open);
		pass(world);
	});
	answer("queryStriveBattleStatus",
	       [](Player& player) { player.push("pushSynActivityStatus", statusPush(player.world)); });
	answer("queryStriveBattleSimpleInfo", overview);
	answer("queryOneGuildInRankInfo", guildCard);
	answer("queryAllFightRank", [](Player& player) {
		const std::vector<CityKingGuild>& places = player.world.of<CityKing>().places;
		return Reply{{"ranks", placeRecords(places, places.size())}};
	});
	answer("queryAllFightRecords", allMatches);
	answer("enterPreStriveBattleScene", enter);
	answer("leavePreStriveBattleScene", leave);
	answer("queryGuildMemberInStriveSceneInfos", [](Player& player) {
		Reply reply = attendance(player, player.guild_id);
		reply.values.set("opponentGuildId", opponentOf(player));
		return reply;
	});
	answer("queryOpponentGuildMemberInStriveSceneInfos",
	       [](Player& player) { return attendance(player, opponentOf(player)); });
	answer("queryGuildFeeInfo", bountyOf);
	answer("contributeGuildFee", addToBounty);
	answer("queryOneRoundReport", report);
	answer("striveOneSideMatchEnd", enterResult);
});

} // namespace

bool openCityKing(World& world, int minutes)
{
	return open(world, world.server.now() + minutes * minute);
}

void endCityKing(World& world)
{
	CityKing& king = world.of<CityKing>();
	// Moves the war back so that it ends now. If six rounds were to begin in 300 seconds, the end
	// is 1000 seconds away, and begins becomes now - 700. All steps are then due, and pass takes
	// them in one go. A war that has ended is not moved.
	king.begins -= std::max<std::int64_t>(king.ends() - world.server.now(), 0);
	pass(world);
}

void inviteToDuel(Player& player)
{
	// Who begins later can't end his duel before the round is over.
	constexpr int timeToBegin = 25;
	const CityKing& king = player.world.of<CityKing>();
	const OpenDuel open = duelOf(player);
	// For a round that began at second 0 and ends at 100, invitations go out up to second 25.
	// Rounds that pass only catches up on are too old for them.
	if (open.duel && player.server.now() <= king.due() - CityKing::duelTime + timeToBegin) {
		player.push("pushInviteUserToEnterStriveFightScene",
		            {open.match->turn, open.match->group, snapshotOf(*player.server.players.withId(open.opponent()))});
	}
}

bool isCityKingOn(const World& world)
{
	return world.of<CityKing>().isOn();
}

} // namespace practice

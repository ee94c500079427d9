/*
 * Answers the client's requests about a player's tour teams and about the companion who may join a
 * tour. Team members are read through teamsOf, which first clears heroes the player no longer
 * owns, and a changed team is stored only after the whole set has passed refusalOf. The search for
 * company runs over Invitations, which the world shares: invite opens an entry, and accompany
 * closes it and notes the companion, called either by join or by the timer joinThoseWhoWait. A new
 * preparation forgets both.
 */
#include "practice/answers/TourTeams.h"

#include "kq/vo/LineUp.h"
#include "practice/Answers.h"
#include "practice/Guilds.h"
#include "practice/Server.h"
#include "practice/Unlocked.h"
#include "practice/answers/Tours.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/State.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <cstdlib>
#include <span>
#include <utility>

using engine::Value;

namespace practice {

namespace {

bool hasBeauty(const Player& player, int id)
{
	const auto beauty = std::ranges::find(player.beauty, id, &packed::Beauty::id);
	return beauty != player.beauty.end() && beauty->called;
}

bool hasHero(const Player& player, int id)
{
	const auto hero = std::ranges::find(player.heroes, id, &packed::Hero::id);
	return hero != player.heroes.end() && hero->owned;
}

// Heroes leave their teams when the player gives them up.
TourTeams& teamsOf(Player& player)
{
	TourTeams& teams = player.of<TourTeams>();
	// Writes 0 over a missing hero instead of removing him, so the others keep their places: 7, 8,
	// 9 becomes 7, 0, 9 once hero 8 is gone.
	const auto removeMissing = [&player](std::span<int> heroes) {
		std::ranges::replace_if(
		    heroes, [&player](int id) { return !hasHero(player, id); }, 0);
	};
	for (TourTeam& team : teams.all) {
		removeMissing(team.mainHeroes);
		removeMissing(team.partners);
	}
	return teams;
}

template <class Record>
Value packIds(std::span<const int> ids)
{
	std::vector<Record> records;
	for (const int id : ids) {
		records.push_back({id});
	}
	return pack(records);
}

// The teams as SearchTeamData, the first one first.
Value recordsOf(Player& player)
{
	Value records = Value::list();
	for (const TourTeam& team : teamsOf(player).all) {
		const std::size_t number = records.size() + 1;
		records.append(Value::record({{"id", number},
		                              {"userId", player.id},
		                              {"teamIndex", number},
		                              {"battleBeautys", packIds<packed::Id>(team.beauties)},
		                              {"battleMainHeroes", packIds<packed::HeroId>(team.mainHeroes)},
		                              {"battleAffilicateHeroes", packIds<packed::HeroId>(team.partners)}}));
	}
	return records;
}

int heroAt(const TourTeam& team, const TeamSlot& slot)
{
	// Places and partner numbers count from 1, the arrays from 0.
	return slot.partner == 0 ? team.mainHeroes[slot.place - 1] : team.partners[slot.partnerNumber() - 1];
}

// Nobody can travel in two teams or stand in two places of one.
bool areDifferent(std::vector<int> ids)
{
	// Empty places may repeat, so the zeros go first. Sorting then puts equal ids side by side: 5,
	// 0, 0, 7 passes, while 5, 0, 5 fails.
	std::erase(ids, 0);
	std::ranges::sort(ids);
	return std::ranges::adjacent_find(ids) == ids.end();
}

// An EMError if these can't be the player's teams. Only the members of the new team need to be checked one by one.
int refusalOf(const Player& player, const TourTeams& teams, const TourTeam& team)
{
	// The caller must already have put the new team into teams, because the search for duplicates
	// below looks only there.
	for (const int beauty : team.beauties) {
		if (beauty && !hasBeauty(player, beauty)) {
			return EMError::PARAM_ERROR;
		}
	}
	for (const TeamSlot& slot : teamSlots) {
		const int hero = heroAt(team, slot);
		if (hero && !hasHero(player, hero)) {
			return EMError::HERO_NOT_EXIST;
		}
		if (hero && player.level < slot.requiredLevel()) {
			return EMError::NOT_ENOUGH_LEVEL;
		}
	}
	// Beauties and heroes are gathered apart, so a beauty and a hero with the same number don't
	// clash.
	std::vector<int> beauties;
	std::vector<int> heroes;
	for (const TourTeam& each : teams.all) {
		beauties.insert(beauties.end(), each.beauties.begin(), each.beauties.end());
		heroes.insert(heroes.end(), each.mainHeroes.begin(), each.mainHeroes.end());
		heroes.insert(heroes.end(), each.partners.begin(), each.partners.end());
	}
	return areDifferent(beauties) && areDifferent(heroes) ? EMError::SUCCESS : EMError::PARAM_ERROR;
}

void readIds(const Value& list, std::span<int> ids)
{
	for (std::size_t place = 0; place < ids.size(); ++place) {
		ids[place] = list[static_cast<std::int64_t>(place) + 1].toInt();
	}
}

Reply saveTeam(Player& player, int number, Value beauties, Value mainHeroes, Value partners)
{
	TourTeams& teams = teamsOf(player);
	if (number < 1 || number > std::ssize(teams.all)) {
		return EMError::PARAM_ERROR;
	}
	TourTeam team;
	readIds(beauties, team.beauties);
	readIds(mainHeroes, team.mainHeroes);
	readIds(partners, team.partners);
	// The check runs on a copy in which the new team has replaced the old one. Heroes who merely
	// change places within their team therefore aren't counted twice, and a refusal leaves the
	// stored teams as they were.
	TourTeams changed = teams;
	changed.all[number - 1] = team;
	const int refusal = refusalOf(player, changed, team);
	if (!refusal) {
		teams = changed;
	}
	return refusal;
}

// Also runs at the start of each preparation, so neither a companion nor an open invitation
// carries over from an earlier one.
void endPreparation(Player& player)
{
	player.of<TourTeams>().companion = 0;
	player.world.of<Invitations>().open.erase(player.id);
}

Reply prepare(Player& player)
{
	endPreparation(player);
	std::vector<packed::State> marks;
	for (int team = 1; team <= std::ssize(player.of<TourTeams>().all); ++team) {
		marks.push_back({isOnTour(player, team)});
	}
	return {{"searchTeams", recordsOf(player)}, {"teamTourMarks", pack(marks)}};
}

// Offers the other members of the player's guild to join his next tour.
void invite(Player& player)
{
	player.world.of<Invitations>().open[player.id] = player.server.now();
	const int tour = player.searchTourNum + 1;
	for (Player* const member : membersOf(player.world, player.guild_id)) {
		if (member != &player) {
			member->push("pushAlerts",
			             {EMAlertType::FRIENDINVITATE_SEARCHTEAM, player.name, 0, 0, 0, tour, player.id, 0});
		}
	}
}

void accompany(Player& owner, const Player& companion)
{
	owner.of<TourTeams>().companion = companion.id;
	// The invitation has to end as soon as there is a companion, or the timer could later replace
	// him with a neighbour.
	owner.world.of<Invitations>().open.erase(owner.id);
	owner.push("pushNoticeUserAddFriendInfoToSearchWindow",
	           {companion.id, companion.name, companion.fightValue(), pack(companion.usedHeroes)});
}

Reply join(Player& player, int ownerId)
{
	Player* const owner = player.server.players.withId(ownerId);
	if (!owner || owner == &player || &owner->world != &player.world) {
		return EMError::PARAM_ERROR;
	}
	if (player.helpSearchNum >= PubDesignGlobal::SEARCH_TOUR_HELP_MAX_NUM) {
		return EMError::NOT_ENOUGH_FREE_TIMES;
	}
	// Has to come before the check of the invitation. That is erased when somebody joins, so
	// whoever comes second would hear that the time is up instead of that the team is full.
	if (owner->of<TourTeams>().companion) {
		return EMError::SEARCH_JOIN_FAIL_TEAM_FULL;
	}
	const bool isThere = !owner->hasClient() || owner->online();
	// Without the first condition two players whose guild_id is 0 would count as members of one
	// guild.
	const bool isAsked = player.guild_id > 0 && player.guild_id == owner->guild_id;
	if (!isThere || !isAsked || !player.world.of<Invitations>().open.contains(ownerId)) {
		return EMError::SEARCH_JOIN_FAIL_TIMEOUT;
	}
	accompany(*owner, player);
	++player.helpSearchNum;
	return player.trade({}, {{.em_properties = EMProperties::COIN, .count = PubDesignGlobal::SEARCH_FRIEND_GET_COIN}});
}

// A lord without a client, if possible from the player's guild, whose level is the closest. Null if there is none.
Player* neighbourOf(const Player& player)
{
	const std::vector<Player*> lords = player.world.neighbours();
	// Pairs compare their first part first, and false is less than true. For a player of level 30
	// a guild member of level 50 gives (false, 20) and wins against a stranger of level 30 with
	// (true, 0).
	const auto closest = std::ranges::min_element(lords, {}, [&player](const Player* lord) {
		return std::pair(lord->guild_id != player.guild_id, std::abs(lord->level - player.level));
	});
	return closest == lords.end() ? nullptr : *closest;
}

// Who has asked in vain for a while rides with a neighbour. Other people get more time to answer.
void joinThoseWhoWait(World& world)
{
	constexpr int patienceAlone = 5;
	constexpr int patience = 60;
	const std::int64_t now = world.server.now();
	// Goes through a copy, because accompany erases from the map itself.
	for (const auto& [id, since] : std::map(world.of<Invitations>().open)) {
		Player* const owner = world.server.players.withId(id);
		const bool isAlone = std::ranges::count_if(world.players(), &Player::online) < 2;
		// Who asked at second 100 gets a neighbour from 105 on if fewer than two players of the
		// world are online, otherwise from 160 on. The entry of an owner who is offline stays
		// open.
		if (!owner->online() || now < since + (isAlone ? patienceAlone : patience)) {
			continue;
		}
		if (const Player* const neighbour = neighbourOf(*owner)) {
			accompany(*owner, *neighbour);
		}
	}
}

// Once a day a member without a client looks for company, when somebody of his guild is there who can help.
void askForCompany(World& world)
{
	constexpr int firstPause = 5 * 60;
	const std::int64_t now = world.server.now();
	Invitations& invitations = world.of<Invitations>();
	if (invitations.nextAt == 0) {
		invitations.nextAt = now + firstPause;
	}
	invitations.nextAt = std::min(invitations.nextAt, world.dayEnds() + firstPause);
	if (now < invitations.nextAt) {
		return;
	}
	// As long as nobody fits, nextAt stays in the past and the search is repeated each second.
	const auto helper = std::ranges::find_if(world.players(), [](const Player* player) {
		return player->online() && player->guild_id > 0 && isUnlocked(*player, EMFunction::research_tour);
	});
	Player* const neighbour = helper == world.players().end() ? nullptr : neighbourOf(**helper);
	// The helper's guild is preferred, so a neighbour from elsewhere means that the guild has
	// none.
	if (neighbour && neighbour->guild_id == (*helper)->guild_id) {
		invitations.nextAt = world.dayEnds() + firstPause;
		// A companion left from an earlier invitation would make join refuse everybody because the
		// team is full.
		endPreparation(*neighbour);
		invite(*neighbour);
	}
}

const Feature tourTeams([](Answers& answer) {
	answer("searchTeams", [](Player& player) { return Reply{{"searchTeams", recordsOf(player)}}; });
	answer("saveSearchTeam", saveTeam);
	answer("userPreToSearchTour", prepare);
	answer("userCancelToSearchTour", endPreparation);
	answer("userSendInviteSearch", invite);
	answer("friendAskHelpUserToSearch", join);
	answer.eachDay([](Player& player) { player.helpSearchNum = 0; });
	answer.eachSecond(joinThoseWhoWait);
	answer.eachSecond(askForCompany);
});

} // namespace

} // namespace practice

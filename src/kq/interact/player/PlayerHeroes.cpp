/*
 * Builds the hero lists and the battle team from the packed columns of the record. Three derived
 * values rest on one another: the heroes by number, then the team, which is looked up among the
 * owned heroes, and then the display order, which needs both. Their getters pass the current
 * record to Derived::of. setHeroStars is the one method here that writes to the record.
 */
#include "kq/interact/player/PlayerHeroes.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Lords.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/HeroStars.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using engine::Value;

namespace {

// Heroes without a design row are left out.
PlayerHeroes::Heroes decodeHeroes(const User& user)
{
	PlayerHeroes::Heroes heroes;
	for (const auto& record : unpack<packed::Hero>(user.heroes)) {
		if (const auto row = PubModel::getInstance().getHero(record.id)) {
			(record.owned ? heroes.owned : heroes.fragments)[record.number] =
			    std::make_shared<LevelHeroDM>(row, record.number, record);
		}
	}
	return heroes;
}

HeroPtr findById(const std::map<int, HeroPtr>& heroes, int id)
{
	// The map's key is the hero's number, so the ids have to be compared one by one.
	const auto found = std::ranges::find_if(heroes, [id](const auto& entry) { return entry.second->id == id; });
	return found == heroes.end() ? nullptr : found->second;
}

// The team comes before all others, and higher classes before lower ones. Within a class, the team's main heroes come
// first, then their partners place by place; the others follow by quality and level.
double displayKey(const LevelHeroDM& hero, const LineUp& team)
{
	constexpr double inTeam = 100'000'000;
	const int heroClass = Utils::getHeroClass(hero);
	for (int place = 1; place <= std::ssize(team.places); ++place) {
		const auto& [main, partners] = team.places[place - 1];
		if (main && main->id == hero.id) {
			return inTeam * (4 + heroClass);
		}
		for (int partner = 1; partner <= std::ssize(partners); ++partner) {
			if (partners[partner - 1] && partners[partner - 1]->id == hero.id) {
				// In class 2, a main hero has 600 million, the first partner at place 1 has 490
				// million, the second has 480 million, and the first partner at place 2 has 390
				// million.
				return inTeam * (4 - place - 0.1 * partner + heroClass);
			}
		}
	}
	// A quality above 10 is divided by ten, so 35 counts as 3.5 and comes between 3 and 4.
	const double quality = hero.qualityLevel > 10 ? hero.qualityLevel / 10.0 : hero.qualityLevel;
	return quality * 1'000'000 + hero.level * 1000 + hero.heroIndex + heroClass * 10'000'000;
}

template <class Key>
std::vector<HeroPtr> sorted(const std::map<int, HeroPtr>& heroes, Key key)
{
	std::vector<HeroPtr> all;
	for (const auto& [number, hero] : heroes) {
		all.push_back(hero);
	}
	// The sort is stable, so heroes with equal keys, such as the main heroes of one class, stay in
	// the order of their numbers.
	std::ranges::stable_sort(all, std::greater(), key);
	return all;
}

} // namespace

PlayerHeroes::PlayerHeroes()
    : heroes({&User::heroes}, decodeHeroes),
      lineUp({&User::heroes, &User::usedHeroes, &User::affiliateHeros},
             [this](const User& user) {
	             // The team depends on the owned heroes as well, which is why User::heroes is
	             // among the fields listed above.
	             const auto& owned = getAllLevelHeroDMs().owned;
	             LineUp team;
	             for (const auto& main : unpack<packed::Hero>(user.usedHeroes, PubDesignGlobal::MAX_USED_HERO_COUNT)) {
		             // Numbers count from 1. A hero who isn't owned leaves null here, which
		             // displayKey allows for.
		             team.places[main.number - 1].main = findById(owned, main.id);
	             }
	             for (const auto& partner :
	                  unpack<packed::HeroId>(user.affiliateHeros, PubDesignGlobal::AFFILIATE_HERO_TOTAL_NUM)) {
		             team.partner(partner.number) = findById(owned, partner.id);
	             }
	             return team;
             }),
      order({&User::heroes, &User::usedHeroes, &User::affiliateHeros}, [this](const User&) {
	      const auto& [owned, fragments] = getAllLevelHeroDMs();
	      const LineUp& team = getLineUp();
	      const auto fragmentKey = [](const HeroPtr& hero) {
		      // Quality 3 and index 7 in class 1 give 10,000,307. Quality outweighs the index as
		      // long as indexes stay below 100.
		      return hero->heroDM->info->quality * 100 + hero->heroIndex + Utils::getHeroClass(*hero) * 10'000'000;
	      };
	      return Order{sorted(owned, [&team](const HeroPtr& hero) { return displayKey(*hero, team); }),
	                   sorted(fragments, fragmentKey)};
      })
{
}

const PlayerHeroes::Heroes& PlayerHeroes::getAllLevelHeroDMs() const
{
	return heroes.of(record());
}

const PlayerHeroes::Order& PlayerHeroes::getHeroesByorder() const
{
	return order.of(record());
}

const LineUp& PlayerHeroes::getLineUp() const
{
	return lineUp.of(record());
}

HeroPtr PlayerHeroes::getLevelHeroDMById(int heroId) const
{
	return findById(getAllLevelHeroDMs().owned, heroId);
}

// Needs user to be set, since it writes to that record.
void PlayerHeroes::setHeroStars(const packed::HeroStars& hero)
{
	const auto heroes = unpack<packed::HeroStars>(user->heroStars);
	const auto known = std::ranges::find(heroes, hero.id, &packed::HeroStars::id);
	// Positions count from 1. An unknown hero gets the one after the last: with three entries,
	// that is 4.
	packed::overwrite(user->heroStars, {known - heroes.begin() + 1, packed::HeroStars::length}, packed::write(hero));
}

std::map<int, int> PlayerHeroes::getHeroStarsInfo() const
{
	return lords::getHeroStarsInfoByData(record().heroStars);
}

int Utils::getHeroClass(const LevelHeroDM& hero)
{
	// Fame is tested first, so a famous general below PURPLE still has class 3.
	return hero.heroDM->info->is_famous_general == 1 ? 3 : hero.qualityLevel >= EMHeroQuality::PURPLE ? 2 : 1;
}

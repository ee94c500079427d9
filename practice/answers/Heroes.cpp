/*
 * Puts heroes into the battle team, as main heroes or as their partners. Both requests check the
 * slot first, then let refusalOf judge the hero, and write only if nothing is refused. A main slot
 * holds a copy of the hero's whole record, a partner slot only his id.
 */
#include "kq/vo/LineUp.h"
#include "practice/Answers.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroId.h"

#include <algorithm>

namespace practice {

namespace {

// An EMError if this hero may not join the team in this slot.
int refusalOf(const Player& player, const TeamSlot& slot, const packed::Hero* hero)
{
	if (!hero || !hero->owned) {
		return EMError::HERO_NOT_EXIST;
	}
	// Looks through main heroes and partners alike, the target slot included. To move a hero, the
	// client has to empty his old slot first.
	const bool isInTeam = std::ranges::count(player.usedHeroes, hero->id, &packed::Hero::id) > 0 ||
	                      std::ranges::count(player.affiliateHeros, hero->id, &packed::HeroId::id) > 0;
	return player.level < slot.requiredLevel() ? EMError::NOT_ENOUGH_LEVEL
	       : isInTeam                          ? EMError::PARAM_ERROR
	                                           : EMError::SUCCESS;
}

// The number 0 empties the slot.
Reply updateUsedHero(Player& player, int place, int heroIndex)
{
	packed::Hero* const slot = player.usedHeroes[place];
	if (!slot) {
		return EMError::INDEX_OUT_OF_RANGE;
	}
	const packed::Hero* const hero = player.heroes[heroIndex];
	const int refusal = heroIndex == 0 ? EMError::SUCCESS : refusalOf(player, {place}, hero);
	if (!refusal) {
		*slot = hero ? *hero : packed::Hero();
	}
	return refusal;
}

Reply handleAffiliateHeros(Player& player, int place, int partner, int heroId)
{
	constexpr int partners = 3;
	// The main slot only has to exist; it may be empty. These checks also keep partnerNumber
	// within the list below, where its result is used without a check.
	if (!player.usedHeroes[place] || partner < 1 || partner > partners) {
		return EMError::INDEX_OUT_OF_RANGE;
	}
	const TeamSlot slot{place, partner};
	// Partners are chosen by id, not by number as main heroes are, so the record has to be
	// searched for.
	const auto hero = std::ranges::find(player.heroes, heroId, &packed::Hero::id);
	const packed::Hero* const known = hero == player.heroes.end() ? nullptr : &*hero;
	const int refusal = heroId == 0 ? EMError::SUCCESS : refusalOf(player, slot, known);
	if (!refusal) {
		player.affiliateHeros[slot.partnerNumber()]->id = heroId;
	}
	return refusal;
}

const Feature heroes([](Answers& answer) {
	answer("updateUsedHero", updateUsedHero);
	answer("handleAffiliateHeros", handleAffiliateHeros);
});

} // namespace

} // namespace practice

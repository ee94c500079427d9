#include "practice/SamplePlayer.h"

#include "vtk/pub/PubDesign.h"

namespace practice {

namespace {

// Collections in which every place or kind has its own record, also when it is empty.
void layOut(PlayerRecord& player)
{
	player.heroPackNum = PubDesign::USER_DEFAULT_HERO_PACK_NUM;
	player.usedHeroes.resize(PubDesign::MAX_USED_HERO_COUNT);
	player.affiliateHeros.resize(PubDesign::MAX_USED_HERO_COUNT * 3);
	player.itemPackNum = PubDesign::USER_DEFAULT_ITEM_PACK_NUM;
	player.items.resize(player.itemPackNum);
	player.usedEquips.resize(5);
	player.usedWears.resize(PubDesign::MAX_USED_WEAR_NUM);
	player.cimeliaPackNum = PubDesign::USER_DEFAULT_CINEMLIA_PACK_NUM;
	player.cimeliaStep = 1;
	for (int id = 1; id <= PubDesign::MAX_GEM_PACK_NUM; ++id) {
		player.gems.add({.id = id});
	}
	constexpr int unlearned = 100;
	player.skills.resize(4, {.levels = {unlearned, unlearned, unlearned, unlearned, unlearned}});
	player.mission.id = 1;
	player.gcldDailyData.city = 1;
}

} // namespace

PlayerRecord samplePlayer(int level)
{
	PlayerRecord player;
	layOut(player);
	player.level = level;
	player.coin = 10000 * level;
	player.money = 100 * level;
	player.life.amount = PubDesign::USER_MAX_LIFE;
	player.energy.amount = PubDesign::USER_MAX_ENERGY;
	player.styleTicket.amount = PubDesign::USER_MAX_STYLE_TICKET;
	return player;
}

} // namespace practice

/*
 * Answers the tavern's requests: drawing heroes and other prizes for coins or yuanbao, and
 * claiming a hero once enough yuanbao has been spent. For a recruit request, the price is settled
 * first, then a Draws object collects the goods of the whole request, and Player::give hands them
 * over against the price. Counters, waiting times and the announcement follow only if that
 * succeeds. The spending recorded there later decides which heroes can be claimed. Draws keeps its
 * own set of owned heroes, so a hero drawn twice in one request becomes props the second time.
 */
#include "practice/answers/Tavern.h"

#include "engine/NearestInt.h"
#include "kq/dm/ActivityDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/SlotsBlessDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Recruiting.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/Trade.h"
#include "practice/answers/News.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMRecruit.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/packed/ActivityHero.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/Item.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <array>
#include <memory>
#include <set>

namespace practice {

namespace {

using Design = PubDesignGlobal;

// What a draw brings if it doesn't bring a hero. Some prizes are one of several kinds.
struct Prize {
	int em_properties;
	int firstId;
	int lastId;
	int count;
};

// How heroes are drawn, either for coins or for yuanbao.
struct Table {
	double heroChance;
	// A pointer to the weight column lets both tables share the code in anyHero.
	double HeroInfoColumns::*weight;
	// The first draw brings this hero.
	int firstHero;
	// All of them are worth about the same.
	std::array<Prize, 4> prizes;
};

const Table forCoin{0.15,
                    &HeroInfoColumns::recruit_normal_weight,
                    Design::FIRST_COIN_RECRUIT_HERO_ID,
                    {{{EMProperties::HERO_SOUL, 0, 0, 4500},
                      {EMProperties::PROP, EMProp::EQUIP_BREAK_QIANGHUASHI, EMProp::EQUIP_BREAK_QIANGHUASHI, 15},
                      {EMProperties::PROP, EMProp::HERO_BREAK_JIN_ZHAN_PHYSICS, EMProp::HERO_BREAK_YUAN_CHENG_MAGIC, 3},
                      {EMProperties::PROP, EMProp::BEAUTY_HONGYUERZHUI, EMProp::BEAUTY_HANYUBUYAO, 60}}}};
const Table forMoney{
    0.6,
    &HeroInfoColumns::recruit_super_weight,
    Design::FIRST_MONEY_RECRUIT_HERO_ID,
    {{{EMProperties::PROP, EMProp::EQUIP_BREAK_QIANGHUASHI, EMProp::EQUIP_BREAK_QIANGHUASHI, 750},
      {EMProperties::PROP, EMProp::HERO_BREAK_JIN_ZHAN_PHYSICS, EMProp::HERO_BREAK_YUAN_CHENG_MAGIC, 150},
      {EMProperties::PROP, Design::HERO_BREAK_COMMON_PROP_ID, Design::HERO_BREAK_COMMON_PROP_ID, 150},
      {EMProperties::PROP, EMProp::BEAUTY_BREAK_NVWASHI, EMProp::BEAUTY_BREAK_NVWASHI, 50}}}};

// Null if no activity of this kind (EMActivity) runs.
Found<ActivityDM> findActivity(const Server& server, int em_activity)
{
	const auto& running = server.activities();
	// If several activities of the kind run, the first in the list counts.
	const auto found = std::ranges::find_if(
	    running, [em_activity](const engine::Value& activity) { return activity["em_activity"] == em_activity; });
	return found == running.end() ? nullptr : std::make_shared<ActivityDM>(*found);
}

// Draws for one request.
class Draws {
public:
	Draws(Player& player, const Table& table);

	void draw(bool mustBePurple);
	bool hasPurple() const { return isPurpleDrawn; }
	// A hero whom the player has already becomes props.
	void addHero(int id);
	Goods goods;

private:
	int anyHero(int lowestQuality);

	// These are references, so the player, his server and the table must outlive the object. It is
	// made for a single request.
	const PubModel& design;
	engine::Random& dice;
	const Table& table;
	std::set<int> owned;
	// Heroes who are twice as likely during an activity.
	std::set<int> likely;
	bool isPurpleDrawn = false;
};

Draws::Draws(Player& player, const Table& table) : design(player.design()), dice(player.server.dice), table(table)
{
	for (const packed::Hero& hero : player.heroes) {
		// The list can also hold heroes who aren't owned, and those must not turn into props when
		// drawn.
		if (hero.owned) {
			owned.insert(hero.id);
		}
	}
	if (const auto activity = findActivity(player.server, EMActivity::RECRUIT_HERO_PROB_CHANGE)) {
		for (const packed::ActivityHero& hero : activity->heroDropChange) {
			likely.insert(hero.heroId);
		}
	}
}

void Draws::draw(bool mustBePurple)
{
	// The first hero takes precedence over chance and over mustBePurple. As addHero marks him as
	// owned, he comes at most once, and by the tenth draw he can't take the place of the
	// guaranteed purple hero.
	if (!owned.contains(table.firstHero)) {
		// A roll of 0.5 brings a hero for yuanbao, where the limit is 0.6, but a prize for coins,
		// where it is 0.15.
		addHero(table.firstHero);
	} else if (mustBePurple || dice.real() < table.heroChance) {
		addHero(anyHero(mustBePurple ? EMHeroQuality::PURPLE : 0));
	} else {
		// Both bounds of whole are included, hence the size - 1. If firstId equals lastId, the
		// second roll can give just that id.
		const Prize& prize = table.prizes[dice.whole(0, table.prizes.size() - 1)];
		goods.push_back({.em_properties = prize.em_properties,
		                 .id = static_cast<int>(dice.whole(prize.firstId, prize.lastId)),
		                 .count = prize.count});
	}
}

void Draws::addHero(int id)
{
	const auto hero = design.getHero(id);
	const int quality = hero->info->quality;
	// This also counts a purple hero who turns into props, so the guarantee for ten draws can be
	// met by a hero whom the player has already.
	isPurpleDrawn = isPurpleDrawn || quality >= EMHeroQuality::PURPLE;
	// The insertion fails for an id that is in the set, so one call both tests for ownership and
	// records it.
	goods.push_back(owned.insert(id).second
	                    ? packed::Item{.em_properties = EMProperties::HERO, .id = id, .quality = quality, .owned = 1}
	                    : propsFor(*hero));
}

int Draws::anyHero(int lowestQuality)
{
	// Heroes below the lowest quality get weight 0. A weight of 30 counts as 60 for a hero whom
	// the activity favours.
	const auto drawn = dice.draw(design.heroes, [&](const Found<HeroDM>& hero) {
		const bool fits = hero->info->quality >= lowestQuality;
		return fits ? (*hero->info).*table.weight * (likely.contains(hero->id) ? 2 : 1) : 0;
	});
	return (*drawn)->id;
}

bool isFree(const Player& player, const Recruiting& way)
{
	const std::int64_t readyAt = way.isForCoin() ? player.heroGet1Time : player.heroGet2Time;
	// A free draw needs both one left for today and the end of the waiting time that countFreeDraw
	// has set.
	return way.freeDrawsLeft(player.coinRaffleTodayTimes) > 0 && readyAt <= player.server.now();
}

int priceFor(const Player& player, const Recruiting& way)
{
	const auto activity = findActivity(player.server, EMActivity::MONEY_RECRUIT_DISCOUNT);
	// A price of 0 is also how recruit recognises a free draw afterwards.
	return isFree(player, way) ? 0 : static_cast<int>(way.priceAt(activity ? activity->discount : 100));
}

// After a free draw, the next one comes later.
void countFreeDraw(Player& player, bool isForCoin)
{
	const std::int64_t now = player.server.now();
	// The daily count belongs to coins; a free draw for yuanbao just moves the waiting time.
	if (isForCoin) {
		++player.coinRaffleTodayTimes;
		player.heroGet1Time = now + Design::COIN_RAFFLE_APART_TIME;
	} else {
		player.heroGet2Time = now + Design::MONEY_RAFFLE_APART_TIME;
	}
}

// Everybody hears of the best hero.
void celebrateHeroes(Player& player, const Goods& drawn)
{
	// A hero who became props isn't announced, because his entry is no longer of the kind HERO.
	// Without any goods, the result is the end, which is checked before it is dereferenced.
	const auto best = std::ranges::max_element(drawn, {}, [](const packed::Item& item) {
		return item.em_properties == EMProperties::HERO ? item.quality : 0;
	});
	if (best != drawn.end() && best->em_properties == EMProperties::HERO && best->quality >= EMHeroQuality::PURPLE) {
		celebrate(player,
		          {.em_alertType = EMAlertType::GET_RARE_HERO, .item = *best, .em_dropLocation = EMDropLocation::BAR});
	}
}

Reply recruit(Player& player, int em_recruit)
{
	if (!EMRecruit::constains(em_recruit)) {
		return EMError::PARAM_ERROR;
	}
	const Recruiting& way = Recruiting::of(em_recruit);
	const bool isForCoin = way.isForCoin();
	const int count = way.count;
	const int price = priceFor(player, way);
	// Free draws don't use up this limit. With 95 of 100 paid draws made, ten more are refused,
	// since 105 is above 100, while a single one still passes.
	if (isForCoin && price > 0 && player.coinRecruitNum + count > player.timesAllowed(EmVipRight::coin_recruit_num)) {
		return EMError::NOT_ENOUGH_BUY_TIME;
	}

	const Table& table = isForCoin ? forCoin : forMoney;
	// The draws come before the payment because give takes goods and price together. If it
	// refuses, the drawn goods are dropped and the player's counters stay as they were.
	Draws draws(player, table);
	for (int number = 1; number <= count; ++number) {
		// Ten draws for yuanbao bring at least one purple hero.
		draws.draw(!isForCoin && number == 10 && !draws.hasPurple());
	}
	Reply reply = player.give(draws.goods, {{.em_properties = way.currency, .count = price}});
	if (reply.code) {
		return reply;
	}
	if (price == 0) {
		countFreeDraw(player, isForCoin);
	}
	player.coinRecruitNum += isForCoin && price > 0 ? count : 0;
	// drawHeroByBless compares this total with its rows, so draws for coins add 0.
	engine::increase(player.recruitTotalMoney, isForCoin ? 0 : price);
	celebrateHeroes(player, draws.goods);
	player.count(isForCoin ? EMDailyMission::RECRUITE_COIN : EMDailyMission::RECRUITE_MONEY, count);
	return reply;
}

// Heroes for the yuanbao that have been spent on recruiting.
Reply drawHeroByBless(Player& player, int heroId)
{
	const auto& rows = player.design().getSlotsBless();
	const auto row = std::ranges::find_if(rows, [heroId](const auto& each) { return each->creature_id == heroId; });
	// The spending must exceed the row's amount: with 1000 in the row, 1000 is refused and 1001 is
	// enough.
	if (row == rows.end() || player.recruitTotalMoney <= (*row)->slots_money) {
		return EMError::PARAM_ERROR;
	}
	// A claim doesn't lower the total spent, so this record is what keeps a hero from being
	// claimed twice.
	if (std::ranges::count(player.drawBlessHeroRecord, heroId, &packed::HeroId::id) > 0) {
		return EMError::REWARD_ALREADY_ACCEPT;
	}
	// The table is needed just to construct the object; addHero doesn't read it.
	Draws draws(player, forMoney);
	draws.addHero(heroId);
	Reply reply = player.give(draws.goods);
	if (!reply.code) {
		player.drawBlessHeroRecord.add({heroId});
		celebrateHeroes(player, draws.goods);
	}
	return reply;
}

const Feature tavern([](Answers& answer) {
	answer.eachDay([](Player& player) {
		player.coinRaffleTodayTimes = 0;
		player.coinRecruitNum = 0;
	});
	answer("recruit", recruit);
	answer("drawHeroByBless", drawHeroByBless);
});

} // namespace

std::vector<int> rareHeroes(const PubModel& design)
{
	std::vector<int> heroes;
	for (const auto& hero : design.heroes) {
		// The quality must equal PURPLE here, whereas Draws also counts higher ones. Heroes of
		// weight 0 are left out, as anyHero gives them no chance for yuanbao.
		if (hero->info->quality == EMHeroQuality::PURPLE && hero->info->recruit_super_weight > 0) {
			heroes.push_back(hero->id);
		}
	}
	return heroes;
}

} // namespace practice

/*
 * Turns a sample player of a level into one who has something left to do. Each undo step changes
 * the same record, usually taking something back, and puts the price of doing it again into the
 * bag through Trade. The heroes and the equipment come before the daily rewards, because the hit
 * points there are computed from the record as it then stands. The gifts fill in sign-ins,
 * purchases and mails, and busyPlayer returns the finished record.
 */
#include "practice/Levels.h"
#include "practice/SamplePlayer.h"
#include "practice/Snapshot.h"
#include "practice/Trade.h"

#include "kq/dm/BeautyDM.h"
#include "kq/dm/BeautyQualityDM.h"
#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/DailyValueRewardDM.h"
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/LevelSkillDM.h"
#include "kq/dm/RewardPacksDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/dm/SkillLevelDM.h"
#include "kq/dm/SlotsBlessDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Products.h"
#include "kq/vo/RolePropertiesVO.h"
#include "vtk/em/EMBeautySlimTime.h"
#include "vtk/em/EMMoneyFundType.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"
#include "vtk/em/EMSkill.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Charge.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/DailyMission.h"
#include "vtk/packed/FundDay.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/HeroStars.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/Skill.h"
#include "vtk/packed/SlimRoom.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/Wear.h"
#include "vtk/pub/PubCreatureType.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubHeroQuality.h"

#include "engine/Clock.h"
#include "engine/Random.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>
#include <utility>
#include <vector>

namespace practice {

namespace {

// Takes a sample player one step back in everything and adds what the step costs.
class BusyPlayer {
public:
	BusyPlayer(int level, const PubModel& design, std::int64_t now)
	    : level(level), design(design), now(now), player(samplePlayer(level, design))
	{
	}

	PlayerRecord make()
	{
		undoHeroes();
		undoEquipment();
		undoSkill();
		undoBeauties();
		undoDailyRewards();
		addGifts();
		// The record is a member, so it isn't moved without being told to. Afterwards it is used
		// up, and make can't be called again on the same object.
		return std::move(player);
	}

private:
	void undoHeroes();
	void undoEquipment();
	void undoSkill();
	void undoBeauties();
	void undoDailyRewards();
	void addGifts();

	void add(const Goods& goods)
	{
		for (const packed::Item& item : goods) {
			// A result other than zero means that the item wasn't taken. The player would then
			// lack the price of a step, so building him fails at once.
			if (Trade(player, design, dice).get(item)) {
				throw std::logic_error("the bag of a busy player is too small");
			}
		}
	}
	void add(const Rows<DropDM>& drops) { add(goodsOf(drops)); }
	void add(int em_properties, int id, double count)
	{
		// The design formulas return doubles; a fraction is cut off here.
		add(Goods{{.em_properties = em_properties, .id = id, .count = static_cast<int>(count)}});
	}

	const int level;
	const PubModel& design;
	const std::int64_t now;
	engine::Random dice;
	PlayerRecord player;
};

// The first hero can gain a level, the second one has reached the highest level of its quality, and a famous one can
// gain a star. A partner is missing.
void BusyPlayer::undoHeroes()
{
	packed::Hero* const first = player.heroes[1];
	packed::Hero* const second = player.heroes[2];
	if (!first || !second) {
		return;
	}
	// At level 80 the hero gets the experience of level 79, and the coins and souls for one level
	// are added below.
	first->exp = heroExpAtLevel(level - 1);
	add(EMProperties::COIN, 0, PubDesignGlobal::hero_upgrade_coin_required(0, level));
	add(EMProperties::HERO_SOUL, 0, PubDesignGlobal::hero_level_exp(level));

	// The quality is the one for ten levels less, so its limit can lie below the player's level.
	// If that limit were 70 for a player of level 80, the hero would stand at 70. The minimum
	// matters when the limit is higher than the player's level.
	second->em_heroQuality = heroQualityFor(level - 10);
	const double highest = PubHeroQuality::max_level(second->em_heroQuality);
	second->exp = heroExpAtLevel(std::min(level, static_cast<int>(highest)));
	const int kind = design.getHero(second->id)->em_creaturetype;
	add(EMProperties::PROP, static_cast<int>(PubCreatureType::break_prop_id(kind)),
	    PubHeroQuality::hero_quality_em_quality_ratio(second->em_heroQuality));

	// Only the first famous hero gets his material; the loop ends there.
	for (const packed::HeroStars& hero : player.heroStars) {
		const auto row = design.getHero(hero.id);
		if (row->info->is_famous_general == 1) {
			const int famousKind = row->em_creaturetype;
			add(EMProperties::PROP, static_cast<int>(PubCreatureType::star_prop_id(famousKind)),
			    PubCreatureType::star_prop_count(famousKind, hero.stars));
			break;
		}
	}
	// The used heroes are copies, so the changes above have to be carried over, and this loop must
	// follow them. A hero who isn't among the owned ones keeps his old copy.
	for (packed::Hero& used : player.usedHeroes) {
		const auto owned = std::ranges::find(player.heroes, used.id, &packed::Hero::id);
		used = owned == player.heroes.end() ? used : *owned;
	}
	*player.affiliateHeros[1] = {};
}

// The first piece can be strengthened, the second one advanced, and the third one has an empty hole for a gem. A better
// fourth one, the first accessory and the treasures lie in the bag.
void BusyPlayer::undoEquipment()
{
	packed::Slot& strengthened = *player.usedEquips[1];
	// The level is lowered first, and the price is that of the lowered level: a piece at 5 goes to
	// 4 and gets the costs for 4. At 0 it stays there.
	strengthened.level = std::max(strengthened.level - 1, 0);
	add(EMProperties::COIN, 0, PubDesignGlobal::equip_upgrade_coin_required(strengthened.level));
	add(EMProperties::PROP, EMProp::EQUIP_BREAK_QIANGHUASHI,
	    PubDesignGlobal::equip_upgrade_prop_required(strengthened.level));
	// The second piece itself stays as it is; only the costs in its row are added.
	add(design.getequipAdvance(player.usedEquips[2]->id)->costs);

	packed::Slot& inlaid = *player.usedEquips[3];
	inlaid.gems = {};
	const auto gem = std::ranges::find(design.equipStones, 3, [](const auto& row) { return row->em_equip; });
	add(EMProperties::EQUIP_GEM, (*gem)->id, 1);

	constexpr int stage = LevelEquipDM::piecesOfStage;
	packed::Slot& outdated = *player.usedEquips[4];
	const auto place = std::ranges::find(player.items, 0, &packed::Slot::em_properties);
	// Subtracting a stage's number of pieces gives the same piece one stage earlier. If a stage
	// had 6 pieces, id 16 would become 10, while id 6 has no earlier stage and is left alone. The
	// better piece goes into the bag before the id changes, because it is made from the old id.
	// Without a free place in the bag, nothing is changed.
	if (outdated.id > stage && place != player.items.end()) {
		*place = {newEquip(outdated.id, design)};
		outdated.id -= stage;
		// The earlier piece keeps no more levels than its own advance requires.
		outdated.level = std::min(outdated.level, design.getequipAdvance(outdated.id)->requireStrengthLevel);
	}

	if (packed::Wear& wear = *player.usedWears[1]; wear.id > 0) {
		// The exchange empties the worn place in the same step, so the accessory isn't owned
		// twice.
		player.wears.add(std::exchange(wear, {}));
	}
	for (packed::Cimelia& cimelia : player.usedCimelias) {
		player.cimelias.add(std::exchange(cimelia, {}));
	}
}

// The newest part of the first skill can be learned again.
void BusyPlayer::undoSkill()
{
	auto& levels = player.skills[EMSkill::SKILL1]->levels;
	// The learned parts come first, so the entry before the first unlearned one is the newest. If
	// all are learned, the search stops at the limit and this is the last part. At least one part
	// has to be learned, or there is no entry before it.
	const auto newest = std::prev(
	    std::find(levels.begin(), levels.begin() + LevelSkillDM::advances, LevelSkillDM::notLearnedInRecords));
	const auto row = design.getSkill(EMSkill::SKILL1, newest - levels.begin());
	// Levels count from 0 here. With 10 levels, a stored 5 becomes 4 and the price of entry 5 is
	// added; a stored 10 is first cut to 9 and becomes 8. A stored 0 becomes unlearned and gets
	// the price of entry 0.
	const int next = std::min(*newest, row->maxLevel - 1);
	*newest = next > 0 ? next - 1 : LevelSkillDM::notLearnedInRecords;
	add(row->levels[next]->required);
}

// The first beauty can be called. The second one can improve, and her stay in the first room is over.
void BusyPlayer::undoBeauties()
{
	std::vector<packed::Beauty*> called;
	for (packed::Beauty& beauty : player.beauty) {
		if (beauty.called) {
			called.push_back(&beauty);
		}
	}
	if (called.empty()) {
		return;
	}
	packed::Beauty& first = *called.front();
	first.called = 0;
	// If she was the only one called, nobody is left to follow the player.
	player.beauty_follower = called.size() > 1 ? player.beauty_follower : 0;
	add(design.getBeauty(first.id)->callDrops);
	if (called.size() < 2) {
		return;
	}
	const packed::Beauty& second = *called[1];
	const auto row = design.getBeauty(second.id);
	add(row->qualities[second.em_heroQuality]->costs);
	// The gifts and coins are those for the next time, one more than she has had.
	add(EMProperties::PROP, row->gift, PubDesignGlobal::beauty_linger_gift_need(second.lingerTimes + 1));
	add(EMProperties::COIN, 0, PubDesignGlobal::beauty_linger_coin_need(second.lingerTimes + 1));
	if (packed::SlimRoom& room = *player.beauty_slimHouse[1]; room.opened) {
		// The stay ends at the moment of creation, so it is already over. Beauties are given by
		// place, counted from 1: the one at index 2 is entered as 3.
		room = {.id = room.id,
		        .end = now,
		        .em_beautySlimTime = EMBeautySlimTime::HOUR_1,
		        .em_properties = EMProperties::COIN,
		        .beauties = {static_cast<int>(&second - &*player.beauty.begin()) + 1},
		        .opened = 1};
	}
}

// Some daily tasks are done, enough for their first chest. A chest of the siege can be opened, while half of the lord's
// hit points are left for the next city. A relation of the hero temple can be awakened.
void BusyPlayer::undoDailyRewards()
{
	int points = 0;
	// Tasks are completed in order until the points suffice. If each gave 15 and the chest needed
	// 40, three would be done, with 45 points.
	for (int place = 1; points < design.valueRewards[1]->value; ++place) {
		const auto mission = design.dailymissions[place];
		player.dailyMission[place]->times = mission->maxCount;
		points += mission->maxCount * mission->countValue;
	}
	const double hp = propertiesOf(player).hp * PubDesignGlobal::PVP_HP_RATE;
	player.gcldDailyData = {.city = 4, .hp = static_cast<int>(hp / 2)};
	player.gcldCityCount = 3;
	// One entry less leaves a relation to awaken; an empty list stays empty.
	player.hero_style.resize(std::max(player.hero_style.size() - 1, 0));
}

void BusyPlayer::addGifts()
{
	// All days of the month before today are signed: 14 on the 15th, none on the 1st.
	player.signs = engine::deviceClock().calendar(now).day - 1;
	const std::int64_t nextMonth = now + 30 * 24 * 60 * 60;
	player.moneyBought = 500;
	player.moneyFund = {EMMoneyFundType::NORMAL, nextMonth};
	player.userChargeRecords = {{products::monthCard, nextMonth}};
	player.sevenFoundRecords = {{1, 1}, {1, 0}, {}, {}, {}, {}, {}};
	// One more than the first row asks for, so its threshold is passed.
	player.recruitTotalMoney = design.slotsBless.first()->slots_money + 1;
	// The table counts in minutes and the record in seconds: 5 minutes would give 300.
	player.onlineTime_reward = design.OnlinePacks.first()->minutes * 60;
	player.mails = {{1, EMReward::LOGIN, goodsOf(design.levelpacks[1]->rewards)},
	                {2, EMReward::PVP_RANK, goodsOf(design.SevendaysPacks[1]->rewards)},
	                {3, EMReward::COMPENSATION, goodsOf(design.SevendaysPacks[5]->rewards)}};
}

} // namespace

PlayerRecord busyPlayer(int level, const PubModel& design, std::int64_t now)
{
	return BusyPlayer(level, design, now).make();
}

} // namespace practice

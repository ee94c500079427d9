/*
 * Builds plausible player records from the design data for a given level. Sample fills one record
 * step by step, mostly by walking a design table and taking the rows whose required level has been
 * reached; where a later row replaces an earlier one, the order of the table decides the result.
 * The other functions start from such a record: one varies it at random so that players of the
 * same level differ, the other strips a level 1 record down to what a beginner has.
 */
#include "practice/SamplePlayer.h"

#include "kq/dm/BeautyDM.h"
#include "kq/dm/BeautyQualityDM.h"
#include "kq/dm/BeautySlimDM.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/CimeliaSlots.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/GuideDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/LevelSkillDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/dm/PropDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/RewardPacksDM.h"
#include "kq/dm/SeigeLevelDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/dm/VipDM.h"
#include "kq/dm/WearDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Gems.h"
#include "kq/rules/Quality.h"
#include "kq/vo/LineUp.h"
#include "practice/Levels.h"
#include "vtk/em/EMEquip.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Chapter.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/DailyMission.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/HeroStars.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/LevelPack.h"
#include "vtk/packed/Skill.h"
#include "vtk/packed/SlimRoom.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/Stage.h"
#include "vtk/packed/StarSpirit.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/packed/StyleLevel.h"
#include "vtk/packed/Wear.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubHeroQuality.h"

#include "engine/Random.h"

#include <algorithm>
#include <set>
#include <vector>

namespace practice {

namespace {

// Serves for a single record: make moves the player out at its end, so a second call would start
// from a record that has been moved from.
class Sample {
public:
	Sample(int level, const PubModel& design) : level(level), design(design) { player.level = level; }

	PlayerRecord make()
	{
		// Has to come before meetBeauties, which compares the VIP level set here with what the
		// rooms require.
		fillPurse();
		recruitHeroes();
		fillBag();
		dress();
		meetBeauties();
		learnSkills();
		winStages();
		planDay();
		openTemple();
		layOutGifts();
		return std::move(player);
	}

private:
	bool reaches(int required) const { return level >= required; }

	void fillPurse();
	std::vector<Found<HeroDM>> heroesToMeet() const;
	void recruitHeroes();
	void formTeam();
	void fillBag();
	void findCimelias();
	void dress();
	void meetBeauties();
	void learnSkills();
	void winStages();
	void planDay();
	void openTemple();
	void layOutGifts();

	const int level;
	const PubModel& design;
	engine::Random dice;
	PlayerRecord player;
};

void Sample::fillPurse()
{
	player.exp = lordExpAtLevel(level, design);
	// One VIP level for every 8 levels, up to the last row: level 40 gives 5. The experience is
	// then set to what that VIP level costs, so that the two agree.
	player.vip = std::min(level / 8, design.vips.size() - 1);
	player.vipExp = design.getVip(player.vip)->money;
	player.coin = 10000 * level;
	player.money = 100 * level;
	player.heroSoul = 500 * level;
	player.styleSoul = 10 * level;
	player.pvpPoint = 20 * level;
	player.soulF = 10 * level;
	player.cimeliaFragment = level;
	// Only the amounts are set. Their next time stays 0, which is how a refill that is full looks.
	player.life.amount = PubDesign::USER_MAX_LIFE;
	player.energy.amount = PubDesign::USER_MAX_ENERGY;
	player.styleTicket.amount = PubDesign::USER_MAX_STYLE_TICKET;
}

// All heroes whom a player of this level can meet, in the order in which they join.
std::vector<Found<HeroDM>> Sample::heroesToMeet() const
{
	std::vector<Found<HeroDM>> heroes;
	for (const auto& hero : design.heroes) {
		// The best heroes can't be recruited. It takes long to collect their fragments.
		constexpr int bestHeroesJoinAt = 30;
		const bool isBest = hero->info->quality == EMQuality::ORANGE;
		if (hero->info->recruit_normal_weight > 0 || (isBest && level >= bestHeroesJoinAt)) {
			heroes.push_back(hero);
		}
	}
	// This generator is local and seeded with the level, so the same level gets its heroes in the
	// same order every time, whatever the member dice has drawn.
	engine::Random dice;
	dice.seed(level);
	dice.shuffle(heroes);
	// Brings the heroes of the first two recruitments to the front, so that they are among the
	// owned ones even at a low level. The others keep their shuffled order.
	std::ranges::stable_partition(heroes, [](const auto& hero) {
		return hero->id == PubDesign::FIRST_COIN_RECRUIT_HERO_ID || hero->id == PubDesign::FIRST_MONEY_RECRUIT_HERO_ID;
	});
	return heroes;
}

void Sample::recruitHeroes()
{
	player.heroPackNum = PubDesign::USER_DEFAULT_HERO_PACK_NUM + level / 5 * PubDesign::COUNT_ONE_BUY_HERO_PACK_NUM;
	// The places are made before the early return, so a player without heroes has a team of empty
	// places and not a team without places.
	player.usedHeroes.resize(PubDesign::MAX_USED_HERO_COUNT);
	player.affiliateHeros.resize(PubDesign::AFFILIATE_HERO_TOTAL_NUM);
	if (level < PubDesign::FORMATION_LEVEL_REQUIRE_1) {
		return;
	}
	std::vector<Found<HeroDM>> heroes = heroesToMeet();
	// Level 3 gives 4 heroes, level 10 gives 9 and level 100 gives 72. The design data has to
	// offer three more than that, as the heroes known by fragments follow them in the same list.
	const int owned = 2 + 7 * level / 10;
	// Only the owned part is sorted. The best come first, which formTeam relies on, while the
	// heroes behind them stay in the order in which they would join.
	std::stable_sort(heroes.begin(), heroes.begin() + owned,
	                 [](const auto& one, const auto& other) { return one->info->quality > other->info->quality; });
	for (int place = 0; place < owned; ++place) {
		const HeroDM& hero = *heroes[place];
		int quality = hero.info->quality;
		// Only those who fight have broken through.
		if (place < player.usedHeroes.size() && Utils::compHeroQuality(quality, heroQualityFor(level)) < 0) {
			quality = heroQualityFor(level);
		}
		// A hero can't be above the highest level of his quality, so the quality has to be settled
		// before this line.
		const int reached = std::min(level, static_cast<int>(PubHeroQuality::max_level(quality)));
		player.heroes.add({hero.id, heroExpAtLevel(reached), 5, quality, 1});
		// Famous generals get one star for every 20 levels: 1 at level 20, 2 at level 45 and 5 at
		// level 100.
		if (level >= 20 && hero.info->is_famous_general == 1) {
			player.heroStars.add({hero.id, level / 20});
		}
	}
	// The player knows some more by their fragments only.
	for (int place = owned; place < owned + 3; ++place) {
		player.heroes.add({.id = heroes[place]->id, .fragments = 5, .em_heroQuality = EMHeroQuality::WHITE});
	}
	formTeam();
}

// The best heroes fight, and the next ones help them.
void Sample::formTeam()
{
	// Both loops advance the same iterator, so nobody who fights is also a helper.
	auto next = player.heroes.begin();
	// A closed slot stays empty without using up a hero. At the first hero who isn't owned, the
	// iterator stops, and the remaining places stay empty.
	const auto open = [&](const TeamSlot& slot) {
		return level >= slot.requiredLevel() && next != player.heroes.end() && next->owned;
	};
	for (int place = 1; place <= player.usedHeroes.size(); ++place) {
		if (open({place})) {
			*player.usedHeroes[place] = *next++;
		}
	}
	for (int partner = 0; partner < player.affiliateHeros.size(); ++partner) {
		// Three helpers belong to each fighter. Partner 4 is the second helper of the second
		// fighter, and his record has the number 5, as records are counted from 1.
		if (open({partner / 3 + 1, partner % 3 + 1})) {
			player.affiliateHeros[partner + 1]->id = next++->id;
		}
	}
}

void Sample::fillBag()
{
	player.itemPackNum = std::min(PubDesign::USER_DEFAULT_ITEM_PACK_NUM + level, PubDesign::MAX_ITEM_PACK_NUM);
	player.items.resize(player.itemPackNum);
	int place = 0;
	for (const auto& prop : design.Props) {
		// Leaves at least ten places of the bag free. Below that limit, a player has as many kinds
		// of props as he has levels.
		if (place < std::min(level, player.itemPackNum - 10)) {
			*player.items[++place] = {{.em_properties = EMProperties::PROP, .id = prop->em_prop, .count = level}};
		}
	}
	for (const auto& gem : design.equipStones) {
		// Every gem gets an entry, even with a count of 0. At level 35 he has three of each gem up
		// to level 3.
		player.gems.add({gem->id, gem->level <= level / 10 ? 3 : 0});
	}
	player.cimeliaPackNum = PubDesign::USER_DEFAULT_CINEMLIA_PACK_NUM;
	player.cimeliaStep = 1;
	if (level >= PubDesign::CIMELIA_LEVEL_REQUIRE_1) {
		findCimelias();
	}
}

// The lord wears one treasure for each property, as many as there are open slots. Some others lie in the bag.
void Sample::findCimelias()
{
	constexpr int inBag = 12;
	std::set<int> properties;
	for (const auto& cimelia : design.cimelias) {
		const int property = cimelia->properties ? cimelia->properties.first()->em_propType : 0;
		// The number of treasures worn so far is also the index of the next slot, so the slots
		// fill up in order without gaps.
		const auto slot = static_cast<std::size_t>(player.usedCimelias.size());
		const bool isOpen = slot < cimeliaSlotLevels.size() && level >= cimeliaSlotLevels[slot];
		// The insertion has to come last. It marks the property as taken, which must not happen
		// when the treasure can't be worn.
		if (property > 0 && isOpen && properties.insert(property).second) {
			player.usedCimelias.add({cimelia->id, 50 * level});
		} else if (cimelia->id != PubDesign::CIMELIA_JUNK_ID && player.cimelias.size() < inBag) {
			player.cimelias.add({cimelia->id, 0});
		}
	}
}

// The lord wears the best equipment and accessories of the level.
void Sample::dress()
{
	player.usedEquips.resize(5);
	// A later row replaces an earlier one for the same slot, so the last one within reach stays.
	// An em_equip without a slot yields no place and is skipped.
	for (const auto& equip : design.Equips) {
		const auto advance = design.getequipAdvance(equip->id);
		if (packed::Slot* const place = player.usedEquips[equip->em_equip]; place && reaches(equip->required_level)) {
			*place = {newEquip(equip->id, design)};
			// A piece isn't strengthened beyond the level at which it could be advanced.
			place->level = std::min(level, advance->requireStrengthLevel);
			// Only the first gem place is filled, and only from level 30 on, where the gem has
			// level 3.
			place->gems[0] = level >= 30 ? Utils::gemFor(equip->em_equip, level / 10) : 0;
		}
	}
	player.usedWears.resize(PubDesign::MAX_USED_WEAR_NUM);
	for (const auto& row : design.wears) {
		if (packed::Wear* const place = player.usedWears[row->em_wear]; place && reaches(row->requireLevel)) {
			// The weaker one goes into the bag.
			if (place->id > 0) {
				player.wears.add(*place);
			}
			*place = newWear(*row, static_cast<int>(place->extras.size()), dice);
		}
	}
	// Takes the first two costumes of the table from level 50 on. The second overwrites the first
	// as the one that is worn.
	for (const auto& fashion : design.heroFashions) {
		if (level >= 50 && player.heroFashions.size() < 2) {
			player.heroFashions.add({fashion->id});
			player.usedheroFashion = fashion->id;
		}
	}
}

void Sample::meetBeauties()
{
	for (const auto& beauty : design.beauties) {
		const bool called = reaches(beauty->call_level);
		player.beauty.add({beauty->id, beauty->quality, called ? std::min(level, 50) : 0, called ? 0 : 5, called});
		// The last beauty in the table who has been called becomes the follower. If there is none,
		// the follower stays as it was.
		player.beauty_follower = called ? beauty->id : player.beauty_follower;
	}
	for (const auto& room : design.beautySlims) {
		player.beauty_slimHouse.add({.id = room->id, .opened = reaches(room->level) && player.vip >= room->vip});
	}
}

void Sample::learnSkills()
{
	constexpr int unlearned = LevelSkillDM::notLearnedInRecords;
	// Each of the four skills starts with five entries marked as not learned, and only those
	// within reach are overwritten below.
	player.skills.resize(4, {{unlearned, unlearned, unlearned, unlearned, unlearned}});
	for (const auto& skill : design.skills) {
		packed::Skill* const learned = player.skills[skill->emSkill];
		if (learned && reaches(skill->level_required)) {
			// A skill gains one level for every two that the player is above its requirement. One
			// required at 10 stands at 12 for a player of level 35, unless its maximum is lower.
			learned->levels.at(skill->advLevel) = std::min(skill->maxLevel, (level - skill->level_required) / 2);
		}
	}
}

// Wins all stages before the one of the current main mission, and takes the chests of the chapters before. The guides
// are finished.
void Sample::winStages()
{
	// These hold for a player below the first mission. Otherwise the loop moves levelId on to the
	// last mission within reach.
	player.copyId = player.levelId = player.eliteCopyId = 1;
	for (const auto& mission : design.Missions) {
		if (reaches(mission->level)) {
			player.mission = {mission->id, EMMissionStatus::ACCEPTABLE};
			player.levelId = mission->level_id;
		}
	}
	constexpr int levelsAfterTheCampaign = 5;
	const int missions = design.Missions.size();
	// The last mission is looked up by the number of missions, so their ids have to run from 1
	// without gaps.
	const bool hasWonAll = level >= design.getMission(missions)->level + levelsAfterTheCampaign;
	if (hasWonAll) {
		player.mission = {0, EMMissionStatus::LEVEL_NOT_ENOUGH};
	}
	for (const auto& chapter : design.copys) {
		packed::Chapter won{.id = chapter->id};
		for (const auto& stage : chapter->levels) {
			// Stage ids have to ascend in the order of the campaign, as everything below the
			// current stage counts as won with three stars.
			if (stage->id < player.levelId || hasWonAll) {
				player.pves.add({stage->id, 3});
				won.stars += 3;
			}
			player.copyId = stage->id == player.levelId ? won.id : player.copyId;
		}
		const bool isWhole = won.stars == 3 * chapter->levels.size();
		for (int chest = 0; chest < 3; ++chest) {
			// In an unfinished chapter the chests need 5, 10 and 15 stars. Four won stages give
			// 12, so the first two chests wait to be taken and the third is still closed.
			won.em_pveRewardStatus[chest] = isWhole                        ? EMPveRewardStatus::FINISHED_ACCEPTED
			                                : won.stars >= 5 * (chest + 1) ? EMPveRewardStatus::FINISHED_UNACCEPTED
			                                                               : EMPveRewardStatus::UNFINISHED;
		}
		player.pveRewards.add(won);
		// Each whole chapter opens the elite stage of the next. After the last chapter there is no
		// next one, so the value stays at the last.
		player.eliteCopyId = isWhole && design.getCopy(won.id + 1) ? won.id + 1 : player.eliteCopyId;
		player.elitePves.add({won.id, isWhole ? 3 : 0});
		player.elitePveTimes.add({.id = won.id});
	}
	for (const auto& guide : design.guides) {
		player.guide.add({guide->id});
	}
}

void Sample::planDay()
{
	constexpr int siegeOpensAt = 20;
	const int cities = design.getAllSeigeLevels().size();
	// One city for every 4 levels above 20: level 60 has 10. Below that the difference is negative
	// and the clamp makes it 0.
	player.gcldCityCount = std::clamp((level - siegeOpensAt) / 4, 0, cities);
	player.gcldDailyData.city = 1;
	player.gcldGetRewards.resize(5);
	for (const auto& mission : design.dailymissions) {
		player.dailyMission.add({mission->emDailyMission, 0});
	}
	player.dailyMissionReward.resize(design.valueRewards.size());
}

void Sample::openTemple()
{
	for (const auto& style : design.styles) {
		const auto chapter = design.getStyleLevelById(style->level_id);
		// A style without a chapter still gets an entry, with the id 0, so the entries stay in
		// step with the styles.
		player.hero_styleLevel.add({.id = chapter ? chapter->levels.first()->id : 0});
		if (reaches(style->levelRequire)) {
			// The first relation is awakened, and its heroes have been collected again.
			player.hero_style.add({style->minRelationId});
			for (const engine::Value& hero : style->relations.first()->creature_ids.items()) {
				player.hero_stylePackage.add({hero.toInt(), 2});
			}
		}
	}
	player.starSpirits.add({1, starSpiritLevelFor(level)});
}

void Sample::layOutGifts()
{
	for (const auto& pack : design.levelpacks) {
		player.levelPacks_reward.add({pack->level, reaches(pack->level)});
	}
	player.sevenDayPacks_reward.resize(design.SevendaysPacks.size());
	player.vipBuyGiftDatas.resize(design.vips.size());
}

// The lowest quality at which a beauty lets lords linger so often. Each quality allows some more times.
int qualityAllowing(int lingerTimes, const BeautyDM& beauty)
{
	// This is the result if the beauty has no tiers.
	int quality = beauty.quality;
	for (const auto& tier : beauty.qualities) {
		quality = tier->qualityLevel;
		// With tiers that allow 10, 15 and 20 times, 24 times leave 14 after the first and -1
		// after the second, so the second is the answer. If no tier is enough, the last one is
		// returned.
		lingerTimes -= tier->maxtimes;
		if (lingerTimes <= 0) {
			break;
		}
	}
	return quality;
}

} // namespace

PlayerRecord samplePlayer(int level, const PubModel& design)
{
	return Sample(level, design).make();
}

void addPassions(PlayerRecord& player, const PubModel& design, engine::Random& dice)
{
	player.gcldCityCount = std::max(0, player.gcldCityCount - static_cast<int>(dice.whole(0, 8)));
	std::vector<packed::Beauty*> called;
	for (packed::Beauty& beauty : player.beauty) {
		// The pointers stay valid because nothing is added to the beauties while they are in use.
		if (beauty.called) {
			called.push_back(&beauty);
		}
	}
	if (!called.empty()) {
		packed::Beauty& favourite = *called[dice.whole(0, std::ssize(called) - 1)];
		// At level 40 this is between 20 and 60 times. The quality is then raised to match, so
		// that the record doesn't show more visits than her quality allows, as far as the tiers
		// reach.
		favourite.lingerTimes = static_cast<int>(dice.whole(player.level / 2, 3 * player.level / 2));
		favourite.em_heroQuality = qualityAllowing(favourite.lingerTimes, *design.getBeauty(favourite.id));
	}
	for (const auto& hall : design.styles) {
		const int others = std::min(hall->relations.size() - 1, (player.level - hall->levelRequire) / 10);
		int awakened = static_cast<int>(dice.whole(0, others));
		for (const auto& relation : hall->relations) {
			// The first relation was awakened with the sample, so it is passed over and doesn't
			// use up one of the drawn number.
			if (relation->id != hall->minRelationId && awakened-- > 0) {
				player.hero_style.add({relation->id});
			}
		}
	}
	// Only samples that wear a costume get another one. It is added to the owned ones unless it is
	// there already, so what he wears is always something he has.
	if (player.usedheroFashion > 0) {
		std::vector<int> costumes;
		for (const auto& costume : design.heroFashions) {
			costumes.push_back(costume->id);
		}
		player.usedheroFashion = costumes[dice.whole(0, std::ssize(costumes) - 1)];
		if (std::ranges::count(player.heroFashions, player.usedheroFashion, &packed::Id::id) == 0) {
			player.heroFashions.add({player.usedheroFashion});
		}
	}
}

PlayerRecord newPlayer(const PubModel& design)
{
	PlayerRecord player = samplePlayer(1, design);
	// The sample has finished all guides, whereas a beginner still has to go through them.
	player.guide = {};
	player.coin = PubDesign::USER_DEFAULT_COIN;
	// The places are emptied but not removed, so the bag keeps its size.
	std::ranges::fill(player.items, packed::Slot());
	*player.usedEquips[EMEquip::WU_QI_ADD_ATTACK_PHYSICS] = {};
	return player;
}

} // namespace practice

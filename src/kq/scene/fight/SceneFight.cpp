/*
 * Plays campaign stages and settles their rewards. StageFight does the common work: it hands the
 * granted drops and the star goals to the host, and after a victory it collects what was picked
 * up, reports it and shows the result from the server's reply. Its two subclasses find the stage,
 * by its id or by its chapter, and build the request that fits. They also decide whether auto
 * attack is available.
 */
#include "kq/component/dialog/TipsMerchant.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/StarConditionDM.h"
#include "kq/interact/InteractPve.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/fight/Relive.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/scene/BackKey.h"
#include "kq/scene/fight/FightScene.h"
#include "kq/vo/ItemVO.h"
#include "vtk/em/EMBeforeFight.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMStarCondition.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Item.h"
#include "vtk/pub/PubDesign.h"

using engine::Value;

namespace {

// A stage of the campaign. Its opponents drop what the server has granted for this fight, and the player keeps what he
// picks up. After a defeat he can pay to fight on.
class StageFight : public FightScene {
protected:
	StageFight(Found<LevelDM> stage, int em_beforeFight, const Value& levels, const Value& drops, int starCount);

	void onWin() override;

	// The stars the player already has in this stage. One is enough to begin with auto attack
	// checked, and with three the goals are left out.
	const int starCount;

private:
	void addFighters() override;
	// The revive dialog handles defeats.
	void onLose() override {}
	void showDrops();
	void showStarGoals();
	Value pickedUp() const;
	// Called only after a victory, so both versions report the fight as won.
	virtual Request result(const Value& pickedUp) const = 0;

	const Found<LevelDM> stage;
	// The order matters: the host names a picked up drop by its place in this list, counted from
	// 1.
	const std::vector<packed::Entry<packed::Item>> drops;
};

// A usual stage, known by its id. Auto attack has to be earned here.
class SceneFight : public StageFight {
public:
	SceneFight(const Value& levels, const Value& drops, int id, int starCount);

private:
	void onWin() override;
	Request result(const Value& pickedUp) const override;

	const int id;
};

// The elite stage of a chapter.
class SceneEliteFight : public StageFight {
public:
	SceneEliteFight(const Value& levels, const Value& drops, int chapter, int starCount);

private:
	Request result(const Value& pickedUp) const override;

	const int chapter;
};

std::string goalText(const StarConditionDM& goal)
{
	const double value = goal.value;
	switch (goal.em_starCondition) {
	case EMStarCondition::HP: return LocaleGlobal::starGoalHp(value);
	case EMStarCondition::COMBO: return LocaleGlobal::starGoalCombo(value);
	// Every condition other than hit points and combo reads as a time goal, so a new kind of
	// condition needs a case of its own.
	default: return LocaleGlobal::starGoalTime(value);
	}
}

} // namespace

StageFight::StageFight(Found<LevelDM> stage, int em_beforeFight, const Value& levels, const Value& drops, int starCount)
    : FightScene({.em_beforeFight = em_beforeFight}, levels), starCount(starCount), stage(std::move(stage)),
      drops(unpack<packed::Item>(drops))
{
}

void StageFight::addFighters()
{
	FightScene::addFighters();
	showDrops();
	showStarGoals();
	// A stage that has brought a star before starts with auto attack on. Both subclasses enable
	// the control in that case.
	setAutoAttackChecked(starCount > 0);
	addChild(engine::make<Relive>(*this, RoleProp::getRoleProperties()));
}

void StageFight::showDrops()
{
	std::vector<DropItem> items;
	for (const auto& drop : drops) {
		const bool isVisible = drop.em_properties == EMProperties::COIN || drop.em_properties == EMProperties::WEAR;
		// Drops that aren't coins or wear are flagged as invisible but stay in the list. Leaving
		// them out would shift the keys, and pickedUp would return the wrong items.
		items.push_back({drop.number, ItemVO(drop).icon, isVisible});
	}
	setDropItems(std::move(items));
}

// Whoever has all stars needs no goals.
void StageFight::showStarGoals()
{
	constexpr int all = 3;
	// Goals are shown for the second and third star only, and only if the stage defines both.
	if (starCount < all && stage->star2Condition && stage->star3Condition) {
		setStarCondition({goalText(*stage->star2Condition), goalText(*stage->star3Condition)});
	}
}

Value StageFight::pickedUp() const
{
	std::vector<packed::Item> items;
	for (const int key : getDropItems()) {
		// Keys 1 and 3 stand for drops[0] and drops[2]. at() throws if a key is outside the list.
		items.push_back(drops.at(key - 1));
	}
	return pack(items);
}

void StageFight::onWin()
{
	// Collected once and captured, so the result layer shows exactly the items that were reported,
	// however late the reply comes. The stars and first rewards are taken from the reply.
	const Value items = pickedUp();
	report(result(items), [this, items](const Event& reply) {
		const auto [time, combo] = getStatistics();
		noteMerchant(reply);
		addChild(createScreen("MissionResultLayer", time, combo, items, reply["star_count"], stage,
		                      reply["first_star3_rewards"]));
	});
}

SceneFight::SceneFight(const Value& levels, const Value& drops, int id, int starCount)
    : StageFight(PubModel::getInstance().getLevel(id), EMBeforeFight::COPY, levels, drops, starCount), id(id)
{
	const auto level = InteractUser::getInstance().record().level;
	// One star in this stage is enough at any level. Without stars, the player needs
	// AUTO_ATTACK_LEVEL.
	setAutoAttackEnabled(starCount > 0 || level >= PubDesign::AUTO_ATTACK_LEVEL);
	Utils::addBackListener(*this);
	DataWarehouse::getInstance().addHomeListener(*this);
}

void SceneFight::onWin()
{
	// Played before the report, so the sound doesn't wait for the server.
	SoundManager::getInstance().playEffect("jq_26");
	StageFight::onWin();
}

Request SceneFight::result(const Value& pickedUp) const
{
	const auto [time, combo] = getStatistics();
	// With 4500 of 6000 hit points left, hpShare() is 0.75 and 75 is sent.
	return InteractPve::getInstance().logPve(id, true, time, combo, 100 * hpShare(), pickedUp, "");
}

// The stage comes from the chapter's design row, but the chapter is what the server gets with the
// result.
SceneEliteFight::SceneEliteFight(const Value& levels, const Value& drops, int chapter, int starCount)
    : StageFight(PubModel::getInstance().getCopy(chapter)->elite_level, EMBeforeFight::ELITE_COPY, levels, drops,
                 starCount),
      chapter(chapter)
{
	setAutoAttackEnabled(true);
}

// The hit points are a share here, and a percentage in the usual stages.
Request SceneEliteFight::result(const Value& pickedUp) const
{
	const auto [time, combo] = getStatistics();
	return InteractPve::getInstance().logElitePve(chapter, true, time, combo, hpShare(), pickedUp, "");
}

// The function lets the lookup wait. This entry is built at program start, when the design data
// may not be there yet.
static const ScreenEntry<SceneFight, Value, Value, int, int> fight(
    "SceneFight", [] { return PubModel::getInstance().getLevel(1)->stage_levels; }, "", 1, 0);
static const ScreenEntry<SceneEliteFight, Value, Value, int, int> eliteFight(
    "SceneEliteFight", [] { return PubModel::getInstance().getCopy(1)->elite_level->stage_levels; }, "", 1, 0);

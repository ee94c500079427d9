/*
 * Stages two kinds of fight against another player's lord, whose data arrives with the scene. Both
 * prepare the player's hit points, place the two sides and leave the simulation to FightScene.
 * They differ in who settles the outcome: the siege reports its result and shows the end only when
 * the server has accepted it, while the arena gets the outcome beforehand and just shows it.
 */
#include "kq/interact/InteractActivity.h"
#include "kq/rules/Duelists.h"
#include "kq/scene/fight/FightScene.h"
#include "vtk/dp/GCLDCityData.h"
#include "vtk/dp/PVPRank.h"
#include "vtk/em/EMBeforeFight.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <cmath>

using engine::Value;

namespace {

// A city of the siege. The lord comes with the hit points that the last city has left him.
class SceneSeigeFight : public FightScene {
public:
	SceneSeigeFight(const Value& data, const Value& levels, const Value& drops, int city, double hp, double maxHp);

private:
	void addFighters() override;
	void onWin() override;
	void onLose() override;
	Request result(bool won) const;

	const GCLDCityData gcldData;
	const Value drops;
	const int city;
	const double hp;
	const double maxHp;
};

SceneSeigeFight::SceneSeigeFight(const Value& data, const Value& levels, const Value& drops, int city, double hp,
                                 double maxHp)
    : FightScene({.stageType = ZK_STAGE_TYPE_PVP_GCLD, .em_beforeFight = EMBeforeFight::SEIGE}, levels), gcldData(data),
      drops(drops), city(city), hp(hp), maxHp(maxHp)
{
}

void SceneSeigeFight::addFighters()
{
	Role own = player();
	// The full hit points come first and the remaining ones after the fighters are placed. With
	// 12000 of 30000 left from the last city, the lord enters as one with a maximum of 30000 who
	// has lost 18000.
	setHp(own, maxHp);
	gcld(own, opponentFrom(gcldData));
	setTargetCurrentHP(hp);
	addSpirit();
}

void SceneSeigeFight::onWin()
{
	report(result(true), [this](const Event&) { showVictory(drops); });
}

void SceneSeigeFight::onLose()
{
	// The qualified call shows the defeat. A plain onLose() would come back to this override and
	// report the result again.
	report(result(false), [this](const Event&) { FightScene::onLose(); });
}

Request SceneSeigeFight::result(bool won) const
{
	const auto [time, combo] = getStatistics();
	const double left = getTargetCurrentHP();
	// The hit points are sent as whole numbers, but the percentage uses the unrounded rest:
	// 12000.6 of 30000 goes out as 12000, 30000 and 40.002.
	return InteractActivity::getInstance().logGCLDfight(city, std::floor(left), std::floor(maxHp), won, time, combo,
	                                                    100 * left / maxHp, drops, "");
}

// A duel in the arena. The server has decided it; the player watches how it went.
class ScenePvpFight : public FightScene {
public:
	ScenePvpFight(const Value& opponent, const Value& drops, bool isWin);

private:
	void addFighters() override;
	void onWin() override { showVictory(drops); }

	const PVPRank pvpRank;
	const Value drops;
	// Handed to the simulation with the opponent, so that the fight ends as the server has
	// decided.
	const bool isWin;
};

ScenePvpFight::ScenePvpFight(const Value& opponent, const Value& drops, bool isWin)
    : FightScene({.stageType = ZK_STAGE_TYPE_PVP,
                  .em_beforeFight = EMBeforeFight::PVP,
                  .isLogged = false,
                  .quitsToCity = false},
                 Value::list({"pvp"})),
      pvpRank(opponent), drops(drops), isWin(isWin)
{
}

void ScenePvpFight::addFighters()
{
	Role own = player();
	// Both the rate and the new hit points must be set before pvp receives the player's side.
	setHp(own, own.record.hp * PubDesignGlobal::PVP_HP_RATE);
	pvp(own, opponentFrom(pvpRank), isWin);
	addSpirit();
}

} // namespace

static const ScreenEntry<SceneSeigeFight, Value, Value, Value, int, double, double>
    siege("SceneSeigeFight", "", Value::list({"siege_1"}), "", 1, 30000, 30000);
static const ScreenEntry<ScenePvpFight, Value, Value, bool> arena("ScenePvpFight", "", "", true);

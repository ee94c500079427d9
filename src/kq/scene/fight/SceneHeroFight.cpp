#include "kq/interact/InteractActivity.h"
#include "kq/scene/fight/FightScene.h"
#include "vtk/em/EMBeforeFight.h"

#include <array>

using engine::Value;

namespace {

struct Trial {
	int stageType;
	int em_beforeFight;
};

// Hero boss, castle attack, castle defence, endless.
constexpr std::array<Trial, 4> trials{{{ZK_STAGE_TYPE_FIGHT, EMBeforeFight::HEROFIGHT},
                                       {ZK_STAGE_TYPE_ATTACK_CASTLE, EMBeforeFight::ATTACK_CASTLE},
                                       {ZK_STAGE_TYPE_DEFENCE_CASTLE, EMBeforeFight::DEFENCE_CASTLE},
                                       {ZK_STAGE_TYPE_ENDLESS, EMBeforeFight::ENDLESSS}}};

// A difficulty of a daily trial. Whoever wins in time gets everything that the server has granted.
class SceneHeroFight : public FightScene {
public:
	// The number of the trial, from 1, its levels and drops, and what the server knows it by.
	SceneHeroFight(int trial, const Value& levels, const Value& drops, int activity, int chapter, int difficulty);

private:
	void onWin() override;

	const Value drops;
	const int activity;
	const int chapter;
	const int difficulty;
};

SceneHeroFight::SceneHeroFight(int trial, const Value& levels, const Value& drops, int activity, int chapter,
                               int difficulty)
    : FightScene({.stageType = trials.at(trial - 1).stageType, .em_beforeFight = trials.at(trial - 1).em_beforeFight},
                 levels),
      drops(drops), activity(activity), chapter(chapter), difficulty(difficulty)
{
	setAutoAttackEnabled(false);
}

void SceneHeroFight::onWin()
{
	const auto [time, combo] = getStatistics();
	report(InteractActivity::getInstance().logActivityCopy(activity, chapter, difficulty, true, time, combo,
	                                                       100 * hpShare(), drops, ""),
	       [this](const Event&) { showVictory(drops); });
}

} // namespace

static const ScreenEntry<SceneHeroFight, int, Value, Value, int, int, int>
    entry("SceneHeroFight", 1, Value::list({"hero_1_1"}), "", 1, 1, 1);

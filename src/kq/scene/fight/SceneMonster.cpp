#include "kq/interact/InteractGuild.h"
#include "kq/scene/fight/FightScene.h"
#include "vtk/em/EMBeforeFight.h"

#include <algorithm>

using engine::Value;

namespace {

std::string levelOf(int beast)
{
	constexpr int strongest = 5;
	const int step = std::clamp(beast, 1, strongest) - 2;
	return step > 0 ? "GuildBoss_" + std::to_string(step) : "GuildBoss";
}

// The beast of the guild. It never falls; the damage counts that the player does until the time is up.
class SceneMonster : public FightScene {
public:
	explicit SceneMonster(int level)
	    : FightScene({.stageType = ZK_STAGE_TYPE_GUILD_BOSS, .em_beforeFight = EMBeforeFight::GUILD},
	                 Value::list({levelOf(level)}))
	{
	}

private:
	void onTimeUp() override
	{
		report(InteractGuild::getInstance().logGuildPet(getGuildBossHurt()), [this](const Event& reply) {
			const auto [time, combo] = getStatistics();
			addChild(createScreen("MissionOverLayer", time, combo, reply["rewards"]));
		});
		logAfterFight();
	}
};

} // namespace

static const ScreenEntry<SceneMonster, int> entry("SceneMonster", 3);

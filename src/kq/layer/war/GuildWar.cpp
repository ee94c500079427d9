/*
 * Describes the two wars as constant tables, so that code for squares and lobbies can work with
 * either through the same fields. It also gives the shared answer for coming back to a square and
 * opens the window of the matches.
 */
#include "kq/layer/war/GuildWar.h"

#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/layer/AskFor.h"
#include "kq/scene/SceneManager.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMGameSceneType.h"
#include "vtk/locale/LocaleGlobal.h"

using Battle = InteractGuildBattle;

// The lambdas capture nothing, as the fields are plain function pointers. They fetch the instance
// at the call, not while this global is being initialised.
const GuildWar capitalSiege{
    .square = "SceneGuildPrepare",
    .lobby = "GuildFightPrepare",
    .em_gameSceneType = EMGameSceneType::BATTLE_CITY_SCENE,
    .em_activity = EMActivity::ACTIVITY_BATTLE_CHANGAN,
    .em_function = EMFunction::activityChangAn,
    .enter = [] { return Battle::getInstance().enterBattleChanganPreScene(); },
    .leave = [] { return Battle::getInstance().leaveBattleChanganPreScene(); },
    .record = "basicInfo",
    .push = Battle::GUILDBATTLE_PUSHSYNPRESCENEBATTLEINFO,
    .farewell = LocaleGlobal::GOBACKTOMAINSCENE_CHANGAN_AFTER,
};

const GuildWar cityKingWar{
    .square = "SceneCityKingPrepare",
    .lobby = "GuildCityKingPrepare",
    .em_gameSceneType = EMGameSceneType::BATTLE_STRIVE_SCENE,
    .em_activity = EMActivity::ACTIVITY_BATTLE_STRIVE,
    .em_function = EMFunction::activitySupremacy,
    .enter = [] { return Battle::getInstance().enterPreStriveBattleScene(); },
    .leave = [] { return Battle::getInstance().leavePreStriveBattleScene(); },
    .record = "strivePreSceneInfo",
    .push = Battle::GUILDBATTLE_PUSHSYNSTRIVEPRESCENEGUILDINFO,
    .farewell = LocaleGlobal::GOBACKTOMAINSCENE_HUANGCHENG_AFTER,
};

// The caller chooses just what follows a success. A refusal replaces the scene with the main one,
// so the player isn't left without a square.
Answer GuildWar::reentry(std::function<void(const Event& reply)> onSuccess) const
{
	return {.onSuccess = std::move(onSuccess),
	        .onRefusal = [](const Event&) { SceneManager::relpaceScene("SceneMain"); },
	        .refusal = Refusal::Silence,
	        .mustArrive = true};
}

void showMatches(engine::Node& screen)
{
	// The four values have to keep the order of the window's constructor: whether the war is over,
	// the turn, the guilds, the matches.
	askFor(screen, Battle::getInstance().queryAllFightRecords(), {.onSuccess = [](const Event& reply) {
		       openWindow("GuildFightSituationLayer", reply["lastDatas"], reply["beInTurn"], reply["finalistGuilds"],
		                  reply["allFightRecords"]);
	       }});
}

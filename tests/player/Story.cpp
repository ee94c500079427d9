/*
 * Checks when the story counts as finished, how the current copy is held within the existing ones,
 * and that scripts which were played stay noted. The tests run the whole game, so requests and
 * changes of scene need some waiting before their effects can be checked.
 */
#include "kq/interact/InteractUser.h"
#include "kq/interact/Missions.h"
#include "kq/interact/ScriptManager.h"
#include "kq/model/PubModel.h"
#include "kq/scene/SceneManager.h"
#include "tests/Play.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/packed/Mission.h"

#include "host/ZKGameDataCache.h"
#include "host/ZKGameScene.h"

#include "engine/Events.h"

namespace {

class Story : public Play {};

} // namespace

TEST_F(Story, EndsAfterTheLastMission)
{
	const PubModel& design = PubModel::getInstance();
	play();
	User& user = *InteractUser::getInstance().user;
	const int missions = design.getAllMission().size();
	// Both an empty record whose level isn't enough and an id after the last one mean the end. The
	// last mission itself doesn't, even while its level is missing.
	for (const auto& [id, em_missionStatus, isLast] : {std::tuple(0, EMMissionStatus::LEVEL_NOT_ENOUGH, true),
	                                                   {0, EMMissionStatus::ACCEPTABLE, false},
	                                                   {missions, EMMissionStatus::LEVEL_NOT_ENOUGH, false},
	                                                   {missions + 1, EMMissionStatus::ACCEPTABLE, true}}) {
		user.mission = engine::Bytes{packed::write(packed::Mission{id, em_missionStatus})};
		EXPECT_EQ(Utils::isLastMission(), isLast) << id << " " << em_missionStatus;
	}
	user.copyId = 2;
	EXPECT_EQ(Utils::getCopyId(), 2);
	// There are fewer than 200 copies, so the last one is used.
	user.copyId = 200;
	EXPECT_EQ(Utils::getCopyId(), design.getAllCopys().size());
}

TEST_F(Story, ScenesArePlayedOnce)
{
	play();
	const auto fight = ZKGameScene::create();
	fight->push_level("copy_1_3_3");
	fight->push_level("copy_1_5_3");
	ScriptManager::regist(*fight);
	// Each event finishes one of the two levels, so two requests must follow. The scripts 3 and 5
	// noted at the end are the middle numbers of the level names.
	engine::events().dispatch(ZK_GAME_EVENT_COMPLETE_SCRIPT);
	engine::events().dispatch(ZK_GAME_EVENT_COMPLETE_SCRIPT);
	wait(0.5);
	EXPECT_EQ(server.asked("finishScript"), 2);
	SceneManager::relpaceScene("SceneMain");
	wait(5);
	EXPECT_EQ(ZKGameDataCache::getInstance().completedScripts(), (std::vector{3, 5}));
}

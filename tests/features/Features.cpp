/*
 * Tests which features are open, announced or next at a given mission. The constructor puts
 * fourteen missions into the shared design and lets three of them unlock features, with unlock
 * writing both the mission's list and the way back from feature to mission. The tests then move
 * the user with reach and ask the FunctionManager, so no server is played.
 */
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/PubModel.h"
#include "tests/Play.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/packed/Mission.h"

using engine::Value;

namespace {

// Features that missions unlock.
class Features : public Play {
protected:
	Features()
	{
		// reach writes into the user, so he has to exist first.
		InteractUser::getInstance().updateUser(Value::record({{"id", 1}}));
		for (int id = 1; id <= 14; ++id) {
			const auto mission = std::make_shared<MissionsDM>();
			mission->id = id;
			mission->name = "桃园之约";
			mission->level = 5;
			missions.put(id, mission);
		}
		unlock(12, {80, 81, EMFunction::battleChangAn, 0});
		unlock(13, {0, 31});
		unlock(14, {90});
	}

	void unlock(int mission, std::vector<Value> em_functions)
	{
		for (const Value& feature : em_functions) {
			design.func2Mission[feature.toInt()] = mission;
		}
		missions[mission]->em_function = Value::list(std::move(em_functions));
	}

	// With the default status the mission is merely on offer, which means that the one before it
	// has ended.
	void reach(int mission, int em_missionStatus = EMMissionStatus::ACCEPTABLE)
	{
		InteractUser::getInstance().user->mission =
		    engine::Bytes{packed::write(packed::Mission{.id = mission, .em_missionStatus = em_missionStatus})};
	}

	PubModel& design = PubModel::getInstance();
	Rows<MissionsDM>& missions = design.Missions;
	FunctionManager& features = FunctionManager::getInstance();
};

} // namespace

TEST_F(Features, OpenAfterTheirMission)
{
	// A mission whose reward is not yet taken hasn't ended, so 80 stays closed until 13 is on
	// offer.
	reach(12, EMMissionStatus::FINISHED_UNREWARD);
	EXPECT_FALSE(features.isFunctionOpened(80));
	EXPECT_TRUE(features.isFunctionOpened(EMFunction::fight)) << "no mission lists it";
	EXPECT_FALSE(features.isFunctionOpened(EMFunction::activity_secret_shop));
	// True means that the feature is closed and the player is told why.
	EXPECT_TRUE(features.FunctionOpenTips(80));
	frames();
	EXPECT_EQ(toast(), "完成任务[桃园之约]后开放(5级)");
	reach(13);
	EXPECT_TRUE(features.isFunctionOpened(80));
	EXPECT_FALSE(features.FunctionOpenTips(80));
}

TEST_F(Features, AreAnnouncedOnceTheirMissionHasEnded)
{
	// Mission 12 also lists 81 and 0, which are not announced.
	const std::vector<int> announced{80, EMFunction::battleChangAn};
	reach(12, EMMissionStatus::FINISHED_UNREWARD);
	EXPECT_EQ(features.getFunctionsFromMission(), announced);
	// Passes over mission 13, as its 0 and 31 aren't announced either, and finds 90 in mission 14.
	EXPECT_EQ(features.getNextOpenFunction(), 90);
	reach(13);
	EXPECT_EQ(features.getFunctionsFromMission(), announced);
	reach(12);
	EXPECT_EQ(features.getNextOpenFunction(), 80);
	// Lies beyond the table of 14 missions: nothing is left to open, and what they unlocked stays
	// open.
	reach(15);
	EXPECT_EQ(features.getNextOpenFunction(), 0);
	EXPECT_TRUE(features.isFunctionOpened(90)) << "the last mission unlocks it";
}

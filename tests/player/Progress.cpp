/*
 * Checks how a player's progress is read back from packed records: stages, chests, elite attempts,
 * the siege day, skills, missions, tasks and guides. The tests write bytes into the user record or
 * hand them to a push method, as a message from the server would, and then ask the getters. No
 * server takes part, so a push takes effect at once.
 */
#include "kq/dm/LevelDM.h"
#include "kq/dm/LevelInfoDM.h"
#include "kq/dm/LevelSkillDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/vo/zkLevelCreatureVO.h"
#include "tests/player/Player.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/em/EMSkill.h"
#include "vtk/packed/Chapter.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/Mission.h"
#include "vtk/packed/SiegeDay.h"
#include "vtk/packed/Stage.h"

using engine::Bytes;

namespace {

class Progress : public PlayerTest {
protected:
	Progress() : PlayerTest({"level", "mission", "skill"}) {}
};

} // namespace

TEST_F(Progress, StagesHaveStarsOnceTheyArePlayed)
{
	// Stage 2 has a record with 0 stars, which is enough to count as played; stage 4 has none at
	// all.
	player.user->pves = pack(std::vector<packed::Stage>{{1, 3}, {2, 0}});
	EXPECT_EQ(player.getLevelInfoDMByLevelId(1, 1)->starCount, 3);
	EXPECT_EQ(player.getLevelInfoDMByLevelId(1, 2)->levelDM->id, 2);
	EXPECT_FALSE(player.getLevelInfoDMByLevelId(1, 4));
	EXPECT_FALSE(player.getLevelInfoDMByLevelId(2, 1)) << "the stage belongs to another chapter";

	// The server only sends the stars, also for a stage without a record.
	player.pushUpdatePveByLevelId(2, 1);
	player.pushUpdatePveByLevelId(4, 2);
	EXPECT_EQ(player.getLevelInfoDMByLevelId(1, 2)->starCount, 1);
	EXPECT_EQ(player.getLevelInfoDMByLevelId(1, 4)->starCount, 2);
	// Stage 3 lies in the gap before the new stage 4 and must not look played because of it.
	EXPECT_FALSE(player.getLevelInfoDMByLevelId(1, 3));
}

TEST_F(Progress, ChaptersHaveChestsAndAttempts)
{
	// The length is given because the first zero byte would otherwise end the string.
	player.user->pveRewards = Bytes{std::string("\1\5\2\1\0\2\3\0\0\0\3\1", 12)};
	EXPECT_EQ(player.getALLlevels().size(), 2);
	EXPECT_EQ(player.getPveRewardsByCopyId(1).em_pveRewardStatus[1], EMPveRewardStatus::FINISHED_UNACCEPTED);
	EXPECT_EQ(player.getPveRewardsByCopyId(3).stars, 0);
	player.pushUpdateElitePveTimeByIndex(2, Bytes{"\2\3\1"});
	EXPECT_EQ(player.getElitePveTimesById(2).bought, 1);
	EXPECT_EQ(player.getElitePveTimesById(1).used, 0);
	// The hp takes four bytes, the highest first: 0x27 * 256 + 0x10 = 10000.
	player.pushUpdateGcldDailyData(Bytes{std::string("\3\1\0\0\x27\x10\2", 7)});
	EXPECT_EQ(player.getSeigeDay(), (packed::SiegeDay{.city = 3, .failures = 1, .hp = 10000, .resets = 2}));
}

TEST_F(Progress, SkillsHaveLevelsFromZeroOn)
{
	EXPECT_TRUE(player.getLevelSkillDMs().empty());
	// Five bytes make up a skill, with its advances counted from 0: advance 1 has level 3, and
	// advance 2 has 0x64, which reads back as notLearned. The two zeros at the end are too short
	// for a second skill.
	player.pushUpdateSkills(Bytes{std::string("\1\3\x64\x64\x64\0\0", 7)});
	EXPECT_EQ(player.getLevelSkillDMs().size(), LevelSkillDM::advances);
	const LevelSkillDM skill = *player.getLevelSkillDM(EMSkill::SKILL1, 1);
	EXPECT_EQ(skill.level, 3);
	EXPECT_EQ(player.getLevelSkillDM(EMSkill::SKILL1, 2)->level, LevelSkillDM::notLearned);
	EXPECT_FALSE(player.getLevelSkillDM(EMSkill::SKILL2, 0));

	zkLevelCreatureVO sum;
	skill.addPropertiesTo(sum);
	player.getLevelSkillDM(EMSkill::SKILL1, 2)->addPropertiesTo(sum);
	// Level 3 sums up the four levels from 0 to 3, while the advance that isn't learned adds
	// nothing.
	EXPECT_EQ(sum.attack_physics, 80 + 160 + 240 + 320);
}

TEST_F(Progress, TheLastMissionStays)
{
	const int last = PubModel::getInstance().getAllMission().size();
	// Mission 3 is reported as sent, but the ids 0 and last + 1 both lead to the last mission with
	// the state -1.
	const std::tuple<packed::Mission, int, int> cases[] = {
	    {{3, EMMissionStatus::FINISHED_UNREWARD}, 3, EMMissionStatus::FINISHED_UNREWARD},
	    {{0, EMMissionStatus::LEVEL_NOT_ENOUGH}, last, -1},
	    {{last + 1, EMMissionStatus::ACCEPTABLE}, last, -1}};
	for (const auto& [mission, id, state] : cases) {
		player.pushUpdateMissions(Bytes{packed::write(mission)});
		EXPECT_EQ(player.getMissionId(), id);
		EXPECT_EQ(player.getMissionState(), state);
	}
}

TEST_F(Progress, TasksAndGuidesAreFinishedOnceListed)
{
	EXPECT_TRUE(player.isGuideComplete(0));
	player.user->guide = Bytes{std::string("\1\0\7", 3)};
	EXPECT_TRUE(player.isGuideComplete(7));
	EXPECT_FALSE(player.isGuideComplete(2));
	// A zero is no task, so 5, 0, 2 leaves the tasks 2 and 5.
	player.pushUpdateEveryDayTaskGetReward(Bytes{std::string("\5\0\2", 3)});
	EXPECT_EQ(player.getFinishedTasks(), (std::set{2, 5}));
	// These are pairs of id and value. The 3 at the end has no partner and gives no entry.
	player.user->dailyMission = Bytes{"\1\5\2\1\3"};
	player.pushUpdateDailyMissionByIndex(2, Bytes{"\2\4"});
	EXPECT_EQ(player.getDailyMissions(), (std::map<int, int>{{1, 5}, {2, 4}}));
}

/*
 * Translates the state of the main mission into the visibility, texts and colours of the city's
 * controls. Everything is worked out anew on each call, so nothing here has to be reset when the
 * mission changes.
 */
#include "kq/layer/city/QuestTracker.h"

#include "kq/dm/LevelDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Missions.h"
#include "kq/model/PubModel.h"
#include "kq/util/Icons.h"
#include "vtk/em/EMLevelDifficult.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Widget.h"

using engine::control;

namespace {

constexpr engine::Color offered{255, 255, 0};
constexpr engine::Color finished{0, 255, 0};
constexpr engine::Color unfinished{255, 0, 0};

// Joins the goal and the stage's name with a dash and adds the difficulty in brackets unless it is
// normal. If the stage isn't found, its name stays blank.
std::string goalOf(const MissionsDM& mission)
{
	const auto stage = PubModel::getInstance().getLevel(mission.level_id);
	const int difficulty = mission.em_levelDifficult;
	return std::string(LocaleGlobal::completeMission) + "-" + (stage ? stage->name : "") +
	       (difficulty == EMLevelDifficult::NORMAL ? "" : "(" + LocaleGlobal::getDiffcultName(difficulty) + ")");
}

} // namespace

void showQuest(engine::Node& city)
{
	const int state = InteractUser::getInstance().getMissionState();
	const auto mission = PubModel::getInstance().getMission(InteractUser::getInstance().getMissionId());
	const bool isOffered = state == EMMissionStatus::ACCEPTABLE;
	const bool isFinished = state == EMMissionStatus::FINISHED_UNREWARD;
	const bool hasMission = mission && !Utils::isLastMission();

	control(city, "Panel_TaskReminders").setVisible(hasMission);
	control(city, "T_Panel_Btn_NPC").setVisible(hasMission && (isOffered || isFinished));
	// The exact opposite of the line above, so one of the two panels is always switched on and
	// never both.
	control(city, "T_Panel_TaskBattle").setVisible(!hasMission || (!isOffered && !isFinished));
	// The mission may be null from here on up, so the texts below must stay behind this return.
	if (!hasMission) {
		return;
	}
	engine::Widget& name = control(city, "TaskName");
	const std::string progress = state == EMMissionStatus::LEVEL_NOT_ENOUGH ? LocaleGlobal::open_level(mission->level)
	                                                                        : LocaleGlobal::tipTaskState(state);
	name.setText(mission->name + "(" + progress + ")");
	// Red also covers a mission that the player's level doesn't allow yet; its text then names the
	// level it needs.
	name.setTextColor(isOffered ? offered : isFinished ? finished : unfinished);
	control(city, "TaskTarget").setText(goalOf(*mission));
	// A finished mission is handed in to one person, while in other states the one who gives it is
	// shown.
	const int person = isFinished ? mission->npc_id_to : mission->npc_id_from;
	control(city, "T_Icon_NPC").setPicture("texture/icon/" + Utils::getNpcSkeleton(person) + ".png");
}

/*
 * Works out story progress by comparing the player's record with the design tables. Elite stages
 * build on the other checks: they ask for the last mission and for the latest chapter.
 */
#include "kq/interact/Missions.h"

#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/packed/Mission.h"

#include <algorithm>

bool Utils::isLastMission()
{
	const auto mission = packed::read<packed::Mission>(InteractUser::getInstance().record().mission.text());
	// With 120 missions, an id of 121 means that all are done. An id of 0 counts only together
	// with LEVEL_NOT_ENOUGH.
	return mission.id > PubModel::getInstance().getAllMission().size() ||
	       (mission.id == 0 && mission.em_missionStatus == EMMissionStatus::LEVEL_NOT_ENOUGH);
}

int Utils::getCopyId()
{
	const auto chapter = InteractUser::getInstance().record().copyId;
	return std::clamp(chapter, 0, PubModel::getInstance().getAllCopys().size());
}

bool Utils::isStageOpen(int stage)
{
	const InteractUser& player = InteractUser::getInstance();
	const auto mission = PubModel::getInstance().getMission(player.getMissionId());
	const int state = player.getMissionState();
	const bool waits = state == EMMissionStatus::LEVEL_NOT_ENOUGH || state == EMMissionStatus::ACCEPTABLE;
	// With levelId 7 and a waiting mission for stage 7, stages up to 6 are open and 7 stays
	// closed.
	return stage <= player.record().levelId && !(waits && mission && mission->level_id == stage);
}

bool Utils::isEliteStageOpen(int chapter)
{
	const User& user = InteractUser::getInstance().record();
	const auto row = PubModel::getInstance().getCopy(chapter);
	if (!row || !row->elite_level || row->elite_level->min_level > user.level) {
		return false;
	}
	// getCopyId() never exceeds the number of chapters, so with 20 chapters, chapter 20 can pass
	// only through isLastMission().
	return isLastMission() || (chapter <= user.eliteCopyId && chapter < getCopyId());
}

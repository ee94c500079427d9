/*
 * Decides from the player's current main mission which features are open, which come next and
 * which to announce. The rules hang on one comparison: a feature is open once the current
 * mission's id is greater than that of the mission in func2Mission. getFunctionsFromMission looks
 * back at the mission finished last and getNextOpenFunction looks ahead from the one after it, so
 * the two don't overlap. start filters the former and sends the rest as an event.
 */
#include "kq/model/FunctionManager.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Missions.h"
#include "kq/interact/TimedBattles.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubFunction.h"

namespace {

// Ids that don't end in 0 belong to parts of a feature, which aren't announced.
bool isWholeFeature(int em_function)
{
	// 120 is a whole feature and 121 a part of one. 0 stands for no feature.
	return em_function != 0 && em_function % 10 == 0;
}

// 0 for features that are open from the start.
int missionOf(int em_function)
{
	const auto& missions = PubModel::getInstance().func2Mission;
	const auto found = missions.find(em_function);
	return found == missions.end() ? 0 : found->second;
}

} // namespace

bool FunctionManager::isFunctionOpened(int em_function) const
{
	switch (em_function) {
	case EMFunction::activity_secret_shop: return InteractActivity::getInstance().isShowMysteryShop();
	// The entry for the melee must exist in TimedBattles, as the result of find is used directly.
	case EMFunction::melee: return TimedBattles::getInstance().find(em_function)->isOn();
	default: break;
	}
	// A feature of mission 5 is still closed while the player is at mission 5, even if it is
	// finished, and opens at 6. Features without a mission count as 0 and so are open from mission
	// 1. After the last mission there is no higher id to reach, so everything counts as open.
	return Utils::isLastMission() || InteractUser::getInstance().getMissionId() > missionOf(em_function);
}

int FunctionManager::getOpenLevel(int em_function) const
{
	const auto mission = PubModel::getInstance().getMission(missionOf(em_function));
	return mission ? mission->level : 0;
}

bool FunctionManager::FunctionOpenTips(int em_function) const
{
	if (isFunctionOpened(em_function)) {
		// Being unlocked by a mission isn't enough: PubFunction may ask for a level of its own.
		// With a required level of 25, a player at 20 gets the tip and true, and one at 25 gets
		// false.
		const int level = PubFunction::getOpenLevel(em_function);
		if (InteractUser::getInstance().record().level >= level) {
			return false;
		}
		showCommonTip(LocaleGlobal::open_level(level));
		return true;
	}
	// Names the mission to finish and its level. Without such a mission only a general text
	// remains.
	const auto mission = PubModel::getInstance().getMission(missionOf(em_function));
	showCommonTip(mission ? LocaleGlobal::openFunctionTip(mission->name) + LocaleGlobal::missionLevel(mission->level)
	                      : LocaleGlobal::FUNNOTOPEN);
	return true;
}

int FunctionManager::getNextOpenFunction() const
{
	const InteractUser& player = InteractUser::getInstance();
	if (Utils::isLastMission()) {
		return 0;
	}
	const bool isFinished = player.getMissionState() == EMMissionStatus::FINISHED_UNREWARD;
	// The features of a finished mission are already up for announcement, so the search starts
	// after it: at 8 if mission 7 is finished but not rewarded, at 7 if it is still running. It
	// ends at the first id without a mission, so ids have to follow each other without gaps.
	for (int id = player.getMissionId() + (isFinished ? 1 : 0);; ++id) {
		const auto mission = PubModel::getInstance().getMission(id);
		if (!mission) {
			return 0;
		}
		for (const engine::Value& feature : mission->em_function.items()) {
			if (isWholeFeature(feature.toInt())) {
				return feature.toInt();
			}
		}
	}
}

std::vector<int> FunctionManager::getFunctionsFromMission() const
{
	const InteractUser& player = InteractUser::getInstance();
	// Taking the reward moves the player on to the next mission.
	const bool isRewarded = player.getMissionState() != EMMissionStatus::FINISHED_UNREWARD;
	// With mission 7 finished but not rewarded, this is 7. Once the reward has moved the player on
	// to 8, it is 8 - 1, again 7.
	const auto mission = PubModel::getInstance().getMission(player.getMissionId() - (isRewarded ? 1 : 0));
	std::vector<int> features;
	if (mission) {
		for (const engine::Value& feature : mission->em_function.items()) {
			const int em_function = feature.toInt();
			// These two battles are announced whatever their ids end in.
			if (isWholeFeature(em_function) || em_function == EMFunction::battleChangAn ||
			    em_function == EMFunction::battleSupremacy) {
				features.push_back(em_function);
			}
		}
	}
	return features;
}

bool FunctionManager::start()
{
	std::vector<int> features = getFunctionsFromMission();
	// After the reward, features that func2Mission ties to that mission are open already and drop
	// out. So they are announced between the end of the mission and its reward.
	std::erase_if(features, [this](int em_function) { return isFunctionOpened(em_function); });
	if (!features.empty()) {
		startOpenFunctions(features);
	}
	return !features.empty();
}

void FunctionManager::startOpenFunctions(const std::vector<int>& em_functions)
{
	// Events carry engine values, so the ids are copied into a list. Callers may come here
	// directly, and then nothing is filtered.
	engine::Value features = engine::Value::list();
	for (const int em_function : em_functions) {
		features.append(em_function);
	}
	dispatchEvent({FUNCTION_OPEN, {{"emFunctions", features}}});
}

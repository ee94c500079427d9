/*
 * Works out from the player's level, missions and finished guides what is still to be taught, and
 * hands it as one list to a GuideRunner. `start` asks `checkGuides`, which prefers the beginner's
 * guides and turns to those of the last finished mission only when there are none. The handler
 * keeps a weak reference to the runner, so it has to lock it before each use.
 */
#include "kq/model/GuideHandler.h"

#include "kq/component/frame/Windows.h"
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/guide/GuideRunner.h"
#include "kq/model/HotConfig.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/GuideControls.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/pub/PubFunction.h"

#include "engine/Single.h"

#include <algorithm>

namespace {

using Guides = std::vector<int>;

constexpr int NEWBIE_GUIDE1 = 4;

// Players of level 1 accept the first main mission, put on their first weapon and find the way to the first fight. Who
// has closed the game on the way goes on where he was.
Guides newbieGuides(const InteractUser& player)
{
	const int fight = PubFunction::getGuide(EMFunction::fight);
	const int state = player.getMissionId() == 1 ? player.getMissionState() : -1;
	const bool mustAccept =
	    state == EMMissionStatus::ACCEPTABLE && !player.isGuideComplete(GuideHandler::NEW_EQUIP_GUIDE);
	Guides due;
	if (player.record().level > 1) {
		return due;
	}
	// A mission that must still be accepted brings guide 4 back even if it is complete.
	if (mustAccept || !player.isGuideComplete(NEWBIE_GUIDE1)) {
		due.push_back(NEWBIE_GUIDE1);
	}
	// A new player gets 4, 110 and the fight's guide. One who left after accepting the mission,
	// with guide 4 complete, gets only 110 and the fight's guide.
	if (mustAccept || (state == EMMissionStatus::ACCEPTED_UNFINISH && !player.isGuideComplete(fight))) {
		due.insert(due.end(), {GuideHandler::NEW_EQUIP_GUIDE, fight});
	}
	return due;
}

// The guides of the mission that the player has finished last.
Guides missionGuides(const InteractUser& player)
{
	const bool isFinished = player.getMissionState() == EMMissionStatus::FINISHED_UNREWARD;
	// With mission 7 finished but not rewarded, this is mission 7; in any other state of mission 7
	// it is mission 6.
	const auto mission = PubModel::getInstance().getMission(player.getMissionId() - (isFinished ? 0 : 1));
	Guides due;
	if (!mission) {
		return due;
	}
	for (const engine::Value& guide : mission->guides.items()) {
		const int id = guide.toInt();
		// Once the reward is taken, `isFinished` is false and ids from 100 on drop out, complete
		// or not.
		if (!player.isGuideComplete(id) && (id < GuideHandler::firstAnnouncing || isFinished)) {
			due.push_back(id);
		}
	}
	return due;
}

} // namespace

GuideHandler& GuideHandler::getInstance()
{
	return engine::single<GuideHandler>();
}

void GuideHandler::reportClick(const std::string& key)
{
	dispatchEvent({EVENT_WIDGET_CLICK, {{"widget", key}}});
}

std::vector<int> GuideHandler::checkGuides() const
{
	constexpr int lastMissionWithNewEquip = 5;
	constexpr int fundGuide = 48;
	const InteractUser& player = InteractUser::getInstance();
	Guides due = newbieGuides(player);
	if (due.empty()) {
		due = missionGuides(player);
		if (player.getMissionId() <= lastMissionWithNewEquip && hasNewEquip()) {
			due.insert(due.begin(), NEW_EQUIP_GUIDE);
		}
	}
	// With `noFund` on, a due guide 48 empties the whole list, not just its own place in it.
	if (HotConfig::getInstance().values()["noFund"] == true && std::ranges::count(due, fundGuide) > 0) {
		due.clear();
	}
	return due;
}

bool GuideHandler::hasNewEquip()
{
	return GuideControls::getInstance().findWiget("MainScene_NewEquip+T_Btn_Equip") != nullptr;
}

bool GuideHandler::start()
{
	const Guides due = checkGuides();
	if (due.empty()) {
		return false;
	}
	// Two runners must not work at the same time, so the earlier one leaves the scene first.
	if (const auto earlier = runner.lock()) {
		earlier->removeFromParent();
	}
	const auto next = engine::make<GuideRunner>(due);
	runner = next;
	windows::open(next, windows::Guide);
	next->startDoGuideOneByOne();
	return true;
}

void GuideHandler::startDoGuideOneByOne()
{
	if (isInGuide()) {
		runner.lock()->startDoGuideOneByOne();
	}
}

bool GuideHandler::isInGuide() const
{
	const auto latest = runner.lock();
	return latest && latest->isRunning();
}

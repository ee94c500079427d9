/*
 * Drives the main missions through a chain of events. A tap makes the lord walk to a person, the
 * end of the walk focuses the city on that person, and the end of the focus opens the talk, which
 * also accepts or rewards the mission on the server. When the talk closes, either the next one
 * follows at once or the city is unfocused, and then the interface comes back. Apart from this
 * chain, each change of the player's mission renews the persons and their marks.
 */
#include "kq/layer/city/CityMissions.h"

#include "kq/component/frame/Windows.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/MissionsDM.h"
#include "kq/dm/NpcDM.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Missions.h"
#include "kq/layer/city/TaskGuideLayer.h"
#include "kq/model/PubModel.h"
#include "kq/util/EventManager.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMProperties.h"

#include "host/City.h"
#include "host/ZKEnum.h"

#include <algorithm>
#include <utility>

namespace {

Found<MissionsDM> currentMission()
{
	return PubModel::getInstance().getMission(InteractUser::getInstance().getMissionId());
}

// The person who gives the current mission or takes it back; 0 while the player has something else to do.
int personToVisit()
{
	const auto mission = currentMission();
	// Without a current mission the state counts as -1, which leads to the default, so that the
	// cases above it can rely on a mission.
	switch (mission ? InteractUser::getInstance().getMissionState() : -1) {
	case EMMissionStatus::ACCEPTABLE: return mission->npc_id_from;
	case EMMissionStatus::FINISHED_UNREWARD: return mission->npc_id_to;
	default: return 0;
	}
}

// The persons of the current mission and its neighbours. At the ends of the story these are the first or last three.
std::vector<Citizen> getShowNpc()
{
	const PubModel& design = PubModel::getInstance();
	const int last = design.getAllMission().size();
	// With 10 missions, mission 1 gives the middle 2 and so 1 to 3, and mission 10 gives 9 and so
	// 8 to 10. The inner max keeps the upper bound from falling below 2, which clamp does not
	// allow.
	const int middle = std::clamp(InteractUser::getInstance().getMissionId(), 2, std::max(2, last - 1));
	std::vector<Citizen> persons;
	for (int id = middle - 1; id <= middle + 1; ++id) {
		if (const auto mission = design.getMission(id)) {
			// A person who both gives a mission and takes it back is listed twice.
			for (const int person : {mission->npc_id_from, mission->npc_id_to}) {
				if (const auto npc = design.getNpc(person)) {
					persons.push_back({npc->id, npc->name, npc->skeleton});
				}
			}
		}
	}
	return persons;
}

} // namespace

CityMissions::CityMissions(City& city, engine::NodePtr interface) : city(city), interface(std::move(interface))
{
	listen(EventManager::getInstance(), EventManager::MISSION_GUIDE_TOUCH, [this] { guideMission(); });
	// Inside these lambdas the bare names would mean the constructor's parameters, hence this->.
	// The person is looked up again on arrival, not remembered from the tap.
	listen(ZK_GAME_EVENT_WALK_TO_COMPLETE, [this] { this->city.focus(personToVisit()); });
	listen(ZK_GAME_EVENT_FOCUS_COMPLETE, [this] { showGuideDialogue(); });
	listen(ZK_GAME_EVENT_UNFOCUS_COMPLETE, [this] { this->interface->setVisible(true); });
	follow({&User::mission}, [this] { updateTaskState(); });
}

void CityMissions::updateTaskState()
{
	const bool isFinished = InteractUser::getInstance().getMissionState() == EMMissionStatus::FINISHED_UNREWARD;
	city.showNpc(getShowNpc());
	// The old mark goes before the new one is set. If both belong to the same person, the other
	// order would wipe out the new mark. The exchange has already stored the new person when the
	// next line reads it.
	city.updateNpcState(std::exchange(marked, personToVisit()), ZK_NPC_STATE_NONE);
	city.updateNpcState(marked, isFinished ? ZK_NPC_STATE_MISSION_OK : ZK_NPC_STATE_MISSION);
}

// The player has tapped the mission in the interface.
void CityMissions::guideMission()
{
	// The talk is not opened here; it follows from the events at the end of the walk and of the
	// focus.
	if (const int person = personToVisit()) {
		return city.walkToNpc(person);
	}
	const bool mustFight = InteractUser::getInstance().getMissionState() == EMMissionStatus::ACCEPTED_UNFINISH;
	if (mustFight || Utils::isLastMission()) {
		return openScreen("MissionMainLayer");
	}
	// Here there is neither a person to visit nor a fight to win, so what remains is to hold the
	// lord's level against the one that the mission asks for.
	if (const auto mission = currentMission()) {
		Costs().lordLevel(mission->level).cover();
	}
}

void CityMissions::showGuideDialogue()
{
	// State and number are noted before any request, because the reply can change both.
	// endGuideDialogue() later compares the number with the mission of that time.
	const int state = InteractUser::getInstance().getMissionState();
	discussed = InteractUser::getInstance().getMissionId();
	interface->setVisible(false);
	dialogue = engine::make<TaskGuideLayer>(city, whileHere([this] { endGuideDialogue(); }));
	addChild(dialogue);
	// The dialogue has its lines already, so the mission may change while it is open.
	Answer answer{.mustArrive = true, .changes = &User::mission, .showsSpinner = false};
	if (state == EMMissionStatus::ACCEPTABLE) {
		ask(InteractInfo::getInstance().acceptMission(), answer);
	} else if (state == EMMissionStatus::FINISHED_UNREWARD) {
		answer.onSuccess = [this](const Event& reply) { celebrateHeroes(reply); };
		ask(InteractInfo::getInstance().rewardMission(), answer);
	}
}

// The dialogue lists the other rewards.
void CityMissions::celebrateHeroes(const Event& reply)
{
	constexpr double moment = 0.2;
	std::vector<ItemVO> heroes = Rewards::decode(reply["rewards"]);
	// Everything but the heroes is dropped, since they alone get a celebration of their own.
	std::erase_if(heroes, [](const ItemVO& item) { return item.em_properties != EMProperties::HERO; });
	if (heroes.empty()) {
		return;
	}
	// Looks every 0.2 seconds until the flag for the new level is gone; returning true ends the
	// poll. The list is copied into the lambda because this method has returned long before.
	poll(moment, [heroes] {
		// A new level is celebrated first.
		const bool isTheirTurn = !InteractUser::getInstance().isRoleLevelUp;
		if (isTheirTurn) {
			floatRewards(heroes);
		}
		return isTheirTurn;
	});
}

void CityMissions::endGuideDialogue()
{
	// The member is emptied first, while the returned pointer keeps the dialogue alive until it
	// has been removed.
	std::exchange(dialogue, nullptr)->removeFromParent();
	// If person 7 takes back mission 4 and also gives mission 5, the talk goes straight on with
	// the interface still hidden. After merely accepting a mission, its number is still the one
	// discussed, so the talk ends.
	const InteractUser& player = InteractUser::getInstance();
	const auto last = PubModel::getInstance().getMission(discussed);
	const auto mission = currentMission();
	// Whoever has rewarded the player may have the next mission, too.
	if (player.getMissionId() != discussed && player.getMissionState() == EMMissionStatus::ACCEPTABLE && last &&
	    last->npc_id_to == mission->npc_id_from) {
		showGuideDialogue();
	} else {
		// The interface is not shown here but once the city reports that it is no longer focused.
		city.unfocus();
	}
}

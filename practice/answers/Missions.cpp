/*
 * Answers the two steps a player takes himself in a main mission: accepting it and collecting its
 * reward. Each step is refused unless the mission has the matching status, and then moves it on.
 */
#include "kq/dm/EquipDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "vtk/em/EMEquip.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Slot.h"

#include <algorithm>

namespace practice {

namespace {

// Whoever still has no weapon gets one for his first mission.
void giveWeapon(Player& player)
{
	// The same number is the kind of equip to look for in the design data and the index of the
	// player's slot.
	constexpr int weapon = EMEquip::WU_QI_ADD_ATTACK_PHYSICS;
	const auto& equips = player.design().Equips;
	const auto first = std::ranges::find_if(equips, [](const auto& equip) { return equip->em_equip == weapon; });
	if (player.usedEquips[weapon]->id == 0) {
		player.give({{.em_properties = EMProperties::EQUIP, .id = (*first)->id}});
	}
}

Reply accept(Player& player)
{
	if (player.mission.em_missionStatus != EMMissionStatus::ACCEPTABLE) {
		return EMError::INFO_MISSION_CANT_ACCEPT;
	}
	player.mission.em_missionStatus = EMMissionStatus::ACCEPTED_UNFINISH;
	giveWeapon(player);
	return {};
}

Reply reward(Player& player)
{
	const PubModel& design = player.design();
	const auto mission = design.getMission(player.mission.id);
	if (!mission || player.mission.em_missionStatus != EMMissionStatus::FINISHED_UNREWARD) {
		return EMError::INFO_MISSION_NOT_FINISH;
	}
	const Reply reply = player.give(goodsOf(mission->drops));
	// If the goods are refused, the mission keeps its status and the reward can be asked for
	// again.
	if (!reply.code) {
		// Missions follow each other by id: after 7 comes 8. If the design has no such mission,
		// the id becomes 0.
		const int next = player.mission.id + 1;
		player.mission = {design.getMission(next) ? next : 0, EMMissionStatus::LEVEL_NOT_ENOUGH};
	}
	return reply;
}

// The main missions. Player::updateMission notices when the player may accept one and when it is finished.
const Feature missions([](Answers& answer) {
	answer("acceptMission", accept);
	answer("rewardMission", reward);
});

} // namespace

} // namespace practice

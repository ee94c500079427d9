/*
 * Moves a street, its people and the camera once per frame. advance() first moves the lord, then
 * lets the camera follow his new position, and only then places the street and the hills, so that
 * the picture fits the figures. Taps and calls such as focus() merely set goals: walks and camera
 * moves end in later frames, which then raise the events.
 */
#include "host/City.h"

#include "host/Scenery.h"
#include "host/Street.h"
#include "host/ZKEnum.h"
#include "host/ZKGameDataCache.h"

#include "engine/Actions.h"
#include "engine/Controls.h"
#include "engine/Events.h"
#include "engine/Palette.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr int living = Node::ownTag - 1;
constexpr Color npcColor{255, 233, 42};

std::string_view signOf(int state)
{
	switch (state) {
	case ZK_NPC_STATE_MISSION: return "exclamation/yellow";
	case ZK_NPC_STATE_MISSION_OK: return "question/yellow";
	default: return "";
	}
}

} // namespace

// The crowd needs the street, which exists by then because it is declared before others.
City::City(std::string_view name) : hills(makeThing("hills", {})), street(make<Street>(name)), others(*street)
{
	addChild(hills);
	addChild(street);
	run(everyFrame([this](double elapsed) { advance(elapsed); }), living);
}

void City::addRole(const Citizen& lord)
{
	player.emplace(*street, lord, Walker::hurrying, palette::gold, street->entrance());
	// Without this the camera would glide to the entrance from wherever it looked before.
	camera.lookAt(street->entrance());
}

Party* City::findParty(int id)
{
	return player && player->id == id ? &*player : others.find(id);
}

void City::updateRole(int id, std::string_view skeleton)
{
	if (Party* const party = findParty(id)) {
		party->lord().setSkeleton(skeleton);
	}
}

void City::updateBeauty(int id, std::string_view skeleton)
{
	if (Party* const party = findParty(id)) {
		party->setFollower(Party::Beauty, skeleton);
	}
}

void City::updatePet(int id, std::string_view skeleton)
{
	if (Party* const party = findParty(id)) {
		party->setFollower(Party::Spirit, skeleton);
	}
}

// The pointer stays valid when npcs grows, since the vector moves only the shared pointers.
Walker* City::findNpc(int id) const
{
	const auto npc = std::ranges::find(npcs, id, &Npc::id);
	return npc == npcs.end() ? nullptr : npc->walker.get();
}

void City::showNpc(const std::vector<Citizen>& persons)
{
	for (const auto& [id, name, skeleton] : persons) {
		if (!findNpc(id)) {
			npcs.push_back({id, street->add(skeleton, Walker::strolling, street->standOf(id))});
			npcs.back().walker->setTitle(name, npcColor);
		}
	}
}

void City::updateNpcState(int id, int state)
{
	if (Walker* const npc = findNpc(id)) {
		npc->setSign(signOf(state));
	}
}

void City::walkToNpc(int id)
{
	constexpr double distance = 84;
	Walker* const npc = findNpc(id);
	if (!npc || !player) {
		return;
	}
	Walker& lord = player->lord();
	// The lord stops on the side from which he comes: from x = 100 to a person at 500 he walks to
	// 416.
	const double side = lord.position().x < npc->position().x ? -distance : distance;
	lord.walkTo(npc->position() + Point{side, 0}, [&lord, npc] {
		lord.lookAt(npc->position());
		npc->lookAt(lord.position());
		events().dispatch(ZK_GAME_EVENT_WALK_TO_COMPLETE);
	});
}

void City::focus(int id)
{
	const Walker* const npc = findNpc(id);
	if (npc && player) {
		camera.approach((npc->position() + player->lord().position()) * 0.5);
		// There is room for one event: if unfocus() comes before the camera has arrived, it
		// replaces this one, which is then not raised.
		dueEvent = ZK_GAME_EVENT_FOCUS_COMPLETE;
	}
}

void City::unfocus()
{
	setSpeaker(nullptr);
	camera.leave();
	dueEvent = ZK_GAME_EVENT_UNFOCUS_COMPLETE;
}

void City::setSpeaker(Walker* walker)
{
	if (speaker) {
		speaker->setSpeaking(false);
	}
	speaker = walker;
	if (speaker) {
		speaker->setSpeaking(true);
	}
}

void City::advance(double elapsed)
{
	if (player) {
		player->advance(elapsed);
		camera.advance(player->lord().position(), elapsed);
	}
	camera.show(*street, *hills, contentSize());
	others.advance(elapsed);
	// Other players must not stand in front of a talk.
	others.setOpacity(ZKGameDataCache::getInstance().isOtherRoleVisible() ? 255 * (1 - camera.closeness()) : 0);
	if (!dueEvent.empty() && camera.hasArrived()) {
		// Emptied before the dispatch, so that a listener that calls focus() or unfocus() can set
		// the next event without losing it.
		events().dispatch(std::exchange(dueEvent, {}));
	}
}

void City::touch(TouchPhase phase, Point point)
{
	// isApproaching() stays true until unfocus(), so taps are ignored during the whole talk.
	if (phase != TouchPhase::Ended || !player || camera.isApproaching()) {
		return;
	}
	// The camera scrolls and scales the street: at scale 1 and x = -200, a tap at 300 means 500 on
	// the street.
	const Point place = street->toParent().inverse() * point;
	const auto hasMission = [place](const Npc& npc) { return npc.walker->hasSign() && npc.walker->contains(place); };
	if (const auto npc = std::ranges::find_if(npcs, hasMission); npc != npcs.end()) {
		walkToNpc(npc->id);
	} else {
		player->lord().walkTo(street->reachable(place));
	}
}

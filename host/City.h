#pragma once

#include "host/CityCamera.h"
#include "host/Crowd.h"

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

class Street;

// Events that the city raises through engine::events(): the lord has reached a person, and the camera has come closer
// or has moved away again.
inline constexpr std::string_view ZK_GAME_EVENT_WALK_TO_COMPLETE = "ZK_GAME_EVENT_WALK_TO_COMPLETE";
inline constexpr std::string_view ZK_GAME_EVENT_FOCUS_COMPLETE = "ZK_GAME_EVENT_FOCUS_COMPLETE";
inline constexpr std::string_view ZK_GAME_EVENT_UNFOCUS_COMPLETE = "ZK_GAME_EVENT_UNFOCUS_COMPLETE";

// The city: a street that is wider than the window, with persons who have missions and other players. The lord walks
// where the player taps, and the camera follows him. Unknown ids are ignored.
//
// The square where guilds gather for their wars is another such street.
class City : public engine::Layer {
public:
	// By the name of the street in drawings/city.json.
	explicit City(std::string_view name = "city");

	void addRole(const Citizen& player);
	void addOtherRole(const Citizen& player) { others.add(player); }
	void removeOtherRole(int player) { others.remove(player); }
	// Change the figure of any player, or of the beauty or the spirit who follows him; "" removes the follower.
	void updateRole(int player, std::string_view skeleton);
	void updateBeauty(int player, std::string_view skeleton);
	void updatePet(int player, std::string_view skeleton);

	// Adds those who are not there yet.
	void showNpc(const std::vector<Citizen>& persons);
	// Sets the mark over a person's head (ZK_NPC_STATE_...).
	void updateNpcState(int npc, int state);
	// Each of these raises its event at the end.
	void walkToNpc(int npc);
	void focus(int npc);
	void unfocus();
	// Mark the one who speaks in a talk.
	void selectNpc(int npc) { setSpeaker(findNpc(npc)); }
	void selectRole() { setSpeaker(player ? &player->lord() : nullptr); }

	bool takesTouches() const override { return true; }
	bool takesQuickTaps() const override { return true; }
	void touch(engine::TouchPhase phase, engine::Point point) override;

private:
	struct Npc {
		int id;
		std::shared_ptr<Walker> walker;
	};

	Party* findParty(int id);
	Walker* findNpc(int id) const;
	void setSpeaker(Walker* walker);
	void advance(double elapsed);

	const std::shared_ptr<engine::Node> hills;
	const std::shared_ptr<Street> street;
	std::optional<Party> player;
	Crowd others;
	std::vector<Npc> npcs;
	Walker* speaker = nullptr;
	CityCamera camera;
	std::string_view dueEvent; // when the camera arrives
};

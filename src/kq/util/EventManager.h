#pragma once

#include "api/EventProtocol.h"
#include "engine/Single.h"

// Events from one screen to another.
class EventManager : public EventProtocol {
public:
	static EventManager& getInstance() { return engine::single<EventManager>(); }

	// The player has tapped the main mission in the city.
	static constexpr std::string_view MISSION_GUIDE_TOUCH = "MISSION_GUIDE_TOUCH";
	// The player attacks the stage that he has opened in the campaign.
	static constexpr std::string_view GOTO_FIGHT_LEVEL = "EventManager.GOTO_FIGHT_LEVEL";
	// The fade between two screens has ended.
	static constexpr std::string_view LAYER_TRANSITION_END = "EventManager.LAYER_TRANSITION_END";
	// The player opens the hall of the hero temple to which a hero belongs.
	static constexpr std::string_view GOTO_STYLE = "EventManager.GOTO_STYLE";
	// The connection to a server is lost, and the player has been told.
	static constexpr std::string_view ERROR_NETWORk = "EventManager.ERROR_NETWORk";
	// The player has chosen the members of a team for caravan tours, `searchTeamVO`.
	static constexpr std::string_view EXPLORE_HEROES_SELECT = "EventManager.EXPLORE_HEROES_SELECT";
	static constexpr std::string_view EXPLORE_BEAUTY_SELECT = "EventManager.EXPLORE_BEAUTY_SELECT";

	// Known events that no screen sends.
	static constexpr std::string_view SKILL_SHOW_OFF = "EventManager_SKILL_SHOW_OFF";
	static constexpr std::string_view EQUIP_CHANGED = "EventManager.EQUIP_CHANGED";
	static constexpr std::string_view CLOSE_COMPETITOR = "EventManager.CLOSE_COMPETITOR";
	static constexpr std::string_view GOTO_ELITE_FIGHT_LEVEL = "EventManager.GOTO_ELITE_FIGHT_LEVEL";
	static constexpr std::string_view CONTINUE_RAID = "EventManager.CONTINUE_RAID";
	static constexpr std::string_view SCROLLVIEW_COMPELTE = "EventManager.SCROLLVIEW_COMPELTE";
	static constexpr std::string_view LIST_COMPELTE = "EventManager.LIST_COMPELTE";
};

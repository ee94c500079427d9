#pragma once

#include "api/EventProtocol.h"

#include <memory>
#include <string>
#include <vector>

class GuideRunner;

// Guides teach the player the game step by step: somebody explains something, or a hand points at the only control that
// can be tapped. They start when the player comes into the city.
//
// Screens don't know the guides. They only give each control that a guide may point at a guide key (see Tap in
// kq/layer/ScreenBase.h).
//
// The guides stand in res/datas/guide.json. A main mission lists its guides in mission.json, and they are due once the
// player has finished the mission. The server remembers guides with an id below 100, so each player sees them once. The
// others are repeated until the player has taken the mission's reward, and end with the announcement of the features
// that the mission unlocks.
//
//	{"id": 13, "name": "英雄", "steps": [
//		{"command": {"guideCommand": 2, "stringValues": ["有英雄来投！"]},
//		 "completeCondition": {"guideCondition": 2}},
//		{"command": {"guideCommand": 1, "stringValues": ["MainScene+btnHero"]},
//		 "completeCondition": {"guideCondition": 1}}]}
//
// guideCommand     1 points at the control with the guide key in `stringValues`.
//                  2 shows the lines in `stringValues`, one after the other.
//                  3 waits for the seconds in `numValues`.
//                  4 waits for the step's condition.
//                  6 plays the sound in `stringValues` and goes on with the next step at once.
//
// guideCondition   1 The control has been tapped.
//                  2 The player has read the last line.
//                  3 The time is over.
//                  4 The action in `stringValues` is done. Screens report it with EVENT_DONE; actions of the city are
//                    its events, such as "ZK_GAME_EVENT_FOCUS_COMPLETE".
//                  5 The animation in `stringValues` is over. Screens report it with EVENT_ANIMATION_OVER.
//
// complete         If true, the server remembers the guide from this step on, and not only from its end. Set it before
//                  the player does something that can't be repeated, such as accepting a mission.
//
// A guide can't lock the game: it ends if its control isn't there or if the event doesn't come.
class GuideHandler : public EventProtocol {
public:
	// The field "widget" is the guide key.
	static constexpr std::string_view EVENT_WIDGET_CLICK = "EVENT_WIDGET_CLICK";
	static constexpr std::string_view EVENT_TALK_OVER = "EVENT_TALK_OVER";
	static constexpr std::string_view EVENT_TIME_OVER = "EVENT_TIME_OVER";
	// The field "done" names the action.
	static constexpr std::string_view EVENT_DONE = "EVENT_DONE";
	// The field "animation" names the layout and the animation: "TipsRecruit+AnimationEnd".
	static constexpr std::string_view EVENT_ANIMATION_OVER = "EVENT_ANIMATION_OVER";

	// Shows how to put on a new piece of equipment.
	static constexpr int NEW_EQUIP_GUIDE = 110;
	// Guides from this id on announce the features of the finished mission.
	static constexpr int firstAnnouncing = 100;

	static GuideHandler& getInstance();

	void reportClick(const std::string& key);

	// The guides that are due, in their order. While there are any, no other windows should open by themselves.
	std::vector<int> checkGuides() const;
	// Runs the guides that are due above the running scene; returns false if there are none. Those that are not
	// finished when the scene ends start again in the city.
	bool start();
	// Goes on after new features have been announced.
	void startDoGuideOneByOne();
	bool isInGuide() const;

	// Whether the city offers a new piece of equipment.
	static bool hasNewEquip();

private:
	std::weak_ptr<GuideRunner> runner;
};

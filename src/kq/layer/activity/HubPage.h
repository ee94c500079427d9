#pragma once

#include "kq/dm/Found.h"
#include "kq/model/reddots/Dots.h"

// A kind of activity, or a standing reward, that one of the two hubs shows: its tab and the panel that the tab opens.
//
// A panel is a screen with a layout of its own. The hub finds it by its class name, so a new panel only needs its .cpp
// file and, for a new kind, a row in the table in HubPage.cpp:
//
//	class ActivityFoodLayer : public Layer {
//	public:
//		// The activity, and the player's progress in it, which is none until the server has told it.
//		ActivityFoodLayer(const Found<ActivityDM>& activity, const engine::Value& record);
//	};
//	const ScreenEntry<ActivityFoodLayer, Found<ActivityDM>, engine::Value> entry("ActivityFoodLayer");
//
// The panel's layout fills the window like any other. Its content stands in a board of the style "activityPanel", which
// lies beside the tabs:
//
//	{"name": "ActivityUi_Dinner", "background": "none", "touch": false, "children": [
//		{"name": "Panel_Dinner", "style": "activityPanel", "children": [
//			{"name": "T_TitlePic", "style": "activityBanner"},
//			{"name": "Text_Name", "text": "领体力", "style": "activityTitle"},
//			...]}]}
//
// The hub creates a panel when its tab is chosen, and again when the server tells another progress than before. It
// removes the panel when another tab is chosen.
struct HubPage {
	int em_activityViewType;
	// The picture on the tab: daily rewards, packs, purchases, or events.
	enum Group { Daily = 1, Packs, Purchases, Events } group;
	// The panel's banner in drawings/banners.json. Until there are pictures for the groups, the tab shows its sign.
	const char* banner;
	// The class name of the panel.
	const char* panel;
	// What the panel's constructor takes.
	enum Takes { Nothing, Activity, Record, ActivityAndRecord } takes;
	// Null if there is a tab for each running activity of this kind.
	bool (*isListed)() = nullptr;
	// The feature (EMFunction) that must be open.
	int em_function = 0;
	Dot dot = nullptr;

	// Null for kinds without a panel. These have no tab.
	static const HubPage* find(int em_activityViewType);
};

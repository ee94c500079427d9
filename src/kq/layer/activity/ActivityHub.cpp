/*
 * Shows a column of tabs for activities and rewards, and beside it the panel of the chosen one.
 * The kinds become entries, the entries become tabs in the same order, and the panel is created by
 * name through the registry of screens. Since a tab's number serves as an index into the entries,
 * the two must change together. When the server ends an activity, the tabs are built again, and
 * when fresh data shows another progress, the panel is.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/Unit.h"
#include "kq/dm/ActivityDM.h"
#include "kq/interact/Activities.h"
#include "kq/interact/InteractActivity.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/activity/HubPage.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/SoundManager.h"
#include "vtk/em/EMFuliViewType.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMHuodongViewType.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Drawing.h"
#include "engine/Lists.h"

#include <algorithm>

namespace {

using ActivityPtr = Found<ActivityDM>;

int kindOf(const ActivityDM& activity)
{
	return Utils::getEMActivityViewType(activity.getPublicActivity().em_activity.toInt());
}

// Rewards without an activity get 0, so that two such entries of the same page compare as equal.
std::int64_t idOf(const ActivityPtr& activity)
{
	return activity ? activity->getPublicActivity().id.integer() : 0;
}

engine::Value recordOf(const ActivityPtr& activity)
{
	return activity ? InteractActivity::getInstance().getActivityDataVO(idOf(activity)) : engine::Value();
}

// A list of activities and rewards, with the panel of the chosen one beside it.
class ActivityHub : public Layer {
protected:
	// The kinds (EMActivityViewType) in the order of their tabs, and the one whose panel is open first. If it has no
	// tab, or is still locked, the first tab is open.
	ActivityHub(const std::string& title, const std::vector<int>& kinds, int firstView);

private:
	struct Entry {
		const HubPage* page = nullptr;
		// Null for rewards that don't belong to an activity.
		ActivityPtr activity = nullptr;

		// Compares ids instead of pointers, so an activity that is loaded again as a new object
		// still counts as the same.
		bool operator==(const Entry& other) const
		{
			return page == other.page && idOf(activity) == idOf(other.activity);
		}
	};

	static std::vector<Entry> entriesOf(const std::vector<int>& kinds);
	int placeOf(int em_activityViewType) const;
	void showTabs(int first);
	Tab addTab(const Entry& entry);
	void removeEnded();
	// Shows the panel of the chosen tab, unless it is open already.
	void openPanel();
	void showCurActivity();
	// Shows the panel again if the server has told another progress than it shows.
	void updateRecord();

	std::vector<Entry> entries;
	// Counts from 1, while entries count from 0, hence the "- 1" wherever the selected tab is
	// looked up.
	Tabs tabs;
	// Starts with a null page, which no entry in the list has, so the first openPanel() does
	// create a panel. It is a copy and stays usable when removeEnded() erases entries.
	Entry shown;
	// The player's progress that the open panel shows.
	engine::Value shownRecord;
};

ActivityHub::ActivityHub(const std::string& title, const std::vector<int>& kinds, int firstView)
    : entries(entriesOf(kinds))
{
	addLayout("ActivityUi_Main");
	CommonTitleLayer::addTo(*this, {.title = title, .guideKey = "ActivityUi_Main+T_Btn_Back"});
	// Everything below needs at least one entry, because the selected tab is used as an index.
	if (entries.empty()) {
		return;
	}
	showTabs(placeOf(firstView));
	SoundManager::getInstance().play(ClickSound::Tab);
	listen(InteractActivity::getInstance(), InteractActivity::ACTIVITY_PUSHENDACTIVITY, [this] { removeEnded(); });
	auto& list = control<engine::ScrollView>("T_ActivityContainer");
	// The container holds one cell for each entry, in the same order, so the tab's number finds
	// its cell.
	list.scrollToChild(*list.children()[tabs.selected() - 1]);
	// The panel is shown at once with the progress known so far. The reply replaces it only if the
	// progress differs.
	ask(InteractActivity::getInstance().loadActivityDatas(),
	    {.onSuccess = [this](const Event&) { updateRecord(); }, .mustArrive = true, .showsSpinner = false});
}

std::vector<ActivityHub::Entry> ActivityHub::entriesOf(const std::vector<int>& kinds)
{
	std::vector<Entry> entries;
	for (const int kind : kinds) {
		const HubPage* const page = HubPage::find(kind);
		if (!page) {
			continue;
		}
		// A page with this function stands for a reward. It gets one entry or none, and activities
		// of its kind aren't looked up.
		if (page->isListed) {
			if (page->isListed()) {
				entries.push_back({page, nullptr});
			}
			continue;
		}
		// Several activities of one kind can run at once. Each gets a tab of its own with the same
		// page.
		for (const auto& [id, activity] : InteractActivity::getInstance().activityDMs) {
			if (kindOf(*activity) == kind) {
				entries.push_back({page, activity});
			}
		}
	}
	return entries;
}

int ActivityHub::placeOf(int em_activityViewType) const
{
	const auto found = std::ranges::find_if(entries, [=](const Entry& entry) {
		return entry.page->em_activityViewType == em_activityViewType &&
		       FunctionManager::getInstance().isFunctionOpened(entry.page->em_function);
	});
	// Turns an index into a tab's number: an entry found at index 2 is tab 3. Without a match it
	// is tab 1.
	return found == entries.end() ? 1 : static_cast<int>(found - entries.begin()) + 1;
}

void ActivityHub::showTabs(int first)
{
	// This also runs after an activity has ended. Cells left from before would no longer match the
	// entries.
	control("T_ActivityContainer").removeAllChildren();
	std::vector<Tab> all;
	std::ranges::transform(entries, std::back_inserter(all), [this](const Entry& entry) { return addTab(entry); });
	tabs.init(*this, std::move(all), first);
	// Does nothing if the right panel is open already, so a panel in use survives when the tabs
	// are built again.
	openPanel();
}

void ActivityHub::removeEnded()
{
	const auto& running = InteractActivity::getInstance().activityDMs;
	// Entries without an activity can't end this way and stay.
	const auto ended = std::erase_if(
	    entries, [&](const Entry& entry) { return entry.activity && !running.contains(idOf(entry.activity)); });
	if (entries.empty()) {
		return removeFromParent();
	}
	if (ended > 0) {
		// Erasing shifts the places, so the open entry is searched anew. If the third tab is open
		// and the first activity ends, it is found at index 1 and becomes tab 2, with its panel
		// untouched. If the open activity itself has ended, the first tab takes over.
		const auto open = std::ranges::find(entries, shown);
		showTabs(open == entries.end() ? 1 : static_cast<int>(open - entries.begin()) + 1);
	}
}

Tab ActivityHub::addTab(const Entry& entry)
{
	const HubPage& page = *entry.page;
	const std::string name = entry.activity ? Utils::getActivityName(*entry.activity)
	                                        : LocaleGlobal::getActivityName(page.em_activityViewType);
	const auto cell = Unit::create("ActivityUi_MainUnit", "Panel_MainUnit_1");
	control("T_ActivityContainer").addChild(cell);
	engine::control(*cell, "T_ActivityType")
	    .setPicture("texture/Activity/ActivityType_" + std::to_string(page.group) + ".png",
	                {.name = name, .color = {}, .sign = engine::drawings("banners")["signs"][page.banner].text()});
	engine::control(*cell, "Text_Name_Activity").setText(name);
	return {.widget = &engine::control(*cell, "T_Btn_Choose"),
	        .show = [this] { openPanel(); },
	        .guideKey = "ActivityUi_Main+T_Btn_Choose+" + std::to_string(page.em_activityViewType),
	        .em_function = page.em_function,
	        .dot = page.dot};
}

void ActivityHub::openPanel()
{
	if (entries[tabs.selected() - 1] != shown) {
		showCurActivity();
	}
}

void ActivityHub::showCurActivity()
{
	shown = entries[tabs.selected() - 1];
	const auto& [page, activity] = shown;
	engine::Node& box = control("T_Panel_BoxContainer");
	box.removeAllChildren();
	// Kept so that updateRecord() can later compare it with what the server tells. It is also what
	// the panel gets, so both agree.
	shownRecord = recordOf(activity);
	screens::Arguments arguments;
	// The order matters: the activity comes before the record, as in the constructor of
	// ContestLayer. A page that takes neither gets an empty list.
	if (page->takes == HubPage::Activity || page->takes == HubPage::ActivityAndRecord) {
		arguments.emplace_back(activity);
	}
	if (page->takes == HubPage::Record || page->takes == HubPage::ActivityAndRecord) {
		arguments.push_back(shownRecord);
	}
	box.addChild(screens::create(page->panel, arguments));
}

void ActivityHub::updateRecord()
{
	// For a reward without an activity, both sides are the empty value from recordOf().
	if (recordOf(entries[tabs.selected() - 1].activity) != shownRecord) {
		showCurActivity();
	}
}

// Events, purchases and everything else that is new each week.
class ActicityMainLayer : public ActivityHub {
public:
	explicit ActicityMainLayer(int em_activityViewType)
	    : ActivityHub("活动", EMHuodongViewType::ems(), em_activityViewType)
	{
	}
};

// The rewards for those who come every day.
class FuliMainLayer : public ActivityHub {
public:
	explicit FuliMainLayer(int em_activityViewType)
	    : ActivityHub(LocaleGlobal::getFunctionName(EMFunction::activity), EMFuliViewType::ems(), em_activityViewType)
	{
	}
};

// A caller that leaves out the kind passes 0. Unless a page of that kind has a tab, the first tab
// opens.
const ScreenEntry<ActicityMainLayer, int> activityEntry("ActicityMainLayer", 0);
const ScreenEntry<FuliMainLayer, int> welfareEntry("FuliMainLayer", 0);

} // namespace

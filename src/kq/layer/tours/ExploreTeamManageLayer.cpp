/*
 * Keeps a local copy of the player's teams, lets him change it through picker screens and writes
 * one team at a time back to the server. load() fetches the stored teams, take() merges them with
 * the unsaved ones and show() draws the result. A picker answers through EventManager with a team
 * that replaces the shown one. The set of changed numbers then decides which copy wins in take()
 * and whether leaveFor() has to ask.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/interact/InteractSearch.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/layer/tours/TourTeam.h"
#include "kq/util/EventManager.h"
#include "kq/util/Text.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/Refusal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Actions.h"

#include <set>

using engine::Value;
using Utils::numbered;

namespace {

constexpr int teamCount = PubDesignGlobal::SEARCH_TOUR_MAX_NUM;

// The player sets up his four teams for caravan tours. He edits the one that is shown, and then saves it.
class ExploreTeamManageLayer : public PopUp {
public:
	ExploreTeamManageLayer();

private:
	void load();
	void take(const Event& reply);
	void save();

	void leaveFor(int number);
	void show(int number);
	void edit(std::string_view picker);

	// Empty until the server has sent them.
	TourTeams teams;
	// The numbers of the teams with changes that are not saved.
	std::set<int> changed;
	// Counted from 1 like the widgets, so the team itself is at shown - 1.
	int shown = 1;
};

ExploreTeamManageLayer::ExploreTeamManageLayer()
    : PopUp("ExploreUIMain_Management", "Panel_Management", "T_Btn_Cancel",
            {ClickSound::Close, "ExploreUIMain_Management+T_Btn_Cancel"})
{
	for (int number = 1; number <= teamCount; ++number) {
		onRelease(numbered("CheckBox_Tame_", number), ClickSound::Tab, [this, number] { leaveFor(number); });
		onRelease(numbered("Btn_Tame_", number), ClickSound::Tab, [this, number] { show(number); });
	}
	constexpr int beautyCount = 3;
	constexpr int memberCount = 6;
	for (int place = 1; place <= memberCount; ++place) {
		// Places 1 to 3 hold beauties and 4 to 6 heroes, so a click on place 4 opens the hero
		// picker.
		const char* const picker = place <= beautyCount ? "ExploreBeautySelect" : "ExploreHeroesSelect";
		onRelease(numbered("T_Panel_HeroContainer_", place), [this, picker] { edit(picker); });
	}
	onRelease("T_Btn_Begin", [this] { save(); });
	for (const auto& choice : {EventManager::EXPLORE_HEROES_SELECT, EventManager::EXPLORE_BEAUTY_SELECT}) {
		listen(EventManager::getInstance(), choice, [this](const Event& event) {
			// Both pickers send the whole team and not just the new member, so one handler serves
			// both. at() would throw if the teams had not arrived, but edit() opens no picker
			// before that.
			teams.at(shown - 1) = event["searchTeamVO"].as<SearchTeamVO>();
			changed.insert(shown);
			show(shown);
		});
	}
	// Draws the dashes and the first tab at once, while the teams are still on their way.
	show(shown);
	load();
}

void ExploreTeamManageLayer::load()
{
	ask(InteractSearch::getInstance().searchTeams(),
	    {.onSuccess = [this](const Event& reply) { take(reply); }, .refusal = Refusal::Dialog, .mustArrive = true});
}

void ExploreTeamManageLayer::take(const Event& reply)
{
	TourTeams stored = decodeTourTeams(reply["searchTeams"]);
	for (int number = 1; number <= teamCount; ++number) {
		auto& team = stored[number - 1];
		// An unsaved team outlives a reload. If team 2 is changed and the server has no team 4,
		// then 1 and 3 come from the reply, 2 stays local and 4 becomes an empty team with its
		// index. No entry is null afterwards, which show() and save() depend on.
		if (changed.contains(number)) {
			team = teams[number - 1];
		} else if (!team) {
			team = std::make_shared<SearchTeamVO>(Value::record({{"teamIndex", number}}));
		}
	}
	teams = std::move(stored);
	show(shown);
}

// Without the stored teams, saving could overwrite one with an empty team.
void ExploreTeamManageLayer::save()
{
	if (teams.empty()) {
		return load();
	}
	const SearchTeamVO& team = *teams[shown - 1];
	ask(InteractSearch::getInstance().saveSearchTeam(team.teamIndex, team.battleBeautys, team.battleMainHeroes,
	                                                 team.battleAffilicateHeroes),
	    [this, number = shown](const Event&) {
		    // The number was captured when the request went out, because the player may have
		    // turned to another team since. It must be erased before load(), or take() would keep
		    // the local copy.
		    changed.erase(number);
		    showCommonTip(refusalText(EMError::SUCCESS));
		    load();
	    });
}

// Asks before the changes of the shown team are dropped.
void ExploreTeamManageLayer::leaveFor(int number)
{
	if (number == shown || !changed.contains(shown)) {
		return show(number);
	}
	// Puts the ticks back on the shown team while the question is open. If the player agrees,
	// save() needs that team to be still the shown one.
	show(shown);
	TipsLayer::show({.text = LocaleGlobal::EXPLORE_TEAM_NOT_SAVED,
	                 .onOk = whileHere([this] { save(); }),
	                 .onCancel = whileHere([this, number] {
		                 // Has to come before show(), which changes the shown number, and before
		                 // load(), whose reply then restores the stored team.
		                 changed.erase(shown);
		                 show(number);
		                 load();
	                 })});
}

void ExploreTeamManageLayer::show(int number)
{
	constexpr double duration = 0.2;
	constexpr double enlarged = 1.1;
	shown = number;
	for (int each = 1; each <= teamCount; ++each) {
		const bool isShown = each == shown;
		// The names come from the local copy, so a team that is changed but not saved already
		// shows its new name.
		const std::string name = teams.empty() ? "" : nameOf(*teams[each - 1]);
		control(numbered("T_Text_", each)).setText(name.empty() ? "----" : name);
		control(numbered("CheckBox_Tame_", each)).setSelected(isShown);
		control(numbered("Panel_Entry_", each)).run(engine::scaleTo(duration, isShown ? enlarged : 1));
	}
	if (!teams.empty()) {
		showMembers(*this, "T_Panel_HeroContainer_", *teams[shown - 1]);
	}
}

void ExploreTeamManageLayer::edit(std::string_view picker)
{
	if (teams.empty()) {
		// A click before the teams have arrived asks for them again and opens no picker.
		return load();
	}
	addChild(createScreen(picker, shown, teams), 10);
}

const ScreenEntry<ExploreTeamManageLayer> entry("ExploreTeamManageLayer");

} // namespace

/*
 * Decides which feature buttons the city shows and moves them in and out of their handles.
 * refresh() compares the open features with the set already shown and returns the new ones without
 * showing them. add() then takes them into the set and gives their buttons a place, still
 * invisible, and reveal() finally brings them out. Whether the guild's group is open is also kept
 * in SharedValues, where others can change it, so arrange() brings the group into line with that
 * flag.
 */
#include "kq/layer/city/FeatureButtons.h"

#include "kq/interact/TimedBattles.h"
#include "kq/layer/ScreenBase.h"
#include "kq/layer/city/CityEntry.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/hub/GuideControls.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/model/reddots/Marks.h"
#include "kq/model/reddots/RedDots.h"
#include "vtk/em/EMFunction.h"

#include "engine/Actions.h"

#include <algorithm>
#include <iterator>
#include <utility>

using engine::control;
using engine::Widget;

namespace {

using End = ButtonGroup::End;

// The panels with the buttons, the control into which these can slide, and how many places stay.
constexpr struct {
	const char* panel;
	End end;
	const char* handle = nullptr;
	// This counts places and not buttons: with End::Last and 1, a button stays only if it has
	// place 0, which happens when every place is taken.
	std::size_t staying = 0;
} panels[] = {
    {"panelRight", End::Last},
    {"Panel_Activity_Fund", End::Last},
    {"Panel_reward", End::First},
    {"Panel_Timed", End::First},
    {"systemPanelLeft", End::Last, "btnControl"},
    {"systemPanelUp", End::Last, "btnControl", 1},
    {"systemPanelHypotenuse", End::Last, "btnControl"},
    {"systemSocial", End::Last, "btnSocial"},
};

// Several rows share feature 0, so it does not name a single button and gives null, just like a
// feature without a row.
const CityEntry* entryOf(int em_function)
{
	const auto all = CityEntry::all();
	const auto entry = std::ranges::find(all, em_function, &CityEntry::em_function);
	return em_function == 0 || entry == all.end() ? nullptr : &*entry;
}

// Whether the player has the feature now.
bool isOpen(int em_function)
{
	// Timed battles have their own state, so for them the FunctionManager is not asked.
	const TimedBattle* const battle = TimedBattles::getInstance().find(em_function);
	if (!battle) {
		return FunctionManager::getInstance().isFunctionOpened(em_function);
	}
	// The melee is over with its last second, the other battles when the server says so.
	return battle->isOn() && (em_function != EMFunction::melee || battle->secondsLeft() > 0);
}

} // namespace

FeatureButtons::FeatureButtons(engine::Node& city) : city(city)
{
	for (const auto& [panel, end, handle, staying] : panels) {
		groups.emplace_back(control(city, panel), end, handle ? &control(city, handle) : nullptr, staying);
	}
	for (const CityEntry& entry : CityEntry::all()) {
		Widget& button = control(city, entry.button);
		if (entry.dot) {
			RedDots::mark(button, entry.dot);
		}
		// Rows without an action are left for onTap(), as below for the society.
		if (entry.open) {
			ScreenBase::onRelease(button, {ClickSound::Button, entry.guideKey()}, entry.open);
		}
	}
	onTap(
	    EMFunction::society, [this] { toggleSociety(); }, ClickSound::Tab);
	ScreenBase::onRelease(control(city, "btnControl"), ClickSound::Tab, [this] { toggle(); });
	GuideControls::getInstance().registWiget(control(city, "systemSocial"), "MainScene+panelSociety");
}

Widget* FeatureButtons::find(int em_function) const
{
	// Null also for a button that is left out, so callers have to check the result.
	const CityEntry* const entry = entryOf(em_function);
	return entry && !leftOut.contains(entry->button) ? &control(city, entry->button) : nullptr;
}

void FeatureButtons::onTap(int em_function, std::function<void()> action, ClickSound sound)
{
	// A feature without a row of its own is passed over silently. The tap gets the same guide key
	// as one from the table.
	if (const CityEntry* const entry = entryOf(em_function)) {
		ScreenBase::onRelease(control(city, entry->button), {sound, entry->guideKey()}, std::move(action));
	}
}

ButtonGroup& FeatureButtons::groupOf(const Widget& button)
{
	// The button must lie in one of the panels; for any other the search finds nothing that could
	// be returned.
	return *std::ranges::find_if(
	    groups, [&button](const ButtonGroup& group) { return std::ranges::count(group.buttons(), &button) > 0; });
}

std::vector<int> FeatureButtons::refresh()
{
	std::vector<int> news;
	// Noted before the loop, which fills the set. On the first call the open features are taken as
	// known, or the player would be told of all of them at once.
	const bool isFirstTime = features.empty();
	for (const CityEntry& entry : CityEntry::all()) {
		const int feature = entry.em_function;
		const TimedBattle* const battle = TimedBattles::getInstance().find(feature);
		const bool comesAndGoes = battle || feature == EMFunction::activity_secret_shop;
		// A timed battle is known once it has been announced, even on the first call. The secret
		// shop always is, so it comes and goes without being news.
		const bool isKnown = battle ? battle->isAnnounced : isFirstTime || comesAndGoes;
		if (!isOpen(feature)) {
			// Other features may have been announced before the mission that unlocks them is over.
			if (comesAndGoes) {
				// Only what comes and goes is taken out again; other features stay once they are
				// in.
				features.erase(feature);
			}
		} else if (isKnown) {
			features.insert(feature);
		} else if (!features.contains(feature)) {
			// News does not enter the set here, so each refresh() reports it again until add() has
			// taken it.
			news.push_back(feature);
		}
	}
	arrange();
	showNext();
	return news;
}

std::vector<Widget*> FeatureButtons::add(const std::vector<int>& em_functions)
{
	std::vector<Widget*> added;
	for (const int feature : em_functions) {
		// All features go in before the single arrange() below, which gives every new button its
		// place. One without a button is stored too, but is missing from the result.
		features.insert(feature);
		if (TimedBattle* const battle = TimedBattles::getInstance().find(feature)) {
			battle->isAnnounced = true;
		}
		if (Widget* const button = find(feature)) {
			added.push_back(button);
		}
	}
	arrange();
	for (Widget* const button : added) {
		const ButtonGroup& group = groupOf(*button);
		if (!group.isOpen()) {
			// Only groups with a handle are ever closed here, so there is one to ask. Its name
			// tells which of the two toggles opens the group.
			group.handle->name == "btnSocial" ? toggleSociety() : toggle();
		}
		// This comes after the toggle, because sliding a group open makes its buttons visible.
		button->setVisible(false);
	}
	return added;
}

void FeatureButtons::reveal()
{
	for (ButtonGroup& group : groups) {
		// The group keeps its state, but setting it again stops slides, puts the buttons in their
		// places and shows those that add() has hidden.
		group.setOpen(group.isOpen());
	}
}

void FeatureButtons::arrange()
{
	const auto isThere = [this](const Widget* button) {
		const auto all = CityEntry::all();
		// The link between a button of the layout and its feature is the name alone. A button
		// without a row in the table stays hidden.
		const auto entry = std::ranges::find(all, button->name, &CityEntry::button);
		return entry != all.end() && features.contains(entry->em_function) && !leftOut.contains(entry->button);
	};
	for (ButtonGroup& group : groups) {
		std::vector<Widget*> buttons;
		std::ranges::copy_if(group.buttons(), std::back_inserter(buttons), isThere);
		// The buttons of the guild come out beside the middle place.
		if (buttons.size() == 2 && buttons.back()->name == "btnSocial") {
			// A pair with btnSocial at its end changes order, so btnSocial takes the first of the
			// two places. Any other number of buttons keeps the order of the layout.
			std::ranges::reverse(buttons);
		}
		group.arrange(buttons);
	}
	// The guide can open this group, too.
	const bool isSocietyOpen = SharedValues::getInstance().societysShow;
	ButtonGroup& society = groupOf(control(city, "btnGuild"));
	if (society.isOpen() != isSocietyOpen) {
		// Set at once and without a slide, and only on a difference, so that a slide already under
		// way to the same state goes on.
		society.setOpen(isSocietyOpen);
	}
}

// Shows which feature comes next. A tap tells what unlocks it.
void FeatureButtons::showNext()
{
	const int upcoming = FunctionManager::getInstance().getNextOpenFunction();
	// The preview is built again only when another feature comes next, as refresh() may call this
	// often.
	if (std::exchange(next, upcoming) == upcoming) {
		return;
	}
	Widget& place = control(city, "T_Panel_Icon_Wait");
	place.removeAllChildren();
	if (const Widget* const button = find(upcoming)) {
		const auto preview = button->clone();
		// With a name of its own, the copy can't be mistaken for the real button when a control is
		// looked up by name.
		preview->name = "btnNext";
		// The button it is copied from may well be hidden, since its feature is still to come.
		preview->setVisible(true);
		preview->setBright(false);
		// Nothing waits behind it yet.
		Utils::setReddot(*preview, false);
		preview->setPosition({place.contentSize().width / 2, place.contentSize().height / 2});
		ScreenBase::onRelease(*preview, ClickSound::None,
		                      [upcoming] { FunctionManager::getInstance().FunctionOpenTips(upcoming); });
		place.addChild(preview);
	}
}

void FeatureButtons::toggle()
{
	double delay = 0;
	// An open guild group folds up first. Its handle may itself be about to slide away, so the
	// others wait 0.3 seconds and the arrow turns for 0.3 + 0.3 = 0.6.
	if (SharedValues::getInstance().societysShow) {
		toggleSociety();
		delay = ButtonGroup::slideTime;
	}
	// The turn is relative, so two toggles bring the arrow back to where it was.
	control(city, "Arrow_Main").run(engine::rotateBy(ButtonGroup::slideTime + delay, 180));
	slide("btnControl", delay);
}

void FeatureButtons::toggleSociety()
{
	bool& isShown = SharedValues::getInstance().societysShow;
	// The flag and the group's own state have to change together: this line flips the one and
	// slide() the other. Otherwise the next arrange() would set the group back to the flag.
	isShown = !isShown;
	const std::string picture = std::string("UIStudio/UI/Language/MainScene/") + (isShown ? "PackUp" : "Social");
	control(city, "btnSocial").setPictures(picture + ".png", picture + "_L.png");
	slide("btnSocial");
}

void FeatureButtons::slide(std::string_view handleName, double delay)
{
	Widget& handle = control(city, handleName);
	// The handle takes no touch until the slide is over, so a second tap can't turn the buttons
	// round halfway.
	handle.setTouchEnabled(false);
	handle.run(engine::sequence(engine::wait(ButtonGroup::slideTime + delay),
	                            engine::call([&handle] { handle.setTouchEnabled(true); })));
	for (ButtonGroup& group : groups) {
		// Three panels share btnControl, so one tap moves them all, each from its own state.
		// ButtonGroup applies the delay only when closing; opening starts at once.
		if (group.handle == &handle) {
			group.slide(!group.isOpen(), delay);
		}
	}
}

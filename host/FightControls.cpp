/*
 * Connects the widgets of a layout file with a running fight. The constructor loads the layout
 * first, because every later step looks widgets up in it by name, and ends with one call of
 * show(). Taps go straight into the fight, while show() goes the other way: it reads the lord's
 * state and clock and refreshes cooling times and hint. The fight is held by reference, also by
 * the callbacks, so it must outlive these controls.
 */
#include "host/FightControls.h"

#include "host/Fight.h"
#include "host/VirtualBoard.h"

#include "engine/Actions.h"
#include "engine/Controls.h"
#include "engine/Layout.h"

#include <cmath>

using namespace engine;

namespace {

constexpr int skillButtons = 4;

std::string_view signOf(FightSkill::Area area)
{
	using Area = FightSkill::Area;
	switch (area) {
	case Area::Self: return "signs/defence/jade";
	case Area::Around: return "signs/attack/gold";
	case Area::Ahead: return "signs/spear/silver";
	default: return "signs/magic/violet";
	}
}

} // namespace

FightControls::FightControls(Fight& fight, const Options& options, std::function<void()> quit)
    : fight(fight), layout(layouts().load("UIStudio/UI/FightUI_Controls.json"))
{
	addChild(layout);
	auto& automatic = engine::control<CheckBox>(*layout, "T_Check_Auto");
	automatic.setVisible(options.offersAutomatic);
	automatic.setSelected(options.isAutomatic);
	automatic.onChange([&fight](bool on) { fight.setAutomatic(on); });
	control("Panel_Quit").setVisible(options.canQuit);
	addQuit(std::move(quit));
	addSkills();
	if (options.hasBoard) {
		addBoard();
	}
	show();
}

Widget& FightControls::control(std::string_view name)
{
	return engine::control(*layout, name);
}

// A tap by mistake must not end the fight.
void FightControls::addQuit(std::function<void()> quit)
{
	constexpr double patience = 3;
	Widget& sure = control("T_Btn_Sure");
	sure.onClick(std::move(quit));
	control("T_Btn_Quit").onClick([&sure] {
		sure.setVisible(true);
		// Another tap starts the three seconds anew. With taps at 0 and 2 seconds, the first timer
		// would otherwise hide the button at 3 instead of 5.
		sure.stopActions();
		sure.run(sequence(wait(patience), call([&sure] { sure.setVisible(false); })));
	});
}

// The first skill is nearest to the corner.
Widget& FightControls::skillPanel(int skill)
{
	// Counts down: skill 0 is in Panel_Skill_4, skill 3 in Panel_Skill_1.
	return control("Panel_Skill_" + std::to_string(skillButtons - skill));
}

void FightControls::addSkills()
{
	const std::vector<FightSkill>& skills = fight.lord().skills;
	for (int i = 0; i < skillButtons; ++i) {
		Widget& panel = skillPanel(i);
		// Skills after the fourth get no button. show() relies on this visibility when it indexes
		// the cooling times.
		panel.setVisible(i < static_cast<int>(skills.size()));
		if (panel.isVisible()) {
			Widget& button = engine::control(panel, "T_Btn_Skill");
			button.setPicture(signOf(skills[i].area));
			button.onClick([this, i] { fight.useSkill(i); });
			button.setTakesQuickTaps(true);
			engine::control(panel, "T_Text_Name").setText(skills[i].name);
		}
	}
}

void FightControls::addBoard()
{
	constexpr Point corner{12, 12};
	board = make<VirtualBoard>();
	board->setPosition(corner);
	addChild(board);
}

void FightControls::show()
{
	constexpr double step = 60;
	if (board && board->isHeld()) {
		// The goal is set anew from the lord's present position on each call, so it stays ahead of
		// him while the stick is held.
		fight.go(fight.lord().at + board->direction() * step);
	}
	for (int i = 0; i < skillButtons; ++i) {
		if (Widget& panel = skillPanel(i); panel.isVisible()) {
			// Rounded up, so that 0.2 seconds still show as 1 and the number goes only when the
			// skill is ready.
			const int seconds = static_cast<int>(std::ceil(fight.lord().cooling[i]));
			engine::control(panel, "T_Btn_Skill").setBright(seconds <= 0);
			engine::control(panel, "T_Text_Cooling").setText(seconds > 0 ? std::to_string(seconds) : "");
		}
	}
	showHint();
}

// For players who don't know yet that their lord waits for orders.
void FightControls::showHint()
{
	constexpr double patience = 1.5;
	if (!fight.needsOrders() || fight.lord().state != Fighter::State::Standing) {
		// While the lord is busy, this follows the clock and the difference below stays 0. The
		// hint appears once he has been idle for more than 1.5 seconds.
		busyAt = fight.time();
	}
	control("T_Text_Hint").setVisible(fight.time() - busyAt > patience);
}

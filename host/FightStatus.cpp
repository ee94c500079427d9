/*
 * Writes the state of a fight into the widgets of a loaded layout, which it finds by their names.
 * show() announces the skills among the events, then reads everything else afresh from the fight,
 * so a call without events also brings the display up to date. Only the combo is remembered
 * between calls, to notice when it grows.
 */
#include "host/FightStatus.h"

#include "host/Announcer.h"

#include "engine/Actions.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "engine/Palette.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

using namespace engine;

namespace {

using Rank = Warrior::Rank;

std::string clockText(double seconds)
{
	// Fractions are cut off: 75.9 seconds become "1:15".
	const int whole = static_cast<int>(seconds);
	char text[16];
	std::snprintf(text, sizeof text, "%d:%02d", whole / 60, whole % 60);
	return text;
}

std::string roundedText(double number)
{
	return std::to_string(std::llround(number));
}

void showFighter(Widget& panel, const Fighter& fighter)
{
	control(panel, "T_Icon").setPicture("texture/icon/hero/" + fighter.sheet.skeleton + ".png");
	// The sheet holds the full hit points, which must not be 0: 150 of 600 fill a quarter of the
	// bar.
	control(panel, "T_Bar_HP").setPercent(100 * fighter.hp / fighter.sheet.hp);
}

void showLeader(Widget& panel, const Fighter& leader)
{
	showFighter(panel, leader);
	control(panel, "T_Text_Name").setText(leader.sheet.name);
	control(panel, "T_Text_HP").setText(roundedText(leader.hp));
}

} // namespace

FightStatus::FightStatus(const Fight& fight, const std::vector<std::string>& goals)
    : fight(fight), layout(layouts().load("UIStudio/UI/FightUI_Status.json")), announcer(make<Announcer>())
{
	constexpr double height = 490;
	constexpr double readingTime = 8;
	addChild(layout);
	announcer->setPosition({contentSize().width / 2, height});
	addChild(announcer);
	for (std::size_t i = 0; i < 2; ++i) {
		Widget& text = control("T_Text_Goal_" + std::to_string(i + 1));
		// There is room for two goals; a missing one empties its text, and further ones are not
		// shown.
		text.setText(i < goals.size() ? goals[i] : "");
		text.run(sequence(wait(readingTime), fadeOut(1)));
	}
	show({});
}

Widget& FightStatus::control(std::string_view name)
{
	return engine::control(*layout, name);
}

void FightStatus::show(const std::vector<FightEvent>& events)
{
	constexpr Color hostile{255, 140, 110};
	for (const FightEvent& event : events) {
		if (event.kind == FightEvent::Kind::UsedSkill) {
			const Fighter& user = fight.fighters()[event.who];
			announcer->say(user.skill->name, user.isOwn ? palette::gold : hostile);
		}
	}
	showSides();
	showClock();
	showCombo();
}

void FightStatus::showSides()
{
	constexpr std::size_t heroes = 3;
	const std::vector<Fighter>& fighters = fight.fighters();
	showLeader(control("Panel_Own"), fight.lord());
	for (std::size_t i = 1; i <= heroes; ++i) {
		Widget& panel = control("Panel_Hero_" + std::to_string(i));
		// Heroes are expected right behind the lord, at 1 to 3 in the list. If a soldier or an
		// opponent has that place, the panel is hidden.
		panel.setVisible(i < fighters.size() && fighters[i].isOwn && fighters[i].rank == Rank::Hero);
		if (panel.isVisible()) {
			showFighter(panel, fighters[i]);
		}
	}
	const Fighter* const leader = opponent();
	control("Panel_Opponent").setVisible(leader);
	if (leader) {
		showLeader(control("Panel_Opponent"), *leader);
		// Only the damage counts against the beast of a guild, which loses no hit points.
		control("Panel_Opponent/T_Text_HP").setVisible(!leader->endures || leader->isBuilding());
		control("T_Text_Damage").setVisible(leader->endures);
		control("T_Text_Damage").setText(roundedText(fight.damage()));
	}
}

// The most important one; soldiers don't count.
const Fighter* FightStatus::opponent() const
{
	const Fighter* leader = nullptr;
	for (const Fighter& fighter : fight.fighters()) {
		// Relies on the order in which the ranks are declared. Among equals the first in the list
		// stays, so the panel doesn't jump between them.
		if (!fighter.isOwn && !fighter.hasFallen() && fighter.rank != Rank::Soldier &&
		    (!leader || fighter.rank > leader->rank)) {
			leader = &fighter;
		}
	}
	return leader;
}

void FightStatus::showClock()
{
	const double limit = fight.timeLimit();
	// Without a limit the clock counts up. With one it counts down, rounded up, so that "0:01"
	// stays until the time is really over: 90 - 89.5 gives 1.
	control("T_Text_Time").setText(clockText(limit > 0 ? std::ceil(limit - fight.time()) : fight.time()));
	// The total appears only once it is final, as in "2/3"; until then there is just "2".
	const std::string total = fight.knowsLastWave() ? "/" + std::to_string(fight.waveCount()) : "";
	control("T_Text_Wave").setVisible(fight.waveCount() > 1);
	control("T_Text_Wave").setText(std::to_string(std::max(1, fight.wave())) + total);
}

void FightStatus::showCombo()
{
	constexpr int least = 3;
	constexpr double swollen = 1.3;
	Widget& panel = control("Panel_Combo");
	if (fight.combo() > combo) {
		control("T_Text_Combo").setText(std::to_string(fight.combo()));
		// Ends the shrinking from the previous hit, which would otherwise go on changing the scale
		// beside the new one.
		panel.stopActions();
		panel.setScale(swollen);
		panel.run(scaleTo(0.15, 1));
	}
	combo = fight.combo();
	panel.setVisible(combo >= least);
}

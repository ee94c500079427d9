#include "host/FightControls.h"

#include "host/Announcer.h"
#include "host/VirtualBoard.h"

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

constexpr std::size_t heroPanels = 3;
constexpr int skillButtons = 4;

std::string clockText(double seconds)
{
	const int whole = static_cast<int>(seconds);
	char text[16];
	std::snprintf(text, sizeof text, "%d:%02d", whole / 60, whole % 60);
	return text;
}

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

// Shows the head, the name and the hit points of a fighter on the controls with these names, as far as they exist.
void showFighter(Widget& panel, const Fighter& fighter)
{
	engine::control(panel, "T_Icon").setPicture("texture/icon/hero/" + fighter.sheet.skeleton + ".png");
	engine::control(panel, "T_Bar_HP").setPercent(100 * fighter.hp / fighter.sheet.hp);
	if (Widget* const name = findControl(panel, "T_Text_Name")) {
		name->setText(fighter.sheet.name);
		engine::control(panel, "T_Text_HP").setText(std::to_string(std::llround(fighter.hp)));
	}
}

} // namespace

FightControls::FightControls(Fight& fight, const Options& options, std::function<void()> quit)
    : fight(fight), layout(layouts().load("UIStudio/UI/FightUI.json")), announcer(make<Announcer>())
{
	constexpr double height = 490;
	addChild(layout);
	announcer->setPosition({contentSize().width / 2, height});
	addChild(announcer);
	if (options.hasBoard && options.takesOrders) {
		constexpr Point corner{30, 70};
		board = make<VirtualBoard>();
		board->setPosition(corner);
		addChild(board);
	}
	control("T_Btn_Quit").setVisible(options.canQuit && options.takesOrders);
	control("T_Btn_Quit").onClick([this, quit = std::move(quit)] { askToQuit(quit); });
	auto& automatic = engine::control<CheckBox>(*layout, "T_Check_Auto");
	automatic.setVisible(options.offersAutomatic && options.takesOrders);
	automatic.setSelected(options.isAutomatic);
	automatic.onChange([&fight](bool on) { fight.setAutomatic(on); });
	addSkills(options.takesOrders);
	addGoals(options.goals);
	show({});
}

Widget& FightControls::control(std::string_view name)
{
	return engine::control(*layout, name);
}

void FightControls::addSkills(bool takesOrders)
{
	const std::vector<FightSkill>& skills = fight.lord().skills;
	for (int i = 0; i < skillButtons; ++i) {
		// The first skill is nearest to the corner.
		Widget& panel = control("Panel_Skill_" + std::to_string(skillButtons - i));
		panel.setVisible(takesOrders && i < static_cast<int>(skills.size()));
		if (panel.isVisible()) {
			Widget& button = engine::control(panel, "T_Btn_Skill");
			button.setPicture(signOf(skills[i].area));
			button.onClick([this, i] { fight.useSkill(i); });
			engine::control(panel, "T_Text_Name").setText(skills[i].name);
		}
	}
}

void FightControls::addGoals(const std::vector<std::string>& goals)
{
	constexpr double readingTime = 8;
	for (std::size_t i = 0; i < 2; ++i) {
		Widget& text = control("T_Text_Goal_" + std::to_string(i + 1));
		text.setText(i < goals.size() ? goals[i] : "");
		text.run(sequence(wait(readingTime), fadeOut(1)));
	}
}

// A tap by mistake must not end the fight.
void FightControls::askToQuit(const std::function<void()>& quit)
{
	constexpr double patience = 3;
	if (isSure) {
		quit();
		return;
	}
	Widget& button = control("T_Btn_Quit");
	const std::string before = button.text();
	button.setText("确定？");
	isSure = true;
	button.run(sequence(wait(patience), call([this, &button, before] {
		                    button.setText(before);
		                    isSure = false;
	                    })));
}

void FightControls::show(const std::vector<FightEvent>& events)
{
	constexpr double step = 60;
	for (const FightEvent& event : events) {
		handle(event);
	}
	if (board && board->isHeld()) {
		fight.go(fight.lord().at + board->direction() * step);
	}
	showSides();
	showClock();
	showSkills();
	showCombo();
	showHint();
}

void FightControls::handle(const FightEvent& event)
{
	using Kind = FightEvent::Kind;
	constexpr Color hostile{255, 140, 110};
	if (event.kind == Kind::UsedSkill) {
		const Fighter& user = fight.fighters()[event.who];
		announcer->say(user.skill->name, user.isOwn ? palette::gold : hostile);
	} else if (event.kind == Kind::Wave && fight.wave() > 1) {
		announcer->say("第" + std::to_string(fight.wave()) + "波", palette::paper);
	}
}

// The most important opponent: others are soldiers.
const Fighter* FightControls::leader() const
{
	const Fighter* leader = nullptr;
	for (const Fighter& fighter : fight.fighters()) {
		if (!fighter.isOwn && !fighter.hasFallen() && fighter.rank != Rank::Soldier &&
		    (!leader || fighter.rank > leader->rank)) {
			leader = &fighter;
		}
	}
	return leader;
}

void FightControls::showSides()
{
	showFighter(control("Panel_Own"), fight.lord());
	// They follow their lord.
	const std::vector<Fighter>& fighters = fight.fighters();
	for (std::size_t i = 1; i <= heroPanels; ++i) {
		Widget& panel = control("Panel_Hero_" + std::to_string(i));
		panel.setVisible(i < fighters.size() && fighters[i].isOwn && fighters[i].rank == Rank::Hero);
		if (panel.isVisible()) {
			showFighter(panel, fighters[i]);
		}
	}
	const Fighter* const opponent = leader();
	Widget& panel = control("Panel_Opponent");
	panel.setVisible(opponent);
	if (opponent) {
		showFighter(panel, *opponent);
		if (opponent->endures) {
			engine::control(panel, "T_Text_HP").setText("伤害 " + std::to_string(std::llround(fight.damage())));
		}
	}
}

void FightControls::showClock()
{
	const double limit = fight.timeLimit();
	control("T_Text_Time").setText(clockText(limit > 0 ? std::ceil(limit - fight.time()) : fight.time()));
	const std::string total = fight.waveCount() > 1 ? "/" + std::to_string(fight.waveCount()) : "";
	control("T_Text_Wave").setText("第" + std::to_string(std::max(1, fight.wave())) + total + "波");
}

void FightControls::showSkills()
{
	const Fighter& lord = fight.lord();
	for (int i = 0; i < skillButtons && i < static_cast<int>(lord.skills.size()); ++i) {
		Widget& panel = control("Panel_Skill_" + std::to_string(skillButtons - i));
		const bool isReady = lord.cooling[i] <= 0;
		engine::control(panel, "T_Btn_Skill").setBright(isReady);
		const int seconds = static_cast<int>(std::ceil(lord.cooling[i]));
		engine::control(panel, "T_Text_Cooling").setText(isReady ? "" : std::to_string(seconds));
	}
}

void FightControls::showCombo()
{
	constexpr int least = 3;
	constexpr double swollen = 1.3;
	Widget& panel = control("Panel_Combo");
	if (fight.combo() > combo) {
		control("T_Text_Combo").setText(std::to_string(fight.combo()));
		panel.stopActions();
		panel.setScale(swollen);
		panel.run(scaleTo(0.15, 1));
	}
	combo = fight.combo();
	panel.setVisible(combo >= least);
}

// For players who don't know yet that their lord waits for orders.
void FightControls::showHint()
{
	constexpr double patience = 1.5;
	if (!fight.needsOrders() || fight.lord().state != Fighter::State::Standing) {
		busyAt = fight.time();
	}
	control("T_Text_Hint").setVisible(fight.time() - busyAt > patience);
}

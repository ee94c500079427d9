/*
 * Plays back the result of a sweep as rows in a scrolling list. A timer calls showNext, which
 * counts up fightNum and adds one row per fight, then a closing row with what the player has left.
 * Both kinds of row go through add, which scrolls to them and plays their sound. The button for
 * confirming or repeating stays hidden until the closing row is there.
 */
#include "kq/component/dialog/RaidShow.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/model/SoundManager.h"
#include "kq/rules/Levels.h"
#include "kq/util/Effects.h"
#include "vtk/em/EMProp.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Input.h"
#include "engine/Lists.h"
#include "engine/Text.h"

using engine::control;
using engine::Widget;

namespace {

class RaidShow : public PopUp {
public:
	explicit RaidShow(const Raid& raid);

private:
	void showNext();
	void showFight();
	void showComplete();
	void add(const std::shared_ptr<Widget>& row, const char* sound);

	// A copy, because the timer and the button use it long after the caller's Raid may be gone.
	const Raid raid;
	int fightNum = 0;
};

RaidShow::RaidShow(const Raid& raid)
    : PopUp("fightUI_SweepRoll", "Panel_Sweep", "T_Btn_Cancel", {ClickSound::Close, "fightUI_SweepRoll+T_Btn_Cancel"}),
      raid(raid)
{
	// The same button confirms or sweeps again. Which of its two texts is visible depends on
	// onContinue alone.
	control("T_Btn_GiveUp").setVisible(false);
	control("T_Text_Continue").setVisible(raid.onContinue != nullptr);
	control("T_Text_Determine").setVisible(!raid.onContinue);
	// `this->raid` is the member. The parameter of the same name is a reference that mustn't be
	// used after the constructor.
	onRelease("T_Btn_GiveUp", {ClickSound::None, "fightUI_SweepRoll+T_Btn_GiveUp"},
	          [this] { Close(this->raid.onContinue); });
	// The first row comes at once, the others every half second: with three fights, rows appear at
	// 0, 0.5 and 1 second and the closing row at 1.5.
	showNext();
	every(0.5, [this] { showNext(); });
}

void RaidShow::showNext()
{
	const int fights = static_cast<int>(raid.rewardsList.size());
	// The counter rises before the comparison, so fights are numbered from 1. An empty list gives
	// the closing row at once, and ticks after that row change nothing.
	if (++fightNum <= fights) {
		showFight();
	} else if (fightNum == fights + 1) {
		showComplete();
	}
}

void RaidShow::showFight()
{
	const std::vector<ItemVO> items = Rewards::decode(raid.rewardsList[fightNum]);
	constexpr std::size_t inOneLine = 5;
	const bool hasTwoLines = items.size() > inOneLine;
	// Seven items are split into five and two. Up to five stay in the layout with a single line.
	const auto lineEnd = hasTwoLines ? items.begin() + inOneLine : items.end();
	const auto row = Unit::create(hasTwoLines ? "fightUI_SweepDoubleColumn" : "fightUI_SweepSingleColumn",
	                              "Panel_fightUI_Sweep_Article");
	engine::control(*row, "T_Text_FightNumber").setText(LocaleGlobal::tip_fight_num(fightNum));
	showItems(engine::control(*row, "T_Panel_Inside"), {items.begin(), lineEnd});
	if (hasTwoLines) {
		showItems(engine::control(*row, "Panel_SecondLine"), {lineEnd, items.end()});
	}
	add(row, "ui_fight_back_role");
}

void RaidShow::showComplete()
{
	// These numbers come from the player's record at this moment and not from the raid, so the
	// record must already contain the costs and rewards of the sweep.
	const InteractUser& player = InteractUser::getInstance();
	const User& user = player.record();
	const auto row = Unit::create("fightUI_SweepComplete", "Panel_Sweep_article");
	const auto set = [&row](const char* name, const std::string& text) { engine::control(*row, name).setText(text); };
	set("T_Text_Physical", engine::numberText(user.life));
	engine::control(*row, "Panel_Physical").setVisible(!raid.usesTickets);
	set("T_Text_SweepNumber", engine::numberText(player.getPropCount(EMProp::SAO_DANG_QUAN)));
	engine::control(*row, "Panel_SweepCoupon").setVisible(raid.usesTickets);
	set("T_Text_RemainNumber", std::to_string(raid.leftFightTime.value_or(0)));
	// Without a daily limit the panel is hidden, and the 0 written into it is never seen.
	engine::control(*row, "Panel_RemainNumber").setVisible(raid.leftFightTime.has_value());
	const Utils::LevelProgress progress = Utils::levelProgress(user.exp, user.level);
	set("T_Text_Level", engine::numberText(user.level));
	set("T_Text_Next_EXP", progress.text());
	engine::control(*row, "Exp_ProgressBar").setPercent(100 * progress.share());
	Utils::addEffect(engine::control(*row, "Panel_Effects"), "ui_saodang", "animation", true);
	add(row, "ui_equip_get");
	control("T_Btn_GiveUp").setVisible(true);
	if (raid.onContinue) {
		engine::input().showLate(control("T_Btn_GiveUp"));
	}
}

void RaidShow::add(const std::shared_ptr<Widget>& row, const char* sound)
{
	auto& list = control<engine::ListView>("T_ScrollView_Sweep");
	list.addChild(row);
	// Needs the row in the list already, or the scrolling would end above it.
	list.scrollToPercent(100, 0.1);
	SoundManager::getInstance().playEffect(sound);
}

} // namespace

void showRaid(engine::Node& screen, const Raid& raid)
{
	screen.addChild(engine::make<RaidShow>(raid), 100);
}

/*
 * Shows a tile for each trial, and a touch on its button opens the trial's own screen. The table
 * of tiles ties a trial to its button, screen and red dot, and the position in the table gives the
 * number in the names of the labels. The constructor fills in once what stays the same. Fights,
 * cooldown and lock are brought up to date every second and when the activity data arrives.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/dm/ActivityDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFightDM.h"
#include "kq/dm/HeroFightSublevels.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/Trials.h"
#include "kq/layer/Layer.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/RedDots.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMQuality.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>
#include <optional>

using Copy = EMActivityCopy;

namespace {

struct Tile {
	Trial trial() const { return Trial::of(em_activityCopy); }

	int em_activityCopy;
	// The names of the buttons don't follow those of the trials.
	const char* button;
	const char* screen;
	Dot dot;
};

// The order counts: the first row fills T_Text_Name_1, T_TextInfo_1 and so on. Moving a row moves
// its texts to another slot but not its button, which is found by its own name.
constexpr Tile tiles[] = {
    {Copy::GONG_CHENG, "T_Btn_HeroKill", "CityAttackLayer", dots::castleAttack},
    {Copy::SHOU_CHENG, "T_Btn_CityAttack", "CityDefendLayer", dots::castleDefence},
    {Copy::ZHAN_JIANG, "T_Btn_CityDefend", "KillsHeroesLayer", dots::heroBoss},
    {Copy::SHA_DI, "T_Btn_100Kill", "HundredKillerLayer", dots::endless},
};

// The four daily trials, and how often the player can still fight in each of them today.
class DailymissionLayer : public Layer {
public:
	DailymissionLayer();

private:
	void refresh();
	void refresh(const Tile& tile, const std::string& slot);
};

void open(const Tile& tile)
{
	// The lock is checked first: whether an activity is running matters only for a feature that
	// the player can use.
	if (FunctionManager::getInstance().FunctionOpenTips(tile.trial().em_function)) {
		return;
	}
	// The trial's screen opens only while at least one activity of the trial is running.
	if (tile.trial().activities().empty()) {
		return showCommonTip(LocaleEMError::label(EMError::ACTIVITY_ALREADY_FINISHED));
	}
	openWindow(tile.screen);
}

DailymissionLayer::DailymissionLayer()
{
	addLayout("MainScene_Trial");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::shilian)});
	for (int slot = 1; const Tile& tile : tiles) {
		const std::string number = std::to_string(slot++);
		const Trial trial = tile.trial();
		RedDots::mark(control(tile.button), tile.dot);
		// The reference points to a row of the static table, so the handler can still use it after
		// the loop.
		onRelease(tile.button, {ClickSound::Button, std::string("MainScene_Trial+") + tile.button},
		          [&tile] { open(tile); });
		control("T_Text_Name_" + number).setText(LocaleGlobal::getFunctionName(trial.em_function));
		// The first difficulty of the first chapter stands for the whole trial. If its boss isn't
		// found, the panel stays without a figure.
		const auto first = trial.chapters().first()->sublevels.first();
		control("T_TextInfo_" + number).setText(first->description);
		if (const auto boss = PubModel::getInstance().getHero(first->boss_id)) {
			Unit::showIn(control("Panel_Boss_" + number),
			             engine::make<HeroShowUnit>(EMQuality::ORANGE, boss->skeleton));
		}
	}
	for (const std::string panel : {"Panel_CityAttack", "Panel_CityDefend", "Panel_100Kill"}) {
		showDuring(panel + "/Text_Double", EMActivity::TEST_COPY_DOUBLE_REWARD);
	}
	// Set up before the request at the end goes out, so the answer can't be missed. Until it
	// comes, refresh() shows what is known already.
	listen(InteractActivity::getInstance(), InteractActivity::ACTIVITY_LOADACTIVITYDATASRESPONSE,
	       [this] { refresh(); });
	every(1, [this] { refresh(); });
	refresh();
	InteractActivity::getInstance().loadActivityDatas().send();
}

void DailymissionLayer::refresh()
{
	for (int slot = 1; const Tile& tile : tiles) {
		refresh(tile, std::to_string(slot++));
	}
}

void DailymissionLayer::refresh(const Tile& tile, const std::string& slot)
{
	const Trial trial = tile.trial();
	const auto running = trial.activities();
	const bool hasOneChapter = trial.chapterCount == 1;
	// With no activity running, a trial with one chapter shows its usual number of fights, and one
	// with several shows 0. Otherwise the count starts at 0 and grows with each running chapter.
	int fightsLeft = running.empty() && hasOneChapter ? trial.fights : 0;
	// Where the player has fought in several chapters, the first that he can enter again counts.
	std::optional<int> cooldown;
	for (const auto& activity : running) {
		const Trial::Day today = trial.today(*activity);
		engine::increase(fightsLeft, today.fightsLeft);
		// Cooldowns of 300 and 120 give 120. If one chapter is at 0, the result is 0 and the time
		// is hidden, as the player can enter there at once. Chapters whose state isn't known are
		// left out. If none is known, value_or() gives 0 below, which hides the time, too.
		if (today.isKnown) {
			cooldown = std::min(today.cooldown, cooldown.value_or(today.cooldown));
		}
	}
	const FunctionManager& features = FunctionManager::getInstance();
	const bool isOpen = features.isFunctionOpened(trial.em_function);
	// An open trial shows its fights and a locked one the level it needs, never both.
	control("T_Value_Residual_" + slot).setVisible(isOpen);
	control("T_Value_Residual_" + slot).setText(std::to_string(fightsLeft));
	control("T_Value_Hour_" + slot).setVisible(isOpen && cooldown.value_or(0) > 0);
	control("T_Value_Hour_" + slot).setText(Utils::formatTime(cooldown.value_or(0)).all());
	control("T_Label_NotOpened_" + slot).setVisible(!isOpen);
	control("T_Label_NotOpened_" + slot).setText(LocaleGlobal::not_open_now(features.getOpenLevel(trial.em_function)));
}

const ScreenEntry<DailymissionLayer> entry("DailymissionLayer");

} // namespace

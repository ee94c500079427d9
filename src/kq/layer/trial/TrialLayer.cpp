/*
 * Does what the trial screens have in common: it shows the difficulties of a chapter, locks those
 * above the player's level, and leads to a fight or to the purchase of more fights. A derived
 * class fills in the details and calls showChapter(), which sets the chapter, panel and activity
 * that the later steps work with. From then on, new activity data or a changed player record leads
 * to refresh(), and a touched difficulty to choose().
 */
#include "kq/layer/trial/TrialLayer.h"

#include "kq/component/dialog/NewTipsWnd.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/ActivityDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFightDM.h"
#include "kq/dm/HeroFightSublevels.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Purchases.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMQuality.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Item.h"

namespace {

void showRewardsIn(engine::Node& panel, const HeroFightSublevels& difficulty)
{
	// The recommended heroes come as plain ids and are wrapped as items, so showItems() can draw
	// them like the rewards.
	std::vector<ItemVO> heroes;
	for (const engine::Value& hero : difficulty.recommendHeroes.items()) {
		heroes.emplace_back(packed::Item{.em_properties = EMProperties::HERO, .id = hero.toInt()});
	}
	showItems(engine::control(panel, "T_Panel_ItemContainer"), Rewards::decode(difficulty.drops));
	showItems(engine::control(panel, "T_Panel_HeroRecommendContainer"), heroes);
}

int idOf(const ActivityDM& activity)
{
	return activity.getPublicActivity().id.toInt();
}

} // namespace

// The layouts differ, but each needs the controls that this class finds by name, such as Button_17
// and T_Text_Times_0.
TrialLayer::TrialLayer(int em_activityCopy, const std::string& layout)
    : trial(Trial::of(em_activityCopy)), layout(layout)
{
	addLayout(layout);
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(trial.em_function), .onBack = [this] { removeFromParent(); }});
	onRelease("Button_17", [this] { buyFights(); });
	listen(InteractActivity::getInstance(), InteractActivity::ACTIVITY_LOADACTIVITYDATASRESPONSE,
	       [this] { refresh(); });
	// A sweep can bring the level for the next difficulty.
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
}

void TrialLayer::addDetails(engine::Node& panel, const HeroFightDM& chapter)
{
	const auto first = chapter.sublevels.first();
	if (const auto boss = PubModel::getInstance().getHero(first->boss_id)) {
		Unit::showIn(engine::control(panel, "T_Panel_Hero_Container"),
		             engine::make<HeroShowUnit>(EMQuality::ORANGE, boss->skeleton));
	}
	engine::control(panel, "T_HeroInfo").setText(first->description);
	showRewardsIn(panel, *first);
}

void TrialLayer::showChapter(int number, engine::Node& panel)
{
	// These three belong together and must be set before refresh(), which reads the chapter and
	// the activity. While there is no activity, the condition takes the place of the difficulties.
	chapter = number;
	details = &panel;
	activity = trial.activityOf(chapter);
	control("Panel_DiffcultContainer").setVisible(activity != nullptr);
	control("T_Condition").setVisible(!activity);
	refresh();
}

void TrialLayer::showDifficulty(const Found<HeroFightSublevels>& difficulty, const std::string& place)
{
	engine::Widget& button = control("T_Btn_Difficult_" + place);
	// With a min_level of 30, the difficulty is locked at level 29 and open at level 30.
	const bool isLocked = difficulty->min_level > InteractUser::getInstance().record().level;
	button.setEnabled(!isLocked);
	control("Panel_Level" + place).setVisible(isLocked);
	control("T_TextLevel" + place).setText(LocaleGlobal::levelUnlock(difficulty->min_level));
	// Set again at each refresh. The handler keeps the difficulty itself and calls the virtual
	// choose(), so a derived class can add its own step.
	onRelease(button, {ClickSound::Button, layout + "+T_Btn_Difficult_" + place},
	          [this, difficulty] { choose(difficulty); });
}

void TrialLayer::showRewards(const HeroFightSublevels& difficulty)
{
	showRewardsIn(*details, difficulty);
}

void TrialLayer::refresh()
{
	const int fightsLeft = activity ? trial.today(*activity).fightsLeft : 0;
	control("T_Text_Times_0").setText(std::to_string(fightsLeft));
	// A closed chapter shows 0 fights but no button to buy more, as buyFights() needs an activity.
	control("Button_17").setVisible(activity && fightsLeft == 0);
	const auto row = trial.chapters()[chapter];
	// The difficulties count from 1, so the last one is at size() itself.
	for (int place = 1; place <= row->sublevels.size(); ++place) {
		showDifficulty(row->sublevels[place], std::to_string(place));
	}
}

void TrialLayer::choose(const Found<HeroFightSublevels>& difficulty)
{
	// Needs an activity. showChapter() hides the difficulties while there is none.
	if (trial.today(*activity).fightsLeft == 0) {
		return offerFights();
	}
	showRewards(*difficulty);
	// The pop-up gets offerFights() as its callback, because the last fight can be used up by a
	// sweep while it is open.
	addChild(createScreen("DailyChooseLayer", trial.em_activityCopy, chapter, difficulty,
	                      whileHere([this] { offerFights(); })));
}

void TrialLayer::buyFights()
{
	// The offer follows only if the player can cover the price of more fights for this activity.
	if (Costs().money(Utils::calYBandAddedTimesCount(EmVipRight::copyNum, idOf(*activity)).price).cover()) {
		offerFights();
	}
}

void TrialLayer::offerFights()
{
	// The id is copied into the purchase, so it stays with this activity even if another chapter
	// is chosen before the player agrees.
	const int id = idOf(*activity);
	const auto buy = [this, id] {
		// The data is loaded after a refusal, too, as the count shown here may then be out of
		// date. Its arrival leads to refresh().
		const auto reload = [this](const Event&) { ask(InteractActivity::getInstance().loadActivityDatas(), nullptr); };
		ask(InteractActivity::getInstance().buyCopyActivity(id),
		    {.onSuccess = reload, .onRefusal = reload, .refusal = Refusal::Silence});
	};
	NewTipsWnd::show(EmVipRight::copyNum, whileHere(buy), id);
}

namespace {

// The trials that have only one chapter.
class SingleTrialLayer : public TrialLayer {
protected:
	SingleTrialLayer(int em_activityCopy, const char* layout) : TrialLayer(em_activityCopy, layout)
	{
		constexpr int chapter = 1;
		addDetails(*this, *trial.chapters()[chapter]);
		// The details are part of the screen itself here, so the screen also serves as the panel
		// for later rewards.
		showChapter(chapter, *this);
	}
};

struct CityAttackLayer : SingleTrialLayer {
	CityAttackLayer() : SingleTrialLayer(EMActivityCopy::GONG_CHENG, "DailyMission_CityAttack") {}
};
struct CityDefendLayer : SingleTrialLayer {
	CityDefendLayer() : SingleTrialLayer(EMActivityCopy::SHOU_CHENG, "DailyMission_CityDefend") {}
};
struct HundredKillerLayer : SingleTrialLayer {
	HundredKillerLayer() : SingleTrialLayer(EMActivityCopy::SHA_DI, "DailyMission_100Killer") {}
};

// The table of tiles in DailymissionLayer.cpp opens the screens by these names, so both have to
// match.
const ScreenEntry<CityAttackLayer> cityAttack("CityAttackLayer");
const ScreenEntry<CityDefendLayer> cityDefend("CityDefendLayer");
const ScreenEntry<HundredKillerLayer> hundredKiller("HundredKillerLayer");

} // namespace

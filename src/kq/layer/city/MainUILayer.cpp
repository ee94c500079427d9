/*
 * Builds the city's interface and keeps it up to date by redrawing it from the player's record.
 * One `refresh` serves the first drawing, changes of the record and a timer that fires once a
 * second. New features take a longer path: `refresh` hands them to the FunctionManager, its
 * FUNCTION_OPEN event leads to `announce`, and the buttons are revealed when the FunctionOpenLayer
 * ends. Buttons to be left out must be named before `buttons.refresh()` runs.
 */
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/Finger.h"
#include "kq/component/frame/TopInfoBar.h"
#include "kq/component/frame/Windows.h"
#include "kq/dm/ForeNoticeDM.h"
#include "kq/dm/RoleLevelExpDM.h"
#include "kq/interact/Activities.h"
#include "kq/interact/Funds.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/TimedBattles.h"
#include "kq/layer/Layer.h"
#include "kq/layer/city/ChatTicker.h"
#include "kq/layer/city/CityEntry.h"
#include "kq/layer/city/FeatureButtons.h"
#include "kq/layer/city/FunctionOpenLayer.h"
#include "kq/layer/city/NewEquips.h"
#include "kq/layer/city/PlayerBar.h"
#include "kq/layer/city/QuestTracker.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/HotConfig.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/Colors.h"
#include "kq/model/hub/GuideControls.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/rules/Levels.h"
#include "kq/scene/SceneManager.h"
#include "kq/sdk/Editions.h"
#include "kq/util/Effects.h"
#include "kq/util/EventManager.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMTopBarInfo.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/Refusal.h"
#include "vtk/vo/ChatVO.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Director.h"
#include "engine/Text.h"

#include <algorithm>

namespace {

// The interface over the city: the player with his money and his mission, the buttons of all features, and the chat.
class MainUILayer : public Layer {
public:
	MainUILayer();

private:
	void chooseButtons();
	void connectButtons();
	void connectMission();
	void connectChat();

	// Shows what the model tells. Runs once a second too, because activities and countdowns aren't in the record.
	void refresh();
	void showFinger();
	void showGift();
	void showExperience();
	void showCountdowns();

	// Whether the player looks at the city itself.
	bool isInFront() const;
	void announce(const engine::Value& em_functions);
	void enterChangAn();
	void showFinalists();

	// It keeps the names given to `leaveOut` as string views, so pass literals or other strings
	// that outlive it. A name can't be taken back: a button that was left out stays away until
	// this layer is built anew.
	FeatureButtons buttons;
	const std::shared_ptr<Finger> finger;
};

// The layout is loaded in the initializer because `buttons` needs its node, and the constructor's
// body looks up controls in it.
MainUILayer::MainUILayer() : buttons(addLayout("MainScene")), finger(engine::make<Finger>())
{
	addChild(finger);
	control("T_Panel_TopbarInfo").addChild(engine::make<TopInfoBar>(EMTopBarInfo::LIFE));
	chooseButtons();
	connectButtons();
	connectMission();
	connectChat();
	// This has to come before the first `refresh`, which takes the list of new slots and empties
	// it.
	offerFirstWeaponAgain();

	InteractUser& player = InteractUser::getInstance();
	listen(player, InteractUser::RECORD_CHANGED, [this] { refresh(); });
	listen(FunctionManager::getInstance(), FunctionManager::FUNCTION_OPEN,
	       [this](const Event& event) { announce(event["emFunctions"]); });
	every(1, [this] { refresh(); });
	// Fills the controls now instead of waiting for the timer or a change of the record.
	refresh();
}

// These are decided anew only when the player comes back to the city.
void MainUILayer::chooseButtons()
{
	const User& user = InteractUser::getInstance().record();
	// The limit is inclusive: a player exactly at the beginner level still goes without these
	// four.
	if (user.level <= CityEntry::beginner) {
		for (const char* const button : {"btnReward", "btnActivity", "btnFund", "btnAnnouncement"}) {
			buttons.leaveOut(button);
		}
	}
	if (isZh_TW()) {
		buttons.leaveOut("btnAnnouncement");
	}
	if (HotConfig::getInstance().values()["noGuildWar"] == true) {
		buttons.leaveOut("btnChangAn");
		buttons.leaveOut("btnEmperor");
	}
	// Exactly one of the two buttons is visible, depending on whether the player has ever bought
	// anything.
	const bool hasPaid = user.moneyBought > 0;
	control("btnRecharge").setVisible(hasPaid);
	control("Button_FirstCharge").setVisible(!hasPaid);
	for (const int feature :
	     {EMFunction::recharge, EMFunction::melee, EMFunction::activityChangAn, EMFunction::activitySupremacy}) {
		constexpr double small = 0.8;
		// The result of `find` is used without a check, so each feature in this list must have a
		// button.
		UIEffect& effect = Utils::addEffect(*buttons.find(feature), "ui_lingjiang", "animation", true);
		effect.setScale(small);
		effect.setZ(-1); // below the button's name
	}
}

void MainUILayer::connectButtons()
{
	// Two features share this action, as the server's answer decides what the player gets to see.
	buttons.onTap(EMFunction::activityChangAn, [this] { enterChangAn(); });
	buttons.onTap(EMFunction::battleChangAn, [this] { enterChangAn(); });
	onRelease("Btn_Role", [] { openScreen("SystemSettingLayer"); });
	onRelease("T_Panel_VIP", {ClickSound::None, "MainScene+T_Panel_VIP"},
	          [] { openWindow("RechargeLayer", "EM_VIEW_VIP"); });
}

void MainUILayer::connectMission()
{
	static constexpr const char* key = "MainScene+btnMissionGuide";
	GuideControls::getInstance().registWiget(control("btnMissionGuide"), key);
	for (const char* const name : {"btnMissionGuide", "Panel_TaskReminders"}) {
		onRelease(name, [] {
			// Set before the event goes out, so that a listener that reads the flag already finds
			// it true.
			SharedValues::getInstance().isClickMission = true;
			// Both controls report the same key, though only the button is registered under it. A
			// tap on the reminder panel therefore counts for the guide as well.
			GuideHandler::getInstance().reportClick(key);
			EventManager::getInstance().dispatchEvent({EventManager::MISSION_GUIDE_TOUCH});
		});
	}
}

void MainUILayer::connectChat()
{
	InteractUser& player = InteractUser::getInstance();
	listen(player, InteractUser::USER_PUSHCHATMESSAGE,
	       [this](const Event& event) { chatTicker::show(*this, ChatVO(event["chatVO"])); });
	listen(player, InteractUser::CHAT_READ, [this] { chatTicker::hide(*this); });
	// The ticker starts out hidden and waits for the first message to arrive.
	chatTicker::hide(*this);
}

void MainUILayer::refresh()
{
	fillPlayerBar(*this);
	showQuest(*this);
	showFinger();
	showGift();
	showExperience();
	showCountdowns();
	offerNewEquips(control("T_Panel_MainScene_NewEquip"));
	// Like the gift in `showGift`, this is checked on each refresh, but it works in one direction
	// only: once left out, the button doesn't return to this layer.
	if (!Utils::isNeedShow7Fund()) {
		buttons.leaveOut("btnFund");
	}
	const std::vector<int> news = buttons.refresh();
	// News that arrive while something covers the city aren't stored here. The next refresh asks
	// the buttons again.
	if (!news.empty() && isInFront()) {
		FunctionManager::getInstance().startOpenFunctions(news);
	}
}

// Whether the loading screen covers the city.
bool isLoading()
{
	// Any notification node counts as the loading screen. One that is set for another purpose
	// would also hide the finger and hold back announcements.
	return engine::director().notificationNode() != nullptr;
}

// A hand leads new players to their main mission, as long as no guide does. Guides begin when the city has loaded.
void MainUILayer::showFinger()
{
	constexpr int lastStage = 20;
	const InteractUser& player = InteractUser::getInstance();
	finger->pointAt(control("btnMissionGuide"));
	// Stage 20 still gets the finger and stage 21 doesn't. It also stays away while the player's
	// level is too low for the mission, since tapping there wouldn't get him further.
	finger->setVisible(player.getMissionState() != EMMissionStatus::LEVEL_NOT_ENOUGH &&
	                   player.record().levelId <= lastStage && !GuideHandler::getInstance().isInGuide() &&
	                   !isLoading());
}

// The gift for the next day on which the player signs in.
void MainUILayer::showGift()
{
	if (const auto notice = Utils::nextForeNotice()) {
		const std::string day = engine::numberText(notice->data);
		control("T_Panel_Giving").setPicture("texture/icon/MainScene/Login_" + day + ".png");
	} else {
		buttons.leaveOut("T_Panel_Giving");
	}
}

void MainUILayer::showExperience()
{
	const User& lord = InteractUser::getInstance().record();
	const auto progress = Utils::levelProgress(lord.exp, lord.level);
	// Rounded down, so that the bar isn't full too early: a share of 0.996 shows as 99 percent.
	control("expBar").setPercent(std::floor(100 * progress.share()));
}

void MainUILayer::showCountdowns()
{
	for (const TimedBattle& battle : TimedBattles::getInstance().all()) {
		const auto [hours, minutes, seconds] = Utils::formatTime(battle.secondsLeft());
		const bool isRunning = battle.em_activitystage == EMActivitystage::RUNNING;
		// Each timed battle must belong to a feature with a button, and that button must contain a
		// T_Text_Time, because neither lookup is checked here.
		engine::Widget& time = engine::control(*buttons.find(battle.em_function), "T_Text_Time");
		time.setText(hours + ":" + minutes + ":" + seconds);
		time.setTextColor(isRunning ? Colors::ColorGreen : Colors::ColorYellow);
	}
}

bool MainUILayer::isInFront() const
{
	const auto isAbove = [this](const engine::NodePtr& node) {
		// Only siblings from the level of windows up to, but not including, banners count as
		// covering the city. A banner doesn't hold back an announcement.
		return node.get() != this && node->z() >= windows::Window && node->z() < windows::Banner;
	};
	// `isRunning` is asked first because the last test dereferences the parent, which a layer
	// outside the scene may lack.
	return isRunning() && isVisible() && !isLoading() && std::ranges::none_of(parent()->children(), isAbove);
}

void MainUILayer::announce(const engine::Value& em_functions)
{
	std::vector<int> features;
	for (const engine::Value& feature : em_functions.items()) {
		features.push_back(feature.toInt());
	}
	// One timed battle among the features is enough to give the whole announcement its battle
	// style.
	const bool isBattle =
	    std::ranges::any_of(features, [](int feature) { return TimedBattles::getInstance().find(feature) != nullptr; });
	// Runs about three seconds later, at the end of the announcement, hence the `whileHere` around
	// the use of `this`. The buttons are revealed before the guides start, so that a guide can
	// point at them.
	const auto reveal = whileHere([this] {
		buttons.reveal();
		GuideHandler::getInstance().startDoGuideOneByOne();
	});
	// `buttons.add` is evaluated before the layer is constructed. The invisible buttons therefore
	// have their places when the icons ask where to fly.
	windows::open(engine::make<FunctionOpenLayer>(isBattle, buttons.add(features), reveal));
}

void MainUILayer::enterChangAn()
{
	const auto enter = [](const Event& reply) { SceneManager::relpaceScene("SceneGuildPrepare", reply["basicInfo"]); };
	// A refusal has three outcomes: a tip that the battle is over, a second request that opens the
	// list of finalists, or the usual toast for other codes.
	const auto explain = [this](const Event& reply) {
		switch (resultCode(reply.values())) {
		case EMError::GUILD_BATTLE_ACTIVITE_END:
			return TipsWndSingle::show({.text = LocaleGlobal::GUILDBATTLE_ACTIVITE_END});
		case EMError::GUILD_BATTLE_CITY_FINALIST_HINT: return showFinalists();
		default: refused(reply, Refusal::Toast);
		}
	};
	// The request keeps silent about refusals because `explain` chooses the message itself.
	ask(InteractGuildBattle::getInstance().enterBattleChanganPreScene(),
	    {.onSuccess = enter, .onRefusal = explain, .refusal = Refusal::Silence});
}

void MainUILayer::showFinalists()
{
	ask(InteractGuildBattle::getInstance().queryBattleCityFinalist(),
	    [](const Event& reply) { openWindow("GuildBattleCityFinalListLayer", reply["finalist"]); });
}

} // namespace

// The class is local to this file, so the name given here is what stands for it elsewhere.
static const ScreenEntry<MainUILayer> entry("MainUILayer");

/*
 * Shows the daily melee and starts the player's fights in it. One request brings the standings,
 * the used fights and the stage, a second one the boosts. Pushes from the server change the stage,
 * and a new stage loads everything again, while a timer redraws the countdown each second.
 * Fighting and buying boosts both pass through canTakePart(), which relies on the stage and the
 * fights stored from these replies.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/LordPlace.h"
#include "kq/component/hero/PlayerCard.h"
#include "kq/interact/InteractMelee.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/TimedBattles.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/Effects.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMRankType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/vo/MeleeKillNumRankDataVO.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Text.h"

#include <algorithm>
#include <optional>

using engine::Value;
using engine::Widget;

namespace {

// The first three cards show the best players, this one the player himself.
constexpr int ownCard = 4;

// The melee, which takes place once a day: how long it lasts, who has defeated the most players, and where the player
// stands. From here he starts his fights.
class ActivityMeleeLayer : public Layer {
public:
	ActivityMeleeLayer();

private:
	void load(bool showsSpinner);
	void show(const Event& reply);
	void showTop(int place, const Value& record);
	void showOwn(int kills);
	void loadBoosts();
	// Lets the player look at the lord on a card.
	void openOnTap(int card, const Value& user_id);

	void showStage(const Value& em_activitystage, const Value& nextStageTime);
	void showCountdown();

	bool canTakePart(const char* refusal) const;
	void startFight();
	void showRewards();

	// An EMActivitystage, written only by showStage(), as is the time below.
	int stage = 0;
	std::int64_t stageEnds = 0;
	// The player's own place, 0 until the first reply. It goes to the own card and to the window
	// with the rewards.
	int rank = 0;
	// How many boosts the player has, for the text and for the window that sells more.
	int boosts = 0;
	// None until the server has told it.
	std::optional<int> fights;
};

std::string cardName(int card)
{
	return "T_Panel_Competitor_" + std::to_string(card);
}

ActivityMeleeLayer::ActivityMeleeLayer()
{
	addLayout("ArenaUI_Ported");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::melee)});
	onRelease("T_Btn_Refresh", [this] { startFight(); });
	onRelease("T_Btn_Record", [this] {
		if (canTakePart(LocaleGlobal::canNotRecord)) {
			// Gives the window the number of boosts at the moment of the tap. The callback loads
			// them again, so that the text here follows a purchase.
			openWindow("BuyProLayer", boosts, whileHere([this] { loadBoosts(); }));
		}
	});
	onRelease("T_Btn_Billboard", [] { openScreen("RankMainLayer", EMRankType::MeleeRank); });
	onRelease("T_Btn_RewardRules", [this] { showRewards(); });
	onRelease("T_Btn_Store", [] { openWindow("FunctionDescriptionLayer", EMFunction::melee); });
	// Hidden until show() has filled the cards, so that the layout's own texts don't appear as
	// results.
	control("T_Panel_CompetitorAll").setVisible(false);
	control("Image_BG_1").setVisible(false);
	control("T_Text_Challenge").setText("--");
	control("T_Text_Buff").setText("--");
	listen(InteractMelee::getInstance(), InteractMelee::MELEE_PUSHUPDATEMELEESTATUS, [this](const Event& push) {
		// Must be compared before showStage(), which overwrites the stage. Afterwards the two
		// would be equal and nothing would be loaded.
		const bool isNew = push["stage"] != stage;
		showStage(push["stage"], push["nextStageTime"]);
		if (isNew) {
			// Without a spinner, since the player hasn't asked for this.
			load(false);
		}
	});
	every(1, [this] { showCountdown(); });
	load(true);
}

void ActivityMeleeLayer::load(bool showsSpinner)
{
	ask(InteractMelee::getInstance().loadMyMeleeWindow(),
	    {.onSuccess = [this](const Event& reply) { show(reply); }, .mustArrive = true, .showsSpinner = showsSpinner});
	loadBoosts();
}

void ActivityMeleeLayer::show(const Event& reply)
{
	// Set before showOwn() runs, which reads the rank from the field.
	rank = reply["myRank"].toInt();
	fights = reply["fightTime"].toInt();
	constexpr double most = PubDesignGlobal::ACTIVITY_CHAOS_TIMES;
	// Shows the fights that are left, not those used: with 3 used out of 10, the text would be
	// "7/10".
	control("T_Text_Challenge").setText(engine::numberText(most - *fights) + "/" + engine::numberText(most));
	const Value& tops = reply["tops"];
	for (int place = 1; place < ownCard; ++place) {
		// With fewer than three players in the ranking, the remaining cards are hidden. Two
		// records fill cards 1 and 2 and hide card 3.
		const bool isTaken = place <= std::ssize(tops.items());
		control(cardName(place)).setVisible(isTaken);
		if (isTaken) {
			showTop(place, tops[place]);
		}
	}
	showOwn(reply["killNum"].toInt());
	control("T_Panel_CompetitorAll").setVisible(true);
	showStage(reply["stage"], reply["nextStageTime"]);
}

void ActivityMeleeLayer::showTop(int place, const Value& record)
{
	// One colour for each of the first three places, so place must be from 1 to 3.
	constexpr const char* colours[] = {"huang", "zi", "lan"};
	const MeleeKillNumRankDataVO lord(record);
	// The names of the controls on a card end with its number, such as "T_Value_Combat_2" on the
	// second.
	const std::string ending = "_" + std::to_string(place);
	Widget& card = control(cardName(place));
	showLord(card,
	         {.rank = place,
	          .name = lord.userName.text(),
	          .level = lord.level.toInt(),
	          .vip = lord.vipLevel.toInt(),
	          .em_roleType = lord.roleType.toInt(),
	          .fashion = lord.heroRingHeroId,
	          .alwaysShowsVip = true},
	         ending);
	control("T_Value_Combat" + ending).setText(std::to_string(lord.killNum.integer()));
	Widget& shadow = engine::control(card, "Image_Shaddow");
	// Each reply fills the cards again. Without this, the halos would pile up.
	shadow.removeAllChildren();
	constexpr double haloSize = 205;
	const engine::Size room = shadow.contentSize();
	// Fits the halo into the shorter side. In a room of 164 by 300 the scale is 164 / 205 = 0.8.
	Utils::addEffect(shadow, "ui_daluandouguanghuan", colours[place - 1], true)
	    .setScale(std::min(room.width, room.height) / haloSize);
	openOnTap(place, lord.userId);
}

void ActivityMeleeLayer::showOwn(int kills)
{
	const std::string ending = "_" + std::to_string(ownCard);
	showLord(control(cardName(ownCard)), LordPlace::own(rank), ending);
	control("T_Value_Ranking" + ending).setText(std::to_string(rank));
	control("T_Value_Combat" + ending).setText(std::to_string(kills));
	openOnTap(ownCard, InteractUser::getInstance().record().id);
}

void ActivityMeleeLayer::openOnTap(int card, const Value& user_id)
{
	// Captures the id by value, because the reply it comes from is gone when the player taps.
	onRelease(cardName(card), [this, user_id] { showPlayerCard(*this, user_id); });
}

void ActivityMeleeLayer::loadBoosts()
{
	const auto show = [this](const Event& reply) {
		boosts = reply["additionTimes"].toInt();
		// The percentages add up and don't multiply: 3 boosts at a rate of 10 would give 30%.
		const double bonus = 1.0 * boosts * PubDesignGlobal::CHAOS_BUY_PRO_RATE;
		control("T_Text_Buff").setText(engine::numberText(bonus) + "%");
	};
	ask(InteractMelee::getInstance().loadStimulateWindow(),
	    {.onSuccess = show, .mustArrive = true, .showsSpinner = false});
}

void ActivityMeleeLayer::showStage(const Value& em_activitystage, const Value& nextStageTime)
{
	stage = em_activitystage.toInt();
	stageEnds = nextStageTime.integer();
	// Before the start, the time counts down to the beginning. In the other stages it counts to
	// the end, and the heading and picture change with it.
	const bool isToCome = stage == EMActivitystage::COUNTDOWN;
	control("T_Image_Yesterday").setVisible(isToCome);
	control("T_Image_TopThree").setVisible(!isToCome);
	for (const char* const button : {"T_Btn_Refresh", "T_Btn_Record"}) {
		// This only changes how the buttons look. Taps still reach canTakePart(), which explains
		// the refusal.
		control(button).setBright(stage == EMActivitystage::RUNNING);
	}
	control("Text_Time")
	    .setText(isToCome ? LocaleGlobal::COUNTDOWN_BEGIN_TIME : LocaleGlobal::COUNTDOWN_MELEE_END_TIME);
	// Draws the new time at once instead of leaving the old one until the timer's next second.
	showCountdown();
}

void ActivityMeleeLayer::showCountdown()
{
	const std::int64_t seconds = Utils::getLeftTime(stageEnds);
	// After the melee, this is only the time that the server needs to count the result.
	const bool isTimed = isBattleOn(stage) && seconds > 0;
	control("Image_BG_1").setVisible(isTimed);
	control("Text_Schedule").setVisible(!isTimed);
	control("T_Text_Time").setText(Utils::formatTime(seconds).all());
}

// Otherwise tells why not.
bool ActivityMeleeLayer::canTakePart(const char* refusal) const
{
	// The order matters: the last test reads the number of fights, so the one before it must first
	// rule out that it is unknown. The limit itself is refused too, so with 10 allowed, a player
	// who has used 9 can start one more.
	const char* const reason = stage != EMActivitystage::RUNNING                  ? refusal
	                           : !fights                                          ? LocaleGlobal::chaosDataUnloaded
	                           : *fights >= PubDesignGlobal::ACTIVITY_CHAOS_TIMES ? LocaleGlobal::lackChaosTimes
	                                                                              : nullptr;
	if (reason) {
		showCommonTip(reason);
	}
	return !reason;
}

void ActivityMeleeLayer::startFight()
{
	if (!canTakePart(LocaleGlobal::canNotFight)) {
		return;
	}
	const auto fight = [](const Event& reply) {
		// Uses the count in this reply and not the field, which holds what loadBoosts() was last
		// told.
		const auto boost = reply["additionTimes"].integer() * PubDesignGlobal::CHAOS_BUY_PRO_RATE;
		SceneManager::relpaceScene("SceneChaosFight", boost, reply["targetUsers"], reply["copyUnId"]);
	};
	ask(InteractMelee::getInstance().startFight(), {.onSuccess = fight, .mustArrive = true});
}

void ActivityMeleeLayer::showRewards()
{
	ask(InteractMelee::getInstance().loadRankRewards(), [this](const Event& reply) {
		// A reply without rewards opens no window.
		if (reply["rewards"]) {
			openWindow("ActivityMeleeRewardLayer", rank, reply["rewards"]);
		}
	});
}

} // namespace

static const ScreenEntry<ActivityMeleeLayer> entry("ActivityMeleeLayer");

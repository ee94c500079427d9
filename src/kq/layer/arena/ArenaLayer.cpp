/*
 * Shows the player's place on the ladder with its daily rewards, and up to five lords whom he may
 * challenge. The constructor draws what the player's record already holds, then load asks the
 * server for the rank and the opponents, and show fills them in. Tries, cooldown and prices are
 * read from the record whenever they are needed, so bought tries and a cleared cooldown reach the
 * page through the followed fields. A challenge passes the local checks, goes to the server, and
 * its reply is handed to the fight scene. The money won waits in SharedValues until a later reply
 * of load shows it.
 */
#include "kq/component/dialog/NewTipsWnd.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/LordPlace.h"
#include "kq/component/hero/TeamSlots.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/DropItem.h"
#include "kq/dm/RankInfoDM.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Rights.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/arena/ArenaCompetitorDetialLayer.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/rules/Attempts.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/Icons.h"
#include "kq/util/Time.h"
#include "vtk/dp/PVPRank.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/Refusal.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

#include <utility>

using engine::numberText;
using engine::Value;
using engine::Widget;

namespace {

constexpr int opponentCount = 5;

// The ladder of all lords of the server. The player sees where he stands and what that brings him each day, and
// challenges lords above him to take their places.
class ArenaLayer : public Layer {
public:
	ArenaLayer();

private:
	void addButtons();

	void load();
	void show(const Event& reply);
	void showOwnRank();
	void showOpponent(int number, const Value& opponent);

	void showTries();
	void showCooldown();
	void buyTry();
	void endCooldown();

	void challenge(const Value& opponent);
	void watchDuel(const Event& reply, const Value& opponent);

	// 0 for a lord without a place, who stands below all others.
	int rank = 0;
};

// Computed from the record at each call and never stored. The result may fall below zero, so
// showTries cuts it off at 0 and challenge tests for <= 0.
int triesLeft()
{
	const User& user = InteractUser::getInstance().record();
	return arenaAttemptsLeft(user.pvpTimes, user.pvpBuyTimes);
}

// The price depends on how many tries have been bought already, so it has to be read again after
// each purchase.
double priceOfTry()
{
	return PubDesignGlobal::money_buy_pvp_time(InteractUser::getInstance().record().pvpBuyTimes);
}

std::int64_t cooldown()
{
	return Utils::getLeftTime(InteractUser::getInstance().record().pvpNextTime);
}

ArenaLayer::ArenaLayer()
{
	addLayout("ArenaUI_MainNew");
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(EMFunction::pvp), .guideKey = "ArenaUI_Main+T_Btn_Back"});
	showLord(control("Panel_Own"), LordPlace::own(0));
	showBattleTeam(*this, {});
	addButtons();
	// The cards stay hidden until show has real opponents for them.
	control("T_Panel_CompetitorAll").setVisible(false);
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED,
	       [this] { control("T_textCombat").setText(numberText(RoleProp::getRoleProperties().fightValue)); });
	control("T_textCombat").setText(numberText(RoleProp::getRoleProperties().fightValue));
	// The VIP level is followed too, because it decides how many tries may be bought.
	follow({&User::pvpTimes, &User::pvpBuyTimes, &User::vip}, [this] { showTries(); });
	follow({&User::pvpNextTime}, [this] { showCooldown(); });
	// The record only changes when a cooldown starts or is cleared. The timer is what makes the
	// remaining time run down in between.
	every(1, [this] { showCooldown(); });
	// The rank is still 0 here, so this shows "--" and the best rank from the record. It also sets
	// the band for rank 0, which is why the band is hidden after this call and not before.
	showOwnRank();
	// The title and the rewards depend on the rank, which only the server knows.
	control("Panel_Band").setVisible(false);
	load();
}

void ArenaLayer::addButtons()
{
	const auto add = [this](const std::string& name, std::function<void()> action) {
		onRelease(name, {ClickSound::Button, "ArenaUI_Main+" + name}, std::move(action));
	};
	// The lambda captures the layer, not the number, so the window gets the rank known at the
	// moment of the click.
	add("T_Btn_Billboard", [this] { openWindow("ArenaRankLayer", rank); });
	add("T_Btn_RewardRules", [this] { openWindow("ArenaRewardDetialLayer", rank); });
	add("T_Btn_Record", [] { openWindow("ArenaResultLayer"); });
	add("T_Btn_Store", [] { openScreen("ArenaShopLayer"); });
	// Refreshing runs the same load as opening the page, so it brings a new rank together with the
	// new opponents.
	onRepeat("T_Btn_Refresh", {ClickSound::Button, "ArenaUI_Main+T_Btn_Refresh"}, [this] { load(); });
	add("T_Btn_Clear", [this] { endCooldown(); });
	onRelease("T_Btn_Buy", [this] { buyTry(); });
}

void ArenaLayer::load()
{
	ask(InteractInfo::getInstance().loadPvpOpps(),
	    {.onSuccess = [this](const Event& reply) { show(reply); }, .mustArrive = true});
}

void ArenaLayer::show(const Event& reply)
{
	// The rank has to be stored before the cards are filled, since showOpponent compares each
	// lord's place with it.
	rank = reply["rank"].toInt();
	showOwnRank();
	control("T_Panel_CompetitorAll").setVisible(true);
	const Value& opponents = reply["pvpOpps"];
	// All five cards are visited, so those left over from a longer list are hidden. A reply with 3
	// opponents fills cards 1 to 3 and hides 4 and 5; a sixth opponent would be ignored.
	for (int number = 1; number <= opponentCount; ++number) {
		control("T_Panel_Competitor_" + std::to_string(number)).setVisible(number <= std::ssize(opponents.items()));
		if (number <= std::ssize(opponents.items())) {
			showOpponent(number, opponents[number]);
		}
	}
	// Reading the money also sets it to 0, so the next refresh doesn't show the same reward again.
	if (const double won = std::exchange(SharedValues::getInstance().pvpRewardMoney, 0); won > 0) {
		openWindow("showRewardsLayer", won);
	}
}

void ArenaLayer::showOwnRank()
{
	control("T_Ranking").setText(rank > 0 ? std::to_string(rank) : "--");
	// 0 means that there is no best rank yet, and a picture stands in place of the number.
	const int best = InteractUser::getInstance().record().topPvpRank;
	control("T_Image_Invalid").setVisible(best == 0);
	control("T_Record").setVisible(best != 0);
	control("T_Record").setText(std::to_string(best));

	// A rank outside the table has no band. The whole panel is then hidden and its controls keep
	// their old contents.
	const auto band = PubModel::getInstance().getPvpRankInfoByRank(rank);
	control("Panel_Band").setVisible(band != nullptr);
	if (band) {
		control("T_PersnalTitle")
		    .setPicture("texture/icon/ArenaTitle/ArenaTitle_" + numberText(band->em_title) + ".png");
		control("T_Text_BandTitle").setText(band->title);
		control("T_Text_RMB").setText(std::to_string(itemOf(*band->rewards[1]).count));
		control("T_Text_Honor").setText(std::to_string(itemOf(*band->rewards[2]).count));
	}
}

void ArenaLayer::showOpponent(int number, const Value& opponent)
{
	const std::string ending = "_" + std::to_string(number);
	const PVPRank record(opponent);
	const int place = record.rank.toInt();
	Widget& card = control("T_Panel_Competitor" + ending);
	showLord(card, LordPlace::of(record, place), ending);
	control("T_Value_Combat" + ending).setText(numberText(RoleProp::userRankInfo2RolePropertiesVO(record).fightValue));
	// The record is copied into the handler, as the reply that it came from doesn't outlast show.
	onRelease(card, [opponent] {
		openWindow("ArenaCompetitorDetialLayer", ArenaCompetitorDetialLayer::Competitor, opponent, true);
	});

	const std::string button = "T_Btn_Challenge" + ending;
	// A smaller number is a better place. At rank 20 a lord at 15 can be challenged and one at 25
	// can't; without a rank all of them can.
	const bool isAbove = rank == 0 || place < rank;
	control(button).setVisible(isAbove);
	control("Text_Below" + ending).setVisible(!isAbove);
	onRelease(button, {ClickSound::Button, "ArenaUI_Main+" + button}, [this, opponent] { challenge(opponent); });
}

void ArenaLayer::showTries()
{
	const double bought = InteractUser::getInstance().record().pvpBuyTimes;
	// The VIP right gives the purchases allowed, and those already made are taken off: 5 allowed
	// and 2 bought leave 3. The result is not shown below 0.
	const double allowed = Utils::calAddRigtLevelAndnum(EmVipRight::buy_sport_num).current.times;
	control("T_Value_Residual").setText(std::to_string(std::max(triesLeft(), 0)));
	control("T_Value_ResidualBuy").setText(numberText(std::max(allowed - bought, 0.0)));
	control("T_Value_RMB_Times").setText(numberText(priceOfTry()));
}

void ArenaLayer::showCooldown()
{
	// Both panels use this one reading, so they can't disagree when the cooldown ends between two
	// calls.
	const std::int64_t seconds = cooldown();
	control("Panel_ChallengeTimeBuy").setVisible(seconds == 0);
	control("Panel_ChallengeTimeClear").setVisible(seconds > 0);
	control("T_Value_Hour").setText(Utils::formatTime(seconds).all());
	control("T_Value_RMB_Clear").setText(std::to_string(PubDesignGlobal::MONEY_CLEAR_PVP_CD));
}

void ArenaLayer::buyTry()
{
	// Three steps, each started by the one before: the money is checked, then the notice for this
	// VIP right is shown, and only its callback sends the request. The counters are redrawn
	// because pvpBuyTimes is followed.
	Costs().money(priceOfTry()).cover(whileHere([this] {
		NewTipsWnd::show(EmVipRight::buy_sport_num, whileHere([this] {
			                 ask(InteractInfo::getInstance().buyPvpTime(), {.changes = &User::pvpBuyTimes});
		                 }));
	}));
}

void ArenaLayer::endCooldown()
{
	constexpr int price = PubDesignGlobal::MONEY_CLEAR_PVP_CD;
	// The price is checked before the question is put, and nothing is sent until the player
	// agrees.
	Costs().money(price).cover(whileHere([this] {
		TipsLayer::show({.text = LocaleGlobal::tip_clearCD_arena(price),
		                 .onOk = whileHere([this] {
			                 ask(InteractInfo::getInstance().clearPvpCD(), {.changes = &User::pvpNextTime});
		                 })});
	}));
}

void ArenaLayer::challenge(const Value& opponent)
{
	// The checks run from level to cooldown to tries, and the first that fails is the only one the
	// player is told about. They use the local record, so the server can still refuse.
	if (!Costs().lordLevel(PubDesign::PVP_OPEN_LEVEL).cover()) {
		return;
	}
	if (cooldown() > 0) {
		return showCommonTip(LocaleGlobal::fightCooling);
	}
	if (triesLeft() <= 0) {
		return showCommonTip(LocaleGlobal::lackFightTime);
	}
	const auto tellRefusal = [this](const Event& reply) {
		const int code = resultCode(reply.values());
		Question notice{.text = refusalText(code)};
		// The opponent's data is out of date, so the cards no longer match the ladder. Either
		// button of the notice then loads them again; for other refusals the notice just closes.
		if (code == EMError::PVP_OPPINFO_OUTOFDATE) {
			notice.onOk = notice.onCancel = whileHere([this] { load(); });
		}
		TipsLayer::show(notice);
	};
	// The rank goes along with the id, so that the server can tell whether the lord still holds
	// the place shown on the card. The general refusal message is silenced because tellRefusal
	// shows its own.
	ask(InteractInfo::getInstance().pvpMethodTwo(opponent["user_id"], opponent["rank"]),
	    {.onSuccess = [this, opponent](const Event& reply) { watchDuel(reply, opponent); },
	     .onRefusal = tellRefusal,
	     .refusal = Refusal::Silence,
	     .changes = &User::pvpTimes});
}

void ArenaLayer::watchDuel(const Event& reply, const Value& opponent)
{
	if (reply["win"].isNone()) {
		// The connection was lost during the duel. The log tells how it ended.
		return load();
	}
	const bool isWon = reply["win"].flag();
	// This has to be stored before the scene is replaced. A lost duel writes 0, which also clears
	// an older amount.
	SharedValues::getInstance().pvpRewardMoney = isWon ? reply["money"].number() : 0;
	// The record in the reply is preferred; the one from the card serves only when the reply has
	// none.
	const Value& current = reply["targetPVPRank"][1];
	SceneManager::relpaceScene("ScenePvpFight", current.isNone() ? opponent : current, reply["rewards"], isWon);
}

} // namespace

static const ScreenEntry<ArenaLayer> entry("ArenaLayer");

/*
 * Runs a prize wheel: it loads the prizes, lets the player win one or all of them, and shows what
 * was won. A single turn goes from turn() over onTurned() to the derived class, which moves the
 * pointer and ends with finish(); a turn without a valid answer ends in abort(). Slots count from
 * 1, while the vectors that hold prizes and taken flags count from 0. The flag isTurning locks the
 * buttons from the request until the turn has ended.
 */
#include "kq/layer/style/TurnTable.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/dialog/VipTip.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Rights.h"
#include "kq/layer/style/TurntableRewards.h"
#include "kq/util/Effects.h"
#include "kq/util/Time.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/State.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "host/Stub.h"

#include "engine/Text.h"

#include <string>

using engine::Widget;

TurnTable::TurnTable()
{
	addLayout("LayoutUi_RotaryTable");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::style)});
	const auto next = Utils::calAddRigtLevelAndnum(EmVipRight::turntable_all_receive).next;
	control("Text_Tip").setVisible(next.has_value());
	if (next) {
		control("Text_Tip").setText(LocaleGlobal::nxt_vip_can_get_all(next->vip));
	}
	// Both buttons have a child of this name, so it is looked up inside the button and not in the
	// whole layer.
	engine::control(control("T_Btn_One"), "T_Text_RMB")
	    .setText(std::to_string(PubDesignGlobal::USE_ONE_STYLETURNTABLE_COST_MONEY));
	engine::control(control("T_Btn_All"), "T_Text_RMB")
	    .setText(std::to_string(PubDesignGlobal::GET_ALL_STYLETURNTABLE_COST_MONEY));
	onRelease("T_Btn_One", [this] { turn(); });
	onRelease("T_Btn_All", [this] { takeAll(); });
	onRelease("T_Btn_Refresh", [this] { flush(); });
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { showButtons(); });
	every(1, [this] { tickerRefresh(); });
	// No prizes are there yet, so the two buttons that win something stay disabled until show()
	// has filled the wheel.
	showButtons();
	tickerRefresh();
	load();
}

std::vector<int> TurnTable::freeSlots() const
{
	// With flags {taken, free, free} the result is {2, 3}. Before the first load it is empty.
	std::vector<int> slots;
	for (int slot = 1; slot <= std::ssize(turnRewards); ++slot) {
		if (!turnIndexs[slot - 1]) {
			slots.push_back(slot);
		}
	}
	return slots;
}

void TurnTable::load()
{
	ask(InteractHero::getInstance().queryTurnTableDatas(),
	    {.onSuccess = [this](const Event& reply) { show(reply); }, .mustArrive = true});
}

void TurnTable::show(const Event& prizes)
{
	// Remembered before the flags are replaced. If slots 2 and 5 were free and the reply marks 5
	// as taken, the prize of slot 5 was won unseen. On the first load nothing counts as free, so
	// old prizes aren't celebrated.
	const std::vector<int> free = freeSlots();
	turnRewards.clear();
	for (const packed::Item& item : unpack<packed::Item>(prizes["items"])) {
		turnRewards.emplace_back(item);
	}
	// Every slot starts as free, so one for which the reply yields no state stays so.
	turnIndexs.assign(turnRewards.size(), false);
	std::size_t slot = 0;
	for (const packed::State& taken :
	     unpack<packed::State>(prizes["drawIndexs"], static_cast<int>(turnRewards.size()))) {
		turnIndexs[slot++] = taken.state != 0;
	}
	updateTime = prizes["lastUpdateTime"].integer();
	refreshDatas();
	tickerRefresh();

	std::vector<ItemVO> unseen;
	for (const int won : free) {
		// The new wheel may have fewer slots than the old one, so an old number is checked before
		// it is used as an index.
		if (won <= std::ssize(turnIndexs) && turnIndexs[won - 1]) {
			unseen.push_back(turnRewards[won - 1]);
		}
	}
	if (!unseen.empty()) {
		showTurntableRewards(*this, unseen);
	}
}

void TurnTable::turn()
{
	if (isTurning || !canStart()) {
		return;
	}
	// The reply follows onEnd at once, unless the connection was lost.
	const auto onEnd = [this] {
		// The check is put off so that onTurned() can run first. If the slot is still empty then,
		// the answer was lost, refused or out of range.
		once(0, [this] {
			if (!won) {
				abort();
			}
		});
	};
	// The slot of the turn before must go, or a failed turn would pass for a won one and abort()
	// would not run.
	won.reset();
	isTurning =
	    ask(InteractHero::getInstance().startTurnTableUseOneTimes(),
	        {.onSuccess = [this](const Event& reply) { onTurned(reply); }, .onEnd = onEnd, .showsSpinner = false});
	// If ask() has returned false, nothing has changed and the pointer stays at rest.
	if (isTurning) {
		Utils::addEffect(control("Panel_SpecialEffects"), "ui_choujiang", "animation", true);
		showButtons();
		startPointer();
	}
}

void TurnTable::onTurned(const Event& reply)
{
	const int slot = reply["tableNum"].toInt();
	// Leaving here keeps the slot empty, which makes the delayed check in turn() call abort().
	if (slot < 1 || slot > std::ssize(turnRewards)) {
		return;
	}
	won = slot;
	// Marked at once, so that a later load doesn't report this prize as unseen. The icon isn't
	// redrawn here, which would give the result away; finish() does that.
	turnIndexs[slot - 1] = true;
	rewards = Rewards::decode(reply["items"]);
	stopPointer(slot);
}

void TurnTable::abort()
{
	// The turn is declared over before refreshDatas(), because showButtons() reads the flag. The
	// load then finds out whether the server has counted the turn after all.
	resetPointer();
	isTurning = false;
	refreshDatas();
	load();
}

void TurnTable::finish()
{
	isTurning = false;
	refreshDatas();
	showTurntableRewards(*this, rewards);
}

void TurnTable::OnExit()
{
	// Without a slot there is no prize to tell of, and once finish() has run the reveal has
	// already shown it.
	if (isTurning && won) {
		floatRewards(rewards);
	}
}

void TurnTable::takeAll()
{
	if (Utils::vipLimiteTips(EmVipRight::turntable_all_receive)) {
		return;
	}
	// Prizes that are out of date can be taken again, as the server has new ones.
	if (freeSlots().empty() && Utils::getLeftTime(updateTime) > 0) {
		return showCommonTip(LocaleEMError::label(EMError::HERO_STYLE_HAVE_FINISH_TURN_TABLE_TIMES));
	}
	const auto take = [this] {
		const auto showAll = [this](const Event& reply) {
			// The flags are set before the answer to load() comes in, so show() finds no unseen
			// prizes and the reveal opens only once.
			turnIndexs.assign(turnRewards.size(), true);
			rewards = Rewards::decode(reply["items"]);
			refreshDatas();
			showTurntableRewards(*this, rewards);
		};
		ask(InteractHero::getInstance().startTurnTableUseTenTimes(),
		    {.onSuccess = showAll, .onEnd = [this] { load(); }});
	};
	TipsLayer::show({.text = LocaleGlobal::tip_use_turnTable_ten(PubDesignGlobal::GET_ALL_STYLETURNTABLE_COST_MONEY),
	                 .onOk = whileHere(take)});
}

void TurnTable::flush()
{
	Costs().prop(EMProp::SHUA_XIN_ORDER, 1).cover(whileHere([this] {
		ask(InteractHero::getInstance().flushTurnTableDatas(), {.onEnd = [this] { load(); }, .changes = &User::items});
	}));
}

void TurnTable::refreshDatas()
{
	for (int slot = 1; slot <= std::ssize(turnRewards); ++slot) {
		// Slot 1 is the panel "Panel_Icon_1" and the first element of turnRewards.
		ItemDrop& icon =
		    showItem(control("Panel_Icon_" + std::to_string(slot)), turnRewards[slot - 1], {.canclick = false});
		if (turnIndexs[slot - 1]) {
			Stub::grayNode(icon);
		}
	}
	showButtons();
}

// All buttons wait for the end of a turn, so that no other answer changes the wheel below the pointer.
void TurnTable::showButtons()
{
	// During a turn the effect that turn() has added must stay, even if a change of the player's
	// record calls this method.
	if (!isTurning) {
		control("Panel_SpecialEffects").removeAllChildren();
	}
	control("T_Btn_One").setEnabled(!isTurning && !turnRewards.empty());
	control("T_Btn_All").setEnabled(!isTurning && !turnRewards.empty());
	// Unlike the other two, this button works on an empty wheel, so the player can still ask for
	// prizes after a failed load.
	control("T_Btn_Refresh").setEnabled(!isTurning);
	control("T_Text_Number")
	    .setText(std::to_string(InteractUser::getInstance().getPropCount(EMProp::SHUA_XIN_ORDER)) + "/1");
}

void TurnTable::tickerRefresh()
{
	const std::int64_t left = Utils::getLeftTime(updateTime);
	control("T_Text_Time").setVisible(left > 0);
	control("Label_RefreshTime").setVisible(left > 0);
	control("T_Text_Time").setText(Utils::formatTime(left).all());
}

/*
 * The common part of the melting screens: a grid of the pool, from which treasures go to the bag
 * one by one or all at once. The `Pool` supplies the treasures and the requests, so this class
 * doesn't know which pool it shows. A tap opens the card, whose button leads to pickUp(), and a
 * long press gets there directly. Successful replies end in onPickedUp().
 */
#include "kq/layer/cimelia/MeltingLayer.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/layer/cimelia/CimeliaDetailLayer.h"
#include "kq/model/SoundManager.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

using Design = PubDesignGlobal;

MeltingLayer::MeltingLayer(std::string_view layout, const Pool& pool, const std::string& guideKey) : pool(pool)
{
	addLayout(layout);
	const auto showCard = [this](const CimeliaPtr& cimelia) {
		showCimelia(cimelia, {.pickUp = whileHere([this, cimelia] { pickUp(cimelia); })});
	};
	const auto takeAtOnce = [this](const CimeliaPtr& cimelia) {
		// Inside the lambda, plain `pool` would mean the constructor's parameter, which isn't
		// captured. Junk passes a full bag just if the pool has takesJunkAlways set.
		const bool needsRoom = !this->pool.takesJunkAlways || cimelia->id != Design::CIMELIA_JUNK_ID;
		if (!needsRoom || !isCimeliaBagFull()) {
			pickUp(cimelia);
		}
	};
	grid.init(control<engine::ScrollView>("T_ItemContainer"),
	          {.places = Design::MAX_CIMELIA_COIN_POOL_PACK_NUM, .onTap = showCard, .onHold = takeAtOnce});
	onRelease("T_Btn_Pic_Auto", {ClickSound::Button, guideKey}, [this] { pickUpAll(); });
}

void MeltingLayer::pickUp(const CimeliaPtr& cimelia)
{
	ask(pool.pickUp(cimelia->index), onPickedUp, Refusal::Silence);
}

void MeltingLayer::pickUpAll()
{
	// The empty pool is checked first, so that a player with a full bag isn't told to make room
	// for nothing.
	if (pool.cimelias().empty()) {
		showCommonTip(LocaleGlobal::cimeliaPoolEmpty);
	} else if (!isCimeliaBagFull()) {
		const auto onSuccess = [this](const Event& reply) {
			onPickedUp(reply);
			// The pool is read again after the reply. If the bag had room for 3 of 5 treasures, 2
			// are still here, and the full bag explains them.
			if (!pool.cimelias().empty()) {
				isCimeliaBagFull(); // tells why some are left
			}
		};
		ask(pool.pickUpAll(), onSuccess, Refusal::Silence);
	}
}

// Junk brings coin.
void MeltingLayer::onPickedUp(const Event& reply)
{
	SoundManager::getInstance().playEffect("ui_equip_off");
	showCommonTip(LocaleGlobal::cimelia_pickup_done);
	floatRewards(reply["reward"]);
}

/*
 * Runs the melting for coin, where the player's record holds the current step. The buttons check
 * coin and room in melt() and send a request, and onMelted() gives the sound and the tip about
 * fragments. Nothing is redrawn from the reply: the screen follows the record, with showSteps()
 * for step and coin and showPool() for the pool. After the last step, the step buttons give way to
 * refine().
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/Costs.h"
#include "kq/interact/InteractCimelia.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/layer/cimelia/Devouring.h"
#include "kq/layer/cimelia/MeltingLayer.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/Colors.h"
#include "kq/model/reddots/Marks.h"
#include "kq/rules/Treasures.h"
#include "kq/util/Time.h"
#include "vtk/em/EMEffectType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Store.h"

#include <string>

using Design = PubDesignGlobal;

namespace {

// Runs from 1 to meltingSteps while there is a step to melt at. A greater value means that the
// steps are done and refining is open.
int currentStep()
{
	return InteractUser::getInstance().record().cimeliaStep;
}

// Melts treasures for coin. Each melting may lead to the next step, which costs more and brings fragments more often.
class CimeliaTongbiLayer : public MeltingLayer {
public:
	CimeliaTongbiLayer();

private:
	void showSteps();
	void melt(const Request& request);
	void onMelted(const Event& reply);
	void refine();
};

CimeliaTongbiLayer::CimeliaTongbiLayer()
    : MeltingLayer("CimeliaUI_Make_Money",
                   {.cimelias = [] { return InteractUser::getInstance().getCoinPoolCimelias(); },
                    .pickUp = [](int place) { return InteractCimelia::getInstance().pickupOneCoinPool(place); },
                    .pickUpAll = [] { return InteractCimelia::getInstance().pickupAllCoinPool(); },
                    .takesJunkAlways = true},
                   "CimeliaUI_Make_Money+T_Btn_Pic_Auto")
{
	for (int step = 1; step <= meltingSteps; ++step) {
		// The prices are fixed for each step, so they are written once, and showSteps() changes
		// just their colours. The cast keeps decimals out: as a floating-point number, 2000 would
		// read 2000.000000.
		control("T_RMBNeed_" + std::to_string(step)).setText(std::to_string(static_cast<int>(meltingPrice(step))));
		// All step buttons send the same request, without a step number. It is enough that
		// showSteps() enables just the one for the current step.
		onRepeat("T_Btn_Make_Money_" + std::to_string(step),
		         [this] { melt(InteractCimelia::getInstance().meltingOneByCoin()); });
	}
	onRelease("T_Btn_Make_Auto", {ClickSound::Button, "CimeliaUI_Make_Money+T_Btn_Make_Auto"},
	          [this] { melt(InteractCimelia::getInstance().autoMeltingByCoin()); });
	onRelease("T_Btn_Make_Money_PickUp", [this] { refine(); });
	onRelease("T_Btn_Devour", [this] {
		devourAll(*this, InteractUser::getInstance().coinPoolCimeliasCanEat(),
		          InteractCimelia::getInstance().autoEatCoinPool());
	});
	follow({&User::cimeliaStep, &User::coin}, [this] { showSteps(); });
	follow({&User::cimeliaCoinPool}, [this] { showPool(); });
}

// Draws each step from the record alone, so it can run at any change. Past the last step no button
// is current: all of them are disabled and grey.
void CimeliaTongbiLayer::showSteps()
{
	const int current = currentStep();
	const bool canPay = InteractUser::getInstance().record().coin >= meltingPrice(current);
	for (int step = 1; step <= meltingSteps; ++step) {
		const std::string number = std::to_string(step);
		const bool isCurrent = step == current;
		control("T_Btn_Make_Money_" + number).setEnabled(isCurrent);
		control("T_Btn_Make_Money_" + number).setTakesQuickTaps(canPay);
		control("Icon_Btn_" + number).setVisible(isCurrent);
		control("T_Icon_Btn_" + number + "_F").setVisible(!isCurrent);
		control("T_Text_Step_" + number).setTextColor(isCurrent ? Colors::ColorYellow : Colors::ColorGrey);
		// At step 2 with too little coin, the price of step 2 is red and the others are grey. With
		// enough coin it is white.
		control("T_RMBNeed_" + number)
		    .setTextColor(!isCurrent ? Colors::ColorGrey
		                  : canPay   ? Colors::ColorWhite
		                             : Colors::ColorRed);
		engine::Widget& panel = control("Panel_Btn_" + number);
		if (isCurrent) {
			Utils::setEffect(panel, EMEffectType::XunBao);
		} else {
			Utils::removeEffect(panel);
		}
	}
	// These two exclude each other: refining opens exactly when automatic melting ends.
	control("T_Btn_Make_Money_PickUp").setEnabled(current > meltingSteps);
	control("T_Btn_Make_Auto").setEnabled(current <= meltingSteps);
}

void CimeliaTongbiLayer::melt(const Request& request)
{
	// Automatic melting is checked in the same way, against the price of one melting at the
	// current step.
	if (!Costs().coin(meltingPrice(currentStep())).cover()) {
		return;
	}
	// The limit is checked before asking, so a full pool costs no request. Coin comes first: a
	// player who lacks both hears about the coin.
	if (InteractUser::getInstance().getCoinPoolCount() >= Design::MAX_CIMELIA_COIN_POOL_PACK_NUM) {
		return showCommonTip(LocaleGlobal::cimeliaCoinPoolFull);
	}
	ask(request, {.onSuccess = [this](const Event& reply) { onMelted(reply); }, .refusal = Refusal::Silence});
}

void CimeliaTongbiLayer::onMelted(const Event& reply)
{
	// The red dot for melting stays away until tomorrow.
	engine::store().set("CimeliaTongbiTime", Utils::getServerTime());
	SoundManager::getInstance().playEffect("ui_compose_item");
	// Many meltings may bring no fragments, and then there is no tip.
	if (const engine::Value& fragments = reply["cimelia_fragment"]; fragments.number() > 0) {
		showCommonTip(LocaleGlobal::NEWCIMELIAFRAGMENT(fragments));
	}
}

void CimeliaTongbiLayer::refine()
{
	// There is no handler for success, as the step returns through the record that the constructor
	// follows.
	ask(InteractCimelia::getInstance().refineFrament(), nullptr, Refusal::Silence);
}

const ScreenEntry<CimeliaTongbiLayer> entry("CimeliaTongbiLayer");

} // namespace

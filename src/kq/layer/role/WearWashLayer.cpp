#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/Accessory.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/WearDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/model/BattleChange.h"
#include "kq/model/SoundManager.h"
#include "kq/util/Effects.h"
#include "kq/util/EventManager.h"
#include "vtk/em/EMWear.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Extra.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Scheduler.h"
#include "engine/Text.h"

#include <algorithm>

namespace {

// Replaces an extra property of a worn accessory by one of an accessory from the bag. The player chooses which one is
// replaced; by which one, the server decides. A light runs over the possible ones until it stops at that.
class WearWashLayer : public PopUp {
public:
	WearWashLayer(WearPtr worn, WearPtr source);

private:
	void showPlaces();
	void choose(int place);
	void wash();
	void startEffect();
	void request();
	void step();
	void showResult();

	double price() const { return PubDesignGlobal::wear_wash_coin_required(worn->wearDM->requireLevel); }

	const WearPtr worn;
	const WearPtr source;
	// The place of the property that is replaced, from 1. 0 until the player has chosen one.
	int chosen = 0;
	// The place in the other accessory where the light is, and the one where it stops. 0 until the server has answered.
	int lit = 1;
	int stop = 0;
	int steps = 0;
	engine::Handle stepping;
};

int countExtras(const WashedWearDM& wear)
{
	return static_cast<int>(
	    std::ranges::count_if(wear.extras, [](const packed::Extra& extra) { return extra.value > 0; }));
}

// Lights up one of the properties.
void light(engine::Widget& panel, int place)
{
	for (int i = 1; i <= static_cast<int>(WashedWearDM::Extras().size()); ++i) {
		engine::control(panel, "T_BoxLight_" + std::to_string(i)).setVisible(i == place);
	}
}

} // namespace

WearWashLayer::WearWashLayer(WearPtr usedWear, WearPtr targetWear)
    : PopUp("PackageUI_Train", "Panel_Train", "T_Btn_Close"), worn(std::move(usedWear)), source(std::move(targetWear))
{
	fillAccessory(control("Panel_Info_L"), *worn);
	fillAccessory(control("Panel_Info_R"), *source);
	for (std::size_t i = 0; i < source->extras.size(); ++i) {
		engine::control(control("Panel_Info_R"), "T_Panel_Property_" + std::to_string(i + 1))
		    .setVisible(source->extras[i].value > 0);
	}
	showPlaces();
	control("T_Rmb").setText(engine::numberText(price()));
	onRelease("T_Btn_Transfer", {ClickSound::Close, "PackageUI_Train+T_Btn_Transfer"}, [this] { wash(); });
	// Without an answer, the light would never stop.
	listen(EventManager::getInstance(), EventManager::ERROR_NETWORk, [this] { Close(); });
}

// Besides replacing a property, the player can add one as long as there are places left.
void WearWashLayer::showPlaces()
{
	const int places = static_cast<int>(worn->extras.size());
	const int filled = countExtras(*worn);
	for (int place = 1; place <= places; ++place) {
		const std::string number = std::to_string(place);
		engine::Widget& row = engine::control(control("Panel_Info_L"), "T_Panel_Property_" + number);
		const bool isOffered = place <= filled + 1;
		row.setVisible(isOffered);
		control("T_Draw_" + number).setVisible(isOffered);
		onRelease(row, {ClickSound::Button, "PackageUI_Train+T_Draw_" + number}, [this, place] { choose(place); });
	}
	if (filled < places) {
		choose(filled + 1);
	}
}

void WearWashLayer::choose(int place)
{
	chosen = place;
	light(control("Panel_Info_L"), place);
	for (int i = 1; i <= static_cast<int>(worn->extras.size()); ++i) {
		control("T_Draw_" + std::to_string(i)).setSelected(i == place);
	}
}

void WearWashLayer::wash()
{
	if (chosen == 0) {
		return showCommonTip(LocaleGlobal::tip_select_property);
	}
	Costs().coin(price()).cover(whileHere([this] { startEffect(); }));
}

void WearWashLayer::startEffect()
{
	constexpr std::string_view effect = "ui_xilian";
	control("T_Panel_Cover").setTouchEnabled(true);
	control("T_Panel_Wash").setVisible(false);
	listen(effect, [this] { request(); });
	Utils::addEffect(control("T_Panel_Effect"), effect, "animation", false, true, effect);
}

void WearWashLayer::request()
{
	constexpr double interval = 0.08;
	// The light would have nothing to tell.
	BattleChange::getInstance().hideWhile(life());
	const Answer answer{.onSuccess = [this](const Event& reply) { stop = reply["targetWear_prop_index"].integer(); },
	                    .onRefusal = [this](const Event&) { Close(); },
	                    .showsSpinner = false};
	if (!ask(InteractEquip::getInstance().washWear(worn->packIndex, chosen, source->packIndex), answer)) {
		return Close();
	}
	light(control("Panel_Info_R"), lit);
	stepping = every(interval, [this] { step(); });
}

// The light takes some steps even if the answer has already come.
void WearWashLayer::step()
{
	constexpr int fewestSteps = 11;
	constexpr double pause = 1;
	const int places = std::max(countExtras(*source), 1);
	if (stop > 0 && steps >= fewestSteps && (lit == stop || stop > places)) {
		engine::scheduler().cancel(stepping);
		light(control("Panel_Info_R"), stop);
		once(pause, [this] { showResult(); });
		return;
	}
	lit = lit % places + 1;
	++steps;
	light(control("Panel_Info_R"), lit);
}

void WearWashLayer::showResult()
{
	SoundManager::getInstance().playEffect("ui_compose_item");
	openWindow("WashCompleteLayer", worn, chosen, source, stop);
	removeFromParent();
}

static const ScreenEntry<WearWashLayer, WearPtr, WearPtr> entry(
    "WearWashLayer", [] { return InteractUser::getInstance().getUsedWear(EMWear::ERHUAN); },
    [] { return InteractUser::getInstance().getUsedWear(EMWear::ERHUAN); });

/*
 * Shows the siege map and lets the player open cities, take chests, reset the chain and sweep it.
 * Progress comes from the player's SiegeDay, where cities below the current number count as taken.
 * The constructor draws what the record already tells and then loads the rank and the cities, one
 * reply after the other. From then on RECORD_CHANGED leads to refresh, which redraws units, chest,
 * resets and hit points. The chest has its own small state, shownBox and isOpening, which keeps a
 * redraw from disturbing the opening effect.
 */
#include "kq/component/dialog/RaidShow.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/dialog/VipTip.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/dm/SeigeLevelDM.h"
#include "kq/dm/VipDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/siege/Siege.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Attempts.h"
#include "kq/rules/Siege.h"
#include "kq/util/Effects.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/SiegeDay.h"
#include "vtk/packed/State.h"

#include "engine/Text.h"

#include <cmath>
#include <map>

using engine::Value;
using engine::Widget;

namespace {

// The daily siege: a chain of cities, each held by another player, with a chest after every third one.
class SeigeLayer : public Layer {
public:
	SeigeLayer();

private:
	void load();
	void addCity(const Value& city);
	void refresh();
	void updateState(Widget& unit, int city);
	void showBox();
	void openBox(int chest);
	void reset();
	void sweep();

	// Stays 0 until the arena reply arrives, and goes to SeigeOpenLayer as the player's own rank.
	int rank = 0;
	// The units on the map by city number. Cities without a design row never get an entry, so
	// refresh can update every entry without a check.
	std::map<int, std::shared_ptr<Widget>> citys;
	// The chest on the map and whether it can be opened; drawn again only when this changes.
	std::pair<int, bool> shownBox;
	// Set from the tap on an earned chest until the request has ended. Meanwhile showBox leaves
	// the map's chest alone and openBox ignores taps.
	bool isOpening = false;
};

int currentCity()
{
	return InteractUser::getInstance().getSeigeDay().city;
}

int resetsLeft()
{
	return siegeResetsLeft(InteractUser::getInstance().getSeigeDay().resets);
}

// The first chest that the player hasn't taken yet, or 0.
int nextChest()
{
	for (const auto& chest : InteractUser::getInstance().getGCLDRewards()) {
		if (chest.state == 0) {
			return chest.number;
		}
	}
	return 0;
}

// The lowest VIP level that doubles a chest, or 0.
int FindDoubleRewardVipByIndex(int chest)
{
	for (const auto& vip : PubModel::getInstance().getAllVips()) {
		if (isChestDoubled(*vip, chest)) {
			return vip->vip_level;
		}
	}
	return 0;
}

SeigeLayer::SeigeLayer()
{
	addLayout("DailyMission_ToltalWar");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::seige), .isAboveLayout = true});
	showDuring("Text_Double_TB", EMActivity::GCLD_COIN_DOUBLE_REWARD);
	showDuring("Text_Double_BS", EMActivity::GCLD_GEM_DOUBLE_REWARD);
	const bool isWoman = InteractUser::getInstance().record().em_roleType == EMRoleType::FEMALE;
	control("T_RoleIcon").setPicture(isWoman ? "texture/icon/woman.png" : "texture/icon/man.png");
	onRelease("T_Btn_Ruler", [] { openWindow("FunctionDescriptionLayer", EMFunction::seige); });
	onRelease("T_Btn_Reset", [this] { reset(); });
	onRelease("Btn_Sweeping", ClickSound::None, [this] { sweep(); });
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
	refresh();
	load();
}

// The cities are requested only once the rank is known. A unit can be tapped as soon as it exists,
// and its handler passes the rank on.
void SeigeLayer::load()
{
	const auto addCities = [this](const Event& reply) {
		for (const Value& city : reply["gcldCityDatas"].items()) {
			addCity(city);
		}
	};
	const auto takeRank = [this, addCities](const Event& arena) {
		rank = arena["rank"].toInt();
		ask(InteractActivity::getInstance().loadGCLDcityDatas(), {.onSuccess = addCities, .mustArrive = true});
	};
	ask(InteractInfo::getInstance().loadMyPvpRank(), {.onSuccess = takeRank, .mustArrive = true});
}

void SeigeLayer::addCity(const Value& data)
{
	const auto city = data["city_num"].toInt();
	const auto row = PubModel::getInstance().getAllSeigeLevels()[city];
	if (!row) {
		return;
	}
	const auto unit = Unit::create("DailyMission_MapUnit", "Panel_All");
	engine::control(*unit, "T_Title_Name").setText(row->name);
	// The lambda keeps its own copy of the city's data, since the reply is gone by the time of the
	// tap. The rank is read through `this` at that moment.
	onRelease(engine::control(*unit, "T_Btn_Main"), {ClickSound::Button, "DailyMission_ToltalWar+T_Btn_Main"},
	          [this, data] { openWindow("SeigeOpenLayer", data, rank); });
	control("T_Panel_City_" + std::to_string(city)).addChild(unit);
	citys[city] = unit;
	updateState(*unit, city);
}

void SeigeLayer::refresh()
{
	for (const auto& [city, unit] : citys) {
		updateState(*unit, city);
	}
	showBox();
	control("T_Number").setText(std::to_string(resetsLeft()));
	const InteractUser& player = InteractUser::getInstance();
	control("Btn_Sweeping").setVisible(canSweepSiege(player.getSeigeDay(), player.record().gcldRaidNum));
	// Rounding down keeps 100% for an unhurt lord: 999 of 1000 hit points show as 99%. The price
	// is that 4 of 1000 show as 0%.
	const double percent = std::floor(100 * SiegeHp::ofPlayer().share());
	control("T_Text_HP").setText(engine::numberText(percent) + "%");
	control("T_FightRole_HPProgress").setPercent(percent);
}

// With current city 4, cities 1 to 3 are enabled and marked as captured, 4 is enabled and carries
// the arrow effect, and 5 onwards are disabled. The effect is added only to an empty marker, so
// repeated refreshes neither stack nor restart it.
void SeigeLayer::updateState(Widget& unit, int city)
{
	engine::control(unit, "T_Btn_Main").setEnabled(city <= currentCity());
	engine::control(unit, "T_Capture").setVisible(city < currentCity());
	Widget& marker = engine::control(unit, "T_Panel_AttackNow");
	if (city != currentCity()) {
		marker.removeAllChildren();
	} else if (marker.children().empty()) {
		Utils::addEffect(marker, "ui_guankajian", "animation", true);
	}
}

void SeigeLayer::showBox()
{
	const int chest = nextChest();
	const bool isEarned = chest > 0 && isChestEarned(chest, currentCity());
	// The starting value of shownBox is {0, false}, which equals the state without a chest, so
	// nothing is drawn when all are taken.
	if (isOpening || shownBox == std::pair(chest, isEarned)) {
		return;
	}
	const auto panelOf = [this](int of) {
		// Panels are named after the city at which a chest stands, not after the chest. With three
		// cities per chest, chest 2 uses T_Panel_SpecialEffects_6.
		return &control("T_Panel_SpecialEffects_" + std::to_string(citiesPerChest * of));
	};
	if (shownBox.first > 0) {
		panelOf(shownBox.first)->removeAllChildren();
		// The handler on this panel still holds the old chest's number. With touch off, a tap
		// there can't ask for that chest again.
		panelOf(shownBox.first)->setTouchEnabled(false);
	}
	shownBox = {chest, isEarned};
	if (chest > 0) {
		Utils::addEffect(*panelOf(chest), "ui_xiangzi", isEarned ? "jingzhi" : "weijihuo", true);
		onRelease(*panelOf(chest), [this, chest] { openBox(chest); });
	}
}

// An unearned chest only explains itself, with the city it needs and the VIP level that doubles
// it. An earned one plays its effect first and is requested from the server after the delay.
void SeigeLayer::openBox(int chest)
{
	if (isOpening) {
		return;
	}
	if (!shownBox.second) {
		return TipsLayer::show(
		    {.text = LocaleGlobal::shenmi_jiangli(citiesPerChest * chest, FindDoubleRewardVipByIndex(chest))});
	}
	isOpening = true;
	Widget& panel = control("T_Panel_SpecialEffects_" + std::to_string(citiesPerChest * chest));
	panel.removeAllChildren();
	Utils::addEffect(panel, "ui_xiangzi", "shiqu", false);
	once(1, [this, chest] {
		const auto onEnd = [this] {
			isOpening = false;
			// The panel was cleared for the effect. If the request failed, the same chest is still
			// next and earned, and showBox would take it as already drawn. Changing the flag makes
			// the pairs differ, so the chest comes back.
			shownBox.second = false;
			showBox();
		};
		const auto onSuccess = [chest](const Event& reply) { openWindow("SeigeRewardLayer", reply["rewards"], chest); };
		// When ask returns false, onEnd is called by hand. Otherwise isOpening would stay set and
		// no chest would react on this screen any more.
		if (!ask(InteractActivity::getInstance().receiveGcldReward(chest), {.onSuccess = onSuccess, .onEnd = onEnd})) {
			onEnd();
		}
	});
}

// The checks run from VIP right to resets left to progress, and the first that fails gives the
// only message. At city 1 nothing has been taken, so a reset would be spent for nothing.
void SeigeLayer::reset()
{
	if (Utils::vipLimiteTips(EmVipRight::reset_siege_levels)) {
		return;
	}
	if (resetsLeft() <= 0) {
		return showCommonTip(LocaleGlobal::lackResetTimes);
	}
	if (currentCity() <= 1) {
		return showCommonTip(LocaleGlobal::tip_suggest_not_reset);
	}
	TipsLayer::show({.text = LocaleGlobal::tip_reset_gcld,
	                 .onOk = whileHere([this] {
		                 ask(InteractActivity::getInstance().resetGCLDfight(RoleProp::getRoleProperties().hp), nullptr);
	                 })});
}

void SeigeLayer::sweep()
{
	if (!Utils::vipLimiteTips(EmVipRight::raids_siege_levels)) {
		ask(InteractActivity::getInstance().raidGcldCitys(),
		    [this](const Event& reply) { showRaid(*this, {.rewardsList = reply["rewardsList"]}); });
	}
}

} // namespace

static const ScreenEntry<SeigeLayer> entry("SeigeLayer");

/*
 * Builds the two overlays that cover the screen while the client loads, and moves their progress
 * bar. Each constructor adds its layout first, because the controls looked up after it belong to
 * that layout, and ends by setting the bar to 0. The base class moves the bar alone; the overlay
 * for the start of the client adds the percentage as text.
 */
#include "kq/scene/SceneLoading.h"

#include "kq/dm/TipDM.h"
#include "kq/dm/VipDM.h"
#include "kq/interact/Activities.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/HotConfig.h"
#include "kq/model/PubModel.h"
#include "kq/sdk/Logo.h"
#include "kq/util/Effects.h"
#include "kq/util/Globals.h"
#include "kq/util/Labels.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Director.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Text.h"

#include <cmath>
#include <string>

using engine::Value;

void LoadingOverlay::UpdateLoadingBar(double percent)
{
	control("T_loading_ProgressBar").setPercent(percent);
}

SceneLoading::SceneLoading()
{
	addLayout("LoadingUI");
	engine::coverWindow(control("Mountains"));
	Utils::changeLogo(control("T_logo"));
	for (const char* label : {"T_Text_Attention", "T_Label_progress", "Label_%"}) {
		Utils::addStrokeOrShadow(control(label));
	}
	UpdateLoadingBar(0);
}

void SceneLoading::UpdateLoadingBar(double percent)
{
	LoadingOverlay::UpdateLoadingBar(percent);
	// Rounding down makes 99.9 read as 99, so that 100 appears only when the percentage has
	// reached it.
	control("T_Label_progress").setText(engine::numberText(std::floor(percent)));
}

void SceneLoading::dtor()
{
	engine::log("去掉SceneLoading");
}

SceneLoadingWithTip::SceneLoadingWithTip()
{
	addLayout("LoadingUIQuick");
	control("T_TextTips").setText(tip());
	Utils::addStrokeOrShadow(control("T_TextTips"));
	control("Panel_Background").setVisible(false);
	UIEffect& effect = Utils::addEffect(control("Panel_Pic"), picture(), "animation", true);
	engine::director().setNotificationNode_update(&effect);
	UpdateLoadingBar(0);
}

void SceneLoadingWithTip::dtor()
{
	engine::log("去掉SceneLoadingWithTip");
	// The director was given the address of an effect inside this overlay, so it must let go of it
	// when the overlay goes.
	engine::director().setNotificationNode_update(nullptr);
}

std::string SceneLoadingWithTip::tip() const
{
	constexpr std::int64_t aboutFunds = 58;
	const auto& tips = PubModel::getInstance().getTips();
	std::int64_t number = engine::dice().whole(1, tips.size());
	// Tips are numbered from 1. With the switch on, a draw of 58 gives tip 1 instead, so two
	// numbers then lead to tip 1.
	if (number == aboutFunds && HotConfig::getInstance().values()["noFund"]) {
		number = 1;
	}
	const auto tip = tips[number];
	return tip ? tip->tip : "tip #" + std::to_string(number) + " load error";
}

std::string SceneLoadingWithTip::picture() const
{
	const std::string usual = "ui_guochang_1";
	Value pictures;
	if (const auto& user = InteractUser::getInstance().user) {
		if (const auto vip = PubModel::getInstance().getVip(user->vip)) {
			// The list may be extended below, so a copy is taken and the record of the VIP level
			// stays as it is.
			pictures = engine::deepCopy(vip->loading_pics);
		}
		if (Utils::hasPanelGiving()) {
			pictures.append(Value::record({{"skeleton", "ui_guochang_qitian"}}));
		}
	}
	// Three pictures of the VIP level plus the extra one give a draw from 1 to 4. In review it is
	// the first picture each time.
	const std::int64_t number = globals().IS_IN_REVIEW ? 1 : engine::dice().whole(1, std::ssize(pictures.items()));
	const std::string& chosen = pictures[number]["skeleton"].text();
	const std::string& name = chosen.empty() ? usual : chosen;
	engine::log("随机数radnNum=" + std::to_string(number));
	engine::log("随机图loading_pic_ske=" + name);
	return name;
}

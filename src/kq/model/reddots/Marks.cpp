/*
 * Puts red dots and effects on controls as child nodes. Dots and looping effects share one tag, by
 * which they are found again, so a control holds one of them at a time and repeated calls add
 * nothing. The effect for a change uses another tag and takes itself away when its animation ends.
 */
#include "kq/model/reddots/Marks.h"

#include "kq/component/frame/Unit.h"
#include "vtk/em/EMEffectType.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Events.h"

namespace {

// The tag and the z of a control's mark.
constexpr int mark = 999;

const char* effectName(int em_effectType)
{
	switch (em_effectType) {
	case EMEffectType::LingJiang: return "ui_lingjiang";
	case EMEffectType::ButtonMain: return "ui_icon";
	case EMEffectType::TongYong: return "ui_tongyonganniu";
	case EMEffectType::ChongZhi: return "ui_chongzhi";
	case EMEffectType::WuJiangQiangHua: return "ui_wujiangshengji";
	case EMEffectType::DaoJuQiangHua: return "ui_qianghua";
	case EMEffectType::XunBao: return "ui_xunbao";
	case EMEffectType::DaoJuTunShi: return "ui_daojutunshi";
	default: return "";
	}
}

std::shared_ptr<UIEffect> addEffect(engine::Node& control, int em_effectType, bool loops, const char* endEvent, int z)
{
	const auto effect = ZKUIDisplayAPI::createWithName(effectName(em_effectType), "animation", loops, endEvent);
	effect->setPosition({control.contentSize().width / 2, control.contentSize().height / 2});
	// z serves as the tag too, which is how childByTag(mark) finds a looping effect.
	control.addChild(effect, z, z);
	return effect;
}

} // namespace

void Utils::setReddot(engine::Node& control, bool isOn, std::optional<engine::Point> place)
{
	if (!isOn) {
		// This takes away a looping effect as well, because it has the same tag.
		removeEffect(control);
	} else if (!control.childByTag(mark)) {
		const auto dot = Unit::create("MainScene_Attention", "Panel_Attention_Icon");
		// Lists widen their cells after these have got their dots.
		const auto follow = [&control, place, node = dot.get()](double) {
			constexpr double inset = 26;
			const engine::Size size = control.contentSize();
			// On a control of 200 by 100, the default is (174, 74), while a place of {0.5, 0.5}
			// gives (100, 50).
			node->setPosition(place ? engine::Point{size.width * place->x, size.height * place->y}
			                        : engine::Point{size.width - inset, size.height - inset});
		};
		// Places the dot at once, without waiting for the first frame.
		follow(0);
		dot->onFrame(follow);
		control.addChild(dot, mark, mark);
	}
}

void Utils::setEffect(engine::Node& control, int em_effectType)
{
	// An existing mark stays, even one of another type, so call removeEffect first to change it.
	if (!control.childByTag(mark)) {
		addEffect(control, em_effectType, true, "", mark);
	}
}

void Utils::removeEffect(engine::Node& control)
{
	if (engine::Node* const known = control.childByTag(mark)) {
		known->removeFromParent();
	}
}

void Utils::setChangeEffect(engine::Node& control, int em_effectType)
{
	// Differs from mark, so this effect can play beside a dot and removeEffect doesn't touch it.
	constexpr int z = 990;
	constexpr const char* end = "ui_effect";
	const auto effect = addEffect(control, em_effectType, false, end, z);
	// The listener holds a raw pointer, so it is bound to the effect's life.
	engine::events().listen(
	    end, [effect = effect.get()](const engine::Value&) { effect->setExpired(true); }, 1, effect->life());
}

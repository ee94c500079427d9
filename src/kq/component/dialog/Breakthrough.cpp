/*
 * Compares a hero before and after a breakthrough in a layer of its own. The constructor fills
 * side 1 with the previous quality and side 2 with the new one, adds a row for each changed value,
 * and starts the effect, the sound and the layout's animation. When the animation ends, the
 * confirm button is made visible and the guide is told; tapping the button removes the layer.
 */
#include "kq/component/dialog/Breakthrough.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/layer/Layer.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/SoundManager.h"
#include "kq/rules/Quality.h"
#include "kq/util/Effects.h"
#include "kq/util/Quality.h"

#include "engine/Text.h"
#include "engine/Timeline.h"

namespace {

class BreakthroughLayer : public Layer {
public:
	explicit BreakthroughLayer(const Breakthrough& breakthrough);

private:
	void showSide(const std::string& side, const Breakthrough& breakthrough, int quality);
	void addRow(const Breakthrough::Change& change);
};

BreakthroughLayer::BreakthroughLayer(const Breakthrough& breakthrough)
{
	addLayout("HeroesUI_BreackthroughSuccessUI");
	// Only the new quality is given, so the old one is derived from it. If there is none before
	// it, both sides show the same quality.
	showSide("1", breakthrough, Utils::getHeroQualityPre(breakthrough.quality).value_or(breakthrough.quality));
	showSide("2", breakthrough, breakthrough.quality);
	for (const Breakthrough::Change& change : breakthrough.changes) {
		addRow(change);
	}
	// Without changes there are no rows, and the empty panel is hidden.
	control("T_Panel_DamageChange").setVisible(!breakthrough.changes.empty());
	Utils::addEffect(control("Panel_Effects"), "ui_tupo", "animation", true);
	SoundManager::getInstance().playEffect("tishi_advance_succuess");

	onRelease("Bnt_Yes", {ClickSound::None, "HeroesUI_BreackthroughSuccessUI+Bnt_Yes"}, [this] { removeFromParent(); });
	// The end comes later, when the layer may be gone; whileHere ties the function to the layer's
	// presence.
	engine::timelines().play(
	    "HeroesUI_BreackthroughSuccessUI", "Animation0", whileHere([this] {
		    control("Bnt_Yes").setVisible(true);
		    GuideHandler::getInstance().dispatchEvent(
		        {GuideHandler::EVENT_ANIMATION_OVER, {{"animation", "HeroesUI_BreackthroughSuccessUI+heroBreak"}}});
	    }));
}

// `side` is the suffix of the control names: "1" fills Image_Hero1, T_Hero_Name1 and
// T_HeroCountry1. Name and colour follow from `quality`, which is why the two sides differ
// although the hero is the same.
void BreakthroughLayer::showSide(const std::string& side, const Breakthrough& breakthrough, int quality)
{
	Unit::showIn(control("Image_Hero" + side), engine::make<HeroShowUnit>(quality, breakthrough.skeleton));
	engine::Widget& name = control("T_Hero_Name" + side);
	name.setText(Utils::getNameByquality(quality, breakthrough.name));
	name.setTextColor(Utils::getColorByquality(quality));
	control("T_HeroCountry" + side)
	    .setPicture("texture/HeroCommon/Country_" + std::to_string(breakthrough.country) + ".png");
}

void BreakthroughLayer::addRow(const Breakthrough::Change& change)
{
	const auto row = Unit::create("HeroesUI_PropertyUnit", "Panel_Porperty");
	engine::control(*row, "Text_Damage").setText(change.name);
	// A value that was 0 counts as newly gained: 0 to 50 reads "new~" and "50", while 120 to 180
	// reads "120" and "180".
	engine::control(*row, "T_DamageBefore").setText(change.before > 0 ? engine::numberText(change.before) : "new~");
	engine::control(*row, "T_DamageAfter").setText(engine::numberText(change.after));
	control("T_Panel_DamageChange").addChild(row);
}

} // namespace

void showBreakthrough(const Breakthrough& breakthrough)
{
	windows::open(engine::make<BreakthroughLayer>(breakthrough));
}

/*
 * Presents a new hero in two steps. The constructor fills in name, country and text and soon has
 * the figure prepared; ShowAnimation2, which overrides a step of Entrance, then reveals the figure
 * with light and sounds and makes the shade tappable. A tap removes the layer, and dtor plays the
 * closing sound and informs the caller.
 */
#include "kq/component/dialog/ShowNewHeroLayer.h"

#include "kq/component/dialog/Entrance.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/model/AnimationManager.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/SoundManager.h"
#include "kq/rules/Quality.h"
#include "kq/util/Effects.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMHeroQuality.h"

#include "host/ZKCreatureDisplayAPI.h"

#include <utility>

namespace {

constexpr const char* guideKey = "TipsRecruit_Hero+T_Panel_HeroProperty";

class ShowNewHeroLayer : public Entrance {
public:
	ShowNewHeroLayer(NewHero hero, std::function<void()> closed);

private:
	void ShowAnimation2() override;
	void playSounds() const;
	void dtor() override;

	const NewHero hero;
	const std::function<void()> closed;
};

} // namespace

// The parameters have names of their own so that `hero` in the body means the member. `who` has
// been moved from by then.
ShowNewHeroLayer::ShowNewHeroLayer(NewHero who, std::function<void()> whenClosed)
    : hero(std::move(who)), closed(std::move(whenClosed))
{
	engine::Widget& name = control("T_Hero_Name");
	name.setText(hero.name);
	name.setTextColor(Utils::getColorByquality(hero.quality));
	// Heroes without a country have 0 here and show no emblem.
	control("T_HeroCountry").setVisible(hero.country > 0);
	control("T_HeroCountry").setPicture("texture/HeroCommon/Country_" + std::to_string(hero.country) + ".png");
	control("T_Text_Congratuation").setText(hero.text);
	// Not in the first frame, which already takes long.
	once(0.2, [this] { ZKCreatureDisplayAPI::prepare(hero.skeleton); });
}

// The hero cheers in front of a light that depends on his quality.
void ShowNewHeroLayer::ShowAnimation2()
{
	engine::Widget& light = control("Panel_BG");
	const bool isGreen = hero.quality == EMHeroQuality::GREEN;
	// Only GREEN itself gets the plain light; the other qualities share the second animation.
	// PURPLE gets a further effect on top.
	Utils::addEffect(light, "ui_zhaodaowujiang", isGreen ? "animation" : "animation2", true);
	if (hero.quality == EMHeroQuality::PURPLE) {
		Utils::addEffect(light, "ui_zhaodaowujiang3", "animation", true);
	}
	const auto unit = engine::make<HeroShowUnit>(hero.quality, hero.skeleton);
	unit->figure->play("win");
	Unit::showIn(control("T_Panel_HeroProperty"), unit);
	// The figure is already in its panel when the panel becomes visible and grows, so the player
	// never sees it empty.
	for (const char* part : {"T_Panel_HeroProperty", "Panel_Name", "T_Text_Congratuation"}) {
		control(part).setVisible(true);
		AnimationManager::bigBack(control(part));
	}
	playSounds();
	// This handler is set only here, so a tap on the shade can't end the celebration before the
	// hero has been shown.
	onRelease("Panel_Shade", {ClickSound::None, guideKey}, [this] { removeFromParent(); });
	// Comes last, so that a listener that reacts at once finds the shade ready for the tap.
	GuideHandler::getInstance().dispatchEvent(
	    {GuideHandler::EVENT_ANIMATION_OVER, {{"animation", "TipsRecruit+AnimationEnd"}}});
}

void ShowNewHeroLayer::playSounds() const
{
	// Compares the main quality, unlike the light above: whatever Utils maps to GREEN or below
	// gets the first sound, the rest the second.
	const bool isCommon = Utils::getMainQuality(hero.quality) <= EMHeroQuality::GREEN;
	SoundManager::getInstance().playEffect(isCommon ? "tishi_chouquwujiang_01" : "tishi_chouquwujiang_02");
	SoundManager::getInstance().playEffect("p2_" + hero.skeleton);
}

void ShowNewHeroLayer::dtor()
{
	SoundManager::getInstance().playBtnCloseClick();
	// The callback is optional, and an empty std::function would throw when called.
	if (closed) {
		closed();
	}
}

void showNewHero(const NewHero& hero, std::function<void()> closed)
{
	windows::open(engine::make<ShowNewHeroLayer>(hero, std::move(closed)), windows::NewHero);
}

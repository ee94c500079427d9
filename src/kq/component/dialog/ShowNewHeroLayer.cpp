#include "kq/component/dialog/ShowNewHeroLayer.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/layer/Layer.h"
#include "kq/model/AnimationManager.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/SoundManager.h"
#include "kq/util/Effects.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMHeroQuality.h"

#include "host/ZKCreatureDisplayAPI.h"

#include <utility>

namespace {

constexpr const char* guideKey = "TipsRecruit_Hero+T_Panel_HeroProperty";

class ShowNewHeroLayer : public Layer {
public:
	ShowNewHeroLayer(NewHero hero, std::function<void()> closed);

private:
	void ShowAnimation1();
	void ShowAnimation2();
	void playSounds() const;
	void dtor() override;

	const NewHero hero;
	const std::function<void()> closed;
	bool isShown = false;
};

} // namespace

ShowNewHeroLayer::ShowNewHeroLayer(NewHero who, std::function<void()> whenClosed)
    : hero(std::move(who)), closed(std::move(whenClosed))
{
	addLayout("TipsRecruit_Hero");
	engine::Widget& name = control("T_Hero_Name");
	name.setText(hero.name);
	name.setTextColor(Utils::getColorByquality(hero.quality));
	control("T_HeroCountry").setVisible(hero.country > 0);
	control("T_HeroCountry").setPicture("texture/HeroCommon/Country_" + std::to_string(hero.country) + ".png");
	control("T_Text_Congratuation").setText(hero.text);
	ShowAnimation1();
}

// A burst of light.
void ShowNewHeroLayer::ShowAnimation1()
{
	constexpr const char* ended = "zk_ui_zhaodaowujiang2";
	SoundManager::getInstance().playEffect("tishi_chouquwujiang_hun");
	Utils::addEffect(control("Panel_BG"), "ui_zhaodaowujiang2", "animation", false, true, ended);
	listen(ended, [this] {
		if (!std::exchange(isShown, true)) {
			ShowAnimation2();
		}
	});
}

// The hero cheers in front of a light that depends on his quality.
void ShowNewHeroLayer::ShowAnimation2()
{
	engine::Widget& light = control("Panel_BG");
	light.removeAllChildren();
	const bool isGreen = hero.quality == EMHeroQuality::GREEN;
	Utils::addEffect(light, "ui_zhaodaowujiang", isGreen ? "animation" : "animation2", true);
	if (hero.quality == EMHeroQuality::PURPLE) {
		Utils::addEffect(light, "ui_zhaodaowujiang3", "animation", true);
	}
	const auto unit = engine::make<HeroShowUnit>(hero.quality, hero.skeleton);
	unit->figure->play("win");
	Unit::showIn(control("T_Panel_HeroProperty"), unit);
	for (const char* part : {"T_Panel_HeroProperty", "Panel_Name", "T_Text_Congratuation"}) {
		control(part).setVisible(true);
		AnimationManager::bigBack(control(part));
	}
	playSounds();
	onRelease("Panel_Shade", {ClickSound::None, guideKey}, [this] { removeFromParent(); });
	GuideHandler::getInstance().dispatchEvent(
	    {GuideHandler::EVENT_ANIMATION_OVER, {{"animation", "TipsRecruit+AnimationEnd"}}});
}

void ShowNewHeroLayer::playSounds() const
{
	const bool isCommon = Utils::getMainQuality(hero.quality) <= EMHeroQuality::GREEN;
	SoundManager::getInstance().playEffect(isCommon ? "tishi_chouquwujiang_01" : "tishi_chouquwujiang_02");
	SoundManager::getInstance().playEffect("p2_" + hero.skeleton);
}

void ShowNewHeroLayer::dtor()
{
	SoundManager::getInstance().playBtnCloseClick();
	if (closed) {
		closed();
	}
}

void showNewHero(const NewHero& hero, std::function<void()> closed)
{
	windows::open(engine::make<ShowNewHeroLayer>(hero, std::move(closed)), windows::NewHero);
}

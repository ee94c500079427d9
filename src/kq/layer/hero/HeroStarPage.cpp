/*
 * Shows a hero's stars with the bonuses that each brings the lord, and lets the player gain the
 * next one. A refresh colours every star's text and prices the step from the present count; evolve
 * checks the hero's level, has the same costs covered and sends the request. Success shows a tip
 * and calls `grown`.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/HeroInfoStarValuesDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/interact/InteractHero.h"
#include "kq/layer/hero/HeroPage.h"
#include "kq/model/hub/Colors.h"
#include "kq/rules/Heroes.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

namespace {

class HeroStarPage : public HeroPage {
public:
	HeroStarPage(const HeroOwner& owner, std::function<void()> grown);

private:
	void refresh() override;
	void showStar(int star, bool isHeld);
	Costs costs() const;
	void evolve();

	const std::function<void()> grown;
};

HeroStarPage::HeroStarPage(const HeroOwner& owner, std::function<void()> grown)
    : HeroPage("T_Panel_Evolution", owner), grown(std::move(grown))
{
	onRelease("T_Btn_BreakThroughReq", ClickSound::None, [this] { evolve(); });
}

void HeroStarPage::refresh()
{
	const int stars = owner.starsOf(*hero);
	// With 2 stars, texts 1 and 2 turn yellow and the rest grey. The loop covers all stars, so
	// nothing stays from the hero shown before.
	for (int star = 1; star <= Utils::mostStars; ++star) {
		showStar(star, star <= stars);
	}
	const bool canEvolve = owner.isPlayer && stars < Utils::mostStars;
	control("Panel_BreakThrough").setVisible(canEvolve);
	// The price is asked for only while a star is left to gain, so starPrice doesn't get the full
	// count from here.
	if (canEvolve) {
		costs().showOn(control("T_Panel_Costs"));
	}
}

// What the lord gains with this star.
void HeroStarPage::showStar(int star, bool isHeld)
{
	std::string bonuses;
	// A star without a row leaves `bonuses` empty, which clears the text of the previous hero.
	if (const auto row = hero->heroDM->info->getSingleStar(star)) {
		for (const auto& bonus : row->properties) {
			bonuses += LocaleGlobal::lord + bonus->getPropertiesDiscString() + "  ";
		}
	}
	engine::Widget& text = control("T_Text_Content_" + std::to_string(star));
	text.setText(bonuses);
	text.setTextColor(isHeld ? Colors::ColorYellow : Colors::ColorGrey);
	control("T_Star_" + std::to_string(star)).setVisible(isHeld);
}

Costs HeroStarPage::costs() const
{
	return Costs().add(Utils::starPrice(*hero->heroDM, owner.starsOf(*hero)));
}

void HeroStarPage::evolve()
{
	// The level comes before the costs, so a hero below the minimum gets the tip without any cost
	// being checked.
	if (hero->level < PubDesignGlobal::HERO_EVOLVE_MIN_LEVEL) {
		return showCommonTip(LocaleGlobal::heroStarLv);
	}
	costs().cover(whileHere([this] {
		const auto succeed = [this](const Event&) {
			showCommonTip(LocaleGlobal::heroStarSucc);
			grown();
		};
		ask(InteractHero::getInstance().evolveHero(hero->id), succeed, Refusal::Silence);
	}));
}

} // namespace

std::shared_ptr<HeroPage> heroStarPage(const HeroOwner& owner, std::function<void()> grown)
{
	return engine::make<HeroStarPage>(owner, std::move(grown));
}

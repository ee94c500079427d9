/*
 * Lets a hero break through to the next quality. A refresh puts the hero at his present quality
 * beside the same hero one step higher and prices the step; ticking the box for the common prop
 * only prices it anew. The button leads to breakThrough, which has the costs covered and asks the
 * server, and success ends in celebrate, which lists the special properties that changed.
 */
#include "kq/component/dialog/Breakthrough.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/HeroDM.h"
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/hero/HeroPage.h"
#include "kq/rules/Heroes.h"
#include "kq/rules/Quality.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubHeroQuality.h"

#include "engine/Text.h"

#include <algorithm>

namespace {

class HeroQualityPage : public HeroPage {
public:
	explicit HeroQualityPage(const HeroOwner& owner);

private:
	void refresh() override;
	// A card of the hero at another quality, with its highest level.
	void showStep(const std::string& card, const std::string& level, int quality);
	void showCosts();
	Costs costs();
	// The checkbox itself holds the choice. The costs shown, the costs covered and the request
	// each read it at their own moment, so there is no second copy to keep in step.
	bool usesCommonProp() { return control("CheckBox_Use").isSelected(); }
	void breakThrough();
	void celebrate() const;
};

HeroQualityPage::HeroQualityPage(const HeroOwner& owner) : HeroPage("T_Panel_BreakThrough", owner)
{
	control("T_Text_Change_C").setText(LocaleGlobal::pinzhi);
	control("Text_Use")
	    .setText(ItemVO({.em_properties = EMProperties::PROP, .id = PubDesignGlobal::HERO_BREAK_COMMON_PROP_ID}).name);
	onRelease("CheckBox_Use", [this] { showCosts(); });
	onRelease("T_Btn_BreakThroughReq_1", {ClickSound::Button, "HeroesInfoDetail+T_Btn_BreakThroughReq"},
	          [this] { breakThrough(); });
}

void HeroQualityPage::refresh()
{
	const int quality = hero->qualityLevel;
	// Without a next quality the present one stands in for it. That equality marks the end of the
	// road, and the second card and the special properties below still get a valid quality.
	const int next = Utils::getHeroQualityNext(quality).value_or(quality);
	const bool isHighest = next == quality;
	control("T_Panel_HighestLevel").setVisible(isHighest);
	control("Panel_Next").setVisible(!isHighest);
	control("Panel_BreakThrough").setVisible(owner.isPlayer && !isHighest);
	showStep("Panel_Item_A", "T_Text_Lv_1", quality);
	showStep("Panel_Item_B", "T_Text_Lv_2", next);
	showSpecials(*this, "Panel_Skill_", *hero, next);
	showCosts();
}

void HeroQualityPage::showStep(const std::string& card, const std::string& level, int quality)
{
	// The quality is changed on a copy, because `hero` is shared and must keep his real one.
	LevelHeroDM step = *hero;
	step.qualityLevel = quality;
	Unit::showIn(control(card), LevelHeroDMUnit::create(step));
	control(level).setText(engine::numberText(PubHeroQuality::max_level(quality)));
}

void HeroQualityPage::showCosts()
{
	if (owner.isPlayer) {
		costs().showOn(control("T_Panel_Costs"));
	}
}

Costs HeroQualityPage::costs()
{
	return Costs().add(Utils::breakthroughPrice(*hero, usesCommonProp()));
}

void HeroQualityPage::breakThrough()
{
	// A white hero gets only the tip; his costs are not looked at.
	if (hero->qualityLevel == EMHeroQuality::WHITE) {
		return showCommonTip(LocaleGlobal::NOT_ENOUGH_QUALITY);
	}
	// The hero's index is fixed at the tap, but the checkbox is read again when the costs are
	// covered.
	costs().cover(whileHere([this, index = hero->heroIndex] {
		ask(InteractHero::getInstance().qualityHeroMethodTwo(index, usesCommonProp()),
		    [this](const Event&) { celebrate(); });
	}));
}

void HeroQualityPage::celebrate() const
{
	// The page may show him already as he is now.
	const HeroPtr raised = InteractUser::getInstance().getLevelHeroDMById(hero->id);
	if (!raised) {
		return;
	}
	const int quality = raised->qualityLevel;
	// The hero already has his new quality here, so the old values come from the quality before
	// it. After a step from 3 to 4, `before` holds the values at 3. If there is no lower quality,
	// both maps are equal and no change is listed.
	const std::map<int, double> before = raised->getAdvance(Utils::getHeroQualityPre(quality).value_or(quality));
	Breakthrough breakthrough{quality, raised->name(), raised->skeleton(), raised->country()};
	for (const auto& [em_propType, after] : raised->getAdvance(quality)) {
		// The test for special properties comes first, so before.at is not asked for others, which
		// might be absent there and make it throw. A value going from 5 to 8 is listed, one that
		// stays 5 is not.
		if (std::ranges::count(specialProperties, em_propType) > 0 && after != before.at(em_propType)) {
			breakthrough.changes.push_back({LocaleGlobal::getPropertyName(em_propType), before.at(em_propType), after});
		}
	}
	showBreakthrough(breakthrough);
}

} // namespace

std::shared_ptr<HeroPage> heroQualityPage(const HeroOwner& owner)
{
	return engine::make<HeroQualityPage>(owner);
}

/*
 * Builds the hero screen's page where a hero gains levels for hero soul and coin. Each refresh
 * rewrites the whole panel from the current hero: skill, bonuses, level, costs and the state of
 * the buttons. Both buttons lead to levelUp, which checks coin and level, has soul and lord level
 * covered and then sends the request; its success calls `grown`. The class is local to this file,
 * so other code gets the page through heroLevelPage.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/hero/HeroPage.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Icons.h"
#include "kq/vo/LineUp.h"
#include "vtk/em/EMPropType.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

#include <algorithm>
#include <cmath>

using engine::numberText;

namespace {

class HeroLevelPage : public HeroPage {
public:
	HeroLevelPage(const HeroOwner& owner, std::function<void()> grown);

private:
	void refresh() override;
	void showSkill();
	void showBonuses();
	void levelUp(bool isAutomatic);

	const std::function<void()> grown;
};

HeroLevelPage::HeroLevelPage(const HeroOwner& owner, std::function<void()> grown)
    : HeroPage("T_Panel_SkillUp", owner), grown(std::move(grown))
{
	control("Panel_SkillUp").setVisible(owner.isPlayer);
	onRepeat("T_Btn_SkillUpReq", {ClickSound::Button, "HeroesInfoDetail+T_Btn_SkillUpReq"}, [this] { levelUp(false); });
	onRelease("T_Btn_SkillUpAuto", {ClickSound::Button, "HeroesInfoDetail+T_Btn_SkillUpAuto"},
	          [this] { levelUp(true); });
}

void HeroLevelPage::refresh()
{
	showSkill();
	showBonuses();
	// Heroes don't pass their lord.
	const int lordLevel = InteractUser::getInstance().record().level;
	// A player's hero with maxLevel 60 under a lord of level 45 shows 45 as the limit. For another
	// player's hero it shows 60, because the record read here belongs to the player himself.
	const int highest = owner.isPlayer ? std::min(hero->maxLevel, lordLevel) : hero->maxLevel;
	control("T_Value_Skill_Level").setText(std::to_string(hero->level) + "/" + std::to_string(highest));
	// The lord's level is left out on purpose of this test: at level 45 of 60 under a lord of
	// level 45 the costs stay visible and the buttons bright, and levelUp then asks for the lord's
	// level.
	const bool canGrow = hero->level < hero->maxLevel;
	control("T_Panel_Costs").setVisible(canGrow);
	// Exactly one of the costs and these two texts is visible: the costs below maxLevel, this text
	// if a breakthrough can raise the limit, the other if nothing can.
	control("Text_BreakThrough").setVisible(!canGrow && hero->canBreakThrough());
	control("Text_Highest").setVisible(!canGrow && !hero->canBreakThrough());
	control("T_Btn_SkillUpReq").setBright(canGrow);
	control("T_Btn_SkillUpAuto").setBright(canGrow);
	if (owner.isPlayer) {
		Costs costs = Costs().heroSoul(hero->UpgradeNeedSoul).coin(hero->UpgradeNeedCoin);
		costs.showOn(control("T_Panel_Costs"));
		// The lord's level joins the costs only after they are shown, so the panel lists just soul
		// and coin, while quick taps need all three.
		control("T_Btn_SkillUpReq").setTakesQuickTaps(canGrow && costs.lordLevel(hero->level + 1).isCovered());
	}
}

void HeroLevelPage::showSkill()
{
	const HeroInfoDM& info = *hero->heroDM->info;
	control("T_Text_Skill_Name").setText(info.skill);
	control("T_Text_Detail").setText(info.skill_desc);
	showHeroKind(*this, *hero);
	const double magic = hero->properties.getEmProp(EMPropType::ATTACK_MAGIC);
	// Any magic attack takes the place of the physical one; the two are not added. Fractions are
	// cut, so 153.8 becomes 153.
	const double attack = magic > 0 ? magic : hero->properties.getEmProp(EMPropType::ATTACK_PHYSICS);
	control("T_Text_Skill_Damage").setText(numberText(std::floor(attack)));
}

// What the lord gains from the hero, in fights and always, as long as he is a main hero.
void HeroLevelPage::showBonuses()
{
	const LevelHeroDM::Buff buff = hero->getHeroBuff();
	control("T_Property").setPicture(Utils::getBuffIcon(buff.em_propType, "m"));
	engine::Widget& gain = control("T_Text_Skill_Gain");
	gain.setText(LocaleGlobal::getPropertyName(buff.em_propType) + numberText(buff.value));
	const Rows<PropertiesDM> bonuses = hero->getHeroBasicPro();
	const auto mainHeroes = InteractUser::getInstance().getLineUp().mainHeroes();
	// Another player's heroes count as main heroes, since the line-up at hand is the player's own
	// and says nothing about them.
	const bool isMain = !owner.isPlayer || std::ranges::count(mainHeroes, hero->id, &LevelHeroDM::id) > 0;
	engine::Widget& bonus = control("T_Text_AttributeIncrease");
	bonus.setText(bonuses.size() > 0 ? LocaleGlobal::HEROINFORMATION + bonuses.first()->getPropertiesDiscString()
	                                 : LocaleGlobal::none);
	for (engine::Widget* const text : {&gain, &bonus}) {
		text->setTextColor(isMain ? Colors::ColorGreen : Colors::ColorGrey);
	}
}

void HeroLevelPage::levelUp(bool isAutomatic)
{
	// Coin is tested first and alone, so a hero at maxLevel whose next price isn't covered ends
	// here and never reaches the tip below.
	if (!Costs().coin(hero->UpgradeNeedCoin).cover()) {
		return;
	}
	if (hero->level >= hero->maxLevel) {
		return showCommonTip(LocaleGlobal::strengthenMaxLevelLabel);
	}
	const int next = hero->level + 1;
	const double soul = hero->UpgradeNeedSoul;
	// The index is copied, so the request still names the hero whose button was pressed if show()
	// has put another one into `hero` before this runs.
	const auto grow = whileHere([this, isAutomatic, index = hero->heroIndex] {
		ask(
		    InteractHero::getInstance().upgradeHeroByHeroSoul(isAutomatic, index), [this](const Event&) { grown(); },
		    Refusal::Silence);
	});
	// A single step hands `grow` to cover, which can call it later; the automatic way sends the
	// request only if cover returns true at once.
	if (!isAutomatic) {
		Costs().lordLevel(next).heroSoul(soul).cover(grow);
	} else if (Costs().heroSoul(soul).lordLevel(next).cover()) {
		grow();
	}
}

} // namespace

std::shared_ptr<HeroPage> heroLevelPage(const HeroOwner& owner, std::function<void()> grown)
{
	return engine::make<HeroLevelPage>(owner, std::move(grown));
}

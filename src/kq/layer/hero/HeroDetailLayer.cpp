/*
 * Shows one hero out of a list, with three pages for level, quality and stars. `place` says which
 * one; `turn` moves it, and `refresh` passes the hero to the name, the figure, the stars and all
 * pages. The same screen serves the player's heroes and those of another player, for whom buttons
 * and red dots are left out. A changed record draws it all again.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/hero/HeroPage.h"
#include "kq/model/SoundManager.h"
#include "kq/model/reddots/Dots.h"
#include "kq/model/reddots/Marks.h"
#include "kq/rules/Heroes.h"
#include "kq/rules/Lords.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/Globals.h"
#include "vtk/em/EMEffectType.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>

namespace {

// A hero with his figure and the pages on which he grows. Buttons lead to the heroes beside him in the list.
//
// Without a team, the list holds all heroes of the player. The heroes of another player come with his team and his
// record's `heroStars`.
class HeroDetailLayer : public Layer {
public:
	HeroDetailLayer(const HeroPtr& first, const std::vector<HeroPtr>& team, const engine::Value& heroStars);

private:
	HeroPtr hero() const;
	void turn(int step);
	void refresh();
	void showFigure();
	void celebrate();

	// The order of these fields matters, as they are initialised from top to bottom: `heroes`
	// needs `owner`, `place` needs `heroes`, and `pages` needs `owner`.
	const HeroOwner owner;
	const std::vector<HeroPtr> heroes;
	std::size_t place;
	const std::vector<std::shared_ptr<HeroPage>> pages{heroLevelPage(owner, [this] { celebrate(); }),
	                                                   heroQualityPage(owner),
	                                                   heroStarPage(owner, [this] { celebrate(); })};
	std::shared_ptr<HeroShowUnit> figure;
	// The id of the hero whose figure is shown, or 0 before the first. `showFigure` relies on
	// `figure` being set when the ids match.
	int figureId = 0;
	Tabs tabs;
};

// In the order of `pages` and of the tabs, which are matched to it by index.
constexpr const char* pagePanels[] = {"Panel_LevelPage", "Panel_QualityPage", "Panel_StarPage"};

// The heroes among whom the buttons lead. A hero who has left while the screen was opening is shown alone.
std::vector<HeroPtr> listWith(const HeroPtr& first, const std::vector<HeroPtr>& heroes)
{
	// The result holds `first` in either case, so the constructor's search for his place succeeds.
	return std::ranges::count(heroes, first->id, &LevelHeroDM::id) > 0 ? heroes : std::vector{first};
}

// An empty team means that the heroes are the player's own.
HeroDetailLayer::HeroDetailLayer(const HeroPtr& first, const std::vector<HeroPtr>& team, const engine::Value& heroStars)
    : owner{team.empty(), lords::getHeroStarsInfoByData(heroStars)},
      heroes(listWith(first, owner.isPlayer ? InteractUser::getInstance().getHeroesByorder().owned : team)),
      place(std::ranges::find(heroes, first->id, &LevelHeroDM::id) - heroes.begin())
{
	addLayout("HeroesInfoDetail");
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(EMFunction::hero), .guideKey = "HeroesInfoDetail+T_Btn_Cancel"});
	onRepeat("T_Btn_Pre", [this] { turn(-1); });
	onRepeat("T_Btn_Next", [this] { turn(1); });
	control("T_Btn_Skill").setVisible(owner.isPlayer);
	onRelease("T_Btn_Skill", {ClickSound::Button, "HeroesInfoDetail+T_Btn_Skill"},
	          [this] { SceneManager::pushScene("SceneShowSkill", hero()->id); });
	control("Btn_Fetter").setVisible(owner.isPlayer && !globals().SKIP_RELATIONCS);
	onRelease("Btn_Fetter", [this] { openWindow("HeroRelationLayer", hero()); });

	for (std::size_t i = 0; i < pages.size(); ++i) {
		Unit::showIn(control(pagePanels[i]), pages[i]);
	}
	tabs.init(
	    *this,
	    {{.button = "T_Btn_SkillUp", .panel = pagePanels[0]},
	     {.button = "T_Btn_BreakThrough", .panel = pagePanels[1], .guideKey = "HeroesInfoDetail+T_Btn_BreakThrough"},
	     {.button = "T_Btn_Evolution", .panel = pagePanels[2]}});
	refresh();
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
}

// The player's own heroes may have grown since the list was made.
HeroPtr HeroDetailLayer::hero() const
{
	// For the player, the hero is looked up again by id. If he is no longer there, or belongs to
	// another player, the one from the list is used.
	const HeroPtr& listed = heroes.at(place);
	const HeroPtr current = owner.isPlayer ? InteractUser::getInstance().getLevelHeroDMById(listed->id) : nullptr;
	return current ? current : listed;
}

void HeroDetailLayer::turn(int step)
{
	// Checks no bounds itself. `refresh` hides the button that would lead past either end of the
	// list.
	place += step;
	refresh();
}

void HeroDetailLayer::refresh()
{
	const HeroPtr shown = hero();
	control("T_Btn_Pre").setVisible(place > 0);
	// Written as a sum because `size() - 1` would wrap round for an empty list.
	control("T_Btn_Next").setVisible(place + 1 < heroes.size());
	showFigure();
	showHeroName(control("T_Hero_Name"), *shown);
	control("T_HeroCountry").setPicture("texture/HeroCommon/Country_" + std::to_string(shown->country()) + ".png");
	control("T_Value_Combat").setText(LocaleGlobal::fightValue_is(shown->getHeroFightValueByHeroDM()));
	showSpecials(*this, "Panel_BreakthroughSkill_", *shown, shown->qualityLevel);
	for (const auto& page : pages) {
		page->show(shown);
	}

	// Only famous generals have stars, and only while relations aren't skipped. For others, the
	// stars and the tab are hidden.
	const bool canEvolve = !globals().SKIP_RELATIONCS && shown->heroDM->info->is_famous_general == 1;
	// With 3 stars, the first three pictures are visible and the rest are hidden.
	for (int star = 1; star <= Utils::mostStars; ++star) {
		control("T_Star_" + std::to_string(star)).setVisible(canEvolve && star <= owner.starsOf(*shown));
	}
	control("T_Btn_Evolution").setVisible(canEvolve);
	// Tabs count from 1. When the player turns from a hero with stars to one without, the third
	// tab loses its button, so the first one is opened instead.
	if (!canEvolve && tabs.selected() == 3) {
		tabs.select(1);
	}
	Utils::setReddot(control("T_Btn_SkillUp"), owner.isPlayer && dots::canUpgrade(*shown));
	Utils::setReddot(control("T_Btn_BreakThrough"), owner.isPlayer && dots::canBreakthrough(*shown));
	Utils::setReddot(control("T_Btn_Evolution"), owner.isPlayer && dots::isEvolution(*shown));
}

// A new figure is made only for another hero. When the same hero is drawn again, as after a
// changed record, his figure stays and just takes on the quality.
void HeroDetailLayer::showFigure()
{
	const HeroPtr shown = hero();
	if (figureId == shown->id) {
		return figure->ChangeToQuality(shown->qualityLevel);
	}
	figureId = shown->id;
	figure = engine::make<HeroShowUnit>(shown->qualityLevel, shown->skeleton());
	Unit::showIn(control("T_Panel_HeroProperty"), figure);
}

// Handed to the pages for level and stars, which call it without knowing about the figure on which
// the effect plays.
void HeroDetailLayer::celebrate()
{
	SoundManager::getInstance().playEffect("ui_eff_tupo");
	Utils::setChangeEffect(control("T_Panel_HeroProperty"), EMEffectType::WuJiangQiangHua);
}

} // namespace

static const ScreenEntry<HeroDetailLayer, HeroPtr, std::vector<HeroPtr>, engine::Value> entry("HeroDetailLayer", [] {
	// Needs at least one hero, as `front` has no meaning for an empty list.
	return InteractUser::getInstance().getHeroesByorder().owned.front();
});

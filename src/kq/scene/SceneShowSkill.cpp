/*
 * Builds a screen with a list of the player's heroes next to a preview in which the chosen one
 * performs his skill. The constructor copies the heroes once, and from then on a hero is known by
 * his key, his place in that copy counted from 1. A tap on a cell goes through select, which moves
 * the highlight and then plays the skill. The replay button plays it again for the same key.
 */
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/SoundManager.h"
#include "kq/rules/Lords.h"
#include "kq/scene/Scene.h"
#include "kq/scene/SceneManager.h"

#include "host/SkillPreview.h"

#include "engine/Lists.h"
#include "engine/Timeline.h"

#include <algorithm>
#include <vector>

using engine::Widget;

namespace {

constexpr const char* layout = "HeroesSkillDisplay";

// Shows how the player's heroes use their skills, beginning with one of them. It covers the scene that opens it.
class SceneShowSkill : public Scene {
public:
	explicit SceneShowSkill(int heroId);

private:
	void dtor() override { engine::timelines().release(layout); }
	void fold();
	void select(int key);
	void showSkill();

	const std::shared_ptr<SkillPreview> preview;
	std::vector<HeroPtr> heroes;
	ScrollViewAsync cells;
	// A key into heroes, so the hero is heroes[selected - 1]. It stays 1 if the list is empty, and
	// then nothing may call showSkill.
	int selected = 1;
	bool isFolded = false;
};

SceneShowSkill::SceneShowSkill(int heroId) : preview(engine::make<SkillPreview>())
{
	for (const auto& [index, hero] : InteractUser::getInstance().getAllLevelHeroDMs().owned) {
		heroes.push_back(hero);
	}
	addChild(preview);
	addLayout(layout);
	onRelease("T_Btn_Back", ClickSound::Close, [] { SceneManager::popScene(); });
	onRelease("Button_Arrow", [this] { fold(); });
	onRelease("Button_Replay", [this] { showSkill(); });
	// The list calls this again for a cell whenever it is refreshed, so the light follows the
	// current value of selected.
	const auto fill = [this](Widget& cell, int key) {
		fillHeroCell(cell, *heroes[key - 1]);
		Unit::setLight(cell, key == selected);
		onRelease(cell, [this, key] { select(key); });
	};
	cells.fill(control<engine::ScrollView>("T_HeroesContainer"),
	           {static_cast<int>(heroes.size()), "ItemUnitUI_Hero", "Panel_Item", fill}, 2);
	const auto first = std::ranges::find(heroes, heroId, [](const HeroPtr& hero) { return hero->id; });
	// Without heroes there is no element for showSkill to read, so the replay button is off and
	// nothing is selected.
	control("Button_Replay").setEnabled(!heroes.empty());
	if (!heroes.empty()) {
		// A hero found at index 2 gets key 3. An id that isn't among the owned heroes falls back
		// to the first one.
		select(first == heroes.end() ? 1 : static_cast<int>(first - heroes.begin()) + 1);
	}
}

// Both buttons wait until the list has moved.
void SceneShowSkill::fold()
{
	const auto setEnabled = [this](bool on) {
		control("T_Btn_Back").setEnabled(on);
		control("Button_Arrow").setEnabled(on);
	};
	// The state flips at once but the list still moves, so a second tap now would start the
	// opposite animation in the middle of this one.
	setEnabled(false);
	isFolded = !isFolded;
	engine::timelines().play(layout, isFolded ? "Animation_Hide" : "Animation_Show",
	                         whileHere([setEnabled] { setEnabled(true); }));
}

void SceneShowSkill::select(int key)
{
	selected = key;
	// Has to follow the assignment, because the cells compare their key with selected while they
	// are refreshed.
	cells.updateUnits();
	showSkill();
}

void SceneShowSkill::showSkill()
{
	const LevelHeroDM& hero = *heroes[selected - 1];
	preview->displayWuJiang(lords::fighterOf(hero));
	preview->skillWuJiang();
	SoundManager::getInstance().playEffect("NP_Sound_00000016");
	control("T_Text_Name").setText(hero.name() + "-" + hero.heroDM->info->skill);
}

const ScreenEntry<SceneShowSkill, int> entry("SceneShowSkill", 101);

} // namespace

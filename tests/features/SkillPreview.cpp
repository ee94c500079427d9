/*
 * Opens the skill preview on the last of the lord's heroes, so that choosing the first one visibly
 * changes the title, and checks that replaying keeps the choice and that the list folds and
 * unfolds.
 */
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/scene/SceneManager.h"
#include "tests/Play.h"

namespace {

class Preview : public Play {
protected:
	Preview()
	{
		play("lv60");
		const auto& heroes = InteractUser::getInstance().getAllLevelHeroDMs().owned;
		first = heroes.begin()->second;
		last = heroes.rbegin()->second;
		SceneManager::pushScene("SceneShowSkill", last->id);
		wait(1);
	}

	static std::string title(const LevelHeroDM& hero) { return hero.name() + "-" + hero.heroDM->info->skill; }

	HeroPtr first;
	HeroPtr last;
};

} // namespace

TEST_F(Preview, ShowsTheSkillsOfAllHeroes)
{
	EXPECT_EQ(text("T_Text_Name"), title(*last));
	tap("T_HeroesContainer/Panel_Item");
	EXPECT_EQ(text("T_Text_Name"), title(*first));
	tap("Button_Replay");
	wait(3);
	EXPECT_EQ(text("T_Text_Name"), title(*first));
	tap("T_Btn_Back");
	wait(0.5);
	EXPECT_TRUE(shown("MainScene"));
}

TEST_F(Preview, FoldsItsList)
{
	const auto place = [this] { return control("T_HeroesContainer").worldPosition().x; };
	const double before = place();
	tap("Button_Arrow");
	EXPECT_FALSE(control("T_Btn_Back").isEnabled());
	// This tap comes while the list is still moving and must be ignored. If it counted, the list
	// would turn back and not end up further right. The back button is locked for the same time.
	tapAtOnce("Button_Arrow");
	wait(1);
	EXPECT_GT(place(), before);
	EXPECT_TRUE(control("T_Btn_Back").isEnabled());
	tap("Button_Arrow");
	wait(1);
	EXPECT_EQ(place(), before);
}

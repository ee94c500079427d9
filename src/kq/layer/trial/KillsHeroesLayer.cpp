/*
 * Lets the player unfold the chapters of a trial and hands the chosen one to the base class, which
 * takes care of difficulties and fights. The constructor fills all panels and then moves to the
 * chapter to start with. After that, each touch on a chapter's button goes through PlayAction(),
 * which compares the new chapter with the one shown before to find the animations that have to
 * run.
 */
#include "kq/component/frame/Unit.h"
#include "kq/dm/ActivityDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFightDM.h"
#include "kq/dm/HeroFightSublevels.h"
#include "kq/interact/Trials.h"
#include "kq/layer/Screens.h"
#include "kq/layer/trial/TrialLayer.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMActivityCopy.h"

#include "engine/Timeline.h"

namespace {

// The trial against famous heroes. Its three chapters unfold like an accordion.
class KillsHeroesLayer : public TrialLayer {
public:
	KillsHeroesLayer();

private:
	void dtor() override;
	void addChapter(const HeroFightDM& row, const std::string& number);
	void PlayAction(int chapter);
	// What a difficulty brings can also be seen when no fight is left.
	void choose(const Found<HeroFightSublevels>& difficulty) override
	{
		showRewards(*difficulty);
		TrialLayer::choose(difficulty);
	}

	// In the layout, all chapters are unfolded.
	int shown = 3;
};

engine::Widget& panelOf(engine::Node& screen, int chapter)
{
	return engine::control(screen, "Panel_HeroKillUnit_" + std::to_string(chapter));
}

KillsHeroesLayer::KillsHeroesLayer() : TrialLayer(EMActivityCopy::ZHAN_JIANG, "DailyMission_HeroKill")
{
	// Here shown is still 3 and serves as the number of chapters. PlayAction() changes it, so it
	// must not run before this loop is done.
	for (int chapter = 1; chapter <= shown; ++chapter) {
		addChapter(*trial.chapters()[chapter], std::to_string(chapter));
		onRelease("T_Btn_HeroKill_" + std::to_string(chapter), [this, chapter] { PlayAction(chapter); });
	}
	const auto open = trial.activities();
	// Starts with the first chapter that is running, or with chapter 1 if none is.
	PlayAction(open.empty() ? 1 : open.front()->level_id);
}

void KillsHeroesLayer::dtor()
{
	// The animations go by the layout's name, the same one that PlayAction() plays them by.
	engine::timelines().release(layout);
	TrialLayer::dtor();
}

void KillsHeroesLayer::addChapter(const HeroFightDM& row, const std::string& number)
{
	const auto details = Unit::create("DailyMission_DetailInfo", "Panel_DetailInfo");
	// The panel of each chapter has a child of this name, so it is looked up within that panel and
	// not on the whole screen.
	engine::control(control("Panel_HeroKillUnit_" + number), "T_Panel_DetailAnimation_1").addChild(details);
	addDetails(*details, row);
	control("T_Text_Name_" + number).setText(row.name);
	if (const auto boss = PubModel::getInstance().getHero(row.sublevels.first()->boss_id)) {
		control("T_HeroPic_" + number).setPicture("texture/icon/HeroIconZhan/" + boss->skeleton + ".png");
	}
}

void KillsHeroesLayer::PlayAction(int chapter)
{
	const auto play = [this](const char* action, int panel) {
		engine::timelines().play(layout, action + std::to_string(panel));
	};
	// From chapter 3 to 1, panels 2 and 3 disappear, and from 1 to 3 they appear again. At most
	// one of the two loops runs, and neither does if the chapter stays the same.
	for (int panel = shown + 1; panel <= chapter; ++panel) {
		play("AnimationHeroKillInfoAppear_", panel);
	}
	for (int panel = chapter + 1; panel <= shown; ++panel) {
		play("AnimationHeroKillInfoDisappear_", panel);
	}
	shown = chapter;
	// showChapter() sets the panel into which showRewards() writes, so it has to come first. The
	// rewards then start from the first difficulty again, whatever was chosen before.
	showChapter(chapter, panelOf(*this, chapter));
	showRewards(*trial.chapters()[chapter]->sublevels.first());
}

const ScreenEntry<KillsHeroesLayer> entry("KillsHeroesLayer");

} // namespace

/*
 * Shows the campaign as a row of pages and starts the fight for the stage last opened. The
 * constructor makes an empty page per chapter, and showChapter() fills the shown page and its
 * neighbours with maps when first needed. Arrows go through turn(), which checks the chapter, and
 * swipes reach enter() directly; both then end in showChapter(). The page index in SharedValues
 * survives this screen, so the next map can open at the same place. Chapters count from 1 and
 * pages from 0.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Windows.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Missions.h"
#include "kq/layer/Screens.h"
#include "kq/layer/campaign/ChapterMap.h"
#include "kq/layer/campaign/StageStart.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/model/reddots/Marks.h"
#include "kq/model/reddots/RedDots.h"
#include "kq/rules/Campaign.h"
#include "kq/util/EventManager.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Chapter.h"

#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Lists.h"
#include "engine/Text.h"

#include <algorithm>

namespace {

// The campaign, with a page for each chapter that the player has reached.
class MissionMainLayer : public StageStart {
public:
	// If a stage is given, it is opened at once.
	explicit MissionMainLayer(int stage);

private:
	int firstChapter() const;
	void showChapter(int chapter);
	void fitPages();
	void updateArrows();
	void turn(int chapter);
	void enter(int chapter);
	void openMissionOpenLayer(int stage);
	void openElites();

	engine::PageView& pages;
	// The number of pages, fixed when the screen is built. It can be 0 if the level is too low
	// even for the first chapter.
	int chapters = 0;
	// The chapter in view, counted from 1. It is 0 only until the constructor calls showChapter().
	int shown = 0;
	// The event that starts a fight names no stage, so the stage last opened is remembered here.
	Found<LevelDM> selected;
};

bool hasLevelFor(const CopyDM& chapter)
{
	return InteractUser::getInstance().record().level >= chapter.min_level;
}

// The latest chapter that the player may enter.
int lastChapter()
{
	// With progress at chapter 5 and a level below its min_level, the result is 4. If the chapter
	// has no row, there is no level to check and the number is returned unchanged.
	const int chapter = Utils::getCopyId();
	const auto row = PubModel::getInstance().getCopy(chapter);
	return row && !hasLevelFor(*row) ? chapter - 1 : chapter;
}

bool isChestBetween(int first, int last)
{
	// Both ends count. When first is above last, as in (1, 0) on the first page, no chapter fits
	// and the result is false.
	const auto chapters = InteractUser::getInstance().getALLlevels();
	return std::ranges::any_of(chapters, [&](const packed::Chapter& chapter) {
		return chapter.id >= first && chapter.id <= last && hasChest(chapter);
	});
}

// `pages` is a reference and must be bound at once, so the comma expression loads the layout
// before it looks up the control. Because `pages` is the first field, this happens before the rest
// is set.
MissionMainLayer::MissionMainLayer(int stage)
    : pages((addLayout("MissionMainUI"), control<engine::PageView>("PageView"))), chapters(lastChapter())
{
	// Tips can lead here while the map is open.
	if (engine::Node* const former = engine::director().runningScene()->find("MissionMainLayer")) {
		former->removeFromParent();
	}
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(EMFunction::fight), .guideKey = "MissionMainUI+T_Btn_Back"});
	// The pages start empty, so that a player far into the campaign does not wait for every map to
	// be built.
	for (int chapter = 1; chapter <= chapters; ++chapter) {
		pages.addChild(engine::make<engine::Panel>());
	}
	listen(engine::windowResized, [this] { fitPages(); });
	// During a guide the pages cannot be swiped away from the control it points at.
	pages.setSwipe(!GuideHandler::getInstance().isInGuide());
	pages.onTurn([this](int page) { enter(page + 1); });
	onRepeat("T_Arrow_left", [this] { turn(shown - 1); });
	onRepeat("T_Arrow_right", [this] { turn(shown + 1); });
	onRelease("Button_EliteDungeons", {ClickSound::Button, "MissionMainUI+T_Btn_EliteDungeons"},
	          [this] { openElites(); });
	RedDots::mark(control("Button_EliteDungeons"), dots::eliteStages);
	// `selected` is read when the event arrives, so it is the stage opened last.
	listen(EventManager::getInstance(), EventManager::GOTO_FIGHT_LEVEL, [this] { startFight(selected); });

	const auto wanted = PubModel::getInstance().getLevel(stage);
	SharedValues& shared = SharedValues::getInstance();
	// A wanted stage replaces the remembered page. Coming from a mission only clears it, so that
	// firstChapter() falls through to the mission's chapter.
	if (wanted) {
		shared.pageIndex = wanted->copyId - 1;
	} else if (shared.isClickMission) {
		shared.pageIndex.reset();
	}
	// showChapter() has to run first: it sets `shown`, from which fitPages() takes the page to
	// display.
	showChapter(firstChapter());
	fitPages();
	if (wanted) {
		openMissionOpenLayer(stage);
	}
}

// Where the player has left the map, or else where the current mission leads.
int MissionMainLayer::firstChapter() const
{
	// The remembered page may no longer fit the number of chapters. showChapter() clamps it.
	if (const auto page = SharedValues::getInstance().pageIndex) {
		return *page + 1;
	}
	const auto mission = PubModel::getInstance().getMission(InteractUser::getInstance().getMissionId());
	const auto stage = mission ? PubModel::getInstance().getLevel(mission->level_id) : nullptr;
	return stage ? stage->copyId : chapters;
}

// The pages are as large as the view, also after the window has changed.
void MissionMainLayer::fitPages()
{
	for (const engine::NodePtr& page : pages.children()) {
		page->setContentSize(pages.contentSize());
		for (const engine::NodePtr& map : page->children()) {
			map->setContentSize(pages.contentSize());
		}
	}
	// The position depends on the width of the pages, so the current page is shown again after
	// they are resized.
	pages.showPage(shown - 1);
}

void MissionMainLayer::showChapter(int chapter)
{
	// The inner max keeps the upper bound at 1 or more, as std::clamp needs when there are no
	// chapters. The loop below then builds nothing.
	shown = std::clamp(chapter, 1, std::max(1, chapters));
	// The neighbours come into view as soon as the player turns the page.
	for (int near = std::max(1, shown - 1); near <= std::min(shown + 1, chapters); ++near) {
		engine::Node& page = *pages.children()[near - 1];
		// A map is built once and kept. Showing chapter 3 of 5 fills pages 2, 3 and 4, and moving
		// on to 4 adds only page 5.
		if (page.children().empty()) {
			const auto map = engine::make<ChapterMap>(PubModel::getInstance().getCopy(near),
			                                          [this](int stage) { openMissionOpenLayer(stage); });
			// A map built after the last fitPages() would otherwise miss the size of the view.
			map->setContentSize(pages.contentSize());
			page.addChild(map);
		}
	}
	const auto row = PubModel::getInstance().getCopy(shown);
	control("T_Words_turn").setText(LocaleGlobal::MissionIndex(shown) + "  " + (row ? row->name : ""));
	updateArrows();
}

void MissionMainLayer::updateArrows()
{
	constexpr engine::Point middle{0.5, 0.5};
	engine::Widget& left = control("T_Arrow_left");
	left.setVisible(shown > 1);
	Utils::setReddot(left, isChestBetween(1, shown - 1), middle);
	// The right dot looks through all chapters of the table, the left one through those before the
	// shown page. Together they leave out the chapter in view.
	Utils::setReddot(control("T_Arrow_right"), isChestBetween(shown + 1, PubModel::getInstance().getAllCopys().size()),
	                 middle);
}

void MissionMainLayer::turn(int chapter)
{
	// The order of the checks decides the tip: no such chapter, then the level, then a chapter not
	// reached yet.
	const auto row = PubModel::getInstance().getCopy(chapter);
	if (!row) {
		showCommonTip(LocaleGlobal::TOBECONTINUE);
	} else if (!hasLevelFor(*row)) {
		showCommonTip(LocaleGlobal::open_level(row->min_level));
	} else if (chapter > chapters) {
		showCommonTip(LocaleGlobal::tip_copy_unopen);
	} else {
		// The target's map is built before the scroll begins, so it is there as the page slides
		// in. If the scroll reports the turn as well, enter() finds the same chapter and changes
		// nothing.
		enter(chapter);
		pages.scrollToPage(chapter - 1);
	}
}

void MissionMainLayer::enter(int chapter)
{
	// A player who has only tried to turn the page is where he was.
	if (chapter != shown) {
		SharedValues::getInstance().pageIndex = chapter - 1;
	}
	showChapter(chapter);
}

void MissionMainLayer::openMissionOpenLayer(int stage)
{
	// Set before the stage's screen exists, since that screen sends the event which reads it.
	selected = PubModel::getInstance().getLevel(stage);
	addChild(createScreen("MissionOpenLayer", stage));
}

void MissionMainLayer::openElites()
{
	// A true result means the function is still closed, so nothing is opened.
	if (!FunctionManager::getInstance().FunctionOpenTips(EMFunction::fight_pveElite)) {
		openScreen("EliteMissionMainLayer");
	}
}

} // namespace

static const ScreenEntry<MissionMainLayer, int> entry("MissionMainLayer", 0);

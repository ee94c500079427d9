/*
 * Lists one elite stage per chapter, up to the chapter the player has reached. The list calls
 * showStage() with a cell and a chapter number, and a change of the player's record makes it
 * update its cells, so showStage() must set both the open and the closed look. A tap adds the
 * stage's own screen on top of the list, which stays beneath it.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Missions.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Marks.h"
#include "kq/model/reddots/RedDots.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Stage.h"

#include "host/Stub.h"

#include "engine/Lists.h"
#include "engine/Text.h"

using engine::Widget;

namespace {

// The elite stages of the chapters that the player has reached.
class EliteMissionMainLayer : public Layer {
public:
	// If a chapter is given, its stage is opened at once.
	explicit EliteMissionMainLayer(int chapter);

private:
	void showStage(Widget& cell, int chapter);
	void openStage(int chapter) { addChild(createScreen("EliteMissionOpenLayer", chapter)); }

	ListViewAsync stages;
};

void showBoss(Widget& panel, const LevelDM& stage)
{
	const auto boss = PubModel::getInstance().getHero(stage.boss_id);
	// A filled panel is left alone, so that updating a cell does not stack a second figure on the
	// first. This fits only as long as a cell keeps its chapter.
	if (boss && panel.children().empty()) {
		const int quality = boss->info->quality;
		Unit::showIn(panel, engine::make<HeroShowUnit>(quality, boss->skeleton));
	}
}

EliteMissionMainLayer::EliteMissionMainLayer(int chapter)
{
	addLayout("EliteDungeonsUI_Main");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::fight_pveElite),
	                                .guideKey = "EliteDungeonsUI_Main+T_Btn_Back"});
	const auto reached = InteractUser::getInstance().record().eliteCopyId;
	constexpr int few = 2; // leave room for the hint beside them
	// The hint appears for 0 to 2 chapters reached and gives way to the list from 3 on.
	control("Text_More").setVisible(reached <= few);
	auto& list = control<engine::ListView>("T_Tern_List");
	// The count is the smaller of the two, since the record may be ahead of the table: 12 reached
	// with 10 chapters gives 10 cells. The last callback scrolls to the end, where the latest
	// stage stands.
	stages.fill(list,
	            {std::min(reached, PubModel::getInstance().getAllCopys().size()), "EliteDungeonsUI_TurnUnit",
	             "Panel_TurnUnit", [this](Widget& cell, int key) { showStage(cell, key); }},
	            [&list] { list.scrollToPercent(100); });
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { stages.updateUnits(); });
	// 0 opens the list alone.
	if (chapter > 0) {
		openStage(chapter);
	}
}

// Runs for new cells and again for updates, so each value is written in full, whatever the cell
// showed before.
void EliteMissionMainLayer::showStage(Widget& cell, int number)
{
	const auto chapter = PubModel::getInstance().getCopy(number);
	// Both the chapter and its elite stage must exist here. The cap on the number of cells keeps
	// the chapter within the table.
	const LevelDM& stage = *chapter->elite_level;
	const bool isOpen = Utils::isEliteStageOpen(number);
	const auto set = [&cell](const char* name, const std::string& text) { engine::control(cell, name).setText(text); };
	set("T_Text_Chapter", LocaleGlobal::MissionIndex(number));
	set("T_Text_Name", stage.name);
	set("T_Value_ActionPoints", engine::numberText(stage.life));
	set("T_ValueCombat", engine::numberText(stage.fightValue));
	set("T_Num_Dungeons", LocaleGlobal::openMissionById(number));
	set("T_Num_LV", LocaleGlobal::tipLevel(stage.min_level));
	Widget& boss = engine::control(cell, "Panel_Boss");
	showBoss(boss, stage);
	// The open case has to undo the gray as well, because the stage may have been closed when the
	// cell was last drawn.
	isOpen ? Stub::ungrayNode(boss) : Stub::grayNode(boss);
	engine::control(cell, "Panel_Common").setVisible(isOpen);
	engine::control(cell, "T_Panel_Attention").setVisible(!isOpen);
	const int stars = InteractUser::getInstance().getElitePveById(number).stars;
	for (int star = 1; star <= 3; ++star) {
		// With 2 stars the third is hidden, with 0 all three are.
		engine::control(cell, "T_Star_" + std::to_string(star)).setVisible(star <= stars);
	}
	Widget& button = engine::control(cell, "T_Btn_TurnUnit");
	button.setEnabled(isOpen);
	// Only the number is captured, so the callback does not depend on the cell or on the local
	// references.
	onRelease(button, {ClickSound::Button, "EliteDungeonsUI_Main+T_Btn_TurnUnit+" + std::to_string(number)},
	          [this, number] { openStage(number); });
	Utils::setReddot(cell, dots::canfight(*chapter));
}

} // namespace

static const ScreenEntry<EliteMissionMainLayer, int> entry("EliteMissionMainLayer", 0);

/*
 * Fills the drawn map of one chapter with its stages, stars and chests. The layout's control names
 * carry the ids of chapter, stage and chest, so each lookup composes its name from them. Taps on
 * stages go out through openStage, while chests are handled here: open() shows the chest and
 * updateBoxState() redraws it from the player's record.
 */
#include "kq/layer/campaign/ChapterMap.h"

#include "kq/component/dialog/ChestLayer.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/LevelInfoDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractPve.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Missions.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Campaign.h"
#include "kq/util/Effects.h"
#include "kq/util/Icons.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Chapter.h"

#include "engine/Text.h"

#include <utility>

namespace {

// Only the stage of the current mission gets a precise reason: the level still needed, or else the
// mission to accept. For other stages, or without a mission, the general text is used.
std::string whyClosed(const LevelDM& stage)
{
	const InteractUser& player = InteractUser::getInstance();
	const auto mission = PubModel::getInstance().getMission(player.getMissionId());
	if (!mission || mission->level_id != stage.id) {
		return LocaleGlobal::tip_copy_unopen;
	}
	return player.getMissionState() == EMMissionStatus::LEVEL_NOT_ENOUGH
	           ? LocaleGlobal::open_level(mission->level)
	           : LocaleGlobal::tip_accept_mission(mission->name);
}

} // namespace

// `id` reads the field and not `row`, which has been moved from by then. This relies on `chapter`
// being declared before `id`.
ChapterMap::ChapterMap(Found<CopyDM> row, std::function<void(int stage)> openStage)
    : chapter(std::move(row)), id(chapter->id)
{
	addLayout("DungeonMap_1_" + std::to_string(id));
	control("T_NumStar_Hold_" + std::to_string(id))
	    .setText(std::to_string(InteractUser::getInstance().getPveRewardsByCopyId(id).stars));
	for (const auto& stage : chapter->levels) {
		showStage(*stage, openStage);
	}
	for (int chest = 1; chest <= 3; ++chest) {
		const Tap tap{ClickSound::Button, "MissionMainUI+T_Btn_Chest"};
		// For chapter 2 and chest 3 the button is T_Btn_Chest_2_3.
		onRelease("T_Btn_Chest_" + std::to_string(id) + "_" + std::to_string(chest), tap,
		          [this, chest] { open(chest); });
		updateBoxState(chest);
	}
}

void ChapterMap::showStage(const LevelDM& stage, const std::function<void(int stage)>& openStage)
{
	const int stageId = stage.id;
	const std::string number = std::to_string(stageId);
	const bool isOpen = Utils::isStageOpen(stageId);
	const auto played = InteractUser::getInstance().getLevelInfoDMByLevelId(id, stageId);
	control("T_Text_Dungeon_" + number).setText(stage.name);
	for (int star = 1; star <= 3; ++star) {
		// A starCount of 2 shows stars 1 and 2. A stage without a record shows none.
		control("T_Star_" + number + "_" + std::to_string(star)).setVisible(played && played->starCount >= star);
	}
	control("MissionUnit_" + number).setVisible(isOpen);
	// If the stage has no known boss, the button keeps the picture from the layout.
	if (const auto boss = PubModel::getInstance().getHero(stage.boss_id)) {
		control<engine::Button>("T_Btn_" + number).setPicture(Utils::getHeroIconName(boss->skeleton));
	}
	const std::string guideKey = "DungeonMap_" + std::to_string(id) + "_" + number + "+T_Btn";
	// Guides point at the last one.
	for (const char* const button : {"T_Btn_Dot_", "T_Btn_"}) {
		control(button + number).setEnabled(isOpen);
		// openStage is captured by value, since the reference is only good while the constructor
		// runs.
		onRelease(button + number, {ClickSound::Button, guideKey}, [openStage, stageId] { openStage(stageId); });
	}
	// The buttons of a closed stage are disabled, so its frame takes the tap and explains why. The
	// callback refers to the stage in the chapter's row, and works out the reason at the tap, when
	// the mission may have moved on.
	if (!isOpen) {
		onRelease("Image_Frame_" + number, [&stage] { showCommonTip(whyClosed(stage)); });
	}
	const auto mission = PubModel::getInstance().getMission(InteractUser::getInstance().getMissionId());
	// The effect marks the stage where the current mission is fought, and only once that stage is
	// open.
	if (isOpen && mission && mission->level_id == stage.id) {
		Utils::addEffect(control("Panel_AttackNow_" + number), "ui_guankajian", "animation", true);
	}
}

int ChapterMap::boxState(int chest) const
{
	// Chests count from 1 and the stored states from 0.
	return InteractUser::getInstance().getPveRewardsByCopyId(id).em_pveRewardStatus[chest - 1];
}

void ChapterMap::updateBoxState(int chest)
{
	const std::string number = std::to_string(id) + "_" + std::to_string(chest);
	// The letter is picked from "JMS" by position, so chest 2 uses T_Pic_chestM_Opened. A chest
	// number outside 1 to 3 would name no picture.
	showChest(boxState(chest), control("T_Btn_Chest_" + number),
	          control(std::string("T_Pic_chest") + "JMS"[chest - 1] + "_Opened"), control("Panel_Chest_" + number));
}

void ChapterMap::open(int chest)
{
	// The state is read at the tap and not kept from the last drawing. The callback reads it once
	// more, so the map's chest follows the record.
	openChest({.em_pveRewardStatus = boxState(chest),
	           .items = Rewards::decode(chapterChest(*chapter, chest)),
	           .take = InteractPve::getInstance().openCopyBox(id, chest),
	           .taken = &User::pveRewards,
	           .guideKey = "MissonUI_Chest_Tips+T_Btn_RewardAll"},
	          whileHere([this, chest] { updateBoxState(chest); }));
}

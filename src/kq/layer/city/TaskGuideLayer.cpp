/*
 * Leads the player through the lines of a mission, then its box, then a closing animation. Taps on
 * the dialogue go to `toNextTalk`, which either shows another line or calls `finish`; `talkIndex`
 * and `isOver` hold the progress. With two lines, the constructor shows the first, one tap brings
 * the second together with the box, the next tap ends the talk, and further taps do nothing.
 */
#include "kq/layer/city/TaskGuideLayer.h"

#include "kq/component/item/ItemDrop.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/dm/NpcDM.h"
#include "kq/dm/TalksDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/GuideControls.h"
#include "kq/util/Text.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/City.h"

#include "engine/Timeline.h"

namespace {

constexpr const char* guideKey = "DialogueUI+T_DialogContent";

} // namespace

// The initializers depend on the order of the members: `lines` reads both `mission` and
// `isOffered`. There must be a current mission, as it is dereferenced at once. Whether it is being
// offered is fixed here and doesn't follow later changes of the state.
TaskGuideLayer::TaskGuideLayer(City& city, std::function<void()> ended)
    : city(city), ended(std::move(ended)),
      mission(PubModel::getInstance().getMission(InteractUser::getInstance().getMissionId())),
      isOffered(InteractUser::getInstance().getMissionState() == EMMissionStatus::ACCEPTABLE),
      lines(isOffered ? mission->from_talks : mission->to_talks)
{
	onRelease(addLayout("DialogueUI"), ClickSound::None, [this] { toNextTalk(); });
	addLayout("TaskBoxSimpleUI").setVisible(false);
	GuideControls::getInstance().registWiget(control("DialogueUI"), guideKey);
	engine::timelines().play("DialogueUI.json", "AnimationAttention");
	showNextTalk();
}

void TaskGuideLayer::dtor()
{
	engine::timelines().release("DialogueUI.json");
	engine::timelines().release("TaskBoxSimpleUI.json");
}

void TaskGuideLayer::toNextTalk()
{
	if (isOver) {
		return;
	}
	SoundManager::getInstance().playEffect("ui_btn_click");
	if (talkIndex < lines.size()) {
		showNextTalk();
	} else {
		finish();
	}
	// The guide hears of the last line and of the end.
	if (talkIndex == lines.size()) {
		GuideHandler::getInstance().reportClick(guideKey);
	}
}

// A mission without lines shows its box at once.
void TaskGuideLayer::showNextTalk()
{
	if (talkIndex < lines.size()) {
		showTalk(*lines[++talkIndex]);
	}
	// Not an alternative to the step above: the last line and the box appear in the same call.
	if (talkIndex == lines.size()) {
		showTaskReward();
	}
}

void TaskGuideLayer::showTalk(const TalksDM& line)
{
	// A talker who isn't found among the NPCs is taken to be the player, who then gets his own
	// portrait and name.
	const auto npc = PubModel::getInstance().getNpc(line.talker);
	control("Panel_Npc").setVisible(npc != nullptr);
	control("Panel_Role").setVisible(!npc);
	control("T_DialogContent").setText(line.content);
	if (npc) {
		city.selectNpc(npc->id);
		control("T_RoleName").setText(npc->name);
		control("Image_Npc").setPicture("texture/icon/" + npc->skeleton + ".png");
	} else {
		city.selectRole();
		control("T_MainRoleName").setText(InteractUser::getInstance().record().name);
		control("Image_Role").setPicture("texture/icon/" + Utils::getRoleSkeleton() + ".png");
	}
}

void TaskGuideLayer::showTaskReward()
{
	const auto stage = PubModel::getInstance().getLevel(mission->level_id);
	control("TaskBoxSimpleUI").setVisible(true);
	control("T_TextTaskTitle").setText(mission->name);
	control("T_Text_TaskTarget").setText(LocaleGlobal::completeMission + (stage ? stage->name : ""));
	control("T_MarkedWords_Accept").setVisible(isOffered);
	control("T_MarkedWords_Finish").setVisible(!isOffered);
	control("Marker_TaskComplete").setVisible(!isOffered);
	std::vector<ItemVO> items;
	// Coins and experience have labels of their own; other drops go into the list of items.
	// Without such a drop its label keeps the text it has in the layout.
	for (const auto& drop : mission->drops) {
		if (drop->em_properties == EMProperties::COIN) {
			control("T_Value_MoneyReward").setText(Utils::textOf(drop->value1));
		} else if (drop->em_properties == EMProperties::EXP) {
			control("T_Value_EXPReward").setText(Utils::textOf(drop->value1));
		} else {
			items.emplace_back(*drop);
		}
	}
	showItems(control("T_Panel_Items"), items, {.canclick = false});
}

void TaskGuideLayer::finish()
{
	constexpr double farewell = 2;
	// Set before the wait below, during which taps still arrive and would otherwise finish the
	// mission again.
	isOver = true;
	SoundManager::getInstance().playEffect(isOffered ? "ui_card_get" : "ui_card_normal");
	control("Image_39").setVisible(isOffered);
	engine::timelines().play("TaskBoxSimpleUI.json", isOffered ? "AnimationAccept" : "AnimationComplete");
	// The two seconds leave time for the animation. What happens to the mission and to this layer
	// afterwards is up to `ended`.
	once(farewell, ended);
}

/*
 * Lists the daily tasks with their rewards, above them the points and the chests these open. The
 * constructor sorts the tasks once and fills the list; from then on each change of the record
 * redraws the chests through `updateDailyTaskLayer` and the rows through `updateUnit`. Taking a
 * reward doesn't alter the controls directly but relies on that redrawing. The table of links
 * decides where a task's button leads.
 */
#include "kq/component/dialog/ChestLayer.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/DailyValueRewardDM.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/SharedValues.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/State.h"

#include "engine/Text.h"

#include <algorithm>

using engine::numberText;
using engine::Widget;

namespace {

using Task = EMDailyMission;
using Feature = EMFunction;
using Status = EMPveRewardStatus;
using TaskPtr = Found<DailyMissionDM>;

// Where players do a task.
struct Link {
	// The key of the table: `updateUnit` takes the first entry that has it, so a second one for
	// the same task would have no effect.
	int em_dailyMission;
	const char* screen;
	// 0 if the screen is always open.
	int em_function;
	// Without the ending ".png", which `updateUnit` adds.
	const char* icon;
};

// Several tasks may lead to the same screen. A task without an entry here is still listed, but has
// no button to go to it.
constexpr Link links[] = {
    {Task::PVE, "MissionMainLayer", 0, "CommonFiles/Icon_EliteDungeon"},
    {Task::ELITE_PVE, "EliteMissionMainLayer", Feature::fight_pveElite, "CommonFiles/Icon_EliteDungeon"},
    {Task::GCLD, "SeigeLayer", Feature::seige, "CommonFiles/Icon_Territories"},
    {Task::ACTIVITY_SHA_DI, "DailymissionLayer", Feature::shadi, "CommonFiles/Icon_Trial"},
    {Task::ACTIVITY_SHOU_CHENG, "DailymissionLayer", Feature::shoucheng, "CommonFiles/Icon_Trial"},
    {Task::ACTIVITY_GONG_CHENG, "DailymissionLayer", Feature::gongcheng, "CommonFiles/Icon_Trial"},
    {Task::ACTIVITY_ZHAN_JIANG, "DailymissionLayer", Feature::zhanjiang, "CommonFiles/Icon_Trial"},
    {Task::PVP, "ArenaLayer", Feature::pvp, "CommonFiles/Icon_PVP"},
    {Task::EXPLORE, "NewExploreLayer", Feature::research, "CommonFiles/Icon_Explore"},
    {Task::HERO_TEMPLE, "StyleMainView", Feature::style, "CommonFiles/Icon_EliteDungeon"},
    {Task::BEAUTY_LINGER, "BeautyMainLayer", Feature::beauty_chanmian, "CommonFiles/Icon_Enchantress"},
    {Task::BEAUTY_SLIM, "BeautyMainLayer", Feature::beauty_xiushen, "CommonFiles/Icon_Enchantress"},
    {Task::HERO_UPGRADE, "HeroesLayer", Feature::hero, "CommonFiles/Icon_Hero"},
    {Task::HERO_BREAKTHROUGH, "HeroesLayer", Feature::hero, "CommonFiles/Icon_Hero"},
    {Task::EQUIP_UPGRADE, "EquipsLayer", Feature::equip, "CommonFiles/Icon_Smithy"},
    {Task::EQUIP_ADVANCE, "EquipsLayer", Feature::equip, "CommonFiles/Icon_Smithy"},
    {Task::WEAR_WASH, "RoleLayer", Feature::role, "CommonFiles/Icon_Role"},
    {Task::CIMELIA_EXPLORE, "CimeliaLayer", Feature::cimelia, "CommonFiles/Icon_Cimelia"},
    {Task::GUILD_BOSS, "GuildLayer", Feature::guild, "CommonFiles/Friends"},
    {Task::GUILD_GIVE, "GuildLayer", Feature::guild, "CommonFiles/Friends"},
    {Task::RECRUITE_COIN, "BarLayer", Feature::bar, "CommonFiles/Icon_Pub"},
    {Task::RECRUITE_MONEY, "BarLayer", Feature::bar, "CommonFiles/Icon_Pub"},
    {Task::GUILD_BOSS_TRAIN, "GuildLayer", Feature::guild, "CommonFiles/Friends"},
    {Task::SHOP_BUY_ITEM, "ShopMainLayer", Feature::shop, "CommonFiles/Icon_Store"},
    {Task::CASH_COW, "CashCowLayer", Feature::cashcow, "texture/icon/MainScene/Btn_CashCow"},
    {Task::SKILL_UP, "RoleSkillLayer", Feature::skill, "CommonFiles/Icon_Skills"},
    {Task::MELEE_DOUBLE_KILL, "ActivityMeleeLayer", Feature::melee, "CommonFiles/Icon_Hero"},
    {Task::MELEE_FIVE_KILL, "ActivityMeleeLayer", Feature::melee, "CommonFiles/Icon_Hero"},
    {Task::MELEE_TEN_KILL, "ActivityMeleeLayer", Feature::melee, "CommonFiles/Icon_Hero"},
};

// Asks the player's record each time, so the answer may differ between two calls while the order
// of the tasks stays.
int statusOf(const TaskPtr& task)
{
	return InteractUser::getInstance().getTaskStatus(*task);
}

// What the player can do every day. Each task brings a reward, and all together bring points that open four chests.
class DailyTaskLayer : public Layer {
public:
	DailyTaskLayer();

private:
	void updateDailyTaskLayer();
	void updateUnit(Widget& cell, int key);
	void go(const Link& link);

	// They keep their order while the screen is open.
	std::vector<TaskPtr> tasks;
	ListViewAsync rows;
};

DailyTaskLayer::DailyTaskLayer()
{
	addLayout("DailyMission_Reward");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(Feature::dailytask),
	                                .guideKey = "DailyMission_Reward+T_Btn_Close"});
	// The campaign opens at the current main mission.
	SharedValues::getInstance().isClickMission = true;

	const auto& all = PubModel::getInstance().getAllDailyMissions();
	// Sorts a copy, which leaves the model's own list as it is.
	tasks.assign(all.begin(), all.end());
	// Rewards that wait come first, and tasks that are done with last.
	for (const int first : {Status::UNFINISHED, Status::FINISHED_UNACCEPTED}) {
		// The last pass has the final say on what stands in front, and stable partitions keep the
		// order within each group. If A and D are unfinished, B is accepted and C waits for its
		// reward, A B C D becomes A D B C and then C A D B.
		std::ranges::stable_partition(tasks, [first](const TaskPtr& task) { return statusOf(task) == first; });
	}
	rows.fill(control<engine::ListView>("T_List"),
	          {static_cast<int>(tasks.size()), "DailyMission_RewardUnit", "Panel_RewardUnit",
	           [this](Widget& cell, int key) { updateUnit(cell, key); }});
	// The rows can be updated in place because `tasks` isn't sorted again, so each key still means
	// the same task.
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] {
		updateDailyTaskLayer();
		rows.updateUnits();
	});
	// The chests and the progress bar don't belong to `rows`, so they need this first call of
	// their own.
	updateDailyTaskLayer();
}

void DailyTaskLayer::updateDailyTaskLayer()
{
	const InteractUser& player = InteractUser::getInstance();
	const double points = player.getDailyPoints();
	// Starts at 1 so that the division for the progress bar also works when no chest is found.
	double highest = 1;
	double missing = 0;
	for (const auto& chest : player.getDailyMissionRewards()) {
		const auto row = PubModel::getInstance().getDailyMissionReward(chest.number);
		const std::string number = std::to_string(chest.number);
		Widget* const button = findControl("T_Btn_Chest_" + number);
		// A chest without data or without a button in the layout is passed over and doesn't count
		// for the bar either.
		if (!row || !button) {
			continue;
		}
		const double value = row->value;
		const int status = player.getDailyChestStatus(chest.number);
		showChest(status, *button, control("T_Chest_" + number + "_2"), control("Panel_Glow_" + number));
		button->setBright(status != Status::UNFINISHED);
		// The handler holds the status of this moment. It is set again on each update, so that a
		// chest opened after a change of the record knows its new status.
		onRelease(*button, [status, row, number = chest.number] {
			openChest({.em_pveRewardStatus = status,
			           .items = Rewards::decode(row->rewards),
			           .take = InteractInfo::getInstance().openDailyMissionReward(number),
			           .taken = &User::dailyMissionReward,
			           .closeSound = ClickSound::None});
		});
		control("Number_" + number).setText(numberText(value));
		// Keeps the gap to the first chest in the list that is still out of reach. With 50 points
		// and chests at 30, 60, 90 and 120, it stays 0 at the first, becomes 10 at the second and
		// is left alone after that.
		missing = missing > 0 ? missing : std::max(value - points, 0.0);
		highest = std::max(highest, value);
	}
	control("T_ActionNumber").setText(numberText(points));
	control("T_Text_Require").setText(missing > 0 ? LocaleGlobal::NEEDMOREACTIVITY(missing) : "");
	// The chest with the highest value marks the full bar: 50 points out of 120 fill about 42
	// percent.
	control("T_ProgressBar").setPercent(100 * points / highest);
}

// Runs again for rows that are already on the screen, so each control is set for every status
// instead of only being switched on.
void DailyTaskLayer::updateUnit(Widget& cell, int key)
{
	const auto part = [&cell](std::string_view name) -> Widget& { return engine::control(cell, name); };
	// Keys of the list start at 1, positions in `tasks` at 0.
	const TaskPtr& task = tasks[key - 1];
	const int em_dailyMission = task->emDailyMission;
	const int timesDone = InteractUser::getInstance().getDailyMissions()[em_dailyMission];
	const int status = statusOf(task);
	const auto* const link = std::ranges::find(links, em_dailyMission, &Link::em_dailyMission);
	part("T_Icon").setPicture(link == std::end(links) ? "" : std::string(link->icon) + ".png");
	part("T_Text_Task").setText(task->description);
	part("T_Text_Unfinish").setText(LocaleGlobal::JINDU(std::to_string(timesDone) + "/" + numberText(task->maxCount)));
	part("T_Text_Add").setText(LocaleGlobal::GETONCEACTIVITYPOINT(task->countValue));
	// The row has room for one item, so only the first reward is shown; a task without rewards
	// leaves the panel untouched.
	if (const auto rewards = Rewards::decode(task->rewards); !rewards.empty()) {
		showItem(part("Panel_ItemMain"), rewards.front());
	}

	// The status allows at most one of the button to go, the button to receive and the tick.
	part("T_Btn_Go").setVisible(status == Status::UNFINISHED && link != std::end(links));
	part("T_Btn_Receive").setVisible(status == Status::FINISHED_UNACCEPTED);
	part("Image_Tick").setVisible(status == Status::FINISHED_ACCEPTED);
	// The guide's key ends with the row's number, not with the task, so "+1" means whichever task
	// was sorted to the top. The link may be the end of the table here, but then the button is
	// hidden and the handler isn't reached.
	onRelease(part("T_Btn_Go"), {ClickSound::Button, "DailyMission_Reward+T_Btn_Go+" + std::to_string(key)},
	          [this, link] { go(*link); });
	// Holds the task itself and not a reference to the list's entry, because the server's reply
	// comes after this function has returned.
	onRelease(part("T_Btn_Receive"), [this, task] {
		ask(InteractInfo::getInstance().receiveEveryDayTaskReward(task->emDailyMission),
		    {.onSuccess =
		         [task](const Event& reply) { floatRewards(reply["rewards"], Rewards::decode(task->rewards)); },
		     .changes = &User::everyDayTaskGetReward});
	});
}

void DailyTaskLayer::go(const Link& link)
{
	const FunctionManager& features = FunctionManager::getInstance();
	// A feature that is still closed ends here with a tip. After that, a true result from
	// `FunctionOpenTips` also keeps the player on this screen.
	if (!features.isFunctionOpened(link.em_function)) {
		return showCommonTip(LocaleGlobal::FUNNOTOPEN);
	}
	if (!features.FunctionOpenTips(link.em_function)) {
		// The name of the screen is copied for use after the fade. Removing this layer comes last,
		// since nothing may touch it afterwards.
		showTransitionFade(whileHere([this, screen = link.screen] {
			openWindow(screen);
			removeFromParent();
		}));
	}
}

const ScreenEntry<DailyTaskLayer> entry("DailyTaskLayer");

} // namespace

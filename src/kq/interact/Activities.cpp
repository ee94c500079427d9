/*
 * Answers questions about running activities and sign-in gifts from the data that
 * InteractActivity, InteractUser and PubModel hold. It keeps no state of its own, so each answer
 * reflects what has arrived by then. Activities are found only once a city has taken them into
 * activityDMs. The kind of an activity leads to its panel, and the panel in turn to its fixed
 * name.
 */
#include "kq/interact/Activities.h"

#include "kq/dm/ActivityDM.h"
#include "kq/dm/ForeNoticeDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityViewType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/State.h"

#include "engine/Log.h"

bool Utils::checkActivityExist(int em_activity)
{
	return findActivityDmByEm(em_activity) != nullptr;
}

Found<ActivityDM> Utils::findActivityDmByEm(int em_activity)
{
	// The map is sorted by id, so of several activities of the same kind the one with the lowest
	// id is returned.
	for (const auto& [id, activity] : InteractActivity::getInstance().activityDMs) {
		if (activity->getPublicActivity().em_activity == em_activity) {
			return activity;
		}
	}
	return nullptr;
}

Found<ForeNoticeDM> Utils::nextForeNotice()
{
	for (const auto& day : InteractUser::getInstance().getSevenDaysrewardsInfos()) {
		const auto notice = PubModel::getInstance().getAllForeNotices()[day.number];
		// Days without a notice are skipped, as are those whose gift has been taken. A gift that
		// can't be claimed yet still counts, as long as its state is below TAKEN.
		if (notice && day.state < PlayerClaims::TAKEN) {
			return notice;
		}
	}
	return nullptr;
}

bool Utils::hasPanelGiving()
{
	return nextForeNotice() != nullptr;
}

namespace {

// A kind that is missing here gets 0, so a new kind with a panel needs its own case.
int viewTypeOf(int em_activity)
{
	using View = EMActivityViewType;
	switch (em_activity) {
	case EMActivity::BUY_MONEY: return View::ACTIVITY_BUY_MONEY;
	case EMActivity::BUY_TOTAL_MONEY: return View::ACTIVITY_TOTAL_MONEY;
	case EMActivity::CONSUME_MONEY: return View::ACTIVITY_CONSUME_MONEY;
	case EMActivity::LUCKY_LOTTERY: return View::ACTIVITY_LUCKY_LOTTERY;
	case EMActivity::SUPER_MYSTERY_SHOP: return View::SUPER_MYSTERY_SHOP;
	case EMActivity::DAILY_LIFE: return View::ACTIVITY_EAT_FOOD;
	case EMActivity::ELF_BOSS: return View::ACTIVITY_ELF_BOSS;
	case EMActivity::WORLD_BOSS: return View::ACTIVITY_WORLD_BOSS;
	case EMActivity::BUFF_COPY_DROP_UP: return View::BUFF_COPY_DROP_UP;
	case EMActivity::TEST_COPY_DOUBLE_REWARD: return View::TEST_COPY_DOUBLE_REWARD;
	case EMActivity::GCLD_COIN_DOUBLE_REWARD: return View::GCLD_COIN_DOUBLE_REWARD;
	case EMActivity::GET_DAILY_LIFE_DOUBLE: return View::GET_DAILY_LIFE_DOUBLE;
	case EMActivity::SEARCH_DOUBLE_REWARD: return View::SEARCH_DOUBLE_REWARD;
	case EMActivity::SLIM_BEAUTY_DOUBLE_REWARD: return View::SLIM_BEAUTY_DOUBLE_REWARD;
	case EMActivity::GCLD_GEM_DOUBLE_REWARD: return View::GCLD_GEM_DOUBLE_REWARD;
	case EMActivity::EVERY_DAY_BUY_TOTAL_MONEY: return View::EVERY_DAY_BUY_MONEY;
	case EMActivity::EVERY_DAY_CONSUME_TOTAL_MONEY: return View::EVERY_DAY_CONSUME_MONEY;
	case EMActivity::MONEY_RECRUIT_DISCOUNT: return View::MONEY_LOTTERY_DISCOUNT_ACTIVITY;
	case EMActivity::SHAKE_MOMNEY_DOUBLE_COIN: return View::SHAKE_MOMNEY_DOUBLE_COIN;
	default: return 0;
	}
}

} // namespace

int Utils::getEMActivityViewType(int em_activity)
{
	const int view = viewTypeOf(em_activity);
	engine::log("[UTILS]emActivity=" + std::to_string(em_activity) + "emActivityViewType=" + std::to_string(view));
	return view;
}

std::string Utils::getActivityName(const ActivityDM& activity)
{
	const PublicActivity& record = activity.getPublicActivity();
	// The server's text counts only if the activity has needAndRewards. If the text is empty, the
	// fixed name is used as well.
	const std::string name = activity.needAndRewards.empty() ? "" : record.description.text();
	return name.empty() ? LocaleGlobal::getActivityName(viewTypeOf(record.em_activity.toInt())) : name;
}

#include "kq/interact/Trials.h"

#include "kq/dm/ActivityDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/model/PubModel.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/em/EMFunction.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using Copy = EMActivityCopy;
using Design = PubDesignGlobal;
using Feature = EMFunction;

namespace {

template <const Rows<HeroFightDM>& (PubModel::*table)() const>
const Rows<HeroFightDM>& chaptersIn()
{
	return (PubModel::getInstance().*table)();
}

constexpr Trial trials[] = {
    {Copy::ZHAN_JIANG, Feature::zhanjiang, 1, Design::ACTIVITY_COPY_HERO_FIGHT_TIMES,
     chaptersIn<&PubModel::getHeroesFight>},
    {Copy::GONG_CHENG, Feature::gongcheng, 2, Design::ACTIVITY_COPY_CASTLE_ATTACK_TIMES,
     chaptersIn<&PubModel::getCastleAttack>},
    {Copy::SHOU_CHENG, Feature::shoucheng, 3, Design::ACTIVITY_COPY_CASTLE_DEFENCE_TIMES,
     chaptersIn<&PubModel::getCastleDefence>},
    {Copy::SHA_DI, Feature::shadi, 4, Design::ACTIVITY_COPY_SHA_DI_TIMES, chaptersIn<&PubModel::getEnemyAttack>},
};

} // namespace

const Trial& Trial::of(int em_activityCopy)
{
	const auto* const found = std::ranges::find(trials, em_activityCopy, &Trial::em_activityCopy);
	return found == std::end(trials) ? trials[0] : *found;
}

std::vector<Found<ActivityDM>> Trial::activities() const
{
	std::vector<Found<ActivityDM>> running;
	for (const auto& [id, activity] : InteractActivity::getInstance().activityDMs) {
		const bool isKnown = chapters().size() == 1 || chapters()[activity->level_id];
		if (activity->getPublicActivity().em_activity == EMActivity::COPY &&
		    activity->em_activityCopy == em_activityCopy && isKnown) {
			running.push_back(activity);
		}
	}
	return running;
}

Found<ActivityDM> Trial::activityOf(int chapter) const
{
	for (const auto& activity : activities()) {
		if (chapters().size() == 1 || activity->level_id == chapter) {
			return activity;
		}
	}
	return nullptr;
}

Trial::Day Trial::today(const ActivityDM& activity) const
{
	const engine::Value record =
	    InteractActivity::getInstance().getActivityDataVO(activity.getPublicActivity().id.integer());
	const auto number = [&record](const char* field) { return static_cast<int>(record[field].integer()); };
	const int fightsLeft = std::max(0, fights * (1 + number("buy_times")) - number("fight_times"));
	const auto cooldown = fightsLeft > 0 ? Utils::getLeftTime(record["cooling_time"].integer()) : 0;
	return {!record.isNone(), fightsLeft, static_cast<int>(cooldown), number("level_id")};
}

/*
 * Unpacks the details of a server activity into plain fields, chosen by the activity's kind. The
 * constructor handles a trial on its own; for kinds with a period it reads the start and end first
 * and passes the remaining bytes to readDetails. Fields that the kind doesn't use keep their
 * initial values.
 */
#include "kq/dm/ActivityDM.h"

#include "vtk/em/EMActivity.h"
#include "vtk/packed/ActivityCopy.h"
#include "vtk/packed/ActivityDiscount.h"
#include "vtk/packed/ActivityDrops.h"
#include "vtk/packed/ActivityPeriod.h"
#include "vtk/packed/ActivityTier.h"
#include "vtk/packed/Id.h"

#include <algorithm>

using engine::Bytes;
using engine::Value;

namespace {

bool hasPeriod(int em_activity)
{
	// The data of these kinds is not read as a period. COPY isn't listed because the constructor
	// tests it first. A number unknown to EMActivity fails the check below, so its data stays
	// unread.
	constexpr int others[] = {EMActivity::DAILY_LIFE, EMActivity::ACTIVITY_MELEE, EMActivity::ACTIVITY_BATTLE_CHANGAN,
	                          EMActivity::ACTIVITY_BATTLE_STRIVE};
	return EMActivity::constains(em_activity) && std::ranges::count(others, em_activity) == 0;
}

} // namespace

ActivityDM::ActivityDM(const Value& record) : pubActivity(record)
{
	const int em_activity = pubActivity.em_activity.toInt();
	const std::string& datas = pubActivity.datas.text();
	if (em_activity == EMActivity::COPY) {
		const auto trial = packed::read<packed::ActivityCopy>(datas);
		em_activityCopy = trial.em_activityCopy;
		level_id = trial.level_id;
	} else if (hasPeriod(em_activity)) {
		const auto period = packed::read<packed::ActivityPeriod>(datas);
		startTime = period.start;
		endTime = period.end;
		// substr throws if it starts past the end, so the minimum turns data shorter than a period
		// into an empty string.
		readDetails(em_activity, datas.substr(std::min<std::size_t>(packed::ActivityPeriod::length, datas.size())));
	}
}

void ActivityDM::readDetails(int em_activity, const std::string& datas)
{
	switch (em_activity) {
	case EMActivity::BUY_MONEY:
	case EMActivity::BUY_TOTAL_MONEY:
	case EMActivity::CONSUME_MONEY:
	case EMActivity::EVERY_DAY_BUY_TOTAL_MONEY:
	case EMActivity::EVERY_DAY_CONSUME_TOTAL_MONEY:
		for (const auto& tier : unpack<packed::ActivityTier>(Bytes{datas})) {
			needAndRewards.push_back({tier.need, Rewards::decode(tier.rewards)});
		}
		break;
	case EMActivity::ELF_BOSS:
	case EMActivity::WORLD_BOSS: elfLevelId = packed::read<packed::Id>(datas).id; break;
	case EMActivity::BUFF_COPY_DROP_UP: {
		const auto drops = packed::read<packed::ActivityDrops>(datas);
		// A percent of 25 is stored as the share 0.25.
		copyDropUp = {drops.em_property, drops.percent / 100.0};
		break;
	}
	case EMActivity::MONEY_RECRUIT_DISCOUNT: discount = packed::read<packed::ActivityDiscount>(datas).percent; break;
	case EMActivity::RECRUIT_HERO_PROB_CHANGE: {
		const auto heroes = unpack<packed::ActivityHero>(Bytes{datas});
		heroDropChange.assign(heroes.begin(), heroes.end());
		break;
	}
	default: break;
	}
}

#include "kq/dm/ActivityDM.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Rules.h"
#include "kq/util/Missions.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using Design = PubDesignGlobal;

namespace {

bool hasNewChapter()
{
	constexpr int stagesOfChapter = 5;
	return dots::record().levelId.number() > stagesOfChapter * Utils::getCopyId();
}

bool hasChest()
{
	return std::ranges::any_of(dots::player().getALLlevels(), [](const packed::Chapter& chapter) {
		return std::ranges::count(chapter.em_pveRewardStatus, EMPveRewardStatus::FINISHED_UNACCEPTED) > 0;
	});
}

// Whether the player can fight in a trial (EMActivityCopy) now. `times` are the free attempts of a day; each purchase
// brings as many again.
bool canTry(int em_function, int em_activityCopy, int times)
{
	const InteractActivity& activities = InteractActivity::getInstance();
	const auto isReady = [&](const auto& entry) {
		const auto& [id, activity] = entry;
		const engine::Value progress = activities.getActivityDataVO(id);
		return activity->getPublicActivity().em_activity == EMActivity::COPY &&
		       activity->em_activityCopy == em_activityCopy &&
		       times * (1 + progress["buy_times"].number()) > progress["fight_times"].number() &&
		       Utils::getLeftTime(progress["cooling_time"].integer()) == 0;
	};
	return dots::isOpen(em_function) && std::ranges::any_of(activities.activityDMs, isReady);
}

} // namespace

bool dots::campaign()
{
	return isOpen(EMFunction::fight) && (hasNewChapter() || hasChest() || eliteStages());
}

bool dots::eliteStages()
{
	return std::ranges::any_of(PubModel::getInstance().getAllCopys(),
	                           [](const auto& chapter) { return canfight(*chapter); });
}

bool dots::canfight(const CopyDM& chapter)
{
	const int id = static_cast<int>(chapter.id.integer());
	if (!isOpen(EMFunction::fight_pveElite) || !chapter.elite_level || id > record().eliteCopyId.number() ||
	    id >= Utils::getCopyId()) {
		return false;
	}
	const auto attempts = player().getElitePveTimesById(id);
	return attempts.used < Design::ELITE_PVE_MAX_TIME + attempts.bought &&
	       chapter.elite_level->min_level.number() <= record().level.number() &&
	       chapter.elite_level->life.number() <= record().life.number();
}

bool dots::trials()
{
	return isOpen(EMFunction::shilian) && (castleAttack() || castleDefence() || heroBoss() || endless());
}

bool dots::castleAttack()
{
	return canTry(EMFunction::gongcheng, EMActivityCopy::GONG_CHENG, Design::ACTIVITY_COPY_CASTLE_ATTACK_TIMES);
}

bool dots::castleDefence()
{
	return canTry(EMFunction::shoucheng, EMActivityCopy::SHOU_CHENG, Design::ACTIVITY_COPY_CASTLE_DEFENCE_TIMES);
}

bool dots::heroBoss()
{
	return canTry(EMFunction::zhanjiang, EMActivityCopy::ZHAN_JIANG, Design::ACTIVITY_COPY_HERO_FIGHT_TIMES);
}

bool dots::endless()
{
	return canTry(EMFunction::shadi, EMActivityCopy::SHA_DI, Design::ACTIVITY_COPY_SHA_DI_TIMES);
}

bool dots::arena()
{
	const double times =
	    Design::DEAFAULT_PVP_CHALLENGE_TIME + record().pvpBuyTimes.number() - record().pvpTimes.number();
	return isOpen(EMFunction::pvp) && times > 0 && Utils::getLeftTime(record().pvpNextTime.integer()) == 0;
}

// Whether the siege can go on or be reset, or a chest waits.
bool dots::siege()
{
	const packed::SiegeDay day = player().getSeigeDay();
	const auto isWaiting = [&day](const auto& chest) {
		constexpr int cities = 3;
		return chest.state == 0 && cities * chest.number < day.city;
	};
	return isOpen(EMFunction::seige) &&
	       (day.resets != Design::GCLD_FIGHT_TIME || day.city <= PubModel::getInstance().getAllSeigeLevels().size() ||
	        std::ranges::any_of(player().getGCLDRewards(), isWaiting));
}

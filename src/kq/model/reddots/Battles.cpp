/*
 * Decides when fights are marked with a red dot: the campaign with its elite stages, the four
 * trials, the arena and the siege. Rules for whole features first ask whether the feature is open
 * and then combine the narrower rules, which screens can also ask on their own. The rules read the
 * player's record and the design tables at the moment of the call and keep no state, so a mark is
 * only as fresh as the last time its rule was asked.
 */
#include "kq/dm/ActivityDM.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/interact/Missions.h"
#include "kq/interact/Trials.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Rules.h"
#include "kq/rules/Attempts.h"
#include "kq/rules/Campaign.h"
#include "kq/rules/Siege.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/packed/Chapter.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/SiegeDay.h"
#include "vtk/packed/State.h"

#include <algorithm>

namespace {

bool hasNewChapter()
{
	constexpr int stagesOfChapter = 5;
	// With Utils::getCopyId() at 3 the bound is 15, so levelId 15 gives false and 16 gives true.
	return dots::record().levelId > stagesOfChapter * Utils::getCopyId();
}

// Whether the player can fight in a trial (EMActivityCopy) now.
bool canTry(int em_activityCopy)
{
	const Trial trial = Trial::of(em_activityCopy);
	// One activity that is ready today is enough. A closed trial gives false before its activities
	// are looked at.
	return dots::isOpen(trial.em_function) && std::ranges::any_of(trial.activities(), [&trial](const auto& activity) {
		       return trial.today(*activity).isReady();
	       });
}

} // namespace

bool dots::campaign()
{
	return isOpen(EMFunction::fight) &&
	       (hasNewChapter() || std::ranges::any_of(player().getALLlevels(), hasChest) || eliteStages());
}

bool dots::eliteStages()
{
	return std::ranges::any_of(PubModel::getInstance().getAllCopys(),
	                           [](const auto& chapter) { return canfight(*chapter); });
}

bool dots::canfight(const CopyDM& chapter)
{
	const int id = chapter.id;
	// The chapter must be reached in both counts: with eliteCopyId 4 and Utils::getCopyId() 4,
	// chapter 3 passes and chapter 4 doesn't. This also rejects chapters without an elite stage,
	// so elite_level can be dereferenced below.
	if (!isOpen(EMFunction::fight_pveElite) || !chapter.elite_level || id > record().eliteCopyId ||
	    id >= Utils::getCopyId()) {
		return false;
	}
	return eliteAttemptsLeft(player().getElitePveTimesById(id)) > 0 &&
	       chapter.elite_level->min_level <= record().level && chapter.elite_level->life <= record().life;
}

bool dots::trials()
{
	return isOpen(EMFunction::shilian) && (castleAttack() || castleDefence() || heroBoss() || endless());
}

bool dots::castleAttack()
{
	return canTry(EMActivityCopy::GONG_CHENG);
}

bool dots::castleDefence()
{
	return canTry(EMActivityCopy::SHOU_CHENG);
}

bool dots::heroBoss()
{
	return canTry(EMActivityCopy::ZHAN_JIANG);
}

bool dots::endless()
{
	return canTry(EMActivityCopy::SHA_DI);
}

bool dots::arena()
{
	const int times = arenaAttemptsLeft(record().pvpTimes, record().pvpBuyTimes);
	return isOpen(EMFunction::pvp) && times > 0 && Utils::getLeftTime(record().pvpNextTime) == 0;
}

// Whether the siege can go on or be reset, or a chest waits.
bool dots::siege()
{
	const packed::SiegeDay day = player().getSeigeDay();
	const auto isWaiting = [&day](const auto& chest) {
		return chest.state == 0 && isChestEarned(chest.number, day.city);
	};
	return isOpen(EMFunction::seige) &&
	       (siegeResetsLeft(day.resets) != 0 || day.city <= PubModel::getInstance().getAllSeigeLevels().size() ||
	        std::ranges::any_of(player().getGCLDRewards(), isWaiting));
}

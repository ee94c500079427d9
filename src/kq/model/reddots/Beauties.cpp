/*
 * Decides when the beauties' button and tabs show a red dot. The button's rule joins growth, which
 * asks about each beauty in turn, with the rooms, which need a finished stay or an idle beauty for
 * an empty room. Whether a beauty is called splits the growth rules: calling needs one who isn't,
 * while raising quality and lingering need one who is.
 */
#include "kq/dm/BeautyDM.h"
#include "kq/dm/BeautyQualityDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/dm/LevelBeautySlimDM.h"
#include "kq/model/reddots/Rules.h"
#include "kq/util/Time.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

namespace {

bool isEmpty(const LevelBeautySlimDM& room)
{
	// Every place must hold 0, so a room with even one beauty in it isn't empty.
	return room.isCalled && std::ranges::count(room.SlimBeautyIds, 0) == std::ssize(room.SlimBeautyIds);
}

bool isReady(const LevelBeautySlimDM& room)
{
	// Time that has run out isn't enough: a room whose EmProperties is 0 isn't ready.
	return room.EmProperties != 0 && Utils::getLeftTime(room.endTime) == 0;
}

bool isIdle(const BeautyPtr& beauty)
{
	return beauty->isCalled && dots::player().getBeautyRoomId(beauty->beautyIndex) == 0;
}

} // namespace

bool dots::beauties()
{
	return isOpen(EMFunction::beauty) && (beautyGrowth() || beautyRooms());
}

bool dots::beautyGrowth()
{
	return std::ranges::any_of(player().getAllLevelBeautyDMs(), [](const BeautyPtr& beauty) {
		return canCalled(*beauty) || canQualityUp(*beauty) || canLinger(*beauty);
	});
}

bool dots::canCalled(const LevelBeautyDM& beauty)
{
	const BeautyDM& row = *beauty.beautyDM;
	return !beauty.isCalled && row.call_vip <= record().vip && row.call_level <= record().level &&
	       std::ranges::all_of(row.callDrops, [](const auto& cost) { return canPay(*cost); });
}

bool dots::canQualityUp(const LevelBeautyDM& beauty)
{
	const auto tier = beauty.beautyDM->qualities[beauty.emQuality];
	// The tier may be null, so it is tested before its costs are read.
	return beauty.isCalled && beauty.emQuality != EMHeroQuality::ORANGE_2 && tier &&
	       std::ranges::all_of(tier->costs, [](const auto& cost) { return canPay(*cost); });
}

bool dots::canLinger(const LevelBeautyDM& beauty)
{
	// Prices belong to the coming time: after 2 times, the gifts and coin for the 3rd are
	// compared.
	const int next = beauty.lingerTimes + 1;
	return beauty.isCalled && next <= beauty.getAllLingerTimes() &&
	       PubDesignGlobal::beauty_linger_gift_need(next) <= player().getPropCount(beauty.beautyDM->gift) &&
	       PubDesignGlobal::beauty_linger_coin_need(next) <= record().coin;
}

// The first room that is empty or done decides: an empty one only if there is a beauty for it.
bool dots::beautyRooms()
{
	const auto& rooms = player().getAllLevelBeautySlimDMs();
	const auto first =
	    std::ranges::find_if(rooms, [](const auto& entry) { return isEmpty(entry.second) || isReady(entry.second); });
	// The test against end() has to come before first is dereferenced.
	return isOpen(EMFunction::beauty_xiushen) && first != rooms.end() &&
	       (isReady(first->second) || std::ranges::any_of(player().getAllLevelBeautyDMs(), isIdle));
}

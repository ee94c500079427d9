/*
 * Decodes the packed beauties and rooms of the player's record and joins them with their design
 * rows. Both collections are cached as Derived values, so the getters decode again only after the
 * underlying field has changed. The lookups search these collections and keep no index of their
 * own.
 */
#include "kq/interact/player/PlayerBeauties.h"

#include "kq/dm/BeautyDM.h"
#include "kq/dm/LevelBeautySlimDM.h"
#include "kq/model/PubModel.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/SlimRoom.h"

#include <algorithm>

namespace {

using Beauties = std::vector<BeautyPtr>;
using Rooms = std::map<int, LevelBeautySlimDM>;

// The caller names the member to compare, so one search serves both the collection number and the
// id.
BeautyPtr find(const Beauties& beauties, int LevelBeautyDM::*member, int value)
{
	const auto found =
	    std::ranges::find_if(beauties, [&](const BeautyPtr& beauty) { return (*beauty).*member == value; });
	return found == beauties.end() ? nullptr : *found;
}

// Beauties without a design row are left out.
Beauties decodeBeauties(const User& user)
{
	Beauties beauties;
	for (const auto& record : unpack<packed::Beauty>(user.beauty)) {
		if (const auto row = PubModel::getInstance().getBeauty(record.id)) {
			beauties.push_back(std::make_shared<LevelBeautyDM>(row, record.number, record));
		}
	}
	// Beauties with the same sort_id keep their order from the record, because the sort is stable.
	std::ranges::stable_sort(beauties, {}, [](const BeautyPtr& beauty) { return beauty->beautyDM->sort_id; });
	return beauties;
}

Rooms decodeRooms(const User& user)
{
	Rooms rooms;
	for (const packed::SlimRoom& record : unpack<packed::SlimRoom>(user.beauty_slimHouse)) {
		if (const auto row = PubModel::getInstance().getBeautySlim(record.id)) {
			// If an id occurs twice in the record, the later entry replaces the earlier one.
			rooms[record.id] = {
			    row, record.end, record.em_beautySlimTime, record.em_properties, record.beauties, record.opened != 0};
		}
	}
	return rooms;
}

} // namespace

// The field lists must name each record field that the decoder reads; a change to an unlisted one
// would leave the old value in the cache.
PlayerBeauties::PlayerBeauties()
    : beauties({&User::beauty}, decodeBeauties), rooms({&User::beauty_slimHouse}, decodeRooms)
{
}

// The reference leads to the cached list, which is overwritten in place after a change, so don't
// hold iterators across an update of the record.
const Beauties& PlayerBeauties::getAllLevelBeautyDMs() const
{
	return beauties.of(record());
}

const Rooms& PlayerBeauties::getAllLevelBeautySlimDMs() const
{
	return rooms.of(record());
}

BeautyPtr PlayerBeauties::getLevelBeautyDM(int beautyIndex) const
{
	return find(getAllLevelBeautyDMs(), &LevelBeautyDM::beautyIndex, beautyIndex);
}

// If several beauties share the id, the first in screen order is returned.
BeautyPtr PlayerBeauties::getLevelBeautyDMById(int beautyId) const
{
	return find(getAllLevelBeautyDMs(), &LevelBeautyDM::id, beautyId);
}

int PlayerBeauties::getBeautyRoomId(int beautyIndex) const
{
	for (const auto& [id, room] : getAllLevelBeautySlimDMs()) {
		if (std::ranges::count(room.SlimBeautyIds, beautyIndex) > 0) {
			return id;
		}
	}
	return 0;
}

/*
 * Unpacks the byte strings of a caravan team into lists with a fixed minimum of places, and copies
 * such teams without sharing those lists.
 */
#include "kq/dp/SearchTeamVO.h"

#include "vtk/packed/HeroId.h"
#include "vtk/packed/Id.h"

using engine::Value;

namespace {

// The ids of at least so many slots, 0 where the byte string ends.
template <class Record>
Value slots(const Value& bytes, int count)
{
	// Starting with zeros keeps places that the byte string doesn't mention at 0.
	Value ids = Value::list(std::vector<Value>(static_cast<std::size_t>(count), Value(0)));
	for (const auto& slot : unpack<Record>(bytes)) {
		ids.set(slot.number, slot.id);
	}
	return ids;
}

} // namespace

// Expects byte strings in the record. The copy constructor therefore doesn't unpack again, since
// its source already holds lists.
SearchTeamVO::SearchTeamVO(const Value& record) : SearchTeamData(record)
{
	battleBeautys = slots<packed::Id>(battleBeautys, 3);
	battleMainHeroes = slots<packed::HeroId>(battleMainHeroes, 3);
	battleAffilicateHeroes = slots<packed::HeroId>(battleAffilicateHeroes, 9);
}

SearchTeamVO::SearchTeamVO(const SearchTeamVO& other) : SearchTeamData(other)
{
	battleBeautys = deepCopy(battleBeautys);
	battleMainHeroes = deepCopy(battleMainHeroes);
	battleAffilicateHeroes = deepCopy(battleAffilicateHeroes);
}

#include "kq/dp/SearchTeamVO.h"

#include "engine/Bytes.h"

using engine::Value;

namespace {

Value slots(const Value& bytes, int idLength, std::size_t count)
{
	Value ids = Value::list(std::vector<Value>(count, Value(0)));
	for (const engine::PackedRecord& slot : engine::PackedRecords(bytes, idLength)) {
		ids.set(slot.number(), idLength == 1 ? slot.byte(0) : slot.int16(0));
	}
	return ids;
}

} // namespace

SearchTeamVO::SearchTeamVO(const Value& record) : SearchTeamData(record)
{
	setBattleBeautys(battleBeautys);
	setBattleMainHeroes(battleMainHeroes);
	setBattleAffilicateHeroes(battleAffilicateHeroes);
}

void SearchTeamVO::setBattleBeautys(const Value& bytes)
{
	battleBeautys = slots(bytes, 1, 3);
}

void SearchTeamVO::setBattleMainHeroes(const Value& bytes)
{
	battleMainHeroes = slots(bytes, 2, 3);
}

void SearchTeamVO::setBattleAffilicateHeroes(const Value& bytes)
{
	battleAffilicateHeroes = slots(bytes, 2, 9);
}

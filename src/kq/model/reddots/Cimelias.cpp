#include "kq/dm/CimeliaDM.h"
#include "kq/dm/CimeliaSlots.h"
#include "kq/dm/LevelCimeliaDM.h"
#include "kq/model/reddots/Rules.h"
#include "kq/rules/Treasures.h"
#include "kq/util/Time.h"

#include "engine/Clock.h"
#include "engine/Store.h"

#include <algorithm>
#include <set>

namespace {

bool isToday(std::int64_t time)
{
	const engine::Calendar then = engine::deviceClock().calendar(time);
	const engine::Calendar now = engine::deviceClock().calendar(Utils::getServerTime());
	return then.year == now.year && then.month == now.month && then.day == now.day;
}

} // namespace

bool dots::cimelias()
{
	return isOpen(EMFunction::cimelia) && (cimeliaMelting() || cimeliaPlaces());
}

// Reminds a player with plenty of coin that he can melt treasures with it, until he has done it today.
bool dots::cimeliaMelting()
{
	constexpr int plenty = 100000;
	const std::int64_t lastTime = engine::store().integer("CimeliaTongbiTime");
	return record().coin >= plenty && (lastTime == 0 || !isToday(lastTime));
}

// Whether a place is free while the bag holds no treasure that raises the same property as a worn one.
bool dots::cimeliaPlaces()
{
	std::set<int> places;
	std::set<int> properties;
	for (const CimeliaPtr& worn : player().getUsedCimelias()) {
		places.insert(worn->index);
		properties.insert(treasureProperty(*worn->cimeliaDM));
	}
	bool hasRoom = false;
	for (int place = 1; place <= std::ssize(cimeliaSlotLevels); ++place) {
		hasRoom |= cimeliaSlotLevels[place - 1] <= record().level && !places.contains(place);
	}
	const auto bag = player().getCimelias();
	return hasRoom && std::ranges::none_of(bag, [&](const CimeliaPtr& cimelia) {
		       return properties.contains(treasureProperty(*cimelia->cimeliaDM));
	       });
}

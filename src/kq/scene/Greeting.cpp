#include "kq/scene/Greeting.h"

#include "kq/component/Windows.h"
#include "kq/interact/Activities.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/city/BeforeFight.h"
#include "kq/model/hub/SharedValues.h"

#include "engine/Single.h"

#include <set>
#include <string_view>
#include <utility>

namespace {

// An offer that the player sees once in a run.
struct Offer {
	std::string_view layer;
	bool (*isDue)();
};

bool hasNeverPaid()
{
	return InteractUser::getInstance().record().moneyBought.number() <= 0;
}

constexpr Offer offers[] = {{"SevenDaysTipsLayer", Utils::hasPanelGiving}, {"FirstChargeTipsLayer", hasNeverPaid}};

// The later ones lie above the first one, which darkens the city.
bool showOffers()
{
	struct Seen {
		std::set<std::string_view> layers;
	};
	auto& seen = engine::single<Seen>().layers;
	bool isFirst = true;
	for (const auto& [layer, isDue] : offers) {
		// Nobody has asked for them, so there is no placeholder for those that are not built yet.
		if (screens::isRegistered(layer) && isDue() && seen.insert(layer).second) {
			openWindow(layer, std::exchange(isFirst, false));
		}
	}
	return !isFirst;
}

} // namespace

void greetPlayer()
{
	SharedValues& shared = SharedValues::getInstance();
	if (std::exchange(shared.is_hit_superMysteryShop, false)) {
		openWindow("TipsMerchant");
	}
	if (showOffers()) {
		return;
	}
	if (std::exchange(shared.showFightAdvance, false)) {
		openWindow("AdvanceRecommandLayer");
	} else {
		autoOpenBeforeFightView();
	}
}

/*
 * Fills a shop with offers that trade fragments for treasures. refresh() follows the bag and its
 * size, and builds the offers through offerOf() when the bag turns full or gets room again. Each
 * offer carries its price, its request and, for a full bag, a function that refuses the purchase.
 * The shop itself comes from ShopLayer, which is told the offers and calls onBought().
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/shop/ShopLayer.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/interact/InteractCimelia.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/layer/cimelia/CimeliaDetailLayer.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Treasures.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMQuality.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include <optional>
#include <utility>

namespace {

// Sells all purple and orange treasures for fragments.
class CimeliaSuipianLayer : public ShopLayer {
public:
	CimeliaSuipianLayer();

private:
	void refresh();
	void onBought(const Offer&, const Event&) override { showCommonTip(LocaleGlobal::exchangeSuccess); }

	// Empty until the first refresh(), so that the first comparison differs from both true and
	// false and the offers are built.
	std::optional<bool> isBagFull;
};

std::string lackOfFragments()
{
	return LocaleEMError::label(EMError::NOT_ENOUGH_CIMELIA_FRAGMENT);
}

Offer offerOf(const Found<CimeliaDM>& row, bool isBagFull)
{
	const ItemVO item({.em_properties = EMProperties::CIMELIA, .id = row->id});
	const ItemVO price({.em_properties = EMProperties::CIMELIA_FRAGMENT, .count = treasureFragments(row->quality)});
	// The price is captured by value, because the offer outlives this call. Owned fragments are
	// counted when the player is refused, and their lack is told before the full bag.
	const auto refuse = [price] {
		showCommonTip(price.getOwnedCount() < price.count ? lackOfFragments() : LocaleGlobal::cimeliaPackageFull);
	};
	// The icon opens a card without actions, for a treasure at place 0 with no experience.
	return {.item = item,
	        .price = price,
	        .buy = InteractCimelia::getInstance().buyShopItem(row->id),
	        .note = item.bonus,
	        .refuse = isBagFull ? std::function<void()>(refuse) : nullptr,
	        .shortage = lackOfFragments(),
	        .onIcon = [row] { showCimelia(std::make_shared<LevelCimeliaDM>(row, 0, 0)); }};
}

CimeliaSuipianLayer::CimeliaSuipianLayer() : ShopLayer(0)
{
	addLayout("CimeliaUI_Item&Gift");
	purchase = "兑换";
	follow({&User::cimelias, &User::cimeliaPackNum}, [this] { refresh(); });
}

// The offers only depend on whether there is room for them.
void CimeliaSuipianLayer::refresh()
{
	const InteractUser& player = InteractUser::getInstance();
	const bool isFull = player.getCimeliasCount() >= player.record().cimeliaPackNum;
	// The exchange stores the new state and returns the old one. With 20 places, going from 10 to
	// 11 treasures changes nothing here, while going from 19 to 20 builds the offers again with a
	// refusal.
	if (std::exchange(isBagFull, isFull) == isFull) {
		return;
	}
	std::vector<Offer> offers;
	// The quality is the outer loop, so purple treasures come before orange ones, each group in
	// the order of getAllCimelias().
	for (const int em_quality : {EMQuality::PURPLE, EMQuality::ORANGE}) {
		for (const auto& row : PubModel::getInstance().getAllCimelias()) {
			if (row->quality == em_quality) {
				offers.push_back(offerOf(row, isFull));
			}
		}
	}
	showOffers(std::move(offers));
}

const ScreenEntry<CimeliaSuipianLayer> entry("CimeliaSuipianLayer");

} // namespace

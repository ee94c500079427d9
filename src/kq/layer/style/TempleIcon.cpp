/*
 * Builds the tappable item icons of the hero temple, with one shared rule for what a tap opens.
 */
#include "kq/layer/style/TempleIcon.h"

#include "kq/component/frame/Windows.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/CountHeroStyleDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/ScreenBase.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMProperties.h"

#include "host/Stub.h"

engine::NodePtr templeIcon(const ItemVO& item)
{
	const auto icon = engine::make<ItemDrop>(item, ItemLook{.canclick = false});
	// The handler keeps its own copy of the item, since the caller's may be a temporary, as in
	// heroCard().
	ScreenBase::onRelease(*icon, [item] { openTempleItem(item); });
	return icon;
}

engine::NodePtr heroCard(int heroId)
{
	const auto held = InteractUser::getInstance().getCountStyleHeroDMById(heroId);
	const auto icon =
	    templeIcon(ItemVO({.em_properties = EMProperties::STYLE_HERO, .id = heroId, .count = held ? held->count : 0}));
	// Only a missing record greys the card. A record whose count is 0 keeps its colours.
	if (!held) {
		Stub::grayNode(*icon);
		// The player reads which one is missing.
		Stub::ungrayNode(engine::control(*icon, "T_HeroName"));
	}
	return icon;
}

void openTempleItem(const ItemVO& item)
{
	// A hero id that PubModel doesn't know gives null and falls through to the tips, like any
	// other kind of item.
	const auto hero =
	    item.em_properties == EMProperties::STYLE_HERO ? PubModel::getInstance().getHero(item.id) : nullptr;
	if (hero) {
		openWindow("StyleHeroDetailLayer", hero);
	} else {
		openTips(item);
	}
}

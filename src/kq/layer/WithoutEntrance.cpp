#include "kq/layer/Screens.h"

// These screens are complete, and the tour shows them. To bring one of them to the players, add a button that opens it
// and take it off the list. What it opens itself isn't listed.
const std::vector<std::string_view>& screens::withoutEntrance()
{
	static const std::vector<std::string_view> all{
	    "NewExploreLayer2", // the map of the caravans, with their teams, routes, reports and robberies
	    "SpriteLayer",      // the elves, with their chests and the old exploration
	    "SecretShopLayer",  // the mystery shop
	    "ActivityMoneyFundLayer",
	    "ActivityMonthCardLayer",
	    "StyleTurnTableLayer2", // the second wheel of the hero temple
	    "StyleCommon",          // a small formation for the hero temple
	    "MissionPromotionLayer",
	    "MissonGuideLayer",
	    "VipGiftTipsLayer",
	    "CimeliaSelectLayer",
	    "PropDetail",
	    "HeroRingDetail",
	};
	return all;
}

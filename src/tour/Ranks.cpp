/*
 * Shows the card of a player and the rankings, for rich and for young lords. showDetails signs in
 * and opens the card; its callers go on from there, either through the tabs of the card or to the
 * rankings.
 */
#include "kq/component/hero/PlayerCard.h"
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"

#include "engine/Director.h"

namespace {

void showDetails(Tour& tour, const std::string& account, const std::string& ending = "")
{
	tour.play(account);
	// The player looks at his own card, so no other player has to be found.
	showPlayerCard(*engine::director().runningScene(), InteractUser::getInstance().record().id);
	tour.waitFor("RoleRankInfo");
	tour.wait(1);
	tour.picture("RoleRankInfo" + ending);
}

const TourStop details([](Tour& tour) {
	showDetails(tour, "lv90");
	// The first tab is missing here because showDetails has already taken its picture.
	for (const auto& [tab, page] : {std::pair("CheckBox_2", "beauty"), std::pair("CheckBox_3", "treasures"),
	                                std::pair("CheckBox_4", "accessories"), std::pair("CheckBox_5", "equipment")}) {
		tour.tap(tab);
		tour.wait(0.5);
		tour.picture(std::string("RoleRankInfo with ") + page);
	}
});

const TourStop rankings([](Tour& tour) {
	tour.play("lv60");
	tour.open("RankMainLayer");
	tour.wait(1);
	tour.picture("RankMainLayer");
	// Tab 1 is open from the start and is in the picture above.
	for (const int tab : {2, 3, 4, 5, 6, 7}) {
		tour.tap("T_Btn_Choose_" + std::to_string(tab));
		tour.wait(1);
		tour.picture("RankMainLayer with tab " + std::to_string(tab));
	}
});

const TourStop youngLord([](Tour& tour) {
	showDetails(tour, "lv6", " of a young lord");
	// The card is closed first, so that it doesn't stay on the screen with the rankings.
	tour.tap("RoleRankInfo/T_Btn_Cancel");
	tour.wait(0.5);
	tour.open("RankMainLayer");
	tour.wait(1);
	tour.tap("T_Btn_Choose_3");
	tour.wait(1);
	tour.picture("RankMainLayer of a young lord");
});

} // namespace

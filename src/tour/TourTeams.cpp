/*
 * Puts a team together in one long run and pictures it on the way to ExploreStartLayer. The taps
 * build on each other: the members must be chosen and confirmed before the team appears, and the
 * later screens show that same team.
 */
#include "tour/Tour.h"

namespace {

const TourStop teams([](Tour& tour) {
	tour.play("lv60-busy");
	tour.open("NewExploreLayer2");
	tour.wait(1);
	tour.tap("T_Btn_3");
	tour.wait(1);
	tour.tap("T_Panel_HeroContainer_1");
	tour.wait(1);
	for (int i = 0; i < 3; ++i) {
		tour.tap("ExploreBeautySelect/Panel_Item");
	}
	tour.wait(0.5);
	tour.tap("T_Btn_Commit");
	tour.wait(0.5);
	tour.tap("T_Panel_HeroContainer_4");
	tour.wait(1);
	tour.tap("ExploreHeroesSelect/Panel_Item");
	tour.wait(0.5);
	tour.picture("ExploreHeroesSelect with a hero");
	tour.tap("Bnt_Yes");
	tour.wait(0.5);
	tour.picture("ExploreTeamManageLayer with a team");
	tour.tap("T_Btn_Begin");
	tour.wait(3);
	tour.tap("ExploreTeamManageLayer/T_Btn_Cancel");
	tour.wait(0.5);
	tour.tap("T_Btn_1");
	tour.wait(1);
	tour.picture("ExploreStartLayer with a team");
	tour.tap("T_Btn_Senior");
	tour.wait(0.5);
	tour.picture("ExploreStartLayer for a senior tour");
	tour.tap("Panel_FriendsTeam/T_Btn_Choose");
	tour.wait(8);
	tour.picture("ExploreStartLayer with a friend");
	// An earlier tap used a T_Btn_Begin on another layer, so the path names the layer that is
	// meant.
	tour.tap("ExploreStartLayer/T_Btn_Begin");
	tour.wait(0.5);
	tour.picture("ExploreStartLayer before the start");
});

} // namespace

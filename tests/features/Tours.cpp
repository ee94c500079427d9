#include "practice/answers/TourTeams.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMCountry.h"
#include "vtk/packed/Hero.h"

using practice::Player;

namespace {

class Tours : public Play {
protected:
	// Sets up a team with the beauty of this number and one of the lord's heroes.
	static void setUpTeam(Player& lord, int team, int beauty)
	{
		practice::TourTeam& members = lord.of<practice::TourTeams>().all.at(team - 1);
		members.beauties[0] = lord.beauty[beauty]->id;
		members.mainHeroes[0] = (lord.heroes.begin() + beauty)->id;
	}
};

TEST_F(Tours, StartForTheirPriceOnceForEachTeam)
{
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	Player& lord = server.player("lv40-guanyu");
	const auto start = [&guanyu](int senior, int team, int route = 0, int avoidWar = 0) {
		return guanyu.ask("userStartToSearch", {senior, team, route, avoidWar})["em_error"].integer();
	};
	lord.coin = 20000;
	lord.money = 70;
	EXPECT_EQ(start(0, 1), EMError::SEARCH_START_NOT_ENOUGH_BEAUTY_OR_HERO);
	setUpTeam(lord, 1, 1);
	setUpTeam(lord, 2, 2);
	EXPECT_EQ(start(0, 5), EMError::PARAM_ERROR);
	EXPECT_EQ(start(0, 1, 5), EMError::PARAM_ERROR);
	EXPECT_EQ(start(0, 1, EMCountry::WU, 1), EMError::SUCCESS);
	EXPECT_EQ(lord.coin, 0);
	EXPECT_EQ(lord.money, 10);
	EXPECT_EQ(start(0, 1), EMError::SEARCH_START_TEAM_IN_TOUR);
	EXPECT_NE(start(0, 2), EMError::SUCCESS);
	EXPECT_EQ(lord.searchTourNum, 1);
}

} // namespace

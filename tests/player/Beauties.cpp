/*
 * Checks how the client reads the packed records of beauties and rooms, and what it works out from
 * them: limits of lingerings, bonuses for the lord and the output of rooms. A test packs records
 * into the player's user data and reads them back through the player's getters. The expected
 * numbers rest on the sample data, so a change there changes them too.
 */
#include "kq/dm/BeautyDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/dm/LevelBeautySlimDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/vo/zkLevelCreatureVO.h"
#include "tests/player/Player.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/SlimRoom.h"

using packed::Beauty;
using Quality = EMHeroQuality;

namespace {

class Beauties : public PlayerTest {
protected:
	Beauties() : PlayerTest({"beauty", "beauty_slim"}) {}

	// Overwrites the whole list. A beauty's number is her place in it, counted from one.
	void set(std::vector<Beauty> beauties) { player.user->beauty = pack(beauties); }

	std::vector<int> numbers() const
	{
		std::vector<int> numbers;
		for (const BeautyPtr& beauty : player.getAllLevelBeautyDMs()) {
			numbers.push_back(beauty->beautyIndex);
		}
		return numbers;
	}
};

// In the sample data, the first beauty begins at BLUE and the third one, who comes first in the list, at GREEN. Each
// quality allows 50 lingerings.
constexpr int blue = 1;
constexpr int green = 3;
// No beauty in the sample data has this id.
constexpr int unknown = 200;

} // namespace

TEST_F(Beauties, AreListedInTheirOrderAndFoundByNumber)
{
	set({{.id = blue, .lingerTimes = 3}, {.id = unknown}, {.id = green}, {.id = green}});
	// The packed places are 1 blue, 2 unknown, 3 and 4 green. Green comes first in the sample
	// data, which gives 3, 4, 1. The unknown one is left out but keeps her place, so the numbers
	// still fit updates by index.
	EXPECT_EQ(numbers(), (std::vector{3, 4, 1}));
	EXPECT_EQ(player.getLevelBeautyDM(1)->lingerTimes, 3);
	// Of two records with the same id, the first is found.
	EXPECT_EQ(player.getLevelBeautyDMById(green)->beautyIndex, 3);
	EXPECT_EQ(player.getLevelBeautyDM(2), nullptr);

	player.pushUpdateBeautyByIndex(3, engine::Bytes{packed::write(Beauty{.id = green, .called = 1})});
	EXPECT_TRUE(player.getLevelBeautyDM(3)->isCalled);
}

TEST_F(Beauties, QualitiesLimitTheLingerings)
{
	set({{.id = green, .em_heroQuality = Quality::PURPLE_1}, {.id = blue, .em_heroQuality = Quality::BLUE}});
	const LevelBeautyDM& early = *player.getLevelBeautyDM(1);
	const LevelBeautyDM& late = *player.getLevelBeautyDM(2);
	EXPECT_EQ(early.getAllLingerTimes(), 200) << "GREEN, BLUE, PURPLE and its first step";
	// Each row holds a quality and the limits of early and late. ORANGE_2 is the eighth step from
	// GREEN, so early gets 8 * 50 = 400. Late begins one step later and has 50 less, but not less
	// than 0.
	const std::tuple<int, int, int> limits[] = {{Quality::WHITE, 0, 0},        {Quality::GREEN, 50, 0},
	                                            {Quality::BLUE, 100, 50},      {Quality::PURPLE, 150, 100},
	                                            {Quality::PURPLE_2, 250, 200}, {Quality::ORANGE, 300, 250},
	                                            {Quality::ORANGE_2, 400, 350}};
	for (const auto& [quality, ofEarly, ofLate] : limits) {
		EXPECT_EQ(early.getMaxLingerTimesByEMQuality(quality), ofEarly) << quality;
		EXPECT_EQ(late.getMaxLingerTimesByEMQuality(quality), ofLate) << quality;
	}
	// The bonus of a single lingering depends on the step it falls in. The 50th still belongs to
	// the first step and gives 2, the 51st opens the next and gives 4.
	const std::pair<int, int> bonuses[] = {{1, 2}, {50, 2}, {51, 4}, {150, 5}, {151, 7}, {400, 12}};
	for (const auto& [time, bonus] : bonuses) {
		EXPECT_EQ(early.getPropertyByCurLingerTime(time).first()->value, bonus) << time;
	}
	EXPECT_EQ(late.getPropertyByCurLingerTime(1).first()->value, 3);
	// All eight steps end at 400, so there is no bonus beyond.
	EXPECT_FALSE(early.getPropertyByCurLingerTime(401));
}

TEST_F(Beauties, LingeringsStrengthenTheLord)
{
	const auto defence = [this](int times, int called) {
		set({{.id = green, .lingerTimes = times, .called = called}});
		zkLevelCreatureVO sum;
		player.getLevelBeautyDM(1)->addPropertiesTo(sum);
		return sum.defence_magic;
	};
	// The first 50 lingerings give 2 each and the other 7 give 4, together 128. Times beyond the
	// last step add nothing, and neither does a beauty who isn't called.
	EXPECT_EQ(defence(57, 1), 50 * 2 + 7 * 4);
	EXPECT_EQ(defence(1000, 1), defence(400, 1));
	EXPECT_EQ(defence(57, 0), 0);
}

TEST_F(Beauties, EarnInTheRoomsWhereTheySit)
{
	// The room with an unknown id is dropped, which leaves two of three. A 0 among the beauties is
	// an empty seat, and as a result of getBeautyRoomId() it means that she sits nowhere.
	player.user->beauty_slimHouse = pack(std::vector<packed::SlimRoom>{
	    {.id = 1, .opened = 1}, {.id = unknown}, {.id = 2, .end = 70000, .beauties = {4, 0, 7}}});
	const auto& rooms = player.getAllLevelBeautySlimDMs();
	ASSERT_EQ(rooms.size(), 2);
	EXPECT_TRUE(rooms.at(1).isCalled);
	EXPECT_EQ(rooms.at(2).endTime, 70000);
	EXPECT_EQ(player.getBeautyRoomId(7), 2);
	EXPECT_EQ(player.getBeautyRoomId(1), 0);

	set({{.id = green, .em_heroQuality = Quality::GREEN}, {.id = blue, .em_heroQuality = Quality::ORANGE}});
	const std::vector<BeautyPtr> seats = {player.getLevelBeautyDM(1), nullptr, player.getLevelBeautyDM(2)};
	const LevelBeautySlimDM& room = rooms.at(1);
	// The seated beauties add 3.5 to a factor of 1: 300 * 4.5 = 1350 coins. The text below
	// multiplies that by 1.5 and shows 2025.
	EXPECT_EQ(room.getOutputValue(EMProperties::COIN, seats), 300 * (1 + 3.5));
	EXPECT_EQ(room.getOutputValue(EMProperties::HERO_SOUL, seats), 150 * (1 + 3.5));
	EXPECT_EQ(room.outputText(EMProperties::COIN, seats, 1.5), "2025");
	EXPECT_EQ(room.outputText(EMProperties::MONEY, seats, 10), "25～85");
	// Amounts below one are cut to 0, and a single number is shown in place of a range.
	EXPECT_EQ(room.outputText(EMProperties::MONEY, seats, 0.1), "0");
	// Both start at the far side of the range, so the first draws move them. A thousand draws make
	// it practically certain that each end is nearly reached.
	double lowest = 50;
	double highest = 0;
	for (int draw = 0; draw < 1000; ++draw) {
		const double money = room.getOutputValue(EMProperties::MONEY, seats);
		lowest = std::min(lowest, money);
		highest = std::max(highest, money);
	}
	EXPECT_NEAR(lowest, 1, 0.5) << "random, within the range that players see";
	EXPECT_NEAR(highest, 5, 0.5);
	EXPECT_EQ(room.getOutputValue(0, seats), 0);
	// Without a beauty the room yields nothing, although the factor alone would be 1.
	EXPECT_EQ(room.getOutputValue(EMProperties::COIN, {nullptr}), 0);
	EXPECT_EQ(LevelBeautySlimDM::getOutputMoney(seats).highest, 3.5);
	EXPECT_EQ(LevelBeautySlimDM::getOutputMoney({nullptr, nullptr}).highest, 0);
}

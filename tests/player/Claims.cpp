/*
 * Pushes packed bytes and records into the fixture's player, as the server would, and compares
 * what the getters then return. The shop test reads the player's raw bytes back, so it fills them
 * before it pushes.
 */
#include "vtk/packed/Charge.h"
#include "vtk/packed/LevelPack.h"
#include "vtk/packed/State.h"

#include "tests/player/Player.h"

using engine::Bytes;

namespace {

class Claims : public PlayerTest {
protected:
	Claims() : PlayerTest({}) {}
};

} // namespace

TEST_F(Claims, GiftsAreTakenOnce)
{
	EXPECT_TRUE(player.getSevenFoundrewardsInfos().empty());
	// Read in pairs: 1,1 is taken, 1,0 waiting, 0,0 not due, and 1,7 taken as well. The length
	// keeps the zero bytes in the string.
	player.pushUpdateSevenFoundRecords(Bytes{std::string("\1\1\1\0\0\0\1\7", 8)});
	std::vector<int> states;
	for (const auto& day : player.getSevenFoundrewardsInfos()) {
		states.push_back(day.state);
	}
	EXPECT_EQ(states,
	          (std::vector{PlayerClaims::TAKEN, PlayerClaims::WAITING, PlayerClaims::NOT_DUE, PlayerClaims::TAKEN}));

	player.pushUpdateLevelPacks_reward(Bytes{std::string(500, '\1')});
	EXPECT_EQ(player.getLevelrewardsInfos().size(), 100);
	player.pushUpdateVIPBuyGiftRecord(Bytes{std::string("\1\0", 2)});
	EXPECT_EQ(player.getVipGiftBoughts(), (std::map<int, bool>{{0, true}, {1, false}}));
	player.pushUpdateChargeProductRecord(pack(std::vector<packed::Charge>{{2, 500, 0}, {1, 900, 1}, {2, 700, 1}}));
	EXPECT_EQ(player.getChargeItemRecordDMs().at(2).deadline, 700);
	// Two bytes per number, high byte first: 0x0065 is 101, 0x0101 is 257, and the odd last byte
	// is dropped.
	player.pushUpdateDrawBlessHeroRecord(Bytes{std::string("\0\x65\1\1\0", 5)});
	EXPECT_EQ(player.getBlessHeroRecords(), (std::set{101, 257}));
}

TEST_F(Claims, TheMysteryShopRemembersWhatIsSold)
{
	player.user->mysteryShop = Bytes{std::string(168, '\0')};
	// Entries count from 1 and take 21 bytes, the last of which is the mark: byte 41 for entry 2.
	// The 168 bytes hold 8 entries, so 9 changes nothing.
	player.pushUpdateMysteryShopStatusByIndex(2, Bytes{"\1"});
	player.pushUpdateMysteryShopStatusByIndex(9, Bytes{"\1"});
	std::string expected(168, '\0');
	expected[2 * 21 - 1] = 1;
	EXPECT_EQ(player.user->mysteryShop, engine::Value(Bytes{expected}));
}

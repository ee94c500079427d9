/*
 * Checks that offers are made once in a run and not at all for what the player has seen or already
 * has; takeDue puts a space after each layer's name, so an empty text means no offer.
 */
#include "kq/model/hub/Offers.h"
#include "tests/player/Player.h"

namespace {

class Greetings : public PlayerTest {
protected:
	Greetings() : PlayerTest({"forenotices"}) {}

	static std::string takeDue()
	{
		std::string due;
		for (const std::string_view layer : Offers::getInstance().takeDue()) {
			due += std::string(layer) + " ";
		}
		return due;
	}
};

} // namespace

TEST_F(Greetings, OffersAreMadeOnceInARun)
{
	EXPECT_EQ(takeDue(), "FirstChargeTipsLayer ");
	// The length is given because the second byte is 0, where a plain C string would end.
	player.pushUpdateSevenDayPacks_reward(engine::Bytes{std::string("\2\0", 2)});
	EXPECT_EQ(takeDue(), "SevenDaysTipsLayer ");
	EXPECT_EQ(takeDue(), "");
}

TEST_F(Greetings, AnOfferThatThePlayerHasSeenIsNotMadeAgain)
{
	Offers::getInstance().offerRecharge();
	EXPECT_EQ(takeDue(), "");
}

TEST_F(Greetings, NothingIsOfferedThatThePlayerHas)
{
	player.pushUpdateSevenDayPacks_reward(engine::Bytes{std::string(7, '\2')});
	player.pushUpdateMoneyBought(1);
	EXPECT_EQ(takeDue(), "");
}

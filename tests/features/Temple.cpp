/*
 * Plays the temple's halls: changing the boss, fighting, activating relations, and turning hero
 * cards into souls and back. `visitHall` signs in and enters the first hall, leaving `player` as
 * the server's record for the checks. Fights are decided by ending the scene directly, and luck by
 * choosing the seed of the server's dice. The other tests cover what the player is told when
 * tickets, money, cards or level don't suffice, or when an answer is lost.
 */
#include "practice/Player.h"
#include "tests/Play.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/packed/StyleLevel.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"
#include "engine/Random.h"

#include <algorithm>

namespace {

class Temple : public Play {
protected:
	void visitHall(const std::string& account)
	{
		play(account);
		player = &server.player(account);
		open("StyleMainView");
		wait(0.5);
		tap("T_BtnOnlyHero_1");
		wait(1);
	}
	// A hero without an entry counts as no cards.
	int cardsOf(int hero) const
	{
		const auto held = std::ranges::find(player->hero_stylePackage, hero, &packed::StyleHero::id);
		return held == player->hero_stylePackage.end() ? 0 : held->count;
	}
	// The next boss drops both cards.
	void beLucky()
	{
		constexpr double chance = 0.1;
		engine::Random dice;
		std::uint64_t seed = 0;
		// Tries seeds from 1 on until the first two rolls are both below 0.1, which about one seed
		// in a hundred gives. The server's dice then start from the same seed. Call it right
		// before the fight, as any other roll in between would use up the lucky ones.
		do {
			dice.seed(++seed);
		} while (dice.real() >= chance || dice.real() >= chance);
		server.dice.seed(seed);
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Temple, TurnsVictoriesIntoRelationsAndSouls)
{
	visitHall("lv60");
	EXPECT_EQ(text("T_TextNumber"), "1/8");
	tap("T_Btn_Refresh");
	wait(0.5);
	const int relation = player->hero_styleLevel[1]->id;
	// The refresh rolled the dice too, which is why beLucky() comes after it.
	EXPECT_NE(relation, 1) << "another boss";
	EXPECT_EQ(text("T_RefreshNumber"), LocaleGlobal::free_times(3));

	beLucky();
	tap("T_Btn_Fight");
	waitForScene("SceneStyleFight");
	// The ticket is taken when the fight starts, not when it is won.
	EXPECT_EQ(player->styleTicket.amount, PubDesignGlobal::USER_MAX_STYLE_TICKET - 1);
	dynamic_cast<ZKGameScene&>(*engine::director().runningScene()).end(GAME_OVER_WIN, {{50, 30}, 1000});
	wait(4);
	tapAt({20, 20});
	waitForScene("SceneMain");
	wait(2);
	ASSERT_TRUE(exists("StyleFightAndWakeLayer")) << "the city leads back to the hall";

	const std::string strength = text("T_CombatValue");
	tap("T_Panel_gdrq/T_Btn_Active");
	// Tapped twice at once, but the relation may be added only once and asked for only once.
	tapAtOnce("T_Panel_gdrq/T_Btn_Active");
	wait(0.5);
	EXPECT_EQ(std::ranges::count(player->hero_style, relation, &packed::Id::id), 1);
	EXPECT_EQ(server.asked("activeHeroStylePartner"), 1);
	EXPECT_EQ(text("T_TextNumber"), "2/8");
	EXPECT_NE(text("T_CombatValue"), strength);

	// Melt the orange cards, two of each hero of the first relation among them.
	const int souls = player->styleSoul;
	tap("T_Btn_General");
	wait(1);
	tap("T_Bnt_Soul");
	wait(0.5);
	// Without a chosen quality nothing is melted and the player is told so.
	tap("StyleMeltingLayer/T_Btn_Sell");
	EXPECT_EQ(toast(), LocaleGlobal::NoQualityChoose);
	tap("StyleMeltingLayer/T_Btn_Orange");
	tap("StyleMeltingLayer/T_Btn_Sell");
	wait(1);
	// Two cards for each of two heroes, at 1000 souls a card, make at least 4000; other orange
	// cards may add more.
	EXPECT_GE(player->styleSoul, souls + 4000);
	EXPECT_EQ(cardsOf(101), 0);
	EXPECT_EQ(text("T_HeroSoulNumber"), std::to_string(player->styleSoul));
	tap("StyleHeroesList/T_Btn_Close");
	wait(1);

	tap("T_Btn_Exchange");
	wait(1);
	const int before = player->styleSoul;
	tap("T_ScrollView_Icon/Btn_Reward");
	wait(1);
	EXPECT_EQ(player->styleSoul, before - 3000);
	EXPECT_EQ(cardsOf(101), 1);
	expectSameRecords();
}

TEST_F(Temple, TellsOfACardWhoseAnswerWasLost)
{
	visitHall("lv60");
	// Exactly the price of one card, so a second exchange could not be paid.
	player->styleSoul = 3000;
	const int cards = cardsOf(101);
	tap("T_Btn_Exchange");
	wait(1);
	loseAnswerTo("exchangeStyleHero");
	tap("T_ScrollView_Icon/Btn_Reward");
	wait(0.5);
	goOn("lv60");
	EXPECT_EQ(cardsOf(101), cards + 1);
	EXPECT_TRUE(waitFor("T_Text_GainDetail"));
}

TEST_F(Temple, ExplainsWhatIsMissing)
{
	visitHall("lv60");
	player->money = 5;
	// Uses up the free changes, which must leave the 5 money untouched. The next change costs just
	// these 5.
	for (int change = 0; change < PubDesignGlobal::HERO_STYLE_FREE_CHANGE_BOSS_TIME; ++change) {
		tap("T_Btn_Refresh");
		wait(0.5);
	}
	EXPECT_EQ(player->money, 5);
	tap("T_Btn_Refresh");
	EXPECT_EQ(question(), LocaleGlobal::tip_buy_style_refresh(5));
	agree();
	wait(0.5);
	EXPECT_EQ(player->money, 0);
	tap("T_Btn_Refresh");
	wait(0.5);
	EXPECT_EQ(question(), LocaleGlobal::tip_goto_recharge);
	// Four free changes and the paid one. The last tap found no money and sent nothing.
	EXPECT_EQ(server.asked("changeStyleLevelBoss"), 5);
	tap("T_Btn_Cancel");
	wait(0.5);

	// No ticket is left and the next one is due in 100 s, so the clock starts with 00:01 and the
	// wait of 102 s below passes its end.
	player->styleTicket = {0, server.now() + 100};
	wait(0.5);
	tap("T_Btn_Fight");
	EXPECT_EQ(toast(), LocaleGlobal::NOSTYLETICKET);
	EXPECT_EQ(server.asked("startHeroStyleLevelFight"), 0);
	EXPECT_TRUE(text("T_TextTime_0").starts_with("00:01:")) << text("T_TextTime_0");
	wait(102);
	EXPECT_EQ(text("T_TextTime"), "1/6") << "the ticket comes while the player waits";

	player->world.dayEnds() = server.now();
	wait(1);
	EXPECT_EQ(text("T_RefreshNumber"), LocaleGlobal::free_times(4)) << "a new day";

	// A record without a boss, such as one from before a change of the design data.
	player->hero_styleLevel[1]->id = 200;
	wait(0.5);
	// No fight can be started without a boss, but a refresh has to remain possible, as it brings a
	// new one.
	EXPECT_FALSE(control("T_Btn_Fight").isEnabled());
	tap("T_Btn_Refresh");
	wait(0.5);
	EXPECT_TRUE(control("T_Btn_Fight").isEnabled());
}

TEST_F(Temple, MeltsSingleCards)
{
	visitHall("lv60");
	const int souls = player->styleSoul;
	const int cards = cardsOf(101);
	ASSERT_GT(cards, 0);
	tap("T_Btn_General");
	wait(1);
	tap("StyleHeroesList/T_HeroSoul");
	wait(0.5);
	// Each tap melts one card for 1000 souls, and the label counts down with it. The tap after the
	// last card is refused by the client, so the number of requests equals the number of cards.
	for (int left = cards; left > 0; --left) {
		EXPECT_EQ(text("T_SurplusNumber"), std::to_string(left));
		tap("T_Btn_Become");
		wait(0.5);
	}
	EXPECT_EQ(player->styleSoul, souls + 1000 * cards);
	tap("T_Btn_Become");
	EXPECT_EQ(toast(), LocaleGlobal::HEROSTYLELACK);
	EXPECT_EQ(server.asked("meltingStyleHero"), cards);

	tap("T_Btn_Go");
	wait(1);
	EXPECT_FALSE(exists("StyleHeroesList"));
	EXPECT_TRUE(exists("StyleFightAndWakeLayer")) << "the player is back in the hall";
}

// At level 33 the second hall is open, while the third one names level 40 as its condition.
TEST_F(Temple, OpensItsHallsOneByOne)
{
	play("lv33");
	open("StyleMainView");
	wait(0.5);
	EXPECT_TRUE(control("T_BtnOnlyHero_2").isEnabled());
	EXPECT_FALSE(control("T_BtnOnlyHero_3").isEnabled());
	EXPECT_EQ(text("T_Text_Level_3"), LocaleGlobal::levelUnlock(40));
}

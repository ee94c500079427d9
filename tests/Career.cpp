/*
 * Plays the whole campaign with a client and a practice server in one process, to check that the
 * design tables let a new player win. For each mission the test accepts it, spends what the lord
 * owns, fights the stage twice and takes the reward. Equipment and skills are improved through
 * requests, whereas heroes are mostly paid for and changed directly in the server's player, to
 * which `lord` points. The fights are simulated with the client's own calculation of the troop,
 * and their results are reported to the server.
 */
#include "host/Fight.h"
#include "host/FightSetup.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/PubModel.h"
#include "kq/util/Globals.h"
#include "kq/util/Levels.h"
#include "practice/Levels.h"
#include "tests/PlainClient.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/pub/PubCreatureType.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubHeroQuality.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <iterator>
#include <optional>

using engine::Value;
using practice::number;

namespace {

// A new player who goes through the campaign. He spends what he gets on his equipment, a skill and three heroes.
class Career : public testing::Test {
protected:
	Career()
	{
		globals().SKIP_RELATIONCS = true;
		constexpr int openServer = 127;
		client.ask("loginMethodTwo",
		           {EMAccount::VELMIC, "newcomer", "secret", "1.0", "device", "1", "960x640", openServer});
		client.ask("createUserMethodThree",
		           {"新主公", EMAccount::VELMIC, EMRoleType::MALE, "", "", "", "", 0, openServer});
		// Points into the server's data, so changes through it bypass the client.
		lord = &server.player("newcomer");
	}

	bool succeeds(std::string_view request, std::vector<Value> arguments)
	{
		return client.ask(request, std::move(arguments))["em_error"] == EMError::SUCCESS;
	}

	// Wins the fight and takes everything that is dropped.
	void fight(const LevelDM& stage, std::string_view start, std::string_view report, double fullHp)
	{
		lifeSpent += number(stage.life);
		// Gives the lord just the life that the stage costs, so that the test needn't wait for it.
		// lifeSpent keeps the sum for the check at the end.
		lord->life.amount = number(stage.life);
		const Value drops = client.ask(start, {stage.id})["rewards"];

		// The client doesn't know of changes made through `lord`, so it gets the current state
		// before RoleProp calculates the troop.
		InteractUser::getInstance().updateUser(lord->toValue(server.now()));
		std::vector<std::string> levels;
		std::ranges::transform(stage.stage_levels.items(), std::back_inserter(levels), &Value::text);
		FightPlan plan = planOf(levels);
		plan.own = troopOf(RoleProp::getRoleProperties(), RoleProp::getPartners());
		Fight fight(plan, 1);
		fight.setAutomatic(true);
		std::optional<FightEvent::Kind> end;
		// The limit ends a fight that nobody wins. `end` then stays empty and the expectation
		// below fails.
		while (!end && fight.time() < 600) {
			for (const FightEvent& event : fight.advance(0.1)) {
				if (event.kind == FightEvent::Kind::Won || event.kind == FightEvent::Kind::Lost) {
					end = event.kind;
				}
			}
		}
		EXPECT_EQ(end, FightEvent::Kind::Won);
		const CreatureSheet& sheet = fight.lord().sheet;
		// Scales the remaining health to the unit of the report: with half of it left, a fullHp of
		// 100 gives 50 and one of 1 gives 0.5. The sheet's hp needs its percentage added to be the
		// full health.
		const double hp = fullHp * fight.lord().hp / (sheet.hp * (1 + sheet.hp_percent));
		EXPECT_TRUE(succeeds(report, {stage.id, true, fight.time(), fight.bestCombo(), hp, drops, ""}));
	}

	void improveEquipment()
	{
		for (int place = 1; place <= lord->items.size(); ++place) {
			const packed::Slot& piece = *lord->items[place];
			// Ids repeat the five slots in turn, so id 7 belongs to slot (7 - 1) % 5 + 1 = 2.
			// Within a slot the higher id counts as better.
			if (piece.em_properties == EMProperties::EQUIP && piece.id > lord->usedEquips[(piece.id - 1) % 5 + 1]->id) {
				client.send("changeEquip", {place});
				client.listen();
			}
		}
		for (int slot = 1; slot <= lord->usedEquips.size(); ++slot) {
			// Advancing is tried only when upgrading is refused. The loop ends when the server
			// refuses both, usually for lack of means.
			while (succeeds("autoUpgradeEquip", {slot}) || succeeds("advanceEquip", {slot})) {
			}
		}
		while (succeeds("upgradeSkill", {1, 0})) {
		}
	}

	void improveHeroes()
	{
		int place = 0;
		for (int index = 1; index <= lord->heroes.size() && place < lord->usedHeroes.size(); ++index) {
			packed::Hero& hero = *lord->heroes[index];
			if (!hero.owned) {
				continue;
			}
			// Comes before the training, so that nothing is spent on a hero who is about to be
			// replaced.
			replaceByBetterOne(hero);
			while (train(hero)) {
			}
			succeeds("updateUsedHero", {++place, index});
			packed::Hero& fighter = *lord->usedHeroes[place];
			// The training changed only the hero in the list, so his copy in the line-up is
			// renewed. A place without a hero stays as it is.
			fighter = fighter.id > 0 ? hero : fighter;
		}
	}

	bool pay(int em_properties, int id, double count)
	{
		return lord->trade({{.em_properties = em_properties, .id = id, .count = static_cast<int>(count)}}) ==
		       EMError::SUCCESS;
	}

	// Every fifth hero whom players recruit for gold is good enough.
	void replaceByBetterOne(packed::Hero& hero)
	{
		// The quality is checked first, because pay already takes the gold when it succeeds.
		if (hero.em_heroQuality < EMHeroQuality::PURPLE &&
		    pay(EMProperties::MONEY, 0, 5 * PubDesignGlobal::MONEY_RAFFLE_ONE_COST)) {
			hero = {.id = nextHero++, .em_heroQuality = EMHeroQuality::PURPLE, .owned = 1};
		}
	}

	// Raises the level, or the quality once the level can't rise.
	bool train(packed::Hero& hero)
	{
		const int level = Utils::getHeroLevelByExp(hero.exp, hero.em_heroQuality);
		if (level < PubHeroQuality::max_level(hero.em_heroQuality)) {
			// A hero can't outgrow his lord, and pay isn't called if he would. Level 10 costs
			// floor(398.1 + 100) = 498 souls. A false result ends the loop in improveHeroes.
			const bool canGrow =
			    level < lord->level && pay(EMProperties::HERO_SOUL, 0, PubDesignGlobal::hero_level_exp(level));
			hero.exp = canGrow ? practice::heroExpAtLevel(level + 1) : hero.exp;
			return canGrow;
		}
		const int pill =
		    static_cast<int>(PubCreatureType::break_prop_id(number(server.design().getHero(hero.id)->em_creaturetype)));
		if (!pay(EMProperties::PROP, pill, PubHeroQuality::hero_quality_em_quality_ratio(hero.em_heroQuality))) {
			return false;
		}
		const auto qualities = EMHeroQuality::ems();
		hero.em_heroQuality = *std::next(std::ranges::find(qualities, hero.em_heroQuality));
		return true;
	}

	// The client uses the engine and the server, so it is declared after them and destroyed before
	// them.
	engine::Engine running{{.application = "app"}};
	practice::Server server;
	PlainClient client{running, server};
	practice::Player* lord = nullptr;
	// Rises with each replacement. The design must contain every id given out, since train looks
	// the hero up there without a check for null.
	int nextHero = 109;
	int lifeSpent = 0;
};

} // namespace

// The tables offer a new lord enough to win every stage if he fights at each of them twice.
TEST_F(Career, LeadsThroughTheCampaign)
{
	const PubModel& design = server.design();
	for (const auto& mission : design.Missions) {
		const auto stage = design.getLevel(mission->level_id);
		SCOPED_TRACE(stage->name.text());
		ASSERT_TRUE(succeeds("acceptMission", {}));
		improveEquipment();
		improveHeroes();
		fight(*stage, "startPve", "logPve", 100);
		fight(*stage, "startPve", "logPve", 100);
		ASSERT_TRUE(succeeds("rewardMission", {}));
		const auto chapter = design.getCopy(stage->copyId);
		// The last stage completes the chapter, which opens its chests and its elite stage. A
		// refused chest doesn't fail the test, but a lost elite fight does.
		if (stage->id == chapter->levels.lastNumber()) {
			for (int chest = 1; chest <= 3; ++chest) {
				succeeds("openCopyBox", {chapter->id, chest});
			}
			for (int time = 0; time < PubDesignGlobal::ELITE_PVE_MAX_TIME; ++time) {
				fight(*chapter->elite_level, "startElitePve", "logElitePve", 1);
			}
		}
	}
	// The life that comes back in a day, one point per interval. The campaign should thus take
	// more than five and less than ten days of it.
	constexpr int lifeOfADay = 24 * 60 * 60 / PubDesignGlobal::USER_LIFE_UPDATE_INTERVAL;
	EXPECT_GT(lifeSpent, 5 * lifeOfADay);
	EXPECT_LT(lifeSpent, 10 * lifeOfADay);
}

/*
 * Plays the campaign against a practice server held in the same program, to show that a lord who
 * spends what he gets wins every stage and that one who never improves soon loses. For each
 * mission he accepts it, prepares, fights the stage and takes the reward. Requests go through the
 * client, while the fight itself is simulated here with automatic control and only a victory is
 * reported. The lord's record is also read and changed directly on the server, so its state
 * carries over from one step to the next.
 */
#include "host/Fight.h"
#include "host/FightSetup.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/PubModel.h"
#include "kq/util/Globals.h"
#include "tests/PlainClient.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <optional>

using engine::Value;
using practice::number;

namespace {

// A new player who goes through the campaign. He spends what he gets on his equipment, a skill and three heroes.
class Career : public testing::Test {
protected:
	// The dice are seeded before the first request, so that each run draws the same. The lord is
	// looked up once the login and the creation of the user have gone through.
	Career()
	{
		globals().SKIP_RELATIONCS = true;
		server.dice.seed(1);
		constexpr int openServer = 127;
		client.ask("loginMethodTwo",
		           {EMAccount::VELMIC, "newcomer", "secret", "1.0", "device", "1", "960x640", openServer});
		client.ask("createUserMethodThree",
		           {"新主公", EMAccount::VELMIC, EMRoleType::MALE, "", "", "", "", 0, openServer});
		lord = &server.player("newcomer");
	}

	bool succeeds(std::string_view request, std::vector<Value> arguments)
	{
		return client.ask(request, std::move(arguments))["em_error"] == EMError::SUCCESS;
	}

	// Returns whether the lord wins. Then he takes everything that is dropped.
	bool fight(const LevelDM& stage, std::string_view start, std::string_view report, double fullHp)
	{
		// The lord gets exactly the price of the stage, so no fight has to wait for life. What is
		// spent is summed up for the check at the end of the campaign.
		lifeSpent += number(stage.life);
		lord->life.amount = number(stage.life);
		const Value drops = client.ask(start, {stage.id})["rewards"];

		// The troop below is built from the client's own records, so these must first take over
		// what the lord has improved on the server.
		InteractUser::getInstance().updateUser(lord->toValue(server.now()));
		std::vector<std::string> levels;
		std::ranges::transform(stage.stage_levels.items(), std::back_inserter(levels), &Value::text);
		FightPlan plan = planOf(levels);
		plan.own = troopOf(RoleProp::getRoleProperties(), RoleProp::getPartners());
		Fight fight(plan, 1);
		fight.setAutomatic(true);
		std::optional<FightEvent::Kind> end;
		// A fight without a result after 600 seconds of its own time leaves the end empty and
		// counts as lost.
		while (!end && fight.time() < 600) {
			for (const FightEvent& event : fight.advance(0.1)) {
				if (event.kind == FightEvent::Kind::Won || event.kind == FightEvent::Kind::Lost) {
					end = event.kind;
				}
			}
		}
		if (end != FightEvent::Kind::Won) {
			return false;
		}
		const CreatureSheet& sheet = fight.lord().sheet;
		// Scales what is left to fullHp: with 200 hp, hp_percent 0.25 and 125 left, 100 * 125 /
		// 250 gives 50.
		const double hp = fullHp * fight.lord().hp / (sheet.hp * (1 + sheet.hp_percent));
		EXPECT_TRUE(succeeds(report, {stage.id, true, fight.time(), fight.bestCombo(), hp, drops, ""}));
		return true;
	}

	void wearNewEquipment()
	{
		for (int place = 1; place <= lord->items.size(); ++place) {
			const packed::Slot& piece = *lord->items[place];
			// Ids run through the five slots in turn, and a higher id counts as better. Id 13
			// belongs to slot (13 - 1) % 5 + 1 = 3 and replaces id 8 there.
			if (piece.em_properties == EMProperties::EQUIP && piece.id > lord->usedEquips[(piece.id - 1) % 5 + 1]->id) {
				client.send("changeEquip", {place});
				client.listen();
			}
		}
	}

	void improveEquipment()
	{
		// The weakest piece comes first.
		std::vector<int> slots{1, 2, 3, 4, 5};
		// Five ids in a row form one grade: ids 6 to 10 give 1, ids 11 to 15 give 2.
		std::ranges::sort(slots, {}, [this](int slot) { return (lord->usedEquips[slot]->id - 1) / 5; });
		for (const int slot : slots) {
			// Advances a piece only when its upgrade is refused, and stops once both are.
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
			if (!lord->heroes[index]->owned) {
				continue;
			}
			// The replacement overwrites the hero's whole record, so it comes before anything is
			// spent on him.
			replaceByBetterOne(*lord->heroes[index]);
			succeeds("updateUsedHero", {++place, index});
			while (succeeds("upgradeHeroByHeroSoul", {true, index}) ||
			       succeeds("qualityHeroMethodTwo", {index, false})) {
			}
		}
	}

	// Every fifth hero whom players recruit for gold is good enough.
	void replaceByBetterOne(packed::Hero& hero)
	{
		constexpr int price = 5 * PubDesignGlobal::MONEY_RAFFLE_ONE_COST;
		if (hero.em_heroQuality < EMHeroQuality::PURPLE &&
		    lord->trade({{.em_properties = EMProperties::MONEY, .count = price}}) == EMError::SUCCESS) {
			hero = {.id = nextHero++, .em_heroQuality = EMHeroQuality::PURPLE, .owned = 1};
		}
	}

	// Recruits another hero, who helps one of those who fight as soon as there is a place.
	void recruitHelper()
	{
		if (lord->trade({{.em_properties = EMProperties::COIN, .count = PubDesignGlobal::COIN_RAFFLE_ONE_COST}},
		                {{.em_properties = EMProperties::HERO, .id = nextHelper}}) != EMError::SUCCESS) {
			return;
		}
		for (int place = 1; place <= 3; ++place) {
			for (int partner = 1; partner <= 3; ++partner) {
				// The partners of all places lie in one row, three for each place: place 2 with
				// partner 3 is number 6.
				const packed::HeroId& helper = *lord->affiliateHeros[3 * (place - 1) + partner];
				if (helper.id == 0 && succeeds("handleAffiliateHeros", {place, partner, nextHelper})) {
					++nextHelper;
					return;
				}
			}
		}
	}

	engine::Engine running{{.application = "app"}};
	practice::Server server;
	PlainClient client{running, server};
	practice::Player* lord = nullptr;
	int nextHero = 109;
	int nextHelper = 141;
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
		wearNewEquipment();
		improveEquipment();
		improveHeroes();
		if (lord->level >= PubDesignGlobal::FIRST_AFFILIATE_HERO_OPEN_LEVEL) {
			recruitHelper();
		}
		EXPECT_TRUE(fight(*stage, "startPve", "logPve", 100));
		EXPECT_TRUE(fight(*stage, "startPve", "logPve", 100));
		ASSERT_TRUE(succeeds("rewardMission", {}));
		const auto chapter = design.getCopy(stage->copyId);
		if (stage->id == chapter->levels.lastNumber()) {
			for (int chest = 1; chest <= 3; ++chest) {
				succeeds("openCopyBox", {chapter->id, chest});
			}
			for (int time = 0; time < PubDesignGlobal::ELITE_PVE_MAX_TIME; ++time) {
				EXPECT_TRUE(fight(*chapter->elite_level, "startElitePve", "logElitePve", 1));
			}
		}
	}
	// One point of life per interval: an interval of 360 seconds would give 240 a day.
	constexpr int lifeOfADay = 24 * 60 * 60 / PubDesignGlobal::USER_LIFE_UPDATE_INTERVAL;
	EXPECT_GT(lifeSpent, 5 * lifeOfADay);
	EXPECT_LT(lifeSpent, 10 * lifeOfADay);
}

// The first chapter forgives a lord who doesn't know yet how to grow, but the second one doesn't.
TEST_F(Career, EndsEarlyForALordWhoNeverImproves)
{
	int lostAt = 0;
	for (const auto& mission : server.design().Missions) {
		const auto stage = server.design().getLevel(mission->level_id);
		succeeds("acceptMission", {});
		wearNewEquipment();
		if (!fight(*stage, "startPve", "logPve", 100)) {
			lostAt = number(stage->id);
			break;
		}
		succeeds("rewardMission", {});
	}
	// With five stages in each chapter, ids 6 to 10 are the second one. A lord who never loses
	// leaves 0 and fails here.
	EXPECT_GT(lostAt, 5);
	EXPECT_LE(lostAt, 10);
}

#pragma once

#include "host/FightControls.h"
#include "host/FightPlan.h"

#include "engine/Node.h"

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Fight;
class FightStage;
class FightStatus;
struct FightEvent;

// Events that the scene raises through engine::events(). After a revival, a fight can be lost again.
inline constexpr std::string_view GAME_OVER_WIN = "GAME_OVER_WIN";
inline constexpr std::string_view GAME_OVER_LOSE = "GAME_OVER_LOSE";
inline constexpr std::string_view GAME_OVER_TIMEUP = "GAME_OVER_TIMEUP";
inline constexpr std::string_view ZK_GAME_EVENT_GAME_QUIT = "ZK_GAME_EVENT_GAME_QUIT";
// In a melee: no opponents are left, and the player has beaten a lord. The first is repeated every second until
// somebody joins.
inline constexpr std::string_view ZK_GAME_EVENT_LOAD_CHAOS_ROLES = "ZK_GAME_EVENT_LOAD_CHAOS_ROLES";
inline constexpr std::string_view ZK_GAME_EVENT_CHAOS_KILLROLE = "ZK_GAME_EVENT_CHAOS_KILLROLE";
inline constexpr std::string_view ZK_GAME_EVENT_LOADING_PERCENT = "ZK_GAME_EVENT_LOADING_PERCENT";
// A script of the stage has been played to its end.
inline constexpr std::string_view ZK_GAME_EVENT_COMPLETE_SCRIPT = "ZK_GAME_EVENT_COMPLETE_SCRIPT";

// The scene of a fight. The client first tells it who fights whom, and then waits for its events. The fight begins as
// soon as it has a level and a lord, no loading overlay covers it, and the update has not been stopped.
//
// All records are copied, so the client may change them before a call and change them back afterwards.
class ZKGameScene : public engine::Scene {
public:
	// A lord with the heroes at his side.
	struct Role {
		RoleRecord record;
		std::vector<FighterRecord> partners;
	};
	struct Statistics {
		int time = 0; // in seconds
		int combo = 0;
	};
	// Everything that the client may ask for at the end of a fight.
	struct Result {
		Statistics statistics;
		double hp = 0;     // of the player's lord
		double damage = 0; // to a beast or a castle
		std::vector<int> drops;
	};
	// An item that an opponent can drop.
	struct DropItem {
		int key = 0;
		std::string icon;
		// Others are picked up unseen.
		bool isVisible = false;
	};

	static std::shared_ptr<ZKGameScene> create();
	ZKGameScene();
	~ZKGameScene() override;

	void sceneUnscheduleUpdateWithPriority() { simulates = false; }
	void sceneScheduleUpdateWithPriority(int) { simulates = true; }

	void setStageType(int type);
	// The stage consists of the pushed levels, beginning with the one that is set.
	void push_level(std::string name) { levels.push_back(std::move(name)); }
	void setLevelByName(const std::string& name);
	int getLoadingPercent() const { return hasStage ? 100 : 0; }
	// Replaces the time limit of the stage; 0 for none.
	void setTotalTime(double seconds) { plan.timeLimit = seconds; }

	// The player's side.
	void addRole(const Role& role);
	// What the player has to do for more stars.
	void setStarCondition(std::vector<std::string> conditions) { goals = std::move(conditions); }
	// The skeleton of the spirit that accompanies the lord.
	void updatePet(std::string skeleton) { pet = std::move(skeleton); }
	// Damage to heroes is divided by this rate.
	void setZK_PARTNER_HURTRATE(double rate) { plan.partnerHurtRate = rate; }

	// Duels between two players: for a city, between guilds, and the replay of a fight that has been decided.
	void gcld(const Role& role, const Role& opponent);
	void guild(const Role& role, const Role& opponent) { gcld(role, opponent); }
	void pvp(const Role& role, const Role& opponent, bool wins);
	// A melee. The boost of the heroes' attacks is given in percent; the lord's are already raised. The opponents join
	// when the scene asks for them.
	void chaos(const Role& role, double boost);
	void addRoleProperties(const Role& opponent);
	void noMoreOpponents();

	// The controls.
	void setVirtualBoard(bool on) { options.hasBoard = on; }
	void setAutoAttackEnabled(bool on) { options.offersAutomatic = on; }
	void setAutoAttackChecked(bool on) { options.isAutomatic = on; }
	void disableQuitBtn(bool off) { options.canQuit = !off; }

	// The hit points of the player's lord.
	double getTargetCurrentHP() const { return result.hp; }
	void setTargetCurrentHP(double hp);
	// Lets the player's side get up after a defeat.
	void relive(const RoleRecord& role);

	// The castle that many players attack together. Its hit points come from the server; the fight ends without an
	// event when none are left.
	void setGuild_attack_castle_boss_maxhp(double hp) { castleMaxHp = hp; }
	void setGuild_attack_castle_boss_hp(double hp);
	double getGuild_attack_castle_boss_hurt() const { return result.damage; }
	double getGuildBossHurt() const { return result.damage; }
	// Ends the fight without an event.
	void gameOver();

	void setDropItems(std::vector<DropItem> items) { dropItems = std::move(items); }
	// The keys of the items that the player has picked up, the first one first.
	const std::vector<int>& getDropItems() const { return result.drops; }

	Statistics getStatistics() const { return result.statistics; }
	// The scripts of the stage: what its leader says.
	std::vector<int> getScriptIds() const;

	// For tests: ends the fight with this event.
	void end(std::string_view event, Result with);

private:
	void advance(double elapsed);
	void begin();
	static void playMusic();
	void handle(const FightEvent& event);
	void pickUp(std::size_t count);
	void playScript();
	void finish(std::string_view event);
	// Does nothing once the scene leaves: the listeners may already belong to the next one.
	void raise(std::string_view event) const;

	bool simulates = true;
	bool isOver = false;
	FightControls::Options options;
	std::vector<std::string> goals;
	std::string pet;
	double castleMaxHp = 0;
	double castleHp = 0;

	std::vector<std::string> levels;
	bool hasStage = false;
	FightPlan plan;
	std::optional<double> firstHp;
	std::vector<DropItem> dropItems;
	int lastFallen = 0;
	std::unique_ptr<Fight> fight;
	std::shared_ptr<FightStage> stage;
	std::shared_ptr<FightStatus> status;
	std::shared_ptr<FightControls> controls; // null in replays
	Result result;
};

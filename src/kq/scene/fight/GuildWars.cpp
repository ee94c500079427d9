#include "kq/interact/InteractGuildBattle.h"
#include "kq/layer/war/GuildWar.h"
#include "kq/model/HandlerCache.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/rules/Duelists.h"
#include "kq/scene/SceneManager.h"
#include "kq/scene/fight/FightScene.h"
#include "vtk/dp/GCLDCityData.h"
#include "vtk/em/EMStriveMatchResultType.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <utility>

using engine::Value;

namespace {

// A duel between members of two guilds. It lasts a minute at most, and both return to their waiting square. Who leaves
// it has lost.
class SceneCityKingFight : public FightScene {
public:
	SceneCityKingFight(const Value& turn, const Value& group, const Value& opponent)
	    : FightScene({.stageType = ZK_STAGE_TYPE_GUILD, .quitsToCity = false}, Value::list({"hczb_1"})), turn(turn),
	      group(group), opponent(opponent)
	{
		listen(ZK_GAME_EVENT_GAME_QUIT, [this] { quit(); });
	}

private:
	void addFighters() override
	{
		setTotalTime(PubDesignGlobal::CITY_KING_FIGHT_TIME);
		Role own = player();
		setHp(own, own.record.hp * PubDesignGlobal::PVP_HP_RATE);
		guild(own, opponentFrom(opponent));
		addSpirit();
	}

	void onWin() override { end(EMStriveMatchResultType::MATCH_SUCCESS); }
	void onTimeUp() override { end(EMStriveMatchResultType::MATCH_DRAW); }
	void onLose() override
	{
		tellResult(EMStriveMatchResultType::MATCH_FAILURE);
		addChild(createScreen("CityKingFailedLayer"));
	}

	void quit()
	{
		gameOver();
		end(EMStriveMatchResultType::MATCH_FAILURE);
	}

	void tellResult(int em_striveMatchResultType)
	{
		tell(InteractGuildBattle::getInstance().striveOneSideMatchEnd(turn, group, em_striveMatchResultType));
	}

	void end(int em_striveMatchResultType)
	{
		tellResult(em_striveMatchResultType);
		ask(cityKingWar.enter(), cityKingWar.reentry([](const Event& reply) {
			SceneManager::relpaceScene(cityKingWar.square, reply[cityKingWar.record]);
		}));
	}

	const Value turn;
	const Value group;
	const GCLDCityData opponent;
};

// The castle that all guilds attack together. The server keeps its hit points and ends the siege.
class SceneGuildFughtFight : public FightScene {
public:
	SceneGuildFughtFight(int boost, double maxHp, double leftHp);

private:
	void addFighters() override;
	void reportDamage();
	// Without hit points the fight would be over, which only the server decides.
	void showHp(const Value& hp) { setGuild_attack_castle_boss_hp(std::max(hp.number(), 1.0)); }
	void fightOn();
	void onWin() override;
	void onLose() override { leave(true); }
	void end(bool success, const Value& total);
	void leave(bool isDefeated);
	void returnToSquare();

	const int boost;
	const double maxHp;
	const double leftHp;
	double damage = 0; // that the server knows of
	bool hasLeft = false;
	bool hasEnded = false;
};

SceneGuildFughtFight::SceneGuildFughtFight(int boost, double maxHp, double leftHp)
    : FightScene({.stageType = ZK_STAGE_TYPE_GUILD_ATTACK_CASTLE, .quitsToCity = false}, Value::list({"weigong_1"})),
      boost(boost), maxHp(maxHp), leftHp(leftHp)
{
	using Battle = InteractGuildBattle;
	setAutoAttackEnabled(false);
	every(1, [this] { reportDamage(); });
	listen(ZK_GAME_EVENT_GAME_QUIT, [this] { leave(false); });
	listen(Battle::getInstance(), Battle::GUILDBATTLE_PUSHSYNFIGHTSCENEBATTLEINFO,
	       [this](const Event& push) { showHp(push["currentCityHP"]); });
	listen(Battle::getInstance(), Battle::GUILDBATTLE_PUSHBATTLECITYENDHINT,
	       [this](const Event& push) { end(push["success"].flag(), push["damage"]); });
	HandlerCache::getInstance().add([this] { fightOn(); }, life());
}

void SceneGuildFughtFight::addFighters()
{
	setTotalTime(0);
	setGuild_attack_castle_boss_maxhp(maxHp);
	setGuild_attack_castle_boss_hp(leftHp);
	Role own = player();
	raiseAttacks(own, boost);
	addRole(own);
	addSpirit();
}

// What can't be sent now is part of the next report.
void SceneGuildFughtFight::reportDamage()
{
	const double total = getGuild_attack_castle_boss_hurt();
	if (total > damage && InteractGuildBattle::getInstance().hurtCityDamage(total - damage).send() == Sent::Yes) {
		damage = total;
	}
}

// With the connection, the server has forgotten that the player is fighting. Meanwhile the siege may have ended.
void SceneGuildFughtFight::fightOn()
{
	if (!hasLeft) {
		ask(InteractGuildBattle::getInstance().enterBattleFightScene(),
		    {.onSuccess = [this](const Event& reply) { showHp(reply["leftCityHP"]); },
		     .onRefusal = [this](const Event&) { returnToSquare(); },
		     .refusal = Refusal::Silence});
	}
}

// The server tells when the city has fallen. Should it still stand there, the player can begin another fight.
void SceneGuildFughtFight::onWin()
{
	constexpr double patience = 5;
	once(patience, [this] {
		if (!hasEnded) {
			leave(false);
		}
	});
}

void SceneGuildFughtFight::end(bool success, const Value& total)
{
	hasEnded = true;
	if (success) {
		setGuild_attack_castle_boss_hp(0);
	} else {
		gameOver();
	}
	addChild(createScreen("GuildFightResultLayer", success, total, whileHere([this] { returnToSquare(); })));
}

// The fight goes on until the server answers, so a player who has quit can still be defeated.
void SceneGuildFughtFight::leave(bool isDefeated)
{
	if (std::exchange(hasLeft, true)) {
		return;
	}
	reportDamage();
	InteractGuildBattle::getInstance().leaveBattleFightScene(isDefeated).send();
	returnToSquare();
}

void SceneGuildFughtFight::returnToSquare()
{
	ask(capitalSiege.enter(), capitalSiege.reentry([this](const Event& reply) {
		SharedValues::getInstance().guildFughtDamageValue = getGuild_attack_castle_boss_hurt();
		SceneManager::relpaceScene(capitalSiege.square, reply[capitalSiege.record]);
	}));
}

} // namespace

static const ScreenEntry<SceneCityKingFight, Value, Value, Value> duel("SceneCityKingFight", 1, 1, "");
static const ScreenEntry<SceneGuildFughtFight, int, double, double> castle("SceneGuildFughtFight", 40, 10000000,
                                                                           6000000);

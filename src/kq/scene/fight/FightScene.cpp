/*
 * Carries out what all fights share: it sets up the host's scene, loads the stage and the
 * fighters, and turns the host's end events into the virtual methods onWin, onLose and onTimeUp.
 * Derived classes override these and send their results with report or tell. A logged fight gets a
 * code at the start, and a victory is logged under the same code.
 */
#include "kq/scene/fight/FightScene.h"

#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/interact/ScriptManager.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/GameOverManager.h"
#include "kq/model/HandlerCache.h"
#include "kq/model/HotConfig.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/scene/Citizens.h"
#include "vtk/locale/Refusal.h"

#include "engine/Clock.h"
#include "engine/Random.h"

FightScene::FightScene(const Kind& kind, const engine::Value& levels) : SceneHooks(static_cast<engine::Node&>(*this))
{
	constexpr double partnerHurtRate = 7;
	// The loading overlay starts the simulation when it goes.
	sceneUnscheduleUpdateWithPriority();
	setStageType(kind.stageType);
	setVirtualBoard(HotConfig::getInstance().values()["virtualBoard"].flag());
	setZK_PARTNER_HURTRATE(partnerHurtRate);
	if (kind.em_beforeFight) {
		SharedValues::getInstance().BeforeFightViewType = kind.em_beforeFight;
	}
	if (kind.quitsToCity) {
		GameOverManager::listenGameOverQuit(*this);
	}
	if (kind.isLogged) {
		logBeforeFight();
		ScriptManager::regist(*this);
	}
	// The kind of fight handles its victory first and the log follows. Defeats and timeouts aren't
	// logged.
	listen(GAME_OVER_WIN, [this] {
		onWin();
		logAfterFight();
	});
	listen(GAME_OVER_LOSE, [this] { onLose(); });
	listen(GAME_OVER_TIMEUP, [this] { onTimeUp(); });
	constexpr int aboveFighters = 140;
	addChild(createScreen("NoticeShow", aboveFighters), windows::Banner);
	// The stage must exist before anybody is placed in it. addFighters is virtual and its
	// overrides read members of the derived class, so this step has to run after the constructors
	// are done.
	load({[this, levels] { enterStage(levels); },
	      [this] {
		      fullHp = RoleProp::getRoleProperties().hp;
		      addFighters();
	      }});
}

void FightScene::enterStage(const engine::Value& levels)
{
	for (const engine::Value& level : levels.items()) {
		push_level(level.text());
	}
	// Lists count from 1 here, so {"pvp"} starts in its only level. All names are pushed before
	// one is chosen.
	setLevelByName(levels[1].text());
}

void FightScene::addFighters()
{
	addRole(player());
	addSpirit();
}

FightScene::Role FightScene::player()
{
	return {RoleProp::getRoleProperties(), RoleProp::getPartners()};
}

void FightScene::addSpirit()
{
	if (Utils::isHasProtoss()) {
		updatePet(citizens::spirit);
	}
}

double FightScene::hpShare() const
{
	// With 5000 of 20000 left this is 0.25. fullHp holds the lord's plain hit points, so the share
	// is right only for kinds that don't change them with setHp, and only after loading.
	return getTargetCurrentHP() / fullHp;
}

void FightScene::onLose()
{
	addChild(createScreen("MissionFailedResultLayer"));
}

void FightScene::showVictory(const engine::Value& rewards)
{
	const auto [time, combo] = getStatistics();
	addChild(createScreen("MissionResultLayer", time, combo, rewards));
}

void FightScene::report(Request result, std::function<void(const Event&)> onSuccess)
{
	const auto explain = [this](const Event& reply) {
		GameOverManager::explain(*this, refusalText(resultCode(reply.values())));
	};
	// The general message for refusals is silenced because explain shows its own.
	ask(std::move(result),
	    {.onSuccess = std::move(onSuccess), .onRefusal = explain, .refusal = Refusal::Silence, .mustArrive = true});
}

void FightScene::tell(const Request& result)
{
	result.send();
	// The handler keeps its own copy of the request, as the caller's may be gone when the
	// connection returns. The server can receive the same result more than once.
	HandlerCache::getInstance().add([result] { result.send(); }, engine::Node::life());
}

void FightScene::logBeforeFight()
{
	constexpr int lowest = 1000;
	constexpr int highest = 9999;
	const auto player = InteractUser::getInstance().record().id;
	// The last two digits of the player's id and four random ones: id 12345 and 4821 give
	// "454821". An id ending in 05 adds only "5", so the code has five or six characters.
	code = std::to_string(player % 100) + std::to_string(engine::dice().whole(lowest, highest));
	InteractUser::getInstance()
	    .logBeforeFight(engine::deviceClock().now(), RoleProp::getRoleProperties().fightValue, code)
	    .send();
}

void FightScene::logAfterFight()
{
	// An empty code means that logBeforeFight never ran, so there is no record to complete.
	if (!code.empty()) {
		InteractUser::getInstance()
		    .logAfterFight(engine::deviceClock().now(), RoleProp::getRoleProperties().fightValue, code)
		    .send();
	}
}

/*
 * Runs a fight for a client: setters collect both sides in a plan, and the first frame with a
 * stage, own warriors and no notification node makes a Fight of it, with its stage, status and,
 * except in replays, controls. From then on each frame advances the fight, shows its events,
 * updates the result and handles the events, some of which are raised to the client. finish
 * announces the outcome after a pause, end raises its event at once, and relive lets a finished
 * fight go on. A plan with a fixed outcome is a replay, which runs automatically.
 */
#include "host/ZKGameScene.h"

#include "host/Fight.h"
#include "host/FightSetup.h"
#include "host/FightStage.h"
#include "host/FightStatus.h"
#include "host/ZKEnum.h"
#include "host/ZKGameDataCache.h"

#include "engine/Actions.h"
#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Random.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr int living = engine::Node::ownTag - 1;
// The delayed event has a tag of its own, so that it can be stopped without the frame action.
constexpr int ending = living - 1;

Troop troopOf(const ZKGameScene::Role& role)
{
	return troopOf(role.record, role.partners);
}

} // namespace

std::shared_ptr<ZKGameScene> ZKGameScene::create()
{
	return engine::make<ZKGameScene>();
}

ZKGameScene::ZKGameScene()
{
	run(engine::everyFrame([this](double elapsed) { advance(elapsed); }), living);
}

// Defined here, where Fight is a complete type, because deleting it through its unique_ptr needs
// that.
ZKGameScene::~ZKGameScene() = default;

void ZKGameScene::setStageType(int type)
{
	plan.asksForOpponents = type == ZK_STAGE_TYPE_CHAOS;
}

void ZKGameScene::setLevelByName(const std::string& name)
{
	// Levels before the named one are dropped: {a, b, c} with b leaves {b, c}. An unknown name
	// clears the list and then stands alone in it.
	levels.erase(levels.begin(), std::ranges::find(levels, name));
	if (levels.empty()) {
		levels.push_back(name);
	}
	const FightPlan stage = planOf(levels);
	// The stage's warriors go to the back and those of addRole to the front, so the lord leads
	// whichever is called first.
	std::ranges::copy(stage.own, std::back_inserter(plan.own));
	std::ranges::copy(stage.waves, std::back_inserter(plan.waves));
	plan.growth = stage.growth;
	plan.timeLimit = stage.timeLimit;
	plan.isRace = stage.isRace;
	hasStage = true;
	raise(ZK_GAME_EVENT_LOADING_PERCENT);
}

// The lord comes before all others.
void ZKGameScene::addRole(const Role& role)
{
	const Troop troop = troopOf(role);
	plan.own.insert(plan.own.begin(), troop.begin(), troop.end());
}

void ZKGameScene::gcld(const Role& role, const Role& opponent)
{
	addRole(role);
	plan.waves.push_back(troopOf(opponent));
}

void ZKGameScene::pvp(const Role& role, const Role& opponent, bool wins)
{
	gcld(role, opponent);
	plan.outcome = wins;
}

void ZKGameScene::chaos(const Role& role, double boost)
{
	addRole(role);
	for (Warrior& warrior : plan.own) {
		if (warrior.rank == Warrior::Rank::Hero) {
			// A boost of 50 makes the attack 1.5 times as strong, and only for heroes who are
			// already in the plan.
			warrior.sheet.attack_magic *= 1 + boost / 100;
			warrior.sheet.attack_physics *= 1 + boost / 100;
		}
	}
}

void ZKGameScene::addRoleProperties(const Role& opponent)
{
	if (fight) {
		fight->join(troopOf(opponent));
	}
}

void ZKGameScene::noMoreOpponents()
{
	if (fight) {
		fight->noMoreOpponents();
	}
}

void ZKGameScene::setTargetCurrentHP(double hp)
{
	// Kept for begin, in case there is no fight yet.
	firstHp = hp;
	if (fight) {
		fight->setLordHp(hp);
	}
}

void ZKGameScene::relive(const RoleRecord& role)
{
	if (fight) {
		fight->revive(troopOf(role, {}).front().sheet);
		isOver = false;
		playMusic();
		if (controls) {
			controls->setVisible(true);
		}
	}
}

void ZKGameScene::setGuild_attack_castle_boss_hp(double hp)
{
	castleHp = hp;
	if (hp <= 0) {
		if (fight) {
			// advance no longer passes the castle's hit points on once the fight is over, so the
			// final 0 is shown here.
			fight->setCastleHp(0, castleMaxHp);
			status->show({}); // for the last time
		}
		gameOver();
	}
}

void ZKGameScene::end(std::string_view event, Result with)
{
	// This also cancels an event that finish has delayed.
	gameOver();
	result = std::move(with);
	raise(event);
}

void ZKGameScene::advance(double elapsed)
{
	const bool isReady = hasStage && !plan.own.empty() && !engine::director().notificationNode();
	if (!simulates || !isReady) {
		return;
	}
	if (!fight) {
		begin();
	}
	if (isOver) {
		return;
	}
	const std::vector<FightEvent>& events = fight->advance(elapsed);
	if (castleMaxHp > 0) {
		fight->setCastleHp(castleHp, castleMaxHp);
	}
	stage->show(events);
	status->show(events);
	if (controls) {
		controls->show();
	}
	// The result must be up to date before the events are handled, because handling may raise
	// events to the client.
	result.statistics = {static_cast<int>(fight->time()), fight->bestCombo()};
	result.hp = fight->lord().hp;
	result.damage = fight->damage();
	for (const FightEvent& event : events) {
		handle(event);
	}
}

void ZKGameScene::begin()
{
	// Below what the client has added to the scene.
	constexpr int field = -2;
	constexpr int surroundings = -1;
	fight = std::make_unique<Fight>(plan, engine::dice().whole(1, 1 << 30));
	playMusic();
	const bool isReplay = plan.outcome.has_value();
	fight->setAutomatic(options.isAutomatic || isReplay);
	if (firstHp) {
		fight->setLordHp(*firstHp);
	}
	stage = engine::make<FightStage>(*fight, placeOf(levels.front()));
	stage->setPet(pet);
	stage->setObeys(!isReplay);
	addChild(stage, field);
	status = engine::make<FightStatus>(*fight, goals);
	addChild(status, surroundings);
	if (!isReplay) {
		controls = engine::make<FightControls>(*fight, options, [this] { raise(ZK_GAME_EVENT_GAME_QUIT); });
		addChild(controls, surroundings);
	}
}

void ZKGameScene::playMusic()
{
	ZKGameDataCache::getInstance().playMusic("battle");
}

void ZKGameScene::handle(const FightEvent& event)
{
	using Kind = FightEvent::Kind;
	switch (event.kind) {
	case Kind::Fell: {
		const Fighter& fallen = fight->fighters()[event.who];
		if (fallen.isOwn) {
			break;
		}
		lastFallen = event.who;
		pickUp(result.drops.size() + 1);
		if (plan.asksForOpponents && fallen.rank == Warrior::Rank::Lord) {
			raise(ZK_GAME_EVENT_CHAOS_KILLROLE);
		}
		break;
	}
	case Kind::Wave: playScript(); break;
	case Kind::NeedsOpponents: raise(ZK_GAME_EVENT_LOAD_CHAOS_ROLES); break;
	case Kind::Won:
		pickUp(dropItems.size());
		finish(GAME_OVER_WIN);
		break;
	case Kind::Lost: finish(GAME_OVER_LOSE); break;
	case Kind::TimeUp: finish(GAME_OVER_TIMEUP); break;
	default: break;
	}
}

// Each opponent drops an item, and the last one the rest.
void ZKGameScene::pickUp(std::size_t count)
{
	// The count is a total, not an increment: with five items, three fallen opponents bring one
	// each, and the victory brings the other two.
	while (result.drops.size() < std::min(count, dropItems.size())) {
		const DropItem& item = dropItems[result.drops.size()];
		result.drops.push_back(item.key);
		if (item.isVisible) {
			stage->drop(lastFallen, item.icon);
		}
	}
}

std::vector<int> ZKGameScene::getScriptIds() const
{
	const std::vector<FightScript> scripts = scriptsOf(levels);
	std::vector<int> ids(scripts.size());
	std::ranges::transform(scripts, ids.begin(), &FightScript::id);
	return ids;
}

// The leader speaks when he enters.
void ZKGameScene::playScript()
{
	const auto& heard = ZKGameDataCache::getInstance().completedScripts();
	const auto leader = std::ranges::find(fight->fighters(), Warrior::Rank::Boss, &Fighter::rank);
	// Nobody speaks before the last wave, or without a fighter of the rank Boss.
	if (fight->wave() < fight->waveCount() || leader == fight->fighters().end()) {
		return;
	}
	for (const auto& [id, words] : scriptsOf(levels)) {
		if (std::ranges::count(heard, id) == 0) {
			stage->say(leader->id, words, [this] { raise(ZK_GAME_EVENT_COMPLETE_SCRIPT); });
		}
	}
}

void ZKGameScene::finish(std::string_view event)
{
	// The player sees how it has ended before the client covers it.
	constexpr double pause = 1.2;
	gameOver();
	// The event is captured as a view, so its text must outlive the pause. gameOver has to come
	// before this, since it stops any action with this tag.
	run(engine::sequence(engine::wait(pause), engine::call([this, event] { raise(event); })), ending);
}

void ZKGameScene::gameOver()
{
	isOver = true;
	stopAction(ending);
	ZKGameDataCache::getInstance().stopMusic();
	if (controls) {
		controls->setVisible(false);
	}
}

void ZKGameScene::raise(std::string_view event) const
{
	if (!isLeaving() && !isGone()) {
		engine::events().dispatch(event);
	}
}

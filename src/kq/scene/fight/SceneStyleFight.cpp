/*
 * Runs a fight with the player's own record and a spirit, then reports how it ended and shows the
 * end screen from within the reply. Win and defeat share the request that result() builds, while
 * running out of time goes straight to the base class's defeat. A win also notes when the next
 * ticket is due.
 */
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/scene/fight/FightScene.h"
#include "kq/util/Time.h"
#include "vtk/em/EMBeforeFight.h"

#include "engine/Store.h"

using engine::Value;

namespace {

// A stage of the hero temple, where the lord fights alone.
class SceneStyleFight : public FightScene {
public:
	SceneStyleFight(const Value& levels, const Value& drops, int stage, bool isPaid, int style);

private:
	void addFighters() override;
	void onWin() override;
	void onLose() override;
	// It isn't reported.
	void onTimeUp() override { FightScene::onLose(); }
	Request result(bool won) const;

	const Value drops;
	const int stage;
	const bool isPaid;
};

// The red dot of the temple waits for the next free ticket.
void rememberNextTicket()
{
	const User& user = InteractUser::getInstance().record();
	// The stored time is the server's clock plus the user's waiting time: at 1000 with 600 to
	// wait, 1600 is stored. While tickets are left, the old entry stays untouched.
	if (user.styleTicket == 0) {
		engine::store().set("RefreshTime", Utils::getServerTime() + user.styleTicketUpdateTime);
	}
}

SceneStyleFight::SceneStyleFight(const Value& levels, const Value& drops, int stage, bool isPaid, int style)
    : FightScene({.em_beforeFight = EMBeforeFight::STYLE}, levels), drops(drops), stage(stage), isPaid(isPaid)
{
	SharedValues::getInstance().last_style_id = style;
	setAutoAttackEnabled(true);
	setAutoAttackChecked(true);
}

void SceneStyleFight::addFighters()
{
	addRole({player().record, {}});
	addSpirit();
}

void SceneStyleFight::onWin()
{
	report(result(true), [this](const Event&) {
		rememberNextTicket();
		showVictory(drops);
	});
}

void SceneStyleFight::onLose()
{
	// The base class must be named here. A plain onLose() would call this override again and send
	// another report.
	report(result(false), [this](const Event&) { FightScene::onLose(); });
}

Request SceneStyleFight::result(bool won) const
{
	const auto [time, combo] = getStatistics();
	// The share of health goes out as a percentage, so 0.5 is sent as 50.
	return InteractHero::getInstance().logHeroStyleLevelFight(stage, isPaid, won, time, combo, 100 * hpShare(), drops,
	                                                          "");
}

} // namespace

static const ScreenEntry<SceneStyleFight, Value, Value, int, bool, int> entry(
    "SceneStyleFight", [] { return Value::list({"style_1_1"}); }, "", 1, false, 1);

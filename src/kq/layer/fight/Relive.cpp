/*
 * Offers the player a paid revival after a defeat and counts down while he decides. GAME_OVER_LOSE
 * leads to open(), whose buttons lead to reqFightRevival() or giveUp(); a successful request goes
 * on to revive(), which hands the lord back to the fight. ReliveTimes and lord last across
 * defeats, whereas sec is set anew at each one. The countdown has to be cancelled whenever the
 * dialog goes away, which close() does together with removing the children.
 */
#include "kq/layer/fight/Relive.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/layer/fight/Curtain.h"
#include "kq/model/GameOverManager.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/rules/Revivals.h"
#include "kq/util/Effects.h"
#include "vtk/em/EMFightRevivalType.h"
#include "vtk/em/EMPropType.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKGameScene.h"

#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Random.h"

#include <iterator>

namespace {

constexpr int secondsToDecide = 10;

struct Revival {
	int em_fightRevivalType;
	const char* button;
	const char* priceLabel;
};

constexpr Revival revivals[] = {
    {EMFightRevivalType::NORMAL, "T_Btn_Resurrection", "T_Value_Resurrection_RMBCost"},
    {EMFightRevivalType::SUPER, "T_Btn_SpecialResurrection", "T_Value_SpecialResurrection_RMBCost"},
};

// The pointer to member lets bless() pick the field to raise by table row, next to the type that
// names it in the tip.
struct Blessing {
	double CreatureSheet::*property;
	int em_propType;
};

constexpr Blessing blessings[] = {
    {&CreatureSheet::attack_magic_percent, EMPropType::ATTACK_MAGIC_PERCENT},
    {&CreatureSheet::attack_physics_percent, EMPropType::ATTACK_PHYSICS_PERCENT},
    {&CreatureSheet::defence_magic_percent, EMPropType::DEFENCE_MAGIC_PERCENT},
    {&CreatureSheet::defence_physics_percent, EMPropType::DEFENCE_PHYSICS_PERCENT},
    {&CreatureSheet::hp_percent, EMPropType::HP_PERCENT},
};

} // namespace

Relive::Relive(ZKGameScene& fight, RoleRecord lord) : fight(fight), lord(std::move(lord))
{
	listen(GAME_OVER_LOSE, [this] { hdGameOverLose(); });
}

void Relive::hdGameOverLose()
{
	engine::log("game over lose");
	// The defeat after the last allowed offer leads to the result screen instead.
	if (ReliveTimes == mostRevivals) {
		fight.addChild(createScreen("MissionFailedResultLayer"));
		return;
	}
	++ReliveTimes;
	sec = secondsToDecide;
	open();
}

void Relive::open()
{
	addCurtain(*this);
	engine::input().showLate(addLayout("fightUI_Resurrection"));
	Utils::addEffect(control("T_Panel_Lose"), "ui_zhanbai", "animation", false);
	// ReliveTimes already includes the current offer, hence the + 1. If mostRevivals is 3, the
	// first defeat shows 3 and the third shows 1.
	control("T_Value_ResidueDegree").setText(std::to_string(mostRevivals - ReliveTimes + 1));
	// sec is not reset here: a dialog that opens again after a request goes on from the seconds
	// that were left.
	control("T_Value_Countdown").setText(std::to_string(sec));
	for (const Revival& revival : revivals) {
		const int price = revivalPrice(revival.em_fightRevivalType);
		control(revival.priceLabel).setText(std::to_string(price));
		// The reference stays valid after the loop, since it refers to an element of the constant
		// table.
		onRelease(revival.button, [this, &revival, price] {
			if (InteractUser::getInstance().record().money >= price) {
				reqFightRevival(revival.em_fightRevivalType);
			} else {
				// He decides without haste what to buy.
				engine::scheduler().cancel(countdown);
				control("T_Value_Countdown").setVisible(false);
				openWindow("RechargeLayer");
			}
		});
	}
	onRelease("T_Btn_GiveUp", giveUp);
	countdown = every(1, [this] { ticker(); });
}

void Relive::close()
{
	engine::scheduler().cancel(countdown);
	removeAllChildren();
}

void Relive::ticker()
{
	// The check comes before the decrement, so the zero is shown until the next tick. From 10, ten
	// ticks show 9 down to 0 and the eleventh gives up.
	if (sec == 0) {
		return giveUp();
	}
	--sec;
	SoundManager::getInstance().playEffect("ui_fight_count_down");
	control("T_Value_Countdown").setText(std::to_string(sec));
}

// The city then tells the player how to become stronger.
void Relive::giveUp()
{
	SharedValues::getInstance().showFightAdvance = true;
	GameOverManager::replaceScene();
}

void Relive::reqFightRevival(int em_fightRevivalType)
{
	const auto explain = [this](const Event&) {
		close();
		GameOverManager::explain(fight, LocaleGlobal::SERVER_ERROR, LocaleGlobal::WRONG_DATA);
	};
	// The dialog goes away before the request is made, so the countdown can't give up while the
	// reply is pending and no button can ask twice.
	close();
	const bool isAsked = ask(InteractInfo::getInstance().fightRevival(em_fightRevivalType),
	                         {.onSuccess = [this, em_fightRevivalType](const Event&) { revive(em_fightRevivalType); },
	                          .onRefusal = explain,
	                          .onEnd = [this] { open(); },
	                          .refusal = Refusal::Silence,
	                          .changes = &User::money});
	if (!isAsked) {
		open();
	}
}

void Relive::revive(int em_fightRevivalType)
{
	close();
	// The blessing has to come before fight.relive(), which is given the raised properties.
	if (em_fightRevivalType == EMFightRevivalType::SUPER) {
		bless();
	}
	SoundManager::getInstance().playEffect("ui_fight_relive");
	fight.relive(lord);
}

void Relive::bless()
{
	constexpr double raise = 0.05;
	// The draw from 1 to 5, less one, gives an index from 0 to 4.
	const auto& [property, em_propType] = blessings[engine::dice().whole(1, std::size(blessings)) - 1];
	// The raise stays in lord, so the same blessing drawn twice adds up to 0.10. The tip's +5% is
	// separate text and has to match raise.
	lord.levelCreature.*property += raise;
	showCommonTip(LocaleGlobal::getPropertyName(em_propType) + "+5%");
}

/*
 * Fills a stage screen from the stage's design data and leaves the way of fighting to the derived
 * class. The constructor draws enemy, drops, goal and team once; afterwards only the player's
 * fight value is redrawn, whenever the user record changes. `isReady` and `canSweep` read the
 * current record at each call, and `showSwept` presents the result of a sweep.
 */
#include "kq/layer/campaign/StageLayer.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsMerchant.h"
#include "kq/component/frame/TopInfoBar.h"
#include "kq/component/hero/TeamSlots.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/StarConditionDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/PubModel.h"
#include "kq/util/Icons.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMStarCondition.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

#include <utility>

// `row` is moved into the member first, so the body has to read `stage` and never `row`.
StageLayer::StageLayer(std::string_view layout, Found<LevelDM> row, int stars, int em_dropLocation)
    : stage(std::move(row)), stars(stars)
{
	addLayout(layout);
	control("T_title").setText(stage->name);
	control("T_Value_Cost").setText(engine::numberText(stage->life));
	control("T_Num_Suggest_combat").setText(engine::numberText(stage->fightValue));
	// With `stars` at 2, the first two stars are shown and the third is hidden.
	for (int star = 1; star <= 3; ++star) {
		control("T_Star_" + std::to_string(star)).setVisible(star <= stars);
	}
	showItems(control("T_Panel_ItemContainer"), Rewards::decode(stage->getSortedDrops()),
	          {.em_dropLocation = em_dropLocation});
	const User& lord = InteractUser::getInstance().record();
	control("T_Icon_user").setPicture(Utils::getPortrait(lord.em_roleType));
	showEnemy();
	showGoal();
	// `fight` is pure virtual here, so the constructor may only wrap it for a later call. Calling
	// it directly would come before the derived class exists.
	showBattleTeam(*this, {.onFight = whileHere([this] { fight(); })});
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
	refresh();
}

void StageLayer::showEnemy()
{
	if (const auto boss = PubModel::getInstance().getHero(stage->boss_id)) {
		const int quality = boss->info->quality;
		control("T_Icon_Boss").setPicture(Utils::getHeroIconName(boss->skeleton));
		control("User_frame").setPicture(Utils::getQualityFrameName(quality));
	}
}

void StageLayer::showGoal()
{
	const auto& goal = stage->star3Condition;
	if (!goal) {
		return;
	}
	// Picks the function that makes the text, not the text itself; the goal's value is put in
	// below. A condition other than HP or COMBO is worded as a time limit.
	const auto text = goal->em_starCondition == EMStarCondition::HP      ? LocaleGlobal::tip_star3ConditionHp
	                  : goal->em_starCondition == EMStarCondition::COMBO ? LocaleGlobal::tip_star3ConditionCombo
	                                                                     : LocaleGlobal::tip_star3ConditionTime;
	control("T_Text_Aim").setText(text(goal->value));
}

void StageLayer::refresh()
{
	control("T_Num_user_combat").setText(engine::numberText(RoleProp::getRoleProperties().fightValue));
}

bool StageLayer::isReady(int fights)
{
	const User& lord = InteractUser::getInstance().record();
	if (lord.level < stage->min_level) {
		showCommonTip(LocaleGlobal::open_level(stage->min_level));
		return false;
	}
	// Three fights at 6 life each need 18. The level was tested first, so a player who lacks both
	// hears only about the level.
	const bool hasLife = lord.life >= fights * stage->life;
	if (!hasLife) {
		offerLife(*this);
	}
	return hasLife;
}

bool StageLayer::canSweep(int requiredLevel) const
{
	return stars == 3 && InteractUser::getInstance().record().level >= requiredLevel;
}

void StageLayer::showSwept(const Raid& raid, const Event& reply)
{
	showRaid(*this, raid);
	// The reply is noted in any case, so that the merchant isn't lost when due guides put off
	// showing him.
	noteMerchant(reply);
	// While guides are due, he waits until the player is in the city.
	if (GuideHandler::getInstance().checkGuides().empty()) {
		showMerchant();
	}
}

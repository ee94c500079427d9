#include "kq/scene/SceneMain.h"

#include "kq/component/Windows.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/SoundManager.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/ScriptManager.h"
#include "vtk/em/EMFuliViewType.h"

#include "engine/Controls.h"
#include "engine/Text.h"

#include <utility>

SceneMain::SceneMain()
{
	load({[this] { greet(); }, ScriptManager::completeScripts}, [this] {
		showSign();
		celebrateLevels();
	});
}

void SceneMain::onEnter()
{
	InteractActivity::getInstance().showIn(life());
}

void SceneMain::greet()
{
	const auto& user = InteractUser::getInstance().user;
	const std::string player = user ? user->name.text() + " Lv." + engine::numberText(user->level.number()) : "";
	const auto text = engine::make<engine::Text>("SceneMain  " + player, 28);
	text->name = "SceneMain";
	text->setPosition({contentSize().width / 2, contentSize().height / 2});
	addChild(text);
}

// On a new day the page of the daily sign-in is the first thing that the player sees.
void SceneMain::showSign()
{
	if (std::exchange(InteractUser::getInstance().isSign, false)) {
		addChild(createScreen("FuliMainLayer", EMFuliViewType::DAILY_SIGN));
	}
}

// The latest level may come from a fight, which the player has just left.
void SceneMain::celebrateLevels()
{
	InteractUser& player = InteractUser::getInstance();
	listen(player, InteractUser::USER_PUSHUPDATELEVEL, playLevelUpAnimation);
	if (player.isRoleLevelUp) {
		playLevelUpAnimation();
	}
}

void SceneMain::playLevelUpAnimation()
{
	windows::openOnly(createScreen("RoleLevelUp"), windows::Celebration);
	SoundManager::getInstance().playEffect("tishi_jueseshengji");
	SoundManager::getInstance().playEffect("jq_29");
	SdkManager::getInstance().setDataStringLevelup();
}

static const ScreenEntry<SceneMain> entry("SceneMain");

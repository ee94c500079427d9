/*
 * Checks the configuration and the layouts at once, then queues the design tables and a few
 * preparations as steps of LoadResource. They all report to one shared message. When the overlay
 * has gone, `startGame` opens the login if the message is still empty, or shows it to the player.
 */
#include "kq/model/Loading.h"

#include "kq/component/dialog/StartFailure.h"
#include "kq/dm/HeroDM.h"
#include "kq/model/AssetsManager.h"
#include "kq/model/BattleChange.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/HotConfig.h"
#include "kq/model/LoadResource.h"
#include "kq/model/PubModel.h"
#include "kq/util/Icons.h"
#include "kq/util/KeyManager.h"
#include "vtk/locale/LocaleUpdate.h"

#include "engine/Layout.h"
#include "engine/Log.h"
#include "engine/Picture.h"

#include <memory>
#include <string>
#include <vector>

namespace {

// The first reason why the game can't start, which the player gets to read.
using Mistake = std::shared_ptr<std::string>;

// Each mistake is logged, but only the first is kept, as later ones may merely follow from it.
void note(const Mistake& first, const std::string& mistake)
{
	if (!mistake.empty()) {
		engine::log(mistake);
		if (first->empty()) {
			*first = mistake;
		}
	}
}

// The layouts that every player needs on the way into the game.
constexpr const char* layouts[] = {
    "Styles",
    "LoadingUI",
    "LoadingUIQuick",
    "LoginUI_MainNew",
    "LoginUI_login",
    "LoginUI_register",
    "LoginUI_server_choose",
    "LoginUI_server_Unit",
    "LoginUI_LoadingCricle",
    "TipsUi",
    "TipsUi_Highest",
    "TipsUi_Heros",
};

void registerHeroIcons()
{
	for (const auto& hero : PubModel::getInstance().heroes) {
		AssetsManager::getInstance().registTextures(Utils::getHeroIconName(hero->skeleton));
	}
}

void startGame(const Mistake& mistake)
{
	if (mistake->empty()) {
		DataWarehouse::getInstance().gotoLoagin();
	} else {
		showStartFailure(std::string(LocaleUpdate::tip_error_data) + "\n" + *mistake);
	}
}

} // namespace

void loadGame()
{
	// Shared, because the steps and the final callback run after this function has returned.
	const auto mistake = std::make_shared<std::string>();
	note(mistake, HotConfig::getInstance().mistake());
	for (const char* layout : layouts) {
		note(mistake, engine::layouts().mistakeIn(layout));
	}
	std::vector<LoadResource::Step> steps;
	for (const std::string& table : PubModel::tables()) {
		// The table's name is captured by value, since the list of names is gone when the step
		// runs. A damaged table doesn't stop the following ones, so one run logs the mistakes of
		// them all.
		steps.emplace_back([table, mistake] { note(mistake, PubModel::getInstance().load(table)); });
	}
	// Has to come after the tables, as it goes through the loaded heroes.
	steps.emplace_back(registerHeroIcons);
	steps.emplace_back([] { engine::pictures().addFrames("MainSceneUi20.plist"); });
	steps.emplace_back([] { KeyManager::getInstance(); });
	LoadResource::getInstance().CreateLoadResource(std::move(steps), false, [mistake] { startGame(mistake); });
	BattleChange::getInstance();
}

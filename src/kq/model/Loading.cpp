#include "kq/model/Loading.h"

#include "kq/component/TipsWnd.h"
#include "kq/model/BattleChange.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/HotConfig.h"
#include "kq/model/LoadResource.h"
#include "kq/model/PubModel.h"
#include "kq/scene/SceneLogin.h"

#include "engine/Log.h"
#include "engine/Picture.h"

#include <memory>
#include <string>
#include <vector>

namespace {

// Without its design data the game can't start.
void giveUp(const std::string& mistakes)
{
	engine::log(mistakes);
	TipsWndSingle::show({.text = mistakes, .onOk = [] { DataWarehouse::getInstance().ExitGame(); }});
}

} // namespace

void loadGame()
{
	HotConfig::getInstance();
	const auto mistakes = std::make_shared<std::string>();
	std::vector<LoadResource::Step> steps;
	for (const std::string& table : PubModel::tables()) {
		steps.emplace_back([table, mistakes] {
			if (const std::string mistake = PubModel::getInstance().load(table); !mistake.empty()) {
				*mistakes += (mistakes->empty() ? "" : "\n") + mistake;
			}
		});
	}
	steps.emplace_back([] { engine::pictures().addFrames("MainSceneUi20.plist"); });
	LoadResource::getInstance().CreateLoadResource(
	    std::move(steps), false, [mistakes] { mistakes->empty() ? SceneLogin::start() : giveUp(*mistakes); });
	BattleChange::getInstance();
}

/*
 * Shows the lord's figure and his energy, and sends a search at each tap on the button. An answer
 * with rewards opens SearchResultLayer on top, while this screen stays below for the next search.
 * The layout's name also identifies its timeline, which the constructor starts and dtor()
 * releases.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/EnergyPanel.h"
#include "kq/component/frame/Unit.h"
#include "kq/interact/InteractSearch.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/exploration/SearchAnswer.h"
#include "kq/model/SoundManager.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Timeline.h"

namespace {

// The lord walks through the country and finds things, each time for a little energy.
class NewExploreLayer : public Layer {
public:
	NewExploreLayer();

private:
	void explore();

	void dtor() override { engine::timelines().release(layout); }

	// Loading, playing and releasing must use the same name, so all three take it from here.
	static constexpr const char* layout = "ExploreUIMain";
};

NewExploreLayer::NewExploreLayer()
{
	addLayout(layout);
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::research),
	                                .guideKey = "ExploreUIMain+T_Btn_Back",
	                                .isAboveLayout = true});
	Unit::showIn(control("T_Panel_Lord"), ZKCreatureDisplayAPI::createWithName(Utils::getRoleSkeleton()));
	Unit::showIn(control("T_Panel_Energy"), engine::make<EnergyPanel>());
	showDuring("Text_Double", EMActivity::SEARCH_DOUBLE_REWARD);
	onRelease("T_Btn_Explore", {ClickSound::Button, "ExploreUIMain+T_Btn_Explore"}, [this] { explore(); });
	engine::timelines().play(layout, "AnimationActive");
}

// Energy equal to the cost is enough. With less, the player is offered a way to restore it and no
// request is sent.
void NewExploreLayer::explore()
{
	if (InteractUser::getInstance().record().energy < PubDesignGlobal::SEARCH_ENERGY_COST) {
		return OpenRestoreTouch(*this);
	}
	const auto show = [this](const Event& reply) {
		SoundManager::getInstance().playEffect("ui_equip_off");
		// The three values follow the order of SearchResultLayer's constructor. afterSearch() has
		// already made sure that the rewards are there.
		addChild(createScreen("SearchResultLayer", reply["rewards"], reply["isDouble"], reply["tip_id"]), 2);
	};
	ask(InteractSearch::getInstance().doSearch(), afterSearch(show));
}

const ScreenEntry<NewExploreLayer> entry("NewExploreLayer");

} // namespace

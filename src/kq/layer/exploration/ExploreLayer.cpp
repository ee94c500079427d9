/*
 * Lists the areas, searches one at a tap and keeps at most one waiting elf in a panel with the
 * time left. A search tests the energy, sends the request and lets the rewards float up; if the
 * answer contains an elf, it also reloads the elves and opens a screen for the new one.
 * loadElves() fills elfInfo, and refreshElf() draws it and drops it when the waiting is over. The
 * latter runs repeatedly, so the panel empties without a new answer.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/EnergyPanel.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/component/list/ScrollViewEx.h"
#include "kq/dm/AreaDM.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/interact/InteractSearch.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Missions.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/elves/Elves.h"
#include "kq/layer/exploration/SearchAnswer.h"
#include "kq/model/PubModel.h"
#include "kq/util/Icons.h"
#include "kq/vo/ElfInfoVO.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <memory>
#include <string>

using engine::Value;
using engine::Widget;

namespace {

// The areas of the chapters that the lord has won. For a little energy, he finds things there, and sometimes an elf.
// The latest one who waits for him is shown below.
class ExploreLayer : public Layer {
public:
	ExploreLayer();

private:
	void showArea(Widget& cell, const CopyDM& chapter);
	void explore(int chapter);
	void loadElves();
	void refreshElf();

	ScrollViewEx areas;
	// Null while nobody is known to wait. Both the panel and the button for the challenge depend
	// on it.
	Found<const ElfInfoVO> elfInfo;
};

// The last chapter stays the player's current one after he has won it.
bool isOpen(int chapter)
{
	// With 7 as the current chapter, 1 to 6 are open and 7 is locked. Once isLastMission() holds,
	// all listed chapters are open.
	return chapter < Utils::getCopyId() || Utils::isLastMission();
}

ExploreLayer::ExploreLayer()
{
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(EMFunction::research), .guideKey = "ExploreUIMain+T_Btn_Back"});
	addLayout("ExploreUIMain");
	// NewExploreLayer uses the same layout, so this screen takes out the part for the single
	// search and shows the areas instead.
	control("Panel_Search").removeFromParent();
	control("Panel_Areas").setVisible(true);
	control("T_Value_EnergyCost").setText(std::to_string(PubDesignGlobal::SEARCH_ENERGY_COST));
	Unit::showIn(control("T_Panel_Energy"), engine::make<EnergyPanel>());
	// The list ends with the current chapter, so the player also sees the area that he will win
	// next.
	areas.fill(control<engine::ScrollView>("T_SoulContainer"),
	           {Utils::getCopyId(), "ExploreUnit", "Panel_IconExplore",
	            [this](Widget& cell, int chapter) { showArea(cell, *PubModel::getInstance().getCopy(chapter)); }},
	           3);
	onRelease("T_Btn_Save", {ClickSound::Button, "ExploreUIMain+T_Btn_Save"}, [this] {
		if (elfInfo) {
			challenge(*this, *elfInfo);
		}
	});
	every(1, [this] { refreshElf(); });
	// Puts the panel in order at once, with nobody in it; the answer to loadElves() comes later
	// and draws it again.
	refreshElf();
	loadElves();
}

// A locked area still shows its name and the text about its chapter, but its button is disabled
// and gets no handler.
void ExploreLayer::showArea(Widget& cell, const CopyDM& chapter)
{
	const int id = chapter.id;
	const std::string picture = "texture/Explore/Explore_" + std::to_string(id) + ".png";
	Widget& button = engine::control(cell, "T_Btn_IconExplore");
	button.setPictures(picture, picture, "texture/Explore/Explore_F.png");
	engine::control(cell, "T_Name_Explore").setText(chapter.area->name);
	engine::control(cell, "T_TextDetail").setText(LocaleGlobal::openMissionById(id));
	engine::control(cell, "T_Panel_Lock").setVisible(!isOpen(id));
	if (isOpen(id)) {
		onRelease(button, {ClickSound::Button, "ExploreUIMain+T_Btn_IconExplore+" + std::to_string(id)},
		          [this, id] { explore(id); });
	}
	button.setEnabled(isOpen(id));
}

void ExploreLayer::explore(int chapter)
{
	// Energy equal to the cost is enough. The test comes before the request, so a search that
	// cannot be paid for is not sent.
	if (InteractUser::getInstance().record().energy < PubDesignGlobal::SEARCH_ENERGY_COST) {
		return showCommonTip(LocaleGlobal::lackEnergy);
	}
	// afterSearch() calls this only if the answer has rewards, so they need no test here. The elf
	// is optional.
	const auto showFound = [this](const Event& reply) {
		floatRewards(reply["rewards"]);
		if (const Value& elf = reply["elfInfo"]) {
			loadElves();
			addChild(createScreen("ElfAppearLayer", elf));
		}
	};
	ask(InteractSearch::getInstance().doSearchArea(chapter), afterSearch(showFound, Refusal::Dialog));
}

void ExploreLayer::loadElves()
{
	const auto findWaiting = [this](const Event& reply) {
		// The loop does not stop at the first match, so the last waiting elf in the answer wins.
		// If none is waiting, elfInfo keeps its old value, and refreshElf() decides whether that
		// one still counts.
		for (const Value& record : reply["elfInfos"].items()) {
			if (const auto elf = std::make_shared<ElfInfoVO>(record); elf->isWaiting()) {
				elfInfo = elf;
			}
		}
		refreshElf();
	};
	// The player has not asked for this list himself, so a refusal is not shown to him.
	ask(InteractSearch::getInstance().loadElfInfos(),
	    {.onSuccess = findWaiting, .refusal = Refusal::Silence, .mustArrive = true});
}

void ExploreLayer::refreshElf()
{
	if (elfInfo && !elfInfo->isWaiting()) {
		elfInfo = nullptr;
	}
	// An elf without a hero is treated like no elf: the panel stays hidden and the text for nobody
	// shows.
	const auto hero = elfInfo ? heroOf(*elfInfo) : nullptr;
	control("T_Panel_Save").setVisible(hero != nullptr);
	control("Text_Nobody").setVisible(!hero);
	if (hero) {
		control("BG").setPicture(Utils::getHeroIconName(hero->skeleton));
		control("T_SaveName").setText(hero->name);
		control("T_SaveTime").setText(Utils::formatTime(elfInfo->secondsLeft()).all());
	}
}

const ScreenEntry<ExploreLayer> entry("ExploreLayer");

} // namespace

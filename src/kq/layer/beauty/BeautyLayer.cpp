/*
 * Puts a list of beauties beside a detail view and keeps both in step with the player's record.
 * The list holds just their indices; cells and details look the beauty up again when they are
 * drawn. A new choice and a changed record lead to the same two steps, updateUnits for the cells
 * and refresh for the details, and refresh hands the chosen beauty either to the summons panel or
 * to the two for lingering and breakthrough. Those two report a success through celebrate.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/BeautyDM.h"
#include "kq/interact/InteractBeauty.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/beauty/BeautyPanel.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/Colors.h"
#include "kq/model/reddots/Dots.h"
#include "kq/model/reddots/Marks.h"
#include "kq/util/Effects.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Stub.h"
#include "host/ZKCreatureDisplayAPI.h"
#include "host/ZKUIDisplayAPI.h"

#include "engine/Actions.h"
#include "engine/Lists.h"
#include "engine/Timeline.h"

#include <algorithm>
#include <vector>

using engine::Widget;

namespace {

// All beauties, and beside them the chosen one with what wins and raises her. One of them may follow her lord through
// the city.
class BeautyLayer : public Layer {
public:
	BeautyLayer();

private:
	void dtor() override;
	void refresh();
	void showCell(Widget& cell, const LevelBeautyDM& beauty);
	void showFigure(const LevelBeautyDM& beauty);
	void celebrate();
	void choose(int beautyIndex);
	void changeFollower();

	// The numbers of the beauties in the order of the list, which stays while the screen is open.
	std::vector<int> order;
	// The chosen beauty, as a beautyIndex and not as a position in order.
	int beautyIndex = 0;
	ListViewAsync list;
	std::shared_ptr<HeroShowUnit> figure;
	const std::shared_ptr<BeautyPanel> summons = beautySummons();
	// This callback and the next keep a bare this, so the panels mustn't call them once the layer
	// is gone.
	const std::shared_ptr<BeautyPanel> lingering = beautyLingering([this] { celebrate(); });
	const std::shared_ptr<BeautyPanel> breakthrough = beautyBreakthrough([this] { celebrate(); });
};

constexpr const char* layout = "EnchantressUI_Enchantress";
constexpr const char* petals = "ui_meirencangmian";

bool isTooEarlyFor(const LevelBeautyDM& beauty)
{
	// The required level itself is enough: with a call_level of 30, level 29 is too early and 30
	// isn't.
	return InteractUser::getInstance().record().level < beauty.beautyDM->call_level;
}

bool waits(const LevelBeautyDM& beauty)
{
	return dots::canCalled(beauty) || dots::canQualityUp(beauty) || dots::canLinger(beauty);
}

bool isFollower(const LevelBeautyDM& beauty)
{
	return InteractUser::getInstance().record().beauty_follower == beauty.id;
}

// Those who have been summoned come first, then those who can be.
std::vector<int> beautiesInOrder()
{
	std::vector<BeautyPtr> beauties = InteractUser::getInstance().getAllLevelBeautyDMs();
	// The sort is stable, so within a group the earlier order stays: A not ready, B summoned, C
	// ready and D summoned give B, D, C, A.
	std::ranges::stable_sort(beauties, {}, [](const BeautyPtr& beauty) {
		return beauty->isCalled ? 0 : dots::canCalled(*beauty) ? 1 : 2;
	});
	std::vector<int> order(beauties.size());
	std::ranges::transform(beauties, order.begin(), &LevelBeautyDM::beautyIndex);
	return order;
}

BeautyLayer::BeautyLayer() : order(beautiesInOrder())
{
	addLayout(layout);
	engine::timelines().play(layout, "Animation0");
	Unit::showIn(control("Panel_Summons"), summons);
	Unit::showIn(control("T_Panel_Lingering"), lingering);
	Unit::showIn(control("T_Panel_Breakthrough"), breakthrough);
	onRelease("T_Btn_Set", {ClickSound::Button, "EnchantressUI_Enchantress+T_Btn_Set"}, [this] { changeFollower(); });
	onRelease("T_Btn_Liking", [this] {
		ask(InteractBeauty::getInstance().queryBeautyFavorValues(),
		    [this](const Event& reply) { addChild(createScreen("BeautyFavorLayer", reply["beautys"])); });
	});

	const auto& beauties = InteractUser::getInstance().getAllLevelBeautyDMs();
	beautyIndex = beauties.empty() ? 0 : beauties.front()->beautyIndex;
	list.fill(control<engine::ListView>("T_EnchantressUnitContainer"),
	          {static_cast<int>(order.size()), "EnchantressUI_Unit", "Panel_HeroesUnit", [this](Widget& cell, int key) {
		           // Keys count from 1. The beauty is looked up at each drawing, so a cell shows
		           // her present state although order stays as it was.
		           if (const auto beauty = InteractUser::getInstance().getLevelBeautyDM(order[key - 1])) {
			           showCell(cell, *beauty);
		           }
	           }});
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] {
		list.updateUnits();
		refresh();
	});
	Utils::addEffect(control("T_Panel_Petals"), petals, "animation", true).setScale(0.75);
	refresh();
}

void BeautyLayer::dtor()
{
	// Lets go of the timeline that the constructor started under the same name.
	engine::timelines().release(layout);
}

void BeautyLayer::choose(int index)
{
	beautyIndex = index;
	list.updateUnits();
	refresh();
}

void BeautyLayer::showCell(Widget& cell, const LevelBeautyDM& beauty)
{
	const auto part = [&cell](std::string_view name) -> Widget& { return engine::control(cell, name); };
	const bool isChosen = beauty.beautyIndex == beautyIndex;
	fillBeautyCell(part("T_Panel_ItemContainer"), beauty);
	showBeautyName(part("T_Hero_Name"), beauty);
	// Has to follow showBeautyName, so that the white has the last word on the colour.
	if (!beauty.isCalled) {
		part("T_Hero_Name").setTextColor(Colors::ColorWhite);
	}
	part("T_Text_Attribute").setText(bonusOf(beauty));
	part("T_Text_Attribute").setVisible(beauty.isCalled);
	const bool isTooEarly = isTooEarlyFor(beauty);
	// Just one of three texts shows: the bonus once she is summoned, otherwise this one or, below
	// her call_level, the level she needs.
	part("T_Text_NotCall").setVisible(!beauty.isCalled && !isTooEarly);
	part("T_Text_Level").setText(LocaleGlobal::levelUnlock(beauty.beautyDM->call_level));
	part("T_Text_Level").setVisible(!beauty.isCalled && isTooEarly);
	part("T_HoverLight").setVisible(isChosen);
	Widget& portrait = part("T_Panel_ItemContainer");
	// A cell can be drawn again after she has been summoned, so the grey must also be taken back.
	beauty.isCalled ? Stub::ungrayNode(portrait) : Stub::grayNode(portrait);
	Utils::setReddot(cell, waits(beauty));

	// The guide leads to the first beauty.
	const bool isFirst = beauty.beautyDM->sort_id == 1;
	// The handler keeps the index and not the beauty, whose reference needn't outlive this call.
	onRelease(part("T_Btn_Enchantress"),
	          {ClickSound::Button, isFirst ? "EnchantressUI_Enchantress+T_Btn_Enchantress" : ""},
	          [this, index = beauty.beautyIndex] { choose(index); });
}

void BeautyLayer::refresh()
{
	const auto beauty = InteractUser::getInstance().getLevelBeautyDM(beautyIndex);
	// Visibility is settled before the early return, so that without a beauty the details
	// disappear and don't go on showing the last one.
	control("T_Panel_Hero").setVisible(beauty != nullptr);
	control("Panel_Info").setVisible(beauty && beauty->isCalled);
	control("T_Panel_Summons").setVisible(beauty && !beauty->isCalled);
	control("Btn_Light").setVisible(beauty && !isTooEarlyFor(*beauty));
	if (!beauty) {
		return;
	}
	showFigure(*beauty);
	showBeautyName(control("Panel_Name/T_Hero_Name"), *beauty);
	control("T_HeroCountry")
	    .setPicture("texture/HeroCommon/Country_" + std::to_string(beauty->beautyDM->country) + ".png");
	control("Panel_Follow").setVisible(beauty->isCalled);
	control("T_Btn_Set").setSelected(isFollower(*beauty));
	if (beauty->isCalled) {
		lingering->show(beauty);
		breakthrough->show(beauty);
	} else {
		summons->show(beauty);
	}
}

// She is a shadow until she has been summoned.
void BeautyLayer::showFigure(const LevelBeautyDM& beauty)
{
	const std::string skeleton = beauty.beautyDM->skeleton;
	// A new figure is built only for another skeleton. Otherwise the present one stays and just
	// takes on the quality and colour below.
	if (!figure || figure->figure->skeleton() != skeleton) {
		figure = engine::make<HeroShowUnit>(beauty.emQuality, skeleton);
		Unit::showIn(control("T_Panel_HeroProperty"), figure);
	}
	figure->ChangeToQuality(beauty.emQuality);
	figure->figure->color = beauty.isCalled ? engine::Color() : engine::Color{0, 0, 0};
}

void BeautyLayer::celebrate()
{
	SoundManager::getInstance().playQianghua();
	Widget& panel = control("Panel_Effects");
	// One burst at a time: quick successes play the sound each time, but a new burst has to wait
	// until the last one has removed itself and left the panel empty.
	if (panel.children().empty()) {
		UIEffect& burst = Utils::addEffect(panel, petals, "animation2", false);
		burst.run(engine::sequence(engine::wait(1), engine::removeSelf()));
	}
}

// Choosing the follower again dismisses her.
void BeautyLayer::changeFollower()
{
	const auto beauty = InteractUser::getInstance().getLevelBeautyDM(beautyIndex);
	// The refresh at the end sets T_Btn_Set from the record again, whatever the tap has done to
	// its look.
	ask(InteractBeauty::getInstance().setBeautyFollow(isFollower(*beauty) ? 0 : beautyIndex),
	    {.onSuccess = [](const Event&) { showCommonTip(LocaleGlobal::change_follow_beauty_succes); },
	     .onEnd = [this] { refresh(); },
	     .changes = &User::beauty_follower});
}

const ScreenEntry<BeautyLayer> entry("BeautyLayer");

} // namespace

/*
 * Fills a list with the beauties who count as called, and lets taps on the cells add them to a
 * choice or remove them. Nothing is sent while the player chooses. The two buttons end in one
 * event, which carries the button's meaning and the chosen numbers.
 */
#include "kq/component/hero/BeautySelect.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/interact/InteractBeauty.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/ScreenBase.h"

#include <algorithm>
#include <iterator>

using engine::control;

BeautySelect::BeautySelect(engine::Widget& panel)
{
	// This has to be filled before the list, which takes its count from here and whose cells look
	// up their beauty here.
	std::ranges::copy_if(InteractUser::getInstance().getAllLevelBeautyDMs(), std::back_inserter(called),
	                     &LevelBeautyDM::isCalled);
	scrollViewAsync.fill(control<engine::ScrollView>(panel, "T_HeroList_Container"),
	                     {static_cast<int>(called.size()), "ItemUnitUI_Hero", "Panel_Item",
	                      [this](engine::Widget& cell, int key) { fill(cell, key); }},
	                     ScrollViewAsync::asManyAsFit, {.marginX = 6, .marginY = 6, .spaceX = 12, .spaceY = 12});
	onTap(control(panel, "T_Btn_Back"), "", [this] { answer(false); });
	onTap(control(panel, "T_Btn_Commit"), "EnchantressUI_Lingering+T_Btn_OK", [this] { answer(true); });
}

void BeautySelect::onTap(engine::Widget& widget, const std::string& guideKey, std::function<void()> action) const
{
	// The widgets belong to a panel that this object doesn't own, so the action is tied to this
	// object's life and not to the panel's.
	ScreenBase::onRelease(widget, {ClickSound::None, guideKey}, engine::whileAlive(life(), std::move(action)));
}

void BeautySelect::fill(engine::Widget& cell, int key)
{
	// Keys of cells start at 1, indexes at 0.
	const LevelBeautyDM& beauty = *called[key - 1];
	fillHeroCell(cell, beauty);
	onTap(cell, "EnchantressUI_Lingering+T_Btn_Enchantress+" + std::to_string(key),
	      [this, &cell, index = beauty.beautyIndex] { choose(cell, index); });
}

void BeautySelect::choose(engine::Widget& cell, int beautyIndex)
{
	constexpr std::size_t most = 3;
	// Erasing comes first, so a chosen beauty can be taken back even when the choice is full. With
	// 5, 8 and 2 chosen, a tap on 9 does nothing; after a tap on 8, a tap on 9 gives 5, 2, 9.
	if (std::erase(choosebueatys, beautyIndex) > 0) {
		Unit::setMark(cell, false);
	} else if (choosebueatys.size() < most) {
		choosebueatys.push_back(beautyIndex);
		Unit::setMark(cell, true);
	}
}

void BeautySelect::answer(bool ifClickOk) const
{
	// The list is empty after Back, but also after OK with nobody chosen. Listeners have to tell
	// these apart by ifClickOk.
	engine::Value beautyselect = engine::Value::list();
	if (ifClickOk) {
		for (const int index : choosebueatys) {
			beautyselect.append(index);
		}
	}
	InteractBeauty::getInstance().dispatchEvent(
	    {InteractBeauty::CHOOSEBUEATYLING, {{"ifClickOk", ifClickOk}, {"beautyselect", beautyselect}}});
}

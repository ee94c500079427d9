/*
 * Shows two grids under tabs: every elf in the server's reply, and those defeated elves who still
 * have drops. loadElves asks for the records, fills both vectors and calls refresh, which sets the
 * numbers of cells; the grids then have showElf and showReward fill the cells from the vectors.
 * The list is loaded again after a chest has been opened, and a timer updates the cells in
 * between.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/list/ScrollViewEx.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractSearch.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/elves/Elves.h"
#include "kq/util/Icons.h"
#include "kq/util/Quality.h"
#include "kq/vo/ElfInfoVO.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubQuality.h"

#include "engine/Text.h"

#include <algorithm>
#include <iterator>
#include <vector>

using engine::Value;
using engine::Widget;

namespace {

// The elves whom the lord has met: those who wait for him, and the chests of those whom he has defeated.
class SpriteLayer : public Layer {
public:
	SpriteLayer();

private:
	void loadElves();
	void refresh();
	void showElf(Widget& cell, const ElfInfoVO& elf);
	void showReward(Widget& cell, const ElfInfoVO& elf);
	void leaveFor(const char* screen);

	Tabs tabs;
	// In the order of the reply. Cell keys start at 1, so key 1 shows element 0.
	std::vector<ElfInfoVO> elfInfoVOs;
	// Copies of the entries in elfInfoVOs that were won and have drops, so an elf can appear under
	// both tabs.
	std::vector<ElfInfoVO> rewards;
	ScrollViewEx elfCells;
	ScrollViewEx rewardCells;
};

constexpr int columns = 3;

// Fills the parts that the cells of both tabs share, which works because both cell layouts use the
// same widget names.
void showHero(Widget& cell, const HeroDM& hero)
{
	const int quality = hero.info->quality;
	fillHeroCell(engine::control(cell, "T_Unit_Hero"),
	             {.icon = Utils::getHeroIconName(hero.skeleton),
	              .quality = quality,
	              .country = hero.info->country,
	              .badge = "texture/HeroCommon/Elements_" + engine::numberText(hero.fiveElement) + ".png"});
	engine::control(cell, "T_HeroName").setText(hero.name);
	engine::control(cell, "T_HeroName").setTextColor(Utils::getColorByquality(quality));
}

void showTime(Widget& cell, const ElfInfoVO& elf, bool isShown)
{
	engine::control(cell, "T_Value_RemainingTime").setVisible(isShown);
	engine::control(cell, "T_Value_RemainingTime").setText(Utils::formatTime(elf.secondsLeft()).all());
}

SpriteLayer::SpriteLayer()
{
	addLayout("EnchantressUI_Main");
	CommonTitleLayer::addTo(*this, {.title = "奇遇", .sound = ClickSound::None});
	control("Panel_Enchantress").setVisible(true);
	control("T_BtnEnchantress").setText("奇遇");
	control("T_Btn_Reward").setText("宝箱");
	tabs.init(*this, {{.button = "T_BtnEnchantress", .panel = "Panel_Elves"},
	                  {.button = "T_Btn_Reward", .panel = "Panel_Rewards"}});
	onRelease("T_Btn_Soul", ClickSound::None, [this] { leaveFor("HeroesLayer"); });
	onRelease("T_Btn_Explore", ClickSound::None, [this] { leaveFor("ExploreLayer"); });

	// Both grids start with 0 cells, since the vectors stay empty until the server's reply has
	// arrived.
	elfCells.fill(control<engine::ScrollView>("T_EnchantressContainer"),
	              {0, "EnchantressUI_Unit", "Panel_HeroesUnit_Soul",
	               [this](Widget& cell, int key) { showElf(cell, elfInfoVOs[key - 1]); }},
	              columns);
	rewardCells.fill(control<engine::ScrollView>("T_RewardContainer"),
	                 {0, "EnchantressUI_Luck_DrawUnit", "Panel_HeroesUnit_Soul",
	                  [this](Widget& cell, int key) { showReward(cell, rewards[key - 1]); }},
	                 columns);
	// The records say which chests are opened. Without loading them again, SpriteCase would next
	// be built from the old list and offer an opened chest once more.
	listen(InteractActivity::getInstance(), InteractActivity::ACTIVITY_OPENACTIVITYELFBOSSBOXREWARDRESPONSE,
	       [this] { loadElves(); });
	// The time left runs down without any message from the server, so the texts and buttons have
	// to be worked out anew each second.
	every(1, [this] {
		elfCells.updateUnits();
		rewardCells.updateUnits();
	});
	loadElves();
}

void SpriteLayer::leaveFor(const char* screen)
{
	removeFromParent();
	openWindow(screen);
}

void SpriteLayer::loadElves()
{
	const auto store = [this](const Event& reply) {
		elfInfoVOs.clear();
		rewards.clear();
		for (const Value& record : reply["elfInfos"].items()) {
			elfInfoVOs.emplace_back(record);
		}
		// The time left plays no part here: a reward whose time is up keeps its cell, and
		// showReward disables its button.
		std::ranges::copy_if(elfInfoVOs, std::back_inserter(rewards),
		                     [](const ElfInfoVO& elf) { return elf.win.flag() && !elf.getDrops().empty(); });
		refresh();
	};
	ask(InteractSearch::getInstance().loadElfInfos(),
	    {.onSuccess = store, .refusal = Refusal::Dialog, .mustArrive = true});
}

// Has to run after each change of the vectors, because the cells use their keys as indexes into
// them and the counts must agree.
void SpriteLayer::refresh()
{
	control("Text_NoElves").setVisible(elfInfoVOs.empty());
	control("Text_NoRewards").setVisible(rewards.empty());
	elfCells.updateUnits(static_cast<int>(elfInfoVOs.size()));
	rewardCells.updateUnits(static_cast<int>(rewards.size()));
}

void SpriteLayer::showElf(Widget& cell, const ElfInfoVO& elf)
{
	if (const auto hero = heroOf(elf)) {
		showHero(cell, *hero);
		const ItemVO fragment({.em_properties = EMProperties::HERO_FRAGMENT, .id = hero->id});
		const double needed = PubQuality::compose_fragment_cost(hero->info->quality);
		// Owned fragments over the number needed for a hero of this quality: 12 owned of 30 reads
		// "12/30".
		engine::control(cell, "T_Value_SoulHold")
		    .setText(std::to_string(fragment.getOwnedCount()) + "/" + engine::numberText(needed));
	}
	engine::control(cell, "T_ValueLV").setText("Lv." + engine::numberText(elf.level.number()));
	const bool isWaiting = elf.isWaiting();
	engine::control(cell, "T_Text_Surrended").setVisible(elf.win.flag());
	// At most one of the two texts shows: the first for an elf who was won, this one for an elf
	// who is neither won nor waiting. The time and the button follow isWaiting alone.
	engine::control(cell, "T_Text_Escape").setVisible(!elf.win.flag() && !isWaiting);
	showTime(cell, elf, isWaiting);
	Widget& button = engine::control(cell, "T_Btn_Surrender");
	// The handler keeps a copy of the elf, since loadElves clears the vector that the reference
	// points into.
	onRelease(button, [this, elf] { challenge(*this, elf); });
	button.setEnabled(isWaiting);
}

void SpriteLayer::showReward(Widget& cell, const ElfInfoVO& elf)
{
	if (const auto hero = heroOf(elf)) {
		showHero(cell, *hero);
	}
	// Each elf here is already won, so only the time left decides whether his chests can still be
	// reached.
	const bool isThere = elf.secondsLeft() > 0;
	showTime(cell, elf, isThere);
	Widget& button = engine::control(cell, "T_Btn_Surrender");
	onRelease(button, [this, elf] { addChild(createScreen("SpriteCase", elf.id, elf.drops, elf.opened)); });
	button.setEnabled(isThere);
}

const ScreenEntry<SpriteLayer> entry("SpriteLayer");

} // namespace

/*
 * Builds its buttons from one table, whose rows join a button, the function that must be open, a
 * red dot and the screen to open. The constructor goes through the rows once and sets brightness,
 * dot and handler for each. Whether a function is open is asked again at the tap, so the handler
 * does not depend on the brightness set earlier.
 */
#include "kq/component/frame/Windows.h"
#include "kq/layer/Layer.h"
#include "kq/layer/equip/EquipPage.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/reddots/RedDots.h"
#include "vtk/em/EMFunction.h"

namespace {

struct Way {
	const char* button;
	int em_function;
	// Whether the player can become stronger there at once.
	Dot dot;
	// A plain function pointer is enough because the lambdas in the table capture nothing, and it
	// lets the table be constexpr.
	void (*open)();
};

constexpr Way ways[] = {
    {"btnEquipStrengthen", EMFunction::equip_enchant, dots::equipUpgrade,
     [] { openWindow("EquipsLayer", EquipPage::Upgrade); }},
    {"btnEquipEnchant", EMFunction::role_peishi, dots::wears, [] { openWindow("RoleLayer"); }},
    {"btnEquipInlay", EMFunction::equip_xiangqian, dots::equipInlay,
     [] { openWindow("EquipsLayer", EquipPage::Inlay); }},
    {"btnHeroStrengthen", EMFunction::hero_strengthen, dots::heroGrowth, [] { openWindow("HeroesLayer"); }},
    {"btnHeroFormation", EMFunction::style, dots::styles, [] { openWindow("StyleMainView"); }},
    {"btnRole", EMFunction::skill, dots::skills, [] { openWindow("RoleSkillLayer"); }},
    {"btnEnchantress", EMFunction::beauty_chanmian, dots::beauties, [] { openWindow("BeautyMainLayer"); }},
    {"btnDailyMission", EMFunction::dailytask, dots::dailyTasks, [] { openWindow("DailyTaskLayer"); }},
};

// After a lost fight, the city shows the player eight ways to become stronger. Red dots mark those that help at once.
class AdvanceRecommandLayer : public Layer {
public:
	AdvanceRecommandLayer()
	{
		addLayout("fightUI_FailedAttention");
		for (const Way& way : ways) {
			const FunctionManager& functions = FunctionManager::getInstance();
			const bool isOpen = functions.isFunctionOpened(way.em_function);
			// A closed way is only dimmed and still takes taps, since the handler below must run
			// to tell the player about it.
			control(way.button).setBright(isOpen);
			if (isOpen) {
				RedDots::mark(control(way.button), way.dot);
			}
			// The handler keeps a reference to the row, which outlives the constructor because the
			// table is static.
			onRelease(way.button, [&way, &functions] {
				// True means that the way is closed to the player, so the screen opens only on
				// false.
				if (!functions.FunctionOpenTips(way.em_function)) {
					way.open();
				}
			});
		}
		onRelease("T_Btn_Cancel", ClickSound::Close, [this] { removeFromParent(); });
	}

private:
	void dtor() override {}
};

const ScreenEntry<AdvanceRecommandLayer> entry("AdvanceRecommandLayer");

} // namespace

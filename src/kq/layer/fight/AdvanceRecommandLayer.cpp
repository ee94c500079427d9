#include "kq/component/frame/Windows.h"
#include "kq/layer/Layer.h"
#include "kq/model/FunctionManager.h"
#include "vtk/em/EMFunction.h"

namespace {

struct Way {
	const char* button;
	int em_function;
	void (*open)();
};

// The pages of the smithy.
constexpr int strengthen = 1;
constexpr int inlay = 3;

constexpr Way ways[] = {
    {"btnEquipStrengthen", EMFunction::equip_enchant, [] { openWindow("EquipsLayer", strengthen); }},
    {"btnEquipEnchant", EMFunction::role_peishi, [] { openWindow("RoleLayer"); }},
    {"btnEquipInlay", EMFunction::equip_xiangqian, [] { openWindow("EquipsLayer", inlay); }},
    {"btnHeroStrengthen", EMFunction::hero_strengthen, [] { openWindow("HeroesLayer"); }},
    {"btnHeroFormation", EMFunction::style, [] { openWindow("StyleMainView"); }},
    {"btnRole", EMFunction::skill, [] { openWindow("RoleSkillLayer"); }},
    {"btnEnchantress", EMFunction::beauty_chanmian, [] { openWindow("BeautyMainLayer"); }},
    {"btnDailyMission", EMFunction::dailytask, [] { openWindow("DailyTaskLayer"); }},
};

// After a lost fight, the city shows the player eight ways to become stronger.
class AdvanceRecommandLayer : public Layer {
public:
	AdvanceRecommandLayer()
	{
		addLayout("fightUI_FailedAttention");
		for (const Way& way : ways) {
			const FunctionManager& functions = FunctionManager::getInstance();
			control(way.button).setBright(functions.isFunctionOpened(way.em_function));
			onRelease(way.button, [&way, &functions] {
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

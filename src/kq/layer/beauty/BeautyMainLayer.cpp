/*
 * Builds a titled screen with two tabs that share one content panel. The constructor loads the
 * layout before anything looks up controls in it, then gives each tab a callback, and both
 * callbacks end in show() with the name of a page.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

// The beauties with all that raises them, and the rooms where they earn for their lord.
class BeautyMainLayer : public Layer {
public:
	BeautyMainLayer();

private:
	void show(const char* page);

	Tabs tabs;
};

BeautyMainLayer::BeautyMainLayer()
{
	addLayout("EnchantressUI_Main");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::beauty),
	                                .guideKey = "EnchantressUI_Main+T_Btn_Back"});
	tabs.init(*this,
	          {{.button = "T_BtnEnchantress", .show = [this] { show("BeautyLayer"); }, .dot = dots::beautyGrowth},
	           {.button = "T_Btn_Reward",
	            .show = [this] { show("BeautyLingeringLayer"); },
	            .guideKey = "EnchantressUI_Main+T_Btn_Reward",
	            .em_function = EMFunction::beauty_xiushen,
	            .dot = dots::beautyRooms}});
}

void BeautyMainLayer::show(const char* page)
{
	// The old page goes before the new one is added, so the panel holds one page at a time and
	// each change of page creates its screen anew.
	engine::Widget& panel = control("Panel_Main");
	panel.removeAllChildren();
	panel.addChild(createScreen(page));
}

const ScreenEntry<BeautyMainLayer> entry("BeautyMainLayer");

} // namespace

#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/layer/Layer.h"
#include "kq/util/Screens.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

#include <string>

namespace {

// The treasures: melting for coin and for yuanbao, the treasury with what the lord wears, and the exchange of
// fragments.
class CimeliaLayer : public Layer {
public:
	CimeliaLayer();

private:
	Tab tab(const std::string& button, const char* page, Dot dot = nullptr);
	void show(const char* page);

	Tabs tabs;
};

CimeliaLayer::CimeliaLayer()
{
	addLayout("CimeliaUI_Main");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::cimelia),
	                                .guideKey = "CimeliaUI_Main+T_Btn_Back",
	                                .emTopBarInfo = EMTopBarInfo::FRAGMENT});
	tabs.init(*this, {tab("T_Btn_Make_Money", "CimeliaTongbiLayer", dots::cimeliaMelting),
	                  tab("T_Btn_Make_RMB", "CimeliaYuanbaoLayer"),
	                  tab("T_Btn_Make_Treasury", "CimeliaBaokuLayer", dots::cimeliaPlaces),
	                  tab("T_Btn_Make_Exchange", "CimeliaSuipianLayer")});
}

Tab CimeliaLayer::tab(const std::string& button, const char* page, Dot dot)
{
	return {.button = button, .show = [this, page] { show(page); }, .guideKey = "CimeliaUI_Main+" + button, .dot = dot};
}

// Pages are created when they are first shown. They stay, because they wait for replies.
void CimeliaLayer::show(const char* page)
{
	engine::Widget& panel = control("Panel_Main");
	if (!panel.find(page)) {
		panel.addChild(createScreen(page));
	}
	for (const engine::NodePtr& each : panel.children()) {
		each->setVisible(each->name == page);
	}
}

const ScreenEntry<CimeliaLayer> entry("CimeliaLayer");

} // namespace

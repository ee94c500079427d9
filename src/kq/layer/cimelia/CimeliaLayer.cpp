#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Timeline.h"

#include <string>
#include <utility>

namespace {

// The treasures: melting for coin and for yuanbao, the treasury with what the lord wears, and the exchange of
// fragments.
class CimeliaLayer : public Layer {
public:
	CimeliaLayer();

private:
	void dtor() override;
	// The names of the tab's button and of its animations contain this name.
	Tab tab(const std::string& name, const char* page, Dot dot = nullptr);
	void show(const std::string& name, const char* page);

	Tabs tabs;
	std::string shown;
};

constexpr const char* layout = "CimeliaUI_Main";

CimeliaLayer::CimeliaLayer()
{
	addLayout(layout);
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::cimelia),
	                                .guideKey = "CimeliaUI_Main+T_Btn_Back",
	                                .emTopBarInfo = EMTopBarInfo::FRAGMENT});
	tabs.init(*this,
	          {tab("Make_Money", "CimeliaTongbiLayer", dots::cimeliaMelting), tab("Make_RMB", "CimeliaYuanbaoLayer"),
	           tab("Make_Treasury", "CimeliaBaokuLayer", dots::cimeliaPlaces),
	           tab("Make_Exchange", "CimeliaSuipianLayer")});
}

void CimeliaLayer::dtor()
{
	engine::timelines().release(layout);
}

Tab CimeliaLayer::tab(const std::string& name, const char* page, Dot dot)
{
	const std::string button = "T_Btn_" + name;
	return {.button = button,
	        .show = [this, name, page] { show(name, page); },
	        .guideKey = "CimeliaUI_Main+" + button,
	        .dot = dot};
}

// Pages are created when they are first shown. They stay, because they wait for replies.
void CimeliaLayer::show(const std::string& name, const char* page)
{
	if (const std::string last = std::exchange(shown, name); !last.empty()) {
		engine::timelines().play(layout, "Animation_" + last + "_Disappear");
	}
	engine::timelines().play(layout, "Animation_" + name + "_Appear");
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

#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

enum Tab { EM_ZHAOMU = 1, EM_DAOJU, EM_LIBAO };

// The shop and the tavern in the city. Both can show each other's page.
class ShopMainLayer : public Layer {
public:
	// 0 for the usual tab, which is the item shop.
	explicit ShopMainLayer(int tab) : ShopMainLayer(tab, EM_DAOJU) {}

protected:
	ShopMainLayer(int tab, int usualTab);
};

class BarLayer : public ShopMainLayer {
public:
	explicit BarLayer(int tab) : ShopMainLayer(tab, EM_ZHAOMU) {}
};

ShopMainLayer::ShopMainLayer(int tab, int usualTab)
{
	const int shown = tab == 0 ? usualTab : tab;
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(shown == EM_ZHAOMU ? EMFunction::bar : EMFunction::shop),
	            .guideKey = "TavernUIMain+T_Btn_Back"});
	// There are no gifts yet.
	if (shown != EM_LIBAO) {
		addChild(createScreen(shown == EM_ZHAOMU ? "RecruitShopLayer" : "PropShopLayer"));
	}
}

const ScreenEntry<ShopMainLayer, int> shop("ShopMainLayer", 2);
const ScreenEntry<BarLayer, int> tavern("BarLayer", 1);

} // namespace

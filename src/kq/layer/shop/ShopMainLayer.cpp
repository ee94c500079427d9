#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/layer/Layer.h"
#include "kq/util/Screens.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

// The shop in the city.
class ShopMainLayer : public Layer {
public:
	explicit ShopMainLayer(int tab);
};

ShopMainLayer::ShopMainLayer(int)
{
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(EMFunction::shop), .guideKey = "TavernUIMain+T_Btn_Back"});
	addChild(createScreen("PropShopLayer"));
}

const ScreenEntry<ShopMainLayer, int> entry("ShopMainLayer", 2);

} // namespace

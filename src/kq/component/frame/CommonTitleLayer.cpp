#include "kq/component/frame/CommonTitleLayer.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/TopInfoBar.h"

CommonTitleLayer::CommonTitleLayer(const TitleBar& bar)
{
	addLayout("TitleUI");
	setTitle(bar.title);
	onRelease("T_Btn_Back", {ClickSound::Close, bar.guideKey}, bar.onBack);
	control("T_Panel_TopbarInfo").addChild(engine::make<TopInfoBar>(bar.emTopBarInfo));
}

CommonTitleLayer& CommonTitleLayer::addTo(engine::Node& screen, TitleBar bar)
{
	if (!bar.onBack) {
		bar.onBack = [&screen] {
			showTransitionFade(whileAlive(screen.life(), [&screen] { screen.removeFromParent(); }));
		};
	}
	const auto title = engine::make<CommonTitleLayer>(bar);
	title->control("Background").setVisible(!bar.isAboveLayout);
	screen.addChild(title, bar.isAboveLayout ? 1 : -1);
	return *title;
}

void CommonTitleLayer::setTitle(const std::string& title)
{
	control("T_Text_Title").setText(title);
}

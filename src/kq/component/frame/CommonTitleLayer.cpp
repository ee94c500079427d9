/*
 * Builds the top bar of a full screen from a TitleBar and hangs it into that screen. addTo()
 * settles the back action first, because the constructor passes it on to the button.
 */
#include "kq/component/frame/CommonTitleLayer.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/TopInfoBar.h"

CommonTitleLayer::CommonTitleLayer(const TitleBar& bar)
{
	addLayout("TitleUI");
	setTitle(bar.title);
	onRelease("T_Btn_Back", {bar.sound, bar.guideKey}, bar.onBack);
	control("T_Panel_TopbarInfo").addChild(engine::make<TopInfoBar>(bar.emTopBarInfo));
}

CommonTitleLayer& CommonTitleLayer::addTo(engine::Node& screen, TitleBar bar)
{
	if (!bar.onBack) {
		bar.onBack = [&screen] {
			// The screen may be gone when the fade calls back, so its life guards the reference.
			showTransitionFade(whileAlive(screen.life(), [&screen] { screen.removeFromParent(); }));
		};
	}
	const auto title = engine::make<CommonTitleLayer>(bar);
	if (bar.isAboveLayout) {
		// The layout has a background of its own. Taps on it must not reach what the screen covers.
		title->control("Background").setVisible(false);
		screen.addChild(engine::make<engine::ColorLayer>(engine::Color(), 0), -1);
	}
	// At 1 the bar is drawn over the layout, at -1 behind it.
	screen.addChild(title, bar.isAboveLayout ? 1 : -1);
	return *title;
}

void CommonTitleLayer::setTitle(const std::string& title)
{
	control("T_Text_Title").setText(title);
}

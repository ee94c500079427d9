/*
 * Opens a window with a web view of the news and closes it on a tap, after telling the caller.
 */
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/HotConfig.h"
#include "kq/util/Globals.h"

#include "host/WebView.h"

namespace {

// The news window. Phones show a web page in it.
class NoticeLayer : public Layer {
public:
	explicit NoticeLayer(std::function<void()> onClose);
};

} // namespace

NoticeLayer::NoticeLayer(std::function<void()> onClose)
{
	addLayout("MainScene_Announcement");
	// This address goes first; the one from the hot configuration is read only if it is empty.
	const std::string& ofVersion = globals().NOTICE_URL;
	const std::string address =
	    ofVersion.empty() ? HotConfig::getInstance().values()["host"]["noticeurl"].text() : ofVersion;
	engine::Widget& panel = control("T_Panel_Web");
	panel.addChild(webView(address, panel.contentSize()));
	onRelease("T_Btn_Cancel", ClickSound::Close, [this, onClose = std::move(onClose)] {
		// Called before the layer is removed, since removal may destroy this handler together with
		// the callback it owns. An empty callback is allowed.
		if (onClose) {
			onClose();
		}
		removeFromParent();
	});
}

static const ScreenEntry<NoticeLayer, std::function<void()>> entry("NoticeLayer");

/*
 * Builds a plain panel with the address as centred text and loads nothing; callers must handle
 * null wherever PlatformBridge reports no phone.
 */
#include "host/WebView.h"

#include "host/PlatformBridge.h"

#include "engine/Controls.h"

std::shared_ptr<engine::Widget> webView(const std::string& address, engine::Size size)
{
	if (!PlatformBridge::isPhone()) {
		return nullptr;
	}
	const auto page = engine::make<engine::Panel>();
	page->name = "WebView";
	page->setContentSize(size);
	page->setBackground({238, 236, 228});
	const auto text = engine::make<engine::Text>(address);
	text->setTextColor({40, 40, 40});
	text->setPosition({size.width / 2, size.height / 2});
	page->addChild(text);
	return page;
}

#include "kq/layer/system/NoticeLayer.h"

#include "kq/util/Screens.h"

NoticeLayer::NoticeLayer(std::function<void()> onClose)
{
	addLayout("MainScene_Announcement");
	onRelease("T_Btn_Cancel", ClickSound::Close, [this, onClose = std::move(onClose)] {
		if (onClose) {
			onClose();
		}
		removeFromParent();
	});
}

static const ScreenEntry<NoticeLayer, std::function<void()>> entry("NoticeLayer");

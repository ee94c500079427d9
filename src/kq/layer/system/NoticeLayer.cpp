#include "kq/layer/system/NoticeLayer.h"

#include "kq/util/Screens.h"

NoticeLayer::NoticeLayer(std::function<void()> onClose)
{
	addLayout("MainScene_Announcement");
	onRelease(
	    "T_Btn_Cancel",
	    [this, onClose = std::move(onClose)] {
		    if (onClose) {
			    onClose();
		    }
		    removeFromParent();
	    },
	    ClickSound::Close);
}

static const ScreenEntry<NoticeLayer, std::function<void()>> entry("NoticeLayer");

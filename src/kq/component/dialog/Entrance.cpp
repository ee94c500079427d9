/*
 * Plays a burst of light and, on the event that ends it, clears the burst and calls ShowAnimation2
 * of the derived class.
 */
#include "kq/component/dialog/Entrance.h"

#include "kq/model/SoundManager.h"
#include "kq/util/Effects.h"

#include <utility>

Entrance::Entrance()
{
	constexpr const char* ended = "zk_ui_zhaodaowujiang2";
	addLayout("TipsRecruit_Hero");
	SoundManager::getInstance().playEffect("tishi_chouquwujiang_hun");
	Utils::addEffect(control("Panel_BG"), "ui_zhaodaowujiang2", "animation", false, true, ended);
	listen(ended, [this] {
		// Sets the flag while testing it, so a repeated event does nothing.
		if (!std::exchange(isShown, true)) {
			control("Panel_BG").removeAllChildren();
			ShowAnimation2();
		}
	});
}

#pragma once

#include <functional>

// Offers to do something again that players may do only a few times a day, depending on their VIP level, such as buying
// life. If no times are left, the dialog leads to the VIP levels that allow more.
class NewTipsWnd {
public:
	// The right is a member of EmVipRight, `kind` as in Utils::calYBandAddedTimesCount. `buy` is called if the player
	// agrees and can pay.
	static void show(int em_vipRight, std::function<void()> buy, int kind = 0);
};

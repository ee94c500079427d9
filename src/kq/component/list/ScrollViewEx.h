#pragma once

#include "kq/component/list/ScrollViewAsync.h"

// A grid that has all its cells at once: for short lists, such as the places of a bag.
class ScrollViewEx : public ScrollViewAsync {
public:
	ScrollViewEx()
	{
		fillsAtOnce = true;
		roomBelow = 0;
	}
};

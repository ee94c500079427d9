#pragma once

#include "kq/layer/Layout.h"

#include <memory>

// The two pages of the recharge window.

// What players buy with real money.
std::shared_ptr<Layout> makeProductPage();
// What each VIP level allows, open at this level. It can also sell the gifts of the levels.
std::shared_ptr<Layout> makePrivilegePage(int vip, bool sellsGifts);

#pragma once

#include "kq/vo/ItemVO.h"

// An offer of the item shop or the arena shop.
struct ShopItemVO {
	// A ShopItem as the server sends it.
	explicit ShopItemVO(const engine::Value& record);

	int shopItemId;
	std::vector<ItemVO> item;
	std::vector<ItemVO> consume;
	// The price as a share of the full one.
	double discount;
	// 0 if the offer can be bought any number of times.
	int buyLimitType;
	// How often it can be bought in a day, by VIP level from 0.
	std::vector<int> vipBuyLimitTimes;
};

/*
 * Reads an offer from the server's record, decoding goods and price alike, and keeps the limits in
 * their order, since the index is the VIP level.
 */
#include "kq/vo/ShopItemVO.h"

#include "vtk/packed/BuyLimit.h"

ShopItemVO::ShopItemVO(const engine::Value& record)
    : shopItemId(record["shopItemId"].toInt()), item(Rewards::decode(record["item"])),
      consume(Rewards::decode(record["consume"])), discount(record["discount"].number(1)),
      buyLimitType(record["buyLimitType"].toInt())
{
	for (const auto& limit : unpack<packed::BuyLimit>(record["vipBuyLimitTimes"])) {
		vipBuyLimitTimes.push_back(limit.times);
	}
}

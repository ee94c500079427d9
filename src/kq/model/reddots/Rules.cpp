#include "kq/model/reddots/Rules.h"

bool dots::canPay(const DropDM& cost)
{
	if (cost.em_properties == EMProperties::COIN) {
		return cost.value1.number() <= record().coin.number();
	}
	return cost.em_properties != EMProperties::PROP || player().getPropCount(cost.value1) >= cost.value2.number();
}

#pragma once

#include "practice/Item.h"

// What goods are worth in yuanbao, for whoever has a use for them. All prices follow this scale: an offer costs about
// as much as it is worth.
double worthOf(const packed::Item& item, const PubModel& design);
double worthOf(const practice::Goods& goods, const PubModel& design);

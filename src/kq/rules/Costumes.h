#pragma once

class MorphShopDM;

// The VIP level from which the shop sells a costume.
int vipForCostume(const MorphShopDM& offer);

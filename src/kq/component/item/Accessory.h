#pragma once

#include "kq/dm/WashedWearDM.h"
#include "vtk/packed/Extra.h"

namespace engine {
class Widget;
}

// The icon of an accessory. A tap opens its tips.
void showAccessoryIcon(engine::Widget& panel, const WashedWearDM& wear, bool canclick = true);

// Shows an accessory with all its properties in a panel of the style "accessory". The level that it requires is red for
// an owner below it; by default, the owner is the player.
void fillAccessory(engine::Widget& panel, const WashedWearDM& wear, int ownerLevel = 0);

// Names an extra property of the accessory. The colour tells how close it is to the highest possible value.
void showExtraProperty(engine::Widget& label, const WashedWearDM& wear, const packed::Extra& extra);

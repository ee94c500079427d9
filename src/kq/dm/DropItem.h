#pragma once

#include "kq/dm/DropDM.h"
#include "vtk/packed/Item.h"

// A reward or price of the design data as a packed item, the form in which the servers send items. Without a count it
// is a single one. `times` multiplies the count.
packed::Item itemOf(const DropDM& drop, int times = 1);

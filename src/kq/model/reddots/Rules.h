#pragma once

#include "kq/dm/DropDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/reddots/Dots.h"
#include "vtk/em/EMFunction.h"
#include "vtk/packed/Item.h"

// What most rules of red dots read.
namespace dots {

inline const InteractUser& player()
{
	return InteractUser::getInstance();
}

inline const User& record()
{
	return player().record();
}

inline bool isOpen(int em_function)
{
	return FunctionManager::getInstance().isFunctionOpened(em_function);
}

// Whether the player has the coin, the props, the gems or the fragments of a beauty. Costs of other kinds are not
// checked.
bool canPay(const packed::Item& cost);
bool canPay(const DropDM& cost);

} // namespace dots

#pragma once

#include "engine/Value.h"
#include "kq/dm/Found.h"

#include <utility>

class PropDM;

// A stack of props in the bag.
class CountPropDM : public engine::Object {
public:
	CountPropDM() : CountPropDM(nullptr, 0, 0) {}
	CountPropDM(Found<PropDM> propDM, int packIndex, int count)
	    : propDM(std::move(propDM)), packIndex(packIndex), count(count)
	{
	}

	Found<PropDM> propDM;
	// The slot in the bag, from 1; 0 for a stack that is only shown.
	int packIndex;
	int count;
};

using PropPtr = Found<CountPropDM>;

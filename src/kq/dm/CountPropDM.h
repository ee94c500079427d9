#pragma once

#include "engine/Value.h"

#include <memory>
#include <utility>

class PropDM;

// A stack of props in the bag.
class CountPropDM : public engine::Object {
public:
	CountPropDM(std::shared_ptr<PropDM> propDM, int packIndex, int count)
	    : propDM(std::move(propDM)), packIndex(packIndex), count(count)
	{
	}

	std::shared_ptr<PropDM> propDM;
	// The slot in the bag, from 1; 0 for a stack that is only shown.
	int packIndex;
	int count;
};

using PropPtr = std::shared_ptr<CountPropDM>;

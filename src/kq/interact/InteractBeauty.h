#pragma once

#include "engine/Single.h"
#include "vtk/interact/AbsInteractBeauty.h"

class InteractBeauty : public AbsInteractBeauty {
public:
	static InteractBeauty& getInstance() { return engine::single<InteractBeauty>(); }

	// The player has closed the selection of beauties, with OK if `ifClickOk`. `beautyselect` has the numbers of the
	// selected ones.
	static constexpr std::string_view CHOOSEBUEATYLING = "CHOOSEBUEATYLING";
};

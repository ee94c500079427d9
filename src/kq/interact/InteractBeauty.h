#pragma once

#include "engine/Single.h"
#include "vtk/interact/AbsInteractBeauty.h"

class InteractBeauty : public AbsInteractBeauty {
public:
	static InteractBeauty& getInstance() { return engine::single<InteractBeauty>(); }

	// The player has left the picker: `ifClickOk`, and in `beautyselect` the numbers of the chosen ones.
	static constexpr std::string_view CHOOSEBUEATYLING = "CHOOSEBUEATYLING";
};

#pragma once

#include "vtk/pub/PubDesignGlobal.h"

#include <array>

// The lord's levels at which the slots for worn treasures open, the first slot first.
inline constexpr std::array cimeliaSlotLevels{
    PubDesignGlobal::CIMELIA_LEVEL_REQUIRE_1, PubDesignGlobal::CIMELIA_LEVEL_REQUIRE_2,
    PubDesignGlobal::CIMELIA_LEVEL_REQUIRE_3, PubDesignGlobal::CIMELIA_LEVEL_REQUIRE_4,
    PubDesignGlobal::CIMELIA_LEVEL_REQUIRE_5, PubDesignGlobal::CIMELIA_LEVEL_REQUIRE_6,
    PubDesignGlobal::CIMELIA_LEVEL_REQUIRE_7, PubDesignGlobal::CIMELIA_LEVEL_REQUIRE_8};

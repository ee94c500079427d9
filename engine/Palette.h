#pragma once

#include "engine/Geometry.h"

// The colours of controls and placeholders that are drawn without art.
namespace engine::palette {

inline constexpr Color ink{24, 22, 26};
inline constexpr Color board{44, 38, 40};
inline constexpr Color lacquer{92, 52, 44};
inline constexpr Color bronze{168, 132, 82};
inline constexpr Color gold{236, 204, 130};
inline constexpr Color jade{86, 146, 118};
inline constexpr Color paper{238, 228, 206};
inline constexpr Color mist{170, 162, 152}; // secondary texts
inline constexpr Color ash{126, 120, 116};  // what can't be used

} // namespace engine::palette

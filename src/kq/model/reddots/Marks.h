#pragma once

#include "engine/Node.h"

// Red dots and effects that draw the player's eye to a control.
namespace Utils {

// Adds or removes a red dot. `place` is its lower left corner as a share of the control's width and height.
inline constexpr engine::Point usualDot{0.6, 0.55};
void setReddot(engine::Node& control, bool isOn = true, engine::Point place = usualDot);

// Adds a looping effect (EMEffectType) around the control. A control has either an effect or a red dot.
void setEffect(engine::Node& control, int em_effectType);
// Removes the effect or the red dot.
void removeEffect(engine::Node& control);

// Plays an effect over the control once, for example after a level has been gained.
void setChangeEffect(engine::Node& control, int em_effectType);

} // namespace Utils

#pragma once

#include "engine/Node.h"

#include <optional>

// Red dots and effects that draw the player's eye to a control.
namespace Utils {

// Adds or removes a red dot in the upper right corner of the control. For another place, give the dot's lower left
// corner as a share of the control's width and height.
void setReddot(engine::Node& control, bool isOn = true, std::optional<engine::Point> place = {});

// Adds a looping effect (EMEffectType) around the control. A control has either an effect or a red dot.
void setEffect(engine::Node& control, int em_effectType);
// Removes the effect or the red dot.
void removeEffect(engine::Node& control);

// Plays an effect over the control once, for example after a level has been gained.
void setChangeEffect(engine::Node& control, int em_effectType);

} // namespace Utils

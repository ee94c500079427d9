#pragma once

#include "api/EventProtocol.h"
#include "kq/layer/Layer.h"

#include <memory>

// Lets the player choose heroes, equipment or treasures, as many as the purpose allows. His choice is the event
// PROPS_SELECTED of this screen.
class SelectLayer : public Layer, public EventProtocol {
public:
	// `heroes` lists the chosen things, whatever they are: LevelHeroDM, LevelEquipDM or LevelCimeliaDM. `currentselect`
	// is the purpose followed by their kind, such as "2HEROESSELECTED".
	static constexpr std::string_view PROPS_SELECTED = "PROPS_SELECTED";

	// The lists have the numbers of the things that are chosen already, and of heroes who must not be chosen.
	static std::shared_ptr<SelectLayer> create(int em_selectType, const engine::Value& chosen = {},
	                                           const engine::Value& spared = {});
};

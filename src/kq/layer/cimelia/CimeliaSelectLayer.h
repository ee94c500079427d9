#pragma once

#include "api/EventProtocol.h"
#include "kq/layer/Layer.h"
#include "kq/layer/cimelia/CimeliaChoice.h"

#include <string_view>
#include <vector>

// A full screen on which the player chooses treasures from the bag. His choice is the event CIMELIA_SELECTED.
class CimeliaSelectLayer : public Layer, public EventProtocol {
public:
	// `heroes` lists the chosen treasures (LevelCimeliaDM).
	static constexpr std::string_view CIMELIA_SELECTED = "CIMELIA_SELECTED";

	explicit CimeliaSelectLayer(int maxSelectAble);

	// Leaves out one treasure, if it is given, and marks those that are chosen already.
	void setHeros(const CimeliaPtr& mainItem, std::vector<CimeliaPtr> selected = {});

private:
	void arrange();
	void send();

	std::vector<CimeliaPtr> cimelias;
	CimeliaChoice choice;
	bool sortsByLevel = true;
};

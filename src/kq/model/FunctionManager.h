#pragma once

#include "api/EventProtocol.h"
#include "engine/Single.h"

#include <vector>

// Tells which features (EMFunction) the player may use. Main missions unlock them: a feature opens when the player
// moves on to the mission after the one that lists it. The mystery shop and the melee are open while their activities
// run.
class FunctionManager : public EventProtocol {
public:
	static FunctionManager& getInstance() { return engine::single<FunctionManager>(); }

	// The features `emFunctions` have been unlocked and should be announced.
	static constexpr std::string_view FUNCTION_OPEN = "FunctionManager.FUNCTION_OPEN";

	bool isFunctionOpened(int em_function) const;
	// The level of the mission that unlocks the feature.
	int getOpenLevel(int em_function) const;
	// Returns true if the feature is locked or needs a higher level, and tells the player so.
	bool FunctionOpenTips(int em_function) const;

	// The next feature that missions will unlock, or 0.
	int getNextOpenFunction() const;
	// The features that the latest finished mission unlocks and that are worth an announcement.
	std::vector<int> getFunctionsFromMission() const;
	// Announces those that the player doesn't have yet. Returns false if there are none.
	bool start();
	void startOpenFunctions(const std::vector<int>& em_functions);
};

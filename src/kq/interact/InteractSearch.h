#pragma once

#include "engine/Single.h"
#include "vtk/interact/AbsInteractSearch.h"

class InteractSearch : public AbsInteractSearch {
public:
	static InteractSearch& getInstance() { return engine::single<InteractSearch>(); }

	void loadElfInfosResponse(const engine::Value& em_error, const engine::Value& elfInfos) override;
	// Also raises the event of doSearch, so that screens need only one listener for both searches.
	void doSearchAreaResponse(const engine::Value& em_error, const engine::Value& rewards,
	                          const engine::Value& elfInfo) override;
};

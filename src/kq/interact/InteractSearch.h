#pragma once

#include "engine/Single.h"
#include "vtk/interact/AbsInteractSearch.h"

class InteractSearch : public AbsInteractSearch {
public:
	static InteractSearch& getInstance() { return engine::single<InteractSearch>(); }

	void loadElfInfosResponse(const engine::Value& em_error, const engine::Value& elfInfos) override;
	// A search in one area ends like any other.
	void doSearchAreaResponse(const engine::Value& em_error, const engine::Value& rewards,
	                          const engine::Value& elfInfo) override;
};

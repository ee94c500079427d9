#pragma once

#include "kq/layer/Layer.h"
#include "kq/layer/cimelia/CimeliaGrid.h"

#include <vector>

// The base of both melting pages: a pool with the treasures that melting has brought. A tap on one shows its card; a
// long press moves it into the bag at once.
class MeltingLayer : public Layer {
protected:
	struct Pool {
		std::vector<CimeliaPtr> (*cimelias)();
		Request (*pickUp)(int place);
		Request (*pickUpAll)();
		// Whether a long press picks up junk, which becomes coin, even if the bag is full.
		bool takesJunkAlways = false;
	};

	MeltingLayer(std::string_view layout, const Pool& pool, const std::string& guideKey = "");

	void showPool() { grid.show(pool.cimelias()); }

private:
	void pickUp(const CimeliaPtr& cimelia);
	void pickUpAll();
	static void onPickedUp(const Event& reply);

	const Pool pool;
	CimeliaGrid grid;
};

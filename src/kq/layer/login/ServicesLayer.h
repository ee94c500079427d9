#pragma once

#include "kq/component/ScrollViewAsync.h"
#include "kq/layer/Layer.h"

// The game servers, ten to an area: areas on the left, the servers of one area on the right.
class ServicesLayer : public Layer {
public:
	ServicesLayer();

private:
	void UpdateLeftView();
	void UpdateRightView();
	void updateUnit(engine::Widget& cell, const engine::Value& server);
	void choose(const engine::Value& server);
	void Close();

	int areaIndex;
	std::unique_ptr<ScrollViewAsync> scrollViewAsync;
};

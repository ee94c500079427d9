#pragma once

#include "kq/component/ScrollViewAsync.h"
#include "kq/layer/Layer.h"

// The game servers, ten to an area: areas on the left, the servers of one area on the right. The one that the player
// chooses is remembered.
class ServicesLayer : public Layer {
public:
	explicit ServicesLayer(std::function<void()> onClose);

private:
	void UpdateLeftView();
	void UpdateRightView();
	void updateUnit(engine::Widget& cell, const engine::Value& server);
	void Close();

	const std::function<void()> onClose;
	int areaIndex;
	ScrollViewAsync scrollViewAsync;
};

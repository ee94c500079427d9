#pragma once

#include "kq/layer/Layer.h"

// The news of the game, a page of the web where the phone can show one.
class NoticeLayer : public Layer {
public:
	explicit NoticeLayer(std::function<void()> onClose);
};

#pragma once

#include "kq/layer/Layer.h"

// A guide explains something. Each tap shows the next line.
class GuideNpcTalkLayer : public Layer {
public:
	explicit GuideNpcTalkLayer(engine::Value talks);

private:
	void dtor() override;
	void showNextTalk();

	const engine::Value talks;
	int talkIndex = 0; // the number of the line that is shown
};

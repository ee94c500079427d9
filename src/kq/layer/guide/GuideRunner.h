#pragma once

#include "kq/dm/Found.h"
#include "kq/layer/Layer.h"

#include <string>
#include <string_view>
#include <vector>

class GuideDM;
class GuideStepDM;

// Runs guides one after another. kq/model/GuideHandler.h describes what they do.
class GuideRunner : public Layer {
public:
	explicit GuideRunner(std::vector<int> guideIds);

	// Starts the next guide, unless one is running. After the last one it removes itself.
	void startDoGuideOneByOne();

private:
	void doSteps();
	void doStep();
	void happened(int guideCondition, std::string_view what);
	void endGuide();
	void giveUp(const std::string& reason);
	void finishGuide() const;

	void waitForEvent(double seconds = 0);
	void show(engine::NodePtr next);

	const std::vector<int> guideIds;
	std::size_t guideIndex = 0; // of the next guide
	Found<GuideDM> guide;
	Found<GuideStepDM> step;
	int stepIndex = 0; // the number of the current step
	// What the current step shows.
	engine::NodePtr layer;
};

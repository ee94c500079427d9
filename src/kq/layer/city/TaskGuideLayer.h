#pragma once

#include "kq/dm/Rows.h"
#include "kq/layer/Layer.h"

#include <functional>

class City;
class MissionsDM;
class TalksDM;

// The talk about the current main mission. Each tap shows the next line. With the last one comes a box with the
// mission's goal and rewards, and the tap after that accepts or completes the mission.
class TaskGuideLayer : public Layer {
public:
	TaskGuideLayer(City& city, std::function<void()> ended);

private:
	void dtor() override;
	void toNextTalk();
	void showNextTalk();
	void showTalk(const TalksDM& line);
	void showTaskReward();
	void finish();

	City& city;
	const std::function<void()> ended;
	const Found<MissionsDM> mission;
	const bool isOffered;
	const Rows<TalksDM> lines;
	int talkIndex = 0; // the number of the line that is shown
	bool isOver = false;
};

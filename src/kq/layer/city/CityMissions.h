#pragma once

#include "kq/layer/Layer.h"

#include <memory>

class City;
class TaskGuideLayer;

// Leads the player through the main missions: it marks the persons in the city who have one, lets the lord walk to them
// and opens the talks.
class CityMissions : public Layer {
public:
	// The interface above the city is hidden during a talk.
	CityMissions(City& city, engine::NodePtr interface);

private:
	void updateTaskState();
	void guideMission();
	void showGuideDialogue();
	void celebrateHeroes(const Event& reply);
	void endGuideDialogue();

	City& city;
	const engine::NodePtr interface;
	std::shared_ptr<TaskGuideLayer> dialogue;
	int marked = 0;    // the person with a mark
	int discussed = 0; // the mission of the latest talk
};

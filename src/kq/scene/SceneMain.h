#pragma once

#include "kq/scene/Scene.h"

#include <memory>

class City;

// The main city, to which every login and every fight leads. The player's lord walks there among other players, and the
// interface above it leads to all features.
class SceneMain : public Scene {
public:
	SceneMain();

private:
	void onEnter() override;
	void listenToGuild();
	void addInterface();
	void arrive();
	// What the player has done in activities, such as trials, is forgotten when the game day ends.
	void loadActivityDatas();

	void showOtherRoles(const Event& reply);
	void greet();
	void celebrateLevels();
	static void playLevelUpAnimation();

	const std::shared_ptr<City> city;
	std::int64_t dayEnds = 0;
};

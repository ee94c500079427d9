#pragma once

class ZKGameScene;

// Values that screens leave for each other.
class SharedValues {
public:
	// This part of DataWarehouse, for files that DataWarehouse itself needs.
	static SharedValues& getInstance();

	// The main city while the player is in it.
	ZKGameScene* sceneMain = nullptr;
	// The city shows the melee.
	bool isShowActivityMelee = false;
};

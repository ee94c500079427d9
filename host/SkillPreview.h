#pragma once

#include "host/Warrior.h"

#include "engine/Node.h"

#include <memory>

class Fight;
class FightStage;

// Shows how a hero uses his skill: he stands among soldiers who never fall.
class SkillPreview : public engine::Layer {
public:
	SkillPreview();
	~SkillPreview() override;

	void displayWuJiang(const FighterRecord& hero);
	// The hero on show uses his skill.
	void skillWuJiang();

private:
	void advance(double elapsed);

	std::unique_ptr<Fight> fight;
	std::shared_ptr<FightStage> stage;
};

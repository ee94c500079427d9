#pragma once

#include "kq/dm/Found.h"
#include "kq/interact/Trials.h"
#include "kq/layer/Layer.h"

#include <string>

class ActivityDM;
class HeroFightDM;
class HeroFightSublevels;

// The screen of a trial: its difficulties, what they bring, and how often the player can still fight today.
class TrialLayer : public Layer {
protected:
	TrialLayer(int em_activityCopy, const std::string& layout);

	// Fills the panel with the chapter's opponent and what its first difficulty brings.
	static void addDetails(engine::Node& panel, const HeroFightDM& chapter);
	// Lets the player fight in the chapter whose details are in this panel.
	void showChapter(int number, engine::Node& panel);
	void showRewards(const HeroFightSublevels& difficulty);
	virtual void choose(const Found<HeroFightSublevels>& difficulty);

	const Trial trial;
	const std::string layout;

private:
	void showDifficulty(const Found<HeroFightSublevels>& difficulty, const std::string& place);
	void refresh();
	void buyFights();
	void offerFights();

	int chapter = 0;
	engine::Node* details = nullptr;
	// Null while the chapter is closed.
	Found<ActivityDM> activity;
};

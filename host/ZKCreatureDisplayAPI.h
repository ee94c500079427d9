#pragma once

#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

// The figure of a creature, with its origin at its feet. The skeleton's name decides who it is; a black tint turns it
// into a silhouette.
class CreatureFigure : public engine::Node {
public:
	explicit CreatureFigure(std::string_view skeleton);

	void setSkeleton(std::string_view name);
	const std::string& skeleton() const { return who; }
	void lookLeft(bool left) { looksLeft = left; }

	// Plays a movement of host/Poses.h. Names with a number, such as "attack1" or "skill_2_5", are different strikes
	// with the figure's weapon. The callback is called at the end; walking and the like go on until the next call.
	void play(std::string_view name, std::function<void()> ended = nullptr);
	// Turns nearly white for a moment, as "hit" does.
	void flash() { shining = 0; }

	void draw(engine::Canvas& canvas) const override;

private:
	void advance(double elapsed);

	std::string who;
	bool looksLeft = false;
	std::string movement = "stand";
	double passed = 0;  // since the movement began
	double shining = 1; // since the latest flash
	std::function<void()> ended;
};

class ZKCreatureDisplayAPI {
public:
	static std::shared_ptr<CreatureFigure> createWithName(std::string_view skeleton);
	// Paints a figure in the background that appears soon, so that its first frame takes no longer than others.
	static void prepare(std::string_view skeleton);
};

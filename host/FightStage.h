#pragma once

#include "host/FightCombat.h"

#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

class Fight;
class FightFigure;
class FlyingTexts;

// The field of a fight with everybody on it. The lord goes where the player taps, and attacks the opponent whom he
// taps.
class FightStage : public engine::Layer {
public:
	FightStage(Fight& fight, std::string_view place);

	// The spirit that flies beside the lord; "" for none.
	void setPet(std::string_view skeleton);
	// Shows what has happened since the last call.
	void show(const std::vector<FightEvent>& events);
	// Lets an item jump out of whoever has dropped it, and fly to the lord.
	void drop(int who, std::string_view icon);
	// Shows the words above the fighter's head for a while.
	void say(int who, std::string_view words, std::function<void()> ended);
	void setObeys(bool on) { obeys = on; }

	bool takesTouches() const override { return obeys; }
	bool takesQuickTaps() const override { return true; }
	void touch(engine::TouchPhase phase, engine::Point point) override;

private:
	// Moves the view along with an automatic fight, so that it doesn't end up at the edge of the window. While the
	// player gives the orders, the field stays still under his finger.
	void followFighters();
	// The foremost opponent whose figure covers this place on the field, or null.
	const Fighter* opponentAt(engine::Point place) const;
	void handle(const FightEvent& event);
	void add(const Fighter& fighter);
	void shoot(const Fighter& archer, const Fighter& target);
	void showSkill(const Fighter& user, const Fighter& target);
	// `side` is -1 for effects to the left.
	void showEffect(std::string_view action, engine::Point place, double side);
	void later(double delay, std::function<void()> show);
	void showHit(const FightEvent& event);
	// Plays an effect from where it happens on the field.
	static void playEffect(std::string_view name, engine::Point place);

	Fight& fight;
	const std::shared_ptr<engine::Node> land;  // everything that the view moves over
	const std::shared_ptr<engine::Node> field; // the ground of the fight, on the land
	const std::shared_ptr<FlyingTexts> texts;
	std::vector<std::shared_ptr<FightFigure>> figures; // by the ids of the fighters
	double followedAt = 0;                             // the time of the fight up to which the view has followed it
	bool obeys = true;
	bool isSteering = false;
};

#pragma once

#include "engine/Node.h"

#include <memory>
#include <string>
#include <string_view>

class CreatureFigure;
struct Fighter;

// Somebody on the stage of a fight, with a bar of hit points. Only those who matter have their names shown.
class FightFigure : public engine::Node {
public:
	explicit FightFigure(const Fighter& fighter);

	// Shows where the fighter is and what he does. The strikes and what follows are events, and told separately.
	void follow(const Fighter& fighter);
	void strike();
	void flinch();
	void fall();
	void flee();
	void cheer();

	engine::Point middle() const;
	// Above the name.
	engine::Point head() const;
	bool contains(engine::Point place) const;

	void draw(engine::Canvas& canvas) const override;

private:
	void move(std::string_view movement);
	void vanish();
	void setPale(bool on);

	const std::shared_ptr<CreatureFigure> figure;
	const std::shared_ptr<engine::Node> title;
	const bool isOwn;
	const bool isBuilding;
	const bool isSoldier;
	std::string moves; // what it does until something else happens
	double health = 1; // the share of the hit points
	int strikes = 0;
};

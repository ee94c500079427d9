#pragma once

#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

class CreatureFigure;

// Somebody on the streets of the city, with a name and perhaps a sign over the head. The position is that of the feet.
class Walker : public engine::Node {
public:
	struct Pace {
		std::string_view movement;
		double speed; // in points per second
	};
	static constexpr Pace strolling{"walk", 80};
	static constexpr Pace hurrying{"run", 270};

	Walker(std::string_view skeleton, const Pace& pace);

	const Pace& pace;

	void setSkeleton(std::string_view skeleton);
	void setTitle(std::string_view title, engine::Color color);
	// A sign of drawings/signs.json; "" removes it. Somebody who speaks has another one meanwhile.
	void setSign(std::string_view newSign);
	bool hasSign() const { return !sign.empty(); }
	void setSpeaking(bool on);
	// Whether a tap there is meant for this person.
	bool contains(engine::Point place) const;
	// Lets the figure fly above its shadow.
	void setHeight(double height);
	void lookAt(engine::Point place);
	bool looksLeft() const { return isTurned; }

	// Goes straight to the place. The callback is called on arrival, unless another call has changed the goal.
	void walkTo(engine::Point place, std::function<void()> arrived = nullptr);
	bool isWalking() const { return walks; }
	void advance(double elapsed);

	void draw(engine::Canvas& canvas) const override;

private:
	void setWalking(bool on);
	void showSign();

	const std::shared_ptr<CreatureFigure> figure;
	std::string sign;
	bool speaks = false;
	engine::Point goal;
	std::function<void()> arrived;
	bool walks = false;
	bool isTurned = false;
};

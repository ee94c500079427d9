#pragma once

#include "engine/Node.h"

#include <memory>
#include <string>
#include <string_view>

// The figure of a creature, with its origin at its feet. The skeleton's name decides its colour; a black tint turns it
// into a silhouette.
class CreatureFigure : public engine::Node {
public:
	explicit CreatureFigure(std::string_view skeleton);

	std::string skeleton;

	void draw(engine::Canvas& canvas) const override;

private:
	double passed = 0;
};

class ZKCreatureDisplayAPI {
public:
	static std::shared_ptr<CreatureFigure> createWithName(std::string_view skeleton);
};

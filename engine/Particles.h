#pragma once

#include "engine/Node.h"
#include "engine/Value.h"

#include <random>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A particle effect such as fire, smoke or sparks, described by a property list. Shows nothing if the list is missing.
class Particles : public Node {
public:
	explicit Particles(std::string_view plist);

	std::size_t count() const { return particles.size(); }

	void draw(Canvas& canvas) const override;

private:
	struct Particle {
		Point place;
		Point speed;
		double size;
		double age;
		double lifespan;
	};
	// At the start or at the end of a particle's life.
	struct Look {
		double size;
		Color color;
		double opacity;
	};

	void step(double elapsed);
	Particle emit();
	double number(const char* name) const;
	// A random number around the one of this name, within the variance given in the list.
	double chosen(const char* name);
	Look look(const std::string& time) const;

	Value plan;
	std::size_t most;
	double duration;
	Point gravity;
	Look start;
	Look end;

	double passed = 0;
	double due = 0;
	std::vector<Particle> particles;
	// A generator of its own, so that effects don't change the random numbers of the game.
	std::minstd_rand chance;
};

} // namespace engine

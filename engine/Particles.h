#pragma once

#include "engine/Node.h"
#include "engine/Value.h"

#include <random>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Fire, smoke and sparks: many small spots that rise from one place, change their colour and fade, as a property list
// describes them. Of a missing list nothing is to be seen.
class Particles : public Node {
public:
	explicit Particles(std::string_view plist);

	// Those that are on their way.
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
	// What a particle has at the start or at the end of its life.
	struct Look {
		double size;
		Color color;
		double opacity;
	};

	void step(double elapsed);
	Particle emit();
	double number(const char* name) const;
	// Around the number of this name, as far away from it as the list allows.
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
	// Its own chance, so that the game's comes out the same with and without it.
	std::minstd_rand chance;
};

} // namespace engine

/*
 * Runs a particle effect whose settings come from a property list. The constructor reads the list
 * and registers a step for every frame. Each step ages and moves the particles, drops those that
 * have outlived their lifespan and then emits new ones, while draw() only reads them and blends
 * each between its start and its end look by its age.
 */
#include "engine/Particles.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"
#include "engine/Files.h"
#include "engine/PropertyList.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

namespace {

Value readPlan(std::string_view plist)
{
	const auto text = files().read(plist);
	return text ? readPropertyList(*text) : Value();
}

} // namespace

// The later members are computed from the plan through number() and look(), so the class must keep
// declaring the plan before them.
Particles::Particles(std::string_view plist)
    : plan(readPlan(plist)), most(static_cast<std::size_t>(std::clamp(number("maxParticles"), 0.0, 1000.0))),
      duration(number("duration")), gravity{number("gravityx"), number("gravityy")}, start(look("start")),
      end(look("finish"))
{
	run(everyFrame([this](double elapsed) { step(elapsed); }), ownTag - 1);
}

double Particles::number(const char* name) const
{
	constexpr double largest = 100000;
	return std::clamp(plan[name].number(), -largest, largest);
}

// With an angle of 90 and a variance of 10, the result lies between 80 and 100.
double Particles::chosen(const char* name)
{
	const double variance = number((std::string(name) + "Variance").c_str());
	return number(name) + variance * std::uniform_real_distribution(-1.0, 1.0)(chance);
}

Particles::Look Particles::look(const std::string& time) const
{
	const auto channel = [&](const char* name) {
		return std::clamp(number((time + "Color" + name).c_str()), 0.0, 1.0) * 255;
	};
	const auto light = [&](const char* name) { return static_cast<int>(channel(name)); };
	return {number((time + "ParticleSize").c_str()), {light("Red"), light("Green"), light("Blue")}, channel("Alpha")};
}

Particles::Particle Particles::emit()
{
	const auto around = [this](const char* variance) {
		return number(variance) * std::uniform_real_distribution(-1.0, 1.0)(chance);
	};
	const double angle = chosen("angle") * std::numbers::pi / 180;
	const double speed = chosen("speed");
	// A lifespan above zero keeps the division in draw() defined.
	constexpr double shortest = 0.05;
	return {.place = {around("sourcePositionVariancex"), around("sourcePositionVariancey")},
	        .speed = {speed * std::cos(angle), speed * std::sin(angle)},
	        .size = chosen("startParticleSize"),
	        .age = 0,
	        .lifespan = std::max(shortest, chosen("particleLifespan"))};
}

void Particles::step(double elapsed)
{
	for (Particle& particle : particles) {
		particle.age += elapsed;
		particle.speed = particle.speed + gravity * elapsed;
		particle.place = particle.place + particle.speed * elapsed;
	}
	// Removing old particles before the frame is drawn keeps the share of life that draw()
	// computes below 1.
	std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifespan; });
	passed += elapsed;
	// A negative duration never ends. After the end, particles that are already there still move
	// and age, because only the emission below is skipped.
	if (duration >= 0 && passed > duration) {
		return;
	}
	// At this rate the maximum number is reached if every particle lives for the average time.
	const double lifespan = std::max(0.05, number("particleLifespan"));
	// With at most 100 particles, an average life of 2 seconds and a frame of 0.1 seconds, 5 more
	// are due. Fractions are kept for the next frame.
	due = std::min(due + elapsed * static_cast<double>(most) / lifespan, static_cast<double>(most));
	// What is due is used up even when there is no room for it, so that no burst follows later.
	for (; due >= 1; --due) {
		if (particles.size() < most) {
			particles.push_back(emit());
		}
	}
}

void Particles::draw(Canvas& canvas) const
{
	for (const Particle& particle : particles) {
		const double done = particle.age / particle.lifespan;
		const auto between = [done](double from, double to) { return from + (to - from) * done; };
		const auto light = [&](int from, int to) { return static_cast<int>(between(from, to)); };
		const double size = between(particle.size, end.size);
		if (size <= 0) {
			continue;
		}
		const Color now{light(start.color.red, end.color.red), light(start.color.green, end.color.green),
		                light(start.color.blue, end.color.blue)};
		canvas.fill({particle.place.x - size / 2, particle.place.y - size / 2, size, size}, now,
		            between(start.opacity, end.opacity), size / 2);
	}
}

} // namespace engine

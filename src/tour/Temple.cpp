#include "tour/Tour.h"

namespace {

const TourStop youngTemple([](Tour& tour) {
	tour.play("lv26");
	tour.open("StyleMainView");
	tour.wait(0.5);
	tour.picture("StyleMainView with locked halls");
	tour.open("StyleHeroesList");
	tour.wait(1);
	tour.picture("StyleHeroesList of a beginner");
});

} // namespace

#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"

#include "vtk/Packed.h"
#include "vtk/em/EMHeroQuality.h"

namespace {

const TourStop first([](Tour& tour) {
	tour.play("lv10-busy");
	tour.open("BeautyMainLayer");
	tour.wait(1);
	tour.picture("BeautyMainLayer with a beauty to summon");
});

const TourStop young([](Tour& tour) {
	tour.play("lv16");
	tour.open("BeautyMainLayer");
	tour.wait(1);
	tour.picture("BeautyMainLayer with few beauties");
});

const TourStop finished([](Tour& tour) {
	tour.play("lv60");
	auto beauties = unpack<packed::Beauty>(InteractUser::getInstance().user->beauty);
	for (packed::Beauty& beauty : beauties) {
		beauty.em_heroQuality = EMHeroQuality::ORANGE_2;
		beauty.lingerTimes = 400;
	}
	InteractUser::getInstance().user->beauty = pack(beauties);
	tour.open("BeautyMainLayer");
	tour.wait(1);
	tour.picture("BeautyMainLayer with everything reached");
});

} // namespace

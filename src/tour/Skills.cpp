/*
 * Pictures the skill and morph screens of the same player in two separate stops, so that neither
 * depends on the other's taps.
 */
#include "tour/Tour.h"

namespace {

const TourStop beginner([](Tour& tour) {
	tour.play("lv10");
	tour.open("RoleSkillLayer");
	tour.wait(0.5);
	tour.picture("RoleSkillLayer of a young player");
	tour.tap("T_Btn_Skill_1_1");
	tour.wait(0.5);
	tour.picture("SkillDetialLayer");
});

const TourStop costumes([](Tour& tour) {
	tour.play("lv10");
	tour.open("MorphLayer");
	tour.wait(0.5);
	tour.picture("MorphLayer of a young player");
});

} // namespace

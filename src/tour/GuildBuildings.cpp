/*
 * Shows tabs 2 to 4 of the guild's screen, closing it after each, and then the result of a
 * donation.
 */
#include "tour/Tour.h"

namespace {

const TourStop buildings([](Tour& tour) {
	tour.play("lv60-busy");
	// Only the first pair spells out its type; the others take it from there.
	for (const auto& [tab, name] : {std::pair(2, "its beast"), {3, "its skills"}, {4, "its shop"}}) {
		tour.open("GuildLayer", tab);
		tour.wait(1);
		tour.picture(std::string("GuildLayer with ") + name);
		tour.tap("GuildLayer/T_Btn_Back");
		tour.wait(0.5);
	}
	tour.open("GuildContributionLayer");
	tour.wait(0.5);
	tour.tap("T_Btn_RMBContribute_1");
	tour.wait(3);
	tour.picture("GuildContributionLayer after a donation");
});

} // namespace

/*
 * Opens the preparation of a guild battle and shows the ranks behind Btn_Under.
 */
#include "kq/interact/InteractGuildBattle.h"
#include "tour/Tour.h"

namespace {

const TourStop siege([](Tour& tour) {
	tour.play("lv60");
	tour.open("GuildFightPrepare");
	tour.wait(1);
	tour.tap("Btn_Under");
	tour.wait(1);
	tour.picture("GuildFightPrepare with its ranks");
});

} // namespace

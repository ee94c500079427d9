/*
 * Pictures the halls in three states: locked, with a complete relation and with everything
 * awakened. The last state is made by hand in the player's record.
 */
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "tour/Tour.h"

#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "vtk/packed/Id.h"

namespace {

const TourStop young([](Tour& tour) {
	tour.play("lv26");
	tour.open("StyleMainView");
	tour.wait(0.5);
	tour.picture("StyleMainView with locked halls");
});

const TourStop busy([](Tour& tour) {
	tour.play("lv60-busy");
	tour.open("StyleFightAndWakeLayer", PubModel::getInstance().getStyle(3));
	tour.wait(1);
	tour.picture("StyleFightAndWakeLayer with a complete relation");
});

const TourStop finished([](Tour& tour) {
	tour.play("lv60");
	std::vector<packed::Id> awake;
	// Packs the ids of all relations of style 1 as the server would send them. This replaces the
	// whole field, so it holds no other ids, and it must happen before the layer opens.
	for (const auto& relation : PubModel::getInstance().getStyle(1)->relations) {
		awake.push_back({relation->id});
	}
	InteractUser::getInstance().user->hero_style = pack(awake);
	tour.open("StyleFightAndWakeLayer", PubModel::getInstance().getStyle(1));
	tour.wait(1);
	tour.picture("StyleFightAndWakeLayer with everything awakened");
});

} // namespace

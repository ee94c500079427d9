/*
 * Three stops show the page of the lord, his bag and his accessories. Where a screen needs a
 * certain piece, the stop takes it from the player's data, so the account must have one.
 */
#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/WashedWearDM.h"
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"
#include "vtk/em/EMWear.h"

namespace {

const TourStop youngLord([](Tour& tour) {
	tour.play("lv6");
	tour.wait(4);
	tour.open("RoleLayer");
	tour.wait(2);
	tour.picture("RoleLayer of a young player");
	tour.tap("T_btnItems");
	tour.wait(1);
	tour.picture("RolePackageItems of a young player");
});

const TourStop richLord([](Tour& tour) {
	tour.play("lv60-busy");
	tour.wait(4);
	tour.open("RoleLayer");
	tour.wait(2);
	tour.picture("RoleLayer");
	tour.tap("T_Btn_Equipment");
	tour.wait(2);
	tour.picture("RoleLayer with equipment");
	// Takes whichever piece comes first in the bag, which therefore must not be empty.
	tour.open("EquipDetail", InteractUser::getInstance().getItems().equips.begin()->second);
	tour.wait(0.5);
	tour.picture("EquipDetail of a piece in the bag");
	// The details lie above RoleLayer, so they are closed before its button is tapped.
	tour.tap("EquipDetail/T_Btn_Cancel");
	tour.wait(0.3);
	tour.tap("T_btnDescription");
	tour.wait(0.3);
	tour.picture("RoleLayer with properties");
});

const TourStop accessories([](Tour& tour) {
	tour.play("lv60");
	tour.wait(4);
	const InteractUser& player = InteractUser::getInstance();
	// best is the piece that the lord wears in this place, and good is the first in the list by
	// power, which needs at least one entry.
	const WearPtr best = player.getUsedWear(EMWear::FAZAN);
	const WearPtr good = player.getWearsByPower().front();
	const auto show = [&tour](const char* screen, const WearPtr& worn, const WearPtr& other) {
		tour.open(screen, worn, other);
		tour.wait(0.5);
		tour.picture(screen);
	};
	show("WearDetail", good, best);
	show("WearTransferLayer", good, best);
	// The order of the pieces is turned round here: the worn one comes first, while the two
	// screens above get it second.
	show("WearWashLayer", best, good);
	// A property is chosen on the left side before the button is pressed.
	tour.tap("Panel_Info_L/T_Panel_Property_2");
	tour.tap("T_Btn_Transfer");
	tour.wait(2);
	tour.picture("WearWashLayer with the running light");
	// The light is still running in the picture above. WashCompleteLayer then opens without
	// another tap.
	tour.waitFor("WashCompleteLayer");
	tour.wait(0.5);
	tour.picture("WashCompleteLayer");
});

} // namespace

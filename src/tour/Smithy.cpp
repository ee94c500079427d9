/*
 * Pictures EquipsLayer in its tabs and states. Two stops share visitSmithy, which walks through
 * the tabs for the player it is given, and the others show a beginner, a choice of enchantments
 * and a piece being improved. The names of the shared pictures end with the player, because the
 * album names its files after them and the second walk would otherwise replace the first.
 */
#include "tour/Tour.h"
#include "vtk/em/EMEquip.h"

namespace {

void visitSmithy(Tour& tour, const std::string& player)
{
	tour.play(player);
	tour.open("EquipsLayer");
	// The first call needs no tap, because the layer opens with strengthening. Each later call
	// follows the tap that changes the tab.
	const auto show = [&](const char* what) {
		tour.wait(0.5);
		tour.picture("EquipsLayer " + std::string(what) + " of " + player);
	};
	show("strengthening");
	tour.tap("T_Btn_Enchant");
	show("enchanting");
	tour.tap("T_Btn_RiseStar");
	show("inlaying");
	tour.tap("T_Btn_Compose");
	show("composing books");
	tour.tap("T_Btn_Gems");
	show("composing gems");
}

const TourStop beginner([](Tour& tour) {
	tour.play("lv4");
	tour.open("EquipsLayer");
	tour.wait(0.5);
	tour.picture("EquipsLayer of a beginner");
});

const TourStop young([](Tour& tour) { visitSmithy(tour, "lv20"); });
const TourStop rich([](Tour& tour) { visitSmithy(tour, "lv60-busy"); });

// A lord who has just drawn a new pair of properties for a piece that had one.
const TourStop enchanting([](Tour& tour) {
	tour.play("lv60-busy");
	tour.open("EquipsLayer", 2);
	tour.wait(0.5);
	tour.tap("T_Btn_Enchant_RMB");
	tour.wait(3);
	tour.picture("EquipsLayer with an enchanted piece");
	tour.tap("T_Btn_Lock_Property_1");
	tour.tap("T_Btn_Enchant_RMB");
	tour.wait(3);
	tour.picture("EquipsLayer with a choice of enchantments");
});

const TourStop steps([](Tour& tour) {
	tour.play("lv60-busy");
	tour.open("EquipsLayer", 1, EMEquip::SHOU_TAO_ADD_ATTACK_MAGIC);
	tour.tap("T_Btn_Sthengthen");
	// Short, so that the picture still catches the strengthening under way.
	tour.wait(0.3);
	tour.picture("EquipsLayer while a piece is strengthened");
	tour.tap("T_Btn_EquipBox_2");
	tour.tap("T_Btn_Upgrade");
	tour.wait(3);
	tour.picture("EquipsLayer after turning a piece into a better one");
});

} // namespace

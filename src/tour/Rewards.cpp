/*
 * Shows how rewards are presented, first as a list and then as floating icons, and what is left
 * when a mailbox has been emptied. Both presentations get the same rewards.
 */
#include "kq/component/dialog/ItemsListLayer.h"
#include "kq/component/item/ItemsFloat.h"
#include "tour/Tour.h"
#include "vtk/packed/Item.h"

using Kind = EMProperties;

namespace {

const TourStop gains([](Tour& tour) {
	tour.play("lv60-busy");
	tour.wait(4);
	// The hero among the rewards is what brings up ShowNewHeroLayer at the end.
	const auto rewards =
	    Rewards::decode(std::vector<packed::Item>{{.em_properties = Kind::COIN, .count = 25000},
	                                              {.em_properties = Kind::MONEY, .count = 50},
	                                              {.em_properties = Kind::HERO_FRAGMENT, .id = 101, .count = 12},
	                                              {.em_properties = Kind::PROP, .id = 8, .count = 3},
	                                              {.em_properties = Kind::EQUIP_GEM, .id = 13, .count = 2},
	                                              {.em_properties = Kind::HERO, .id = 102}});
	showGained(rewards);
	tour.wait(0.4);
	tour.picture("ItemsListLayer");
	// The list has to be closed before the same rewards float over the screen.
	tour.tap("T_Btn_Commit");
	tour.wait(0.3);
	floatRewards(rewards);
	tour.wait(1.5);
	tour.picture("ItemsFloat");
	// Nothing is tapped from here on: the new hero's screen opens by itself after the icons, and
	// is caught halfway and when complete.
	tour.wait(1);
	tour.picture("ShowNewHeroLayer opening");
	tour.wait(1);
	tour.picture("ShowNewHeroLayer");
});

const TourStop emptyMailbox([](Tour& tour) {
	tour.play("lv10");
	tour.open("RewardMainLayer");
	tour.wait(0.5);
	// Collects everything first, so the picture shows the empty mailbox.
	tour.tap("T_Btn_RewardAll");
	tour.wait(3);
	tour.picture("RewardMainLayer without mails");
});

} // namespace

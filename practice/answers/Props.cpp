/*
 * Lets a player use up a prop or open a box from his bag. Both requests name a slot, which propIn
 * turns into the design row of the prop, or into null. The handler then passes the gain and the
 * price to Player::give in a single call.
 */
#include "kq/dm/DropDM.h"
#include "kq/dm/PropDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMPropGroupType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/Slot.h"
#include "vtk/pub/PubDesign.h"

namespace practice {

namespace {

packed::Item one(int em_prop)
{
	return {.em_properties = EMProperties::PROP, .id = em_prop, .count = 1};
}

// Null if there is no prop in this slot.
Found<PropDM> propIn(const Player& player, int place)
{
	const packed::Slot* const slot = player.items[place];
	return slot && slot->em_properties == EMProperties::PROP ? player.design().getProp(slot->id) : nullptr;
}

Reply use(Player& player, int place)
{
	const auto prop = propIn(player, place);
	// The branches below dereference prop, so neither of their two groups may have the number 0.
	const int group = prop ? prop->propgroup : 0;
	if (group == EMPropGroupType::life_prop) {
		return player.give({{.em_properties = EMProperties::LIFE, .count = PubDesign::PROP_TI_LI_DAN_LIFE_VALUE}},
		                   {one(prop->em_prop)});
	}
	if (group == EMPropGroupType::energy_prop) {
		return player.give({{.em_properties = EMProperties::ENERGY, .count = PubDesign::PROP_JING_LI_DAN_ENERGY_VALUE}},
		                   {one(prop->em_prop)});
	}
	return EMError::PARAM_ERROR;
}

// Each box holds one of the things in its table.
Reply openBox(Player& player, int place)
{
	const auto box = propIn(player, place);
	const int key = box ? box->key() : 0;
	if (key == 0) {
		return EMError::PARAM_ERROR;
	}
	const PubModel& design = player.design();
	// Any key other than the gold and silver ones leads to the last table.
	const Rows<DropDM>& contents = key == EMProp::GOLD_KEY     ? design.goldBoxes
	                               : key == EMProp::SILVER_KEY ? design.silverBoxes
	                                                           : design.qingTongBoxes;
	// This relies on rows numbered from 1 to size() without gaps.
	const auto found = contents[player.server.dice.whole(1, contents.size())];
	const Reply reply = player.give({itemOf(*found)}, {one(box->em_prop), one(key)});
	// The box has just been found in its slot, so a shortage is reported as one of the key.
	return reply.code == EMError::NOT_ENOUGH_PROP ? EMError::INFO_OPEN_PROP_BOX_KEY_NOT_ENOUGH : reply;
}

const Feature props([](Answers& answer) {
	answer("useProp2", use);
	answer("openPropBox", openBox);
});

} // namespace

} // namespace practice

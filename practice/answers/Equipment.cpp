#include "kq/dm/EquipDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "vtk/em/EMProperties.h"

#include <utility>

namespace practice {

namespace {

const Feature equipment([](Answers& answer) {
	// What the lord has worn until then comes into the bag.
	answer("changeEquip", [](Player& player, int slot) -> Reply {
		packed::Slot* const piece = player.items[slot];
		const auto row =
		    piece && piece->em_properties == EMProperties::EQUIP ? player.design().getEquip(piece->id) : nullptr;
		packed::Slot* const worn = row ? player.usedEquips[number(row->em_equip)] : nullptr;
		if (!worn) {
			return EMError::PARAM_ERROR;
		}
		std::swap(*piece, *worn);
		return {};
	});
});

} // namespace

} // namespace practice

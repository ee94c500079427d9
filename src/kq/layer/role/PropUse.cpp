#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/CountPropDM.h"
#include "kq/dm/PropDM.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProp.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>

namespace {

// Uses props from the bag one after the other: pills, and boxes, for which the player also needs keys.
class PropUse : public PopUp {
public:
	explicit PropUse(int em_prop);

private:
	void refresh();
	void use();

	int owned() const { return InteractUser::getInstance().getPropCount(prop->em_prop); }

	const Found<PropDM> prop;
	const Found<PropDM> key; // null if the prop needs none
};

// The first slot that still holds the prop. The one that the player has tapped may be empty by then.
int slotOf(const PropDM& prop)
{
	const auto& props = InteractUser::getInstance().getItems().props;
	const auto found = std::ranges::find_if(
	    props, [&prop](const auto& entry) { return entry.second->propDM->em_prop == prop.em_prop; });
	return found == props.end() ? 0 : found->first;
}

} // namespace

PropUse::PropUse(int em_prop)
    : PopUp("ItemDetail", "Panel_ItemDetail"), prop(PubModel::getInstance().getProp(em_prop)),
      key(PubModel::getInstance().getProp(prop->key()))
{
	const ItemVO item({.em_properties = EMProperties::PROP, .id = em_prop});
	showItem(control("Panel_Icon"), item, {.isShowNum = false, .canclick = false});
	control("T_Item_Name").setText(item.name);
	control("T_Item_Name").setTextColor(Utils::getColorByquality(item.quality));
	control("T_TextItemDescription").setText(item.description);
	// Only boxes with keys make a sound, because pills are often taken many times in a row.
	onRelease("T_Btn_Cancel", {key ? ClickSound::Close : ClickSound::None, "ItemDetail+T_Btn_Cancel"},
	          [this] { Close(); });
	onRepeat("T_Btn_Use", {key ? ClickSound::Button : ClickSound::None, "ItemDetail+T_Btn_Use"}, [this] { use(); });
	follow({&User::items}, [this] { refresh(); });
}

void PropUse::refresh()
{
	const InteractUser& player = InteractUser::getInstance();
	control("T_ValueItemAmount").setText(std::to_string(owned()));
	const int keys = key ? player.getPropCount(key->em_prop) : 0;
	control("T_KeyHold").setText(key ? key->name + "：" + std::to_string(keys) : "");
	control("T_Btn_Use").setTakesQuickTaps(!key || keys > 0);
}

void PropUse::use()
{
	const int slot = slotOf(*prop);
	if (slot == 0) {
		return showCommonTip(LocaleEMError::label(EMError::NOT_ENOUGH_PROP));
	}
	if (key && InteractUser::getInstance().getPropCount(key->em_prop) == 0) {
		return showCommonTip(LocaleGlobal::need_prop(key->name));
	}
	const auto take = [this](const Event& reply) {
		floatRewards(reply["rewards"]);
		if (owned() == 0) {
			Close();
		}
	};
	InteractInfo& server = InteractInfo::getInstance();
	ask(key ? server.openPropBox(slot) : server.useProp2(slot), {.onSuccess = take, .showsSpinner = false});
}

static const ScreenEntry<PropUse, int> entry("PropUse", EMProp::SILVER_BOX);

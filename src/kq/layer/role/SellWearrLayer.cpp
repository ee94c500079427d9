#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/WearDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/model/SoundManager.h"
#include "kq/util/Screens.h"
#include "vtk/em/EMQuality.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Controls.h"

#include <algorithm>

using engine::Value;

namespace {

// Sells all accessories of the chosen qualities from the bag. White ones are always among them.
class SellWearrLayer : public PopUp {
public:
	SellWearrLayer();

private:
	void choose(int quality, bool isChosen);
	void sell();

	std::vector<Value> qualities{EMQuality::WHITE};
};

bool hasAny(const std::vector<Value>& qualities)
{
	return std::ranges::any_of(InteractUser::getInstance().getWears(), [&qualities](const auto& entry) {
		return std::ranges::find(qualities, entry.second->wearDM->quality) != qualities.end();
	});
}

} // namespace

SellWearrLayer::SellWearrLayer() : PopUp("PackageUI_AutoSell", "Panel_AutoSell", "T_Btn_Close")
{
	control("Text_Title").setText(LocaleGlobal::ChooseSellWearQuality);
	for (const auto& [box, quality] :
	     {std::pair("T_Btn_Green", EMQuality::GREEN), std::pair("T_Btn_Blue", EMQuality::BLUE),
	      std::pair("T_Btn_Purple", EMQuality::PURPLE), std::pair("T_Btn_Orange", EMQuality::ORANGE)}) {
		choose(quality, control(box).isSelected());
		control<engine::CheckBox>(box).onChange([this, quality](bool isChosen) { choose(quality, isChosen); });
	}
	onRelease("T_Btn_Cancel", [this] { Close(); });
	onRelease("T_Btn_Sell", [this] { sell(); });
}

// The server gets the qualities in the order in which the player has chosen them.
void SellWearrLayer::choose(int quality, bool isChosen)
{
	std::erase(qualities, Value(quality));
	if (isChosen) {
		qualities.push_back(quality);
	}
}

void SellWearrLayer::sell()
{
	if (!hasAny(qualities)) {
		return showCommonTip(qualities.size() == 1 ? LocaleGlobal::NoWhiteWear : LocaleGlobal::NoQualityWear);
	}
	ask(InteractEquip::getInstance().autoSellWears(Value::list(qualities)), [this](const Event& reply) {
		SoundManager::getInstance().playEffect("ui_btn_buy");
		floatRewards(reply["rewards"]);
		Close();
	});
}

static const ScreenEntry<SellWearrLayer> entry("SellWearrLayer");

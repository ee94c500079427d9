/*
 * Asks the server to sell the accessories of the chosen qualities, after checking the player's own
 * bag for at least one match. The base dialog supplies the chosen qualities, and commit() does the
 * rest. The window closes only from the success handler, after the rewards have been shown.
 */
#include "kq/component/dialog/QualityDialog.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/WashedWearDM.h"
#include "kq/dm/WearDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/model/SoundManager.h"
#include "vtk/em/EMQuality.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>

using engine::Value;

namespace {

// Sells all accessories of the chosen qualities from the bag. White ones are always among them.
class SellWearrLayer : public QualityDialog {
public:
	SellWearrLayer()
	    : QualityDialog(LocaleGlobal::ChooseSellWearQuality, {EMQuality::WHITE, EMQuality::GREEN}, ClickSound::Button)
	{
	}

private:
	void commit() override;
};

bool hasAny(const std::vector<Value>& qualities)
{
	return std::ranges::any_of(InteractUser::getInstance().getWears(), [&qualities](const auto& entry) {
		return std::ranges::find(qualities, entry.second->wearDM->quality) != qualities.end();
	});
}

} // namespace

void SellWearrLayer::commit()
{
	if (!hasAny(qualities)) {
		// White is always chosen, so a single quality means white alone, and the tip can name it.
		// The window stays open for another choice.
		return showCommonTip(qualities.size() == 1 ? LocaleGlobal::NoWhiteWear : LocaleGlobal::NoQualityWear);
	}
	ask(InteractEquip::getInstance().autoSellWears(Value::list(qualities)), [this](const Event& reply) {
		SoundManager::getInstance().playEffect("ui_btn_buy");
		floatRewards(reply["rewards"]);
		Close();
	});
}

static const ScreenEntry<SellWearrLayer> entry("SellWearrLayer");

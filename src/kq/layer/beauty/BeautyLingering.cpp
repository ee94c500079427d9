/*
 * Shows how often a beauty can still be lingered with, and sells one turn or ten at once. refresh
 * paints the panel from the beauty; linger and lingerTenTimes check whether the tap may go on and
 * end in spend. There the request is handed to the costs as a callback, and its success calls
 * grown.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/VipTip.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/interact/InteractBeauty.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/beauty/BeautyPanel.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/reddots/Dots.h"
#include "kq/model/reddots/Marks.h"
#include "kq/rules/Beauties.h"
#include "kq/util/Text.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

namespace {

class BeautyLingering : public BeautyPanel {
public:
	explicit BeautyLingering(std::function<void()> grown);

private:
	void refresh() override;
	void linger();
	void lingerTenTimes();
	void spend(int times, Request (InteractBeauty::*request)(const engine::Value&));

	const std::function<void()> grown;
};

// Sets the price and the limit only. lingerTenTimesBeauty isn't told the number, so the two have
// to agree.
constexpr int many = 10;

Costs costsOf(const LevelBeautyDM& beauty, int times)
{
	// The price depends on the turns already taken as well as on the number wanted, so it has to
	// be worked out anew after each lingering.
	const auto price = LingeringPrice::of(beauty.lingerTimes, times);
	return Costs().coin(price.coin).prop(beauty.beautyDM->gift, price.gifts);
}

int timesLeft(const LevelBeautyDM& beauty)
{
	return beauty.getAllLingerTimes() - beauty.lingerTimes;
}

BeautyLingering::BeautyLingering(std::function<void()> grown) : BeautyPanel("Panel_Lingering"), grown(std::move(grown))
{
	control("T_Label_HighestLinger").setText(LocaleGlobal::Chanmian);
	onRepeat("T_Btn_Lingering", {ClickSound::Button, "EnchantressUI_Enchantress+T_Btn_Lingering"},
	         [this] { linger(); });
	onRelease("T_Btn_LingeringTen", {ClickSound::Button, "EnchantressUI_Enchantress+T_Btn_LingeringTen"},
	          [this] { lingerTenTimes(); });
}

void BeautyLingering::refresh()
{
	const int left = timesLeft(*beauty);
	control("T_Value_Times").setText(std::to_string(left) + "/" + std::to_string(beauty->getAllLingerTimes()));
	control("T_Value_Property").setText(bonusOf(*beauty));
	control("Panel_Linger").setVisible(left > 0);
	control("Panel_HighestLingering").setVisible(left <= 0);
	if (left > 0) {
		// Asks for the bonus of the coming turn, hence the 1. If there is none, the label is
		// emptied and doesn't keep an earlier value.
		const auto next = beauty->getPropertyByCurLingerTime(beauty->lingerTimes + 1).first();
		control("T_Value_Next").setText(next ? "+" + engine::numberText(next->value) : "");
		costsOf(*beauty, 1).showOn(control("T_Panel_Costs"));
		control("T_Btn_Lingering").setTakesQuickTaps(costsOf(*beauty, 1).isCovered());
		const auto ten = LingeringPrice::of(beauty->lingerTimes, many);
		control("T_Value_TenGifts").setText(Utils::convertBigNum(ten.gifts));
		control("T_Value_TenCoin").setText(Utils::convertBigNum(ten.coin));
	}
	Utils::setReddot(control("T_Btn_Lingering"), dots::canLinger(*beauty));
}

void BeautyLingering::linger()
{
	if (!FunctionManager::getInstance().FunctionOpenTips(EMFunction::beauty_chanmian)) {
		spend(1, &InteractBeauty::lingerBeauty);
	}
}

void BeautyLingering::lingerTenTimes()
{
	if (FunctionManager::getInstance().FunctionOpenTips(EMFunction::beauty_chanmian) ||
	    Utils::vipLimiteTips(EmVipRight::a_key_lingering)) {
		return;
	}
	// With 28 of 30 turns used, 2 are left: single lingering still works, ten are turned down.
	// refresh shows the price of ten even then, so the check belongs here.
	if (timesLeft(*beauty) < many) {
		return showCommonTip(LocaleGlobal::BEAUTY_TIMES_NOT_ENOUGH);
	}
	spend(many, &InteractBeauty::lingerTenTimesBeauty);
}

void BeautyLingering::spend(int times, Request (InteractBeauty::*request)(const engine::Value&))
{
	costsOf(*beauty, times).cover(whileHere([this, request, index = beauty->beautyIndex] {
		// The brackets are needed because a call binds tighter than .* does. index is fixed before
		// cover, so a later change of beauty doesn't redirect the purchase.
		ask((InteractBeauty::getInstance().*request)(index),
		    {.onSuccess = [this](const Event&) { grown(); }, .changes = &User::beauty});
	}));
}

} // namespace

std::shared_ptr<BeautyPanel> beautyLingering(std::function<void()> grown)
{
	return engine::make<BeautyLingering>(std::move(grown));
}

/*
 * Sends the code in the text field to the server as a coupon code. The button calls redeem(), and
 * return in the field is tied to that button, so the empty check and both replies are handled in
 * one place.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/TextForm.h"
#include "kq/interact/InteractInfo.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/locale/Refusal.h"

namespace {

// Where players enter gift codes. What they bring comes by mail.
class ConvertRewardLayer : public Layer {
public:
	ConvertRewardLayer();

private:
	void redeem();
};

ConvertRewardLayer::ConvertRewardLayer()
{
	addLayout("ActivityUi_Conversion");
	control("T_Text_Input").setPlaceholder(LocaleGlobal::InputConvertCode);
	onRelease("T_Btn_Recharge", [this] { redeem(); });
	TextForm::tapOnReturn(control<engine::EditBox>("T_Text_Input"), control("T_Btn_Recharge"));
}

void ConvertRewardLayer::redeem()
{
	const std::string code = control("T_Text_Input").text();
	if (code.empty()) {
		return showCommonTip(LocaleGlobal::ConvertCodeNotNull);
	}
	const auto onSuccess = [this](const Event& reply) {
		control("T_Text_Input").setText("");
		// A reply without rewards still empties the field, but no tip follows.
		if (!reply["rewards"].isNone()) {
			showCommonTip(LocaleGlobal::ConvertCodeSucc);
		}
	};
	// The request is made with Refusal::Silence, so this callback picks the words: FAILED becomes
	// the text about wrong codes, and other results keep their own text.
	const auto onRefusal = [](const Event& reply) {
		const int refusal = resultCode(reply.values());
		showCommonTip(refusal == EMError::FAILED ? LocaleGlobal::ConvertCodeErr : refusalText(refusal));
	};
	ask(InteractInfo::getInstance().enterCouponCode(code),
	    {.onSuccess = onSuccess, .onRefusal = onRefusal, .refusal = Refusal::Silence});
}

const ScreenEntry<ConvertRewardLayer> entry("ConvertRewardLayer");

} // namespace

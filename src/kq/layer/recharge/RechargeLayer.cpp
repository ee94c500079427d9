#include "kq/dm/VipDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/layer/recharge/RechargePages.h"
#include "kq/model/PubModel.h"

#include "engine/Text.h"

using engine::numberText;

namespace {

constexpr std::string_view EM_VIEW_VIP = "EM_VIEW_VIP";

// The player's VIP level, and either what he can buy with real money or what each level allows.
class RechargeLayer : public PopUp {
public:
	// EM_VIEW_VIP opens the privileges, by default those of the player's own level. With the last argument, they also
	// offer the gift of each level.
	RechargeLayer(const std::string& emView, const engine::Value& vip, bool sellsGifts);

private:
	void showPage(bool isPrivileges);
	void updateHead();
};

RechargeLayer::RechargeLayer(const std::string& emView, const engine::Value& vip, bool sellsGifts)
    : PopUp("MainScene_RechargeVIPNew", "Panel_Recharge", "T_Btn_Cancel",
            {ClickSound::Close, "MainScene_RechargeVIP+T_Btn_Cancel"})
{
	const User& user = InteractUser::getInstance().record();
	control("Panel_PrivilegeNew")
	    .addChild(makePrivilegePage(static_cast<int>((vip.isNone() ? user.vip : vip).integer()), sellsGifts));
	control("Panel_UnitContainer").addChild(makeProductPage());
	onRelease("Btn_TopUp", {ClickSound::Button, "MainScene_RechargeVIP+Btn_TopUp"},
	          [this] { showPage(!control("Panel_PrivilegeNew").isVisible()); });
	showPage(emView == EM_VIEW_VIP);
	follow({&User::vip, &User::vipExp}, [this] { updateHead(); });
}

// The button offers the other page.
void RechargeLayer::showPage(bool isPrivileges)
{
	control("Panel_PrivilegeNew").setVisible(isPrivileges);
	control("T_Text_TopUp").setVisible(isPrivileges);
	control("Panel_UnitContainer").setVisible(!isPrivileges);
	control("T_Text_Privilege").setVisible(!isPrivileges);
}

void RechargeLayer::updateHead()
{
	const User& user = InteractUser::getInstance().record();
	const std::int64_t level = user.vip;
	const double exp = user.vipExp;
	const auto next = PubModel::getInstance().getVip(level + 1);
	const double need = next ? next->money : 0;
	control("T_VIP_Number").setText(std::to_string(level));
	for (const char* const part : {"Panel_Demand", "T_Text_Demand", "expBar", "expBg"}) {
		control(part).setVisible(need > 0);
	}
	if (need > 0) {
		control("T_Text_Number").setText(numberText(need - exp));
		control("T_VIP_Number_0").setText(numberText(level + 1));
		control("T_Text_Demand").setText(numberText(exp) + "/" + numberText(need));
		control("expBar").setPercent(100 * exp / need);
	}
}

const ScreenEntry<RechargeLayer, std::string, engine::Value, bool> entry("RechargeLayer");

} // namespace

/*
 * Lists the decoded rewards of a siege chest and plays the doubling effect if the player's VIP
 * level doubles that chest. The amounts are shown as the server sent them; the effect multiplies
 * nothing.
 */
#include "kq/component/item/BigItemDrop.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Siege.h"
#include "kq/util/Effects.h"

using engine::Value;

namespace {

// What the player has found in a chest of the siege.
class SeigeRewardLayer : public PopUp {
public:
	SeigeRewardLayer(const Value& rewards, int chest);
};

SeigeRewardLayer::SeigeRewardLayer(const Value& rewards, int chest) : PopUp("DailyMission_RewardNew", "Panel_RewardBox")
{
	for (const ItemVO& item : Rewards::decode(rewards)) {
		control("T_ItemList").addChild(BigItemDrop::create(item));
	}
	const auto vip = PubModel::getInstance().getVip(InteractUser::getInstance().record().vip);
	if (vip && isChestDoubled(*vip, chest)) {
		Utils::addEffect(control("T_Panel_SpecialEffects"), "ui_jianglishuangbei", "animation", false);
	}
	// The button captures the rewards by value, because the constructor's reference may be gone
	// when the player taps. Close receives floatRewards as its callback.
	onRelease("T_Btn_RewardAll", ClickSound::None, [this, rewards] { Close([rewards] { floatRewards(rewards); }); });
}

} // namespace

static const ScreenEntry<SeigeRewardLayer, Value, int> entry("SeigeRewardLayer", Value(), 1);

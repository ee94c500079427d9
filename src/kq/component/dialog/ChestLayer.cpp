/*
 * Shows a chest's content in a popup and its state on the screen it belongs to. In the popup the
 * status decides between the reward button, a label for an unearned chest and one for a taken
 * chest. A tap sends the chest's request; on success the rewards float up and the popup closes,
 * with `onTaken` handed to Close.
 */
#include "kq/component/dialog/ChestLayer.h"

#include "kq/component/frame/Windows.h"
#include "kq/component/item/BigItemDrop.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/layer/PopUp.h"
#include "kq/util/Effects.h"
#include "vtk/em/EMPveRewardStatus.h"

namespace {

class MissionRewardLayer : public PopUp {
public:
	MissionRewardLayer(const Chest& chest, std::function<void()> onTaken);
};

MissionRewardLayer::MissionRewardLayer(const Chest& chest, std::function<void()> onTaken)
    : PopUp("MissonUI_Chest_Tips", "Panel_RewardBox", "T_Btn_Close", chest.closeSound)
{
	for (const ItemVO& item : chest.items) {
		control("T_ItemList").addChild(BigItemDrop::create(item));
	}
	const bool isTaken = chest.em_pveRewardStatus == EMPveRewardStatus::FINISHED_ACCEPTED;
	const bool isReady = chest.em_pveRewardStatus == EMPveRewardStatus::FINISHED_UNACCEPTED;
	control("T_Text_Rewarded").setVisible(isTaken);
	// Exactly one case is left for this label: the chest is neither taken nor ready.
	control("T_Text_Commit").setVisible(!isTaken && !isReady);
	control("T_Btn_RewardAll").setEnabled(isReady);
	// The chest is copied into the handler, because the caller's object may be gone by the time of
	// the tap.
	onRelease("T_Btn_RewardAll", {ClickSound::Button, chest.guideKey}, [this, chest, onTaken] {
		const auto tell = [this, chest, onTaken](const Event& reply) {
			floatRewards(reply["rewards"], chest.items);
			Close(onTaken);
		};
		ask(chest.take, {.onSuccess = tell, .changes = chest.taken});
	});
}

} // namespace

void openChest(const Chest& chest, std::function<void()> onTaken)
{
	windows::open(engine::make<MissionRewardLayer>(chest, std::move(onTaken)));
}

void showChest(int em_pveRewardStatus, engine::Widget& closed, engine::Widget& opened, engine::Widget& glow)
{
	const bool isTaken = em_pveRewardStatus == EMPveRewardStatus::FINISHED_ACCEPTED;
	closed.setVisible(!isTaken);
	opened.setVisible(isTaken);
	// Cleared on each call, so that repeated calls don't pile up effects and the glow ends once
	// the chest is taken.
	glow.removeAllChildren();
	if (em_pveRewardStatus == EMPveRewardStatus::FINISHED_UNACCEPTED) {
		Utils::addEffect(glow, "ui_baoxiangtexiao", "animation", true);
	}
}

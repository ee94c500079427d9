/*
 * Lists the packs that a player earns by spending real money, with a claim button in each row. The
 * state of a row isn't stored: stateOf() works it out from the user record and the pack table
 * whenever a row is filled or a claim is checked. Changes to the followed user fields lead to
 * refresh(), which updates the header and then the rows. A claim goes through take(), which uses
 * one request for the first pack and another for the rest.
 */
#include "kq/component/claim/ClaimButton.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/FirstChargePackDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/model/PubModel.h"

#include "engine/Text.h"

namespace {

constexpr int firstCharge = 1;

// The amount is tested before the claim, so a pack whose sum isn't reached is NOT_DUE whatever the
// records say. With a charge_amount of 100, a player who bought for 60 gets NOT_DUE; at 100 he
// gets WAITING, and TAKEN once the claim is recorded. The id must be in the pack table.
int stateOf(int id)
{
	const InteractUser& player = InteractUser::getInstance();
	const auto gift = PubModel::getInstance().getFirstChargePack()[id];
	const bool isTaken =
	    id == firstCharge ? player.record().firstCharge_reward : player.getGrandTotalChargeRecords().contains(id);
	return player.record().moneyBought < gift->charge_amount ? PlayerClaims::NOT_DUE
	       : isTaken                                         ? PlayerClaims::TAKEN
	                                                         : PlayerClaims::WAITING;
}

// The gift for the first purchase with real money, and those for the sum of all purchases.
class FirstChargeRewadsLayer : public Layer {
public:
	FirstChargeRewadsLayer();

private:
	void refresh();
	void fillRow(engine::Widget& row, int id);
	void take(int id);

	ListViewAsync rows;
};

FirstChargeRewadsLayer::FirstChargeRewadsLayer()
{
	addLayout("ActivityUi_FirstCharge");
	onRelease("T_Btn_Recharge", [] { openWindow("RechargeLayer"); });
	rows.fill(control<engine::ListView>("UnitContainer"),
	          {PubModel::getInstance().getFirstChargePack().size(), "ActivityUi_FirstChargeList", "Panel_RewrdUnit",
	           [this](engine::Widget& row, int id) { fillRow(row, id); }});
	follow({&User::moneyBought, &User::firstCharge_reward, &User::drawGrandTotalRecord}, [this] { refresh(); });
}

void FirstChargeRewadsLayer::refresh()
{
	const double bought = InteractUser::getInstance().record().moneyBought;
	control("T_AmountRecharge").setText(engine::numberText(bought));
	// One panel is for players who have bought something, the other for those who haven't, so they
	// swap at the first purchase.
	control("Panel_Charge_1").setVisible(bought > 0);
	control("Panel_Charge_2").setVisible(bought == 0);
	rows.updateUnits();
}

void FirstChargeRewadsLayer::fillRow(engine::Widget& row, int id)
{
	const auto gift = PubModel::getInstance().getFirstChargePack()[id];
	engine::control(row, "T_Panel_Current_1").setVisible(id != firstCharge);
	engine::control(row, "T_Panel_Current_2").setVisible(id == firstCharge);
	engine::control(row, "T_Text_Amount").setText(engine::numberText(gift->charge_amount));
	engine::Widget& icons = engine::control(row, "T_ItemContainer");
	// The icons of a row are made once. Later fills find them in place and only bring the texts
	// and the button up to date.
	if (icons.children().empty()) {
		showItems(icons, Rewards::decode(gift->rewards));
	}
	ClaimButton().show(row, stateOf(id));
	onRelease(engine::control(row, "T_Btn_Reward"), [this, id] { take(id); });
}

void FirstChargeRewadsLayer::take(int id)
{
	// The first pack is recorded as a flag in the user record and the others by id, and each way
	// has its own request. The state is computed anew from the id, so it reflects the record after
	// the reply.
	InteractActivity& activities = InteractActivity::getInstance();
	ask(id == firstCharge ? activities.acceptFirstChargePackReward() : activities.drawGrandTotalChargeReward(id),
	    {.onSuccess =
	         [id](const Event& reply) {
		         floatRewards(reply["rewards"],
		                      Rewards::decode(PubModel::getInstance().getFirstChargePack()[id]->rewards));
	         },
	     .changes = [id](const User&) { return stateOf(id); }});
}

const ScreenEntry<FirstChargeRewadsLayer> entry("FirstChargeRewadsLayer");

} // namespace

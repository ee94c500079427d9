/*
 * Sells boosts at prices that depend on how many the player already has. A button leads to buy,
 * which checks that the money covers the price and sends the purchase. Its success passes the new
 * count to show, which keeps it in `bought` and rewrites the total bonus and both prices, so that
 * the next purchase starts from the new count.
 */
#include "kq/component/dialog/BoostDialog.h"

#include "kq/component/item/Costs.h"
#include "vtk/dp/User.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/NearestInt.h"
#include "engine/Text.h"

namespace {

constexpr struct {
	const char* bonus;
	const char* button;
	int boosts;
} offers[] = {{"T_Text_Number_1", "T_Btn_RMB_1", 1}, {"T_Text_Number_2", "T_Btn_RMB_2", 5}};

std::string percent(double boosts)
{
	return engine::numberText(boosts * PubDesignGlobal::CHAOS_BUY_PRO_RATE) + "%";
}

} // namespace

BoostDialog::BoostDialog(const char* about, int boosts, Price price, Purchase purchase, std::function<void()> onBought)
    : PopUp("ArenaUI_Increase", "Panel_Increase", "T_Bnt_Cancel"), price(price), purchase(purchase),
      onBought(std::move(onBought))
{
	control(about).setVisible(true);
	for (const auto& offer : offers) {
		control(offer.bonus).setText(percent(offer.boosts));
		onRelease(offer.button, ClickSound::Close, [this, more = offer.boosts] { buy(more); });
	}
	show(boosts);
}

void BoostDialog::show(int boosts)
{
	bought = boosts;
	control("T_Text_Number_3").setText(percent(bought));
	for (const auto& offer : offers) {
		// With 2 boosts bought, the buttons show price(2, 1) and price(2, 5).
		engine::control(control(offer.button), "T_Text_RMB").setText(engine::numberText(price(bought, offer.boosts)));
	}
}

void BoostDialog::buy(int more)
{
	// Uses the same price function and count as the label, so the sum checked is the sum shown.
	if (!Costs().money(price(bought, more)).cover()) {
		return;
	}
	const auto count = [this, more](const Event& reply) {
		// If the connection was lost before the reply, only the player's money tells of the purchase.
		const engine::Value& boosts = reply["promoteTimes"];
		// A reply without a count makes 3 bought and 5 more into 8. The sum is formed in 64 bits,
		// so it can't overflow before it is brought back to int.
		show(boosts.isNone() ? engine::nearestInt(std::int64_t{bought} + more) : boosts.toInt());
		if (onBought) {
			onBought();
		}
	};
	ask(purchase(more), {.onSuccess = count, .changes = &User::money});
}

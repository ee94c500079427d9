#include "kq/component/dialog/BoostDialog.h"

#include "kq/component/item/Costs.h"
#include "vtk/pub/PubDesignGlobal.h"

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

BoostDialog::BoostDialog(const char* about, Price price, std::function<void(int more)> buy)
    : PopUp("ArenaUI_Increase", "Panel_Increase", "T_Bnt_Cancel"), price(price)
{
	control(about).setVisible(true);
	for (const auto& offer : offers) {
		control(offer.bonus).setText(percent(offer.boosts));
		onRelease(offer.button, ClickSound::Close, [this, buy, more = offer.boosts] {
			if (Costs().money(this->price(bought, more)).cover()) {
				buy(more);
			}
		});
	}
}

void BoostDialog::show(int boosts)
{
	bought = boosts;
	control("T_Text_Number_3").setText(percent(bought));
	for (const auto& offer : offers) {
		engine::control(control(offer.button), "T_Text_RMB").setText(engine::numberText(price(bought, offer.boosts)));
	}
}

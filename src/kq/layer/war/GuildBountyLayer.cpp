#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

#include <optional>

using engine::numberText;

namespace {

// The yuanbao that a guild has collected for those who fight for it in the war for the city king. The player can add to
// it a few times.
class GuildBountyLayer : public PopUp {
public:
	GuildBountyLayer();

private:
	void load();
	void show(const Event& reply);
	void contribute();

	struct Bounty {
		int contributed;
		double price;
	};
	// None until the server has told.
	std::optional<Bounty> known;
};

GuildBountyLayer::GuildBountyLayer() : PopUp("MainScene_Bounty", "Panel_Bounty", "T_Btn_Cancel")
{
	onRelease("Btn_RMB", [this] { contribute(); });
	load();
}

void GuildBountyLayer::load()
{
	ask(InteractGuildBattle::getInstance().queryGuildFeeInfo(),
	    {.onSuccess = [this](const Event& reply) { show(reply); }, .mustArrive = true});
}

void GuildBountyLayer::show(const Event& reply)
{
	known = {reply["myContributeNum"].toInt(), reply["costMoney"].number()};
	control("T_Text_Money").setText(numberText(reply["feeNum"].number()));
	const double left = 1.0 * PubDesignGlobal::GUILD_FIGHT_FEE_ADD_TIMES - known->contributed;
	control("T_Text_Number").setText(numberText(left) + LocaleGlobal::TIMES);
	control("T_Text_RMB").setText(numberText(known->price));
}

void GuildBountyLayer::contribute()
{
	if (!known) {
		return load();
	}
	if (known->contributed >= PubDesignGlobal::GUILD_FIGHT_FEE_ADD_TIMES) {
		return showCommonTip(LocaleGlobal::NOT_ENOUGHT_TIMES);
	}
	if (InteractUser::getInstance().record().money < known->price) {
		return openWindow("RechargeLayer");
	}
	const auto refresh = [this](const Event& reply) {
		// If the reply was lost with the connection, the new numbers are still unknown.
		reply["costMoney"].isNone() ? load() : show(reply);
	};
	ask(InteractGuildBattle::getInstance().contributeGuildFee(), {.onSuccess = refresh, .changes = &User::money});
}

} // namespace

static const ScreenEntry<GuildBountyLayer> entry("GuildBountyLayer");

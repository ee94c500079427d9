/*
 * Takes donations to the guild's fund and lists the guild's log. Each button is bound to a row of
 * the offers table; donate checks the cost, sends the request for that currency, then floats the
 * rewards and loads the log again. The fund is drawn separately, from the shared guild record,
 * each time the user record changes. The log vector belongs to the popup because the rows read
 * from it by place.
 */
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/rules/Guilds.h"
#include "vtk/dp/Guild.h"
#include "vtk/dp/GuildLog.h"
#include "vtk/em/EMGuildLog.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

#include <vector>

using engine::Value;
using engine::Widget;

namespace {

// Members donate coins or yuanbao to the guild's fund and earn contribution. Beside the offers stands what has happened
// in the guild, the latest first.
class GuildContributionLayer : public PopUp {
public:
	GuildContributionLayer();

private:
	void donate(int em_properties, int amount);
	void loadLog();
	void showLog(const Value& guildLogs);

	std::vector<GuildLog> log;
	ListViewAsync rows;
};

// Ties a button to its currency and amount, and to the two labels that show the amount and the
// contribution earned. The labels are filled from here, so a changed amount needs no change in the
// layout.
struct Offer {
	const char* button;
	int em_properties;
	int amount;
	const char* amountLabel;
	const char* contributionLabel;
};

constexpr Offer offers[] = {
    {"T_Btn_MoneyContribute_1", EMProperties::COIN, 10000, "Label_52", "Label_52_0"},
    {"T_Btn_MoneyContribute_2", EMProperties::COIN, 200000, "Label_57", "Label_58"},
    {"T_Btn_RMBContribute_1", EMProperties::MONEY, 10, "Label_59", "Label_60"},
    {"T_Btn_RMBContribute_2", EMProperties::MONEY, 200, "Label_61", "Label_62"},
};

GuildContributionLayer::GuildContributionLayer() : PopUp("GuildUI_Contribute", "Panel_Contribute", "T_Btn_Cancel")
{
	for (const Offer& offer : offers) {
		// The contribution is calculated from the same currency and amount that the tap will
		// donate, so label and donation can't drift apart.
		const Donation donation = Donation::of(offer.em_properties, offer.amount);
		control(offer.amountLabel).setText(std::to_string(offer.amount));
		control(offer.contributionLabel).setText(engine::numberText(donation.contribution));
		onRelease(offer.button, [this, &offer] { donate(offer.em_properties, offer.amount); });
	}
	const auto showFund = [this] {
		const auto& guild = InteractGuild::getInstance().guild;
		// The guild record can still be absent when the popup opens; the fund then stays blank
		// instead of showing a zero.
		control("T_Value_Fund").setText(guild ? engine::numberText(guild->wealth.number()) : "");
	};
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, showFund);
	// Draws what is already known at once, before the request for a newer record goes out.
	showFund();
	InteractGuild::getInstance().loadMyGuild().send();
	loadLog();
}

void GuildContributionLayer::donate(int em_properties, int amount)
{
	// Nothing is sent unless the player's means cover the amount.
	if (!Costs().add({.em_properties = em_properties, .count = amount}).cover()) {
		return;
	}
	InteractGuild& guild = InteractGuild::getInstance();
	const bool isCoin = em_properties == EMProperties::COIN;
	const auto tell = [this](const Event& reply) {
		floatRewards(reply["rewards"]);
		loadLog();
	};
	// The currency decides both the request and the field of the user named in changes; the two
	// must agree.
	ask(isCoin ? guild.donateCoin(amount) : guild.donateMoney(amount),
	    {.onSuccess = tell, .changes = isCoin ? &User::coin : &User::money});
}

void GuildContributionLayer::loadLog()
{
	ask(InteractGuild::getInstance().loadMyGuildLogs(),
	    {.onSuccess = [this](const Event& reply) { showLog(reply["guildLogs"]); },
	     .refusal = Refusal::Silence,
	     .mustArrive = true});
}

void showEntry(Widget& row, const GuildLog& entry)
{
	// Only the two donation kinds carry an amount and an icon. For other entries the amount is
	// cleared and the icon hidden explicitly, so nothing remains from an earlier use of the row.
	const auto kind = entry.em_guildLog.toInt();
	const bool isDonation = kind == EMGuildLog::CONTRIBUTE_COIN || kind == EMGuildLog::CONTRIBUTE_MONEY;
	engine::control(row, "T_MemberName").setText(entry.user_name.text());
	engine::control(row, "Text_Contribute").setText(LocaleGlobal::getGuildLogName(entry.em_guildLog));
	engine::control(row, "T_Amount").setText(isDonation ? engine::numberText(entry.logValue.number()) : "");
	Widget& icon = engine::control(row, "T_Icon_Money_RMB");
	icon.setVisible(isDonation);
	icon.setPicture(kind == EMGuildLog::CONTRIBUTE_COIN ? "texture/icon/CommonItems/Icon_Money.png"
	                                                    : "texture/icon/CommonItems/Icon_Rmb.png");
}

void GuildContributionLayer::showLog(const Value& guildLogs)
{
	log.clear();
	for (const Value& entry : guildLogs.items()) {
		// Kinds that EMGuildLog doesn't contain are left out, so showEntry asks for the names of
		// known kinds only.
		if (EMGuildLog::constains(entry["em_guildLog"].toInt())) {
			// Inserting at the front reverses the reply: entries A, B, C become C, B, A, and place
			// 1 shows C.
			log.insert(log.begin(), GuildLog(entry));
		}
	}
	rows.fill(control<engine::ListView>("T_ContributeList"),
	          {static_cast<int>(log.size()), "GuildUI_ContributeListUnit", "T_Panel_ListUnit",
	           [this](Widget& row, int place) { showEntry(row, log[place - 1]); }});
}

const ScreenEntry<GuildContributionLayer> entry("GuildContributionLayer");

} // namespace

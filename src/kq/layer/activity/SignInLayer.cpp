/*
 * Shows the sign-in rewards of the current month in a grid and marks the days that the player
 * already has. The constructor draws the page once, and a timer then compares the server's month
 * and the player's signed days with the values last drawn. Only a difference leads to another
 * showMonth, which decodes the rewards and has fillDay fill a cell for each. When the grid is
 * filled, showLastDay scrolls to the latest signed day.
 */
#include "kq/component/frame/Unit.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/MonthSignDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/city/CityEntry.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/Colors.h"
#include "kq/rules/SignIn.h"
#include "kq/util/Effects.h"
#include "kq/util/Time.h"
#include "vtk/locale/LocaleGlobal.h"

#include <utility>

using engine::Widget;

namespace {

constexpr int columns = 5;

// The rewards of this month, one for each day on which the player comes. The server signs him in and sends the reward
// by mail; this page only shows them, with a tick on the days that he has.
class SignInLayer : public Layer {
public:
	SignInLayer();

private:
	void showMonth();
	void fillDay(Widget& cell, int day);
	void showLastDay();

	// Month and signed days as last drawn. The timer compares against them, so showMonth has to
	// store both before it draws.
	int month = 0;
	int signedDays = 0;
	std::vector<ItemVO> rewards;
	ScrollViewAsync days;
};

SignInLayer::SignInLayer()
{
	addLayout("ActivityUi_SignIn");
	// Up to the beginner level, the mailbox text also names the level that opens it, one above: a
	// limit of 9 would show 10.
	if (InteractUser::getInstance().record().level <= CityEntry::beginner) {
		Widget& mailbox = control("T_Text_Mailbox");
		mailbox.setText(mailbox.text() + "，" + LocaleGlobal::open_level(CityEntry::beginner + 1));
	}
	showMonth();
	every(1, [this] {
		if (Utils::monthAt(Utils::getServerTime()) != month ||
		    InteractUser::getInstance().getSignedDays() != signedDays) {
			showMonth();
		}
	});
}

void SignInLayer::showMonth()
{
	month = Utils::monthAt(Utils::getServerTime());
	signedDays = InteractUser::getInstance().getSignedDays();
	control("T_Month").setText(std::to_string(month));
	control("T_Text_Day").setText(std::to_string(signedDays) + LocaleGlobal::DAYS);
	control("T_Text_Day").setTextColor(Colors::beautyColorGreen);
	// A month without a row gives an empty list, and so a grid without cells.
	const auto row = PubModel::getInstance().getAllMonthSigns()[month];
	rewards = row ? Rewards::decode(row->rewards) : std::vector<ItemVO>();
	days.fill(control<engine::ScrollView>("T_UnitContainer"),
	          {static_cast<int>(rewards.size()), "ActivityUi_SignInUnit", "Panel_Day",
	           [this](Widget& cell, int day) { fillDay(cell, day); }},
	          columns, {}, [this] { showLastDay(); });
}

void SignInLayer::fillDay(Widget& cell, int day)
{
	// Days count from 1 but the vector from 0, so day 1 takes rewards[0].
	ItemDrop& icon = showItem(engine::control(cell, "Panel_Item"), rewards[day - 1]);
	engine::control(cell, "Text_Day").setText(std::to_string(day) + LocaleGlobal::DAYS);
	if (const auto vip = Utils::vipDoublingSignIn(day, PubModel::getInstance())) {
		const auto badge = Unit::create("ActivityUi_Double", "Panel_Item");
		engine::control(*badge, "T_Image_Double")
		    .setPicture("texture/Activity/Double_" + std::to_string(*vip) + ".png");
		engine::control(*badge, "Text_VIP").setText("VIP" + std::to_string(*vip));
		Unit::showIn(engine::control(cell, "Panel_Double"), badge);
	}
	// The tick of today is drawn once.
	const bool isNew = day == signedDays && std::exchange(InteractUser::getInstance().isSign, false);
	// The flag is cleared only when the cell of the last signed day is reached, because && stops
	// before the exchange for other days. With 7 signed days, cells 1 to 6 get the plain mark,
	// cell 7 the animation if the flag was set, and cell 8 nothing. A later redraw gives cell 7
	// the plain mark too.
	if (isNew) {
		Utils::addEffect(engine::control(cell, "Panel_Today"), "ui_gou", "animation", false);
	} else if (day <= signedDays) {
		Unit::setMark(icon, true);
	}
}

void SignInLayer::showLastDay()
{
	// Without a cell for that day, such as before the first sign-in, the list stays where it is.
	if (const Widget* const cell = days.unit(signedDays)) {
		control<engine::ScrollView>("T_UnitContainer").scrollToChild(*cell, 1);
	}
}

const ScreenEntry<SignInLayer> entry("SignInLayer");

} // namespace

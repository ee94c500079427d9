/*
 * Shows the ticket count and a countdown, and asks the server again when the countdown runs out.
 * An event from InteractUser sets the deadline, a repeated tick draws the time that is left, and
 * at zero the tick sends one request.
 */
#include "kq/layer/style/TempleLayer.h"

#include "kq/interact/InteractUser.h"
#include "kq/util/Time.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

namespace {

bool hasAllTickets()
{
	return InteractUser::getInstance().record().styleTicket >= PubDesignGlobal::USER_MAX_STYLE_TICKET;
}

} // namespace

void TempleLayer::watchTickets()
{
	InteractUser& player = InteractUser::getInstance();
	follow({&User::styleTicket}, [this, &player] {
		control("T_TextTime")
		    .setText(engine::numberText(player.record().styleTicket) + "/" +
		             std::to_string(PubDesignGlobal::USER_MAX_STYLE_TICKET));
	});
	listen(player, InteractUser::USER_PUSHUPDATESTYLETICKET, [this] { waitForTicket(); });
	waitForTicket();
	every(1, [this] { showTime(); });
	// Sent last, when the listener for the update is already in place.
	player.updateStyleTicket().send();
}

void TempleLayer::waitForTicket()
{
	const std::int64_t seconds = InteractUser::getInstance().record().styleTicketUpdateTime;
	// The record holds a duration, so it is turned into a moment on the server's clock: 90 at time
	// 1000 gives 1090.
	nextTicket = seconds > 0 && !hasAllTickets() ? Utils::getServerTime() + seconds : 0;
	showTime();
}

// The server restores tickets over time, but tells only who asks.
void TempleLayer::showTime()
{
	const std::int64_t seconds = nextTicket > 0 ? Utils::getLeftTime(nextTicket) : 0;
	if (engine::Widget* const panel = findControl("BlackBG2")) {
		panel->setVisible(seconds > 0);
		control("T_TextTime_0").setText(Utils::formatTime(seconds).all());
	}
	if (nextTicket > 0 && seconds == 0) {
		// Cleared before the request, so that the next ticks don't send it again.
		nextTicket = 0;
		InteractUser::getInstance().updateStyleTicket().send();
	}
}

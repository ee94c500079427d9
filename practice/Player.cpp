#include "practice/Player.h"

#include "practice/Line.h"
#include "practice/Server.h"
#include "vtk/pub/PubDesign.h"

#include <utility>

namespace practice {

void Player::enter(Line& through)
{
	if (line) {
		line->cut();
	}
	line = &through;
	through.player = this;
	settle();
	told = *this;
}

void Player::push(std::string_view name, std::vector<engine::Value> values)
{
	if (line) {
		line->push(name, std::move(values));
	}
}

void Player::tellChanges()
{
	settle();
	const PlayerRecord& is = *this;
	if (is == told) {
		return;
	}
	for (auto& [name, values] : is.changesSince(std::exchange(told, is), server.now())) {
		push(name, std::move(values));
	}
}

void Player::settle()
{
	const std::int64_t now = server.now();
	life.settle(now, PubDesign::USER_MAX_LIFE, PubDesign::USER_LIFE_UPDATE_INTERVAL);
	energy.settle(now, PubDesign::USER_MAX_ENERGY, PubDesign::USER_ENERGY_UPDATE_INTERVAL);
	styleTicket.settle(now, PubDesign::USER_MAX_STYLE_TICKET, PubDesign::USER_STYLE_TICKET_UPDATE_INTERVAL);
}

} // namespace practice

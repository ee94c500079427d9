#include "practice/Player.h"

#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/Trade.h"
#include "vtk/em/EMError.h"
#include "vtk/pub/PubDesign.h"

#include <utility>

namespace practice {

void Player::enter(Line& through)
{
	if (line && line != &through) {
		line->cut();
	}
	if (through.player) {
		through.player->leave();
	}
	line = &through;
	through.player = this;
	through.hasJustEntered = true;
	settle();
	told = *this;
}

int Player::trade(const Goods& costs, const Goods& gains)
{
	const PlayerRecord before = *this;
	Trade trade(*this, server.design());
	int refusal = EMError::SUCCESS;
	for (auto cost = costs.begin(); cost != costs.end() && !refusal; ++cost) {
		refusal = trade.pay(*cost);
	}
	for (auto gain = gains.begin(); gain != gains.end() && !refusal; ++gain) {
		refusal = trade.get(*gain);
	}
	if (refusal) {
		static_cast<PlayerRecord&>(*this) = before;
	}
	return refusal;
}

Reply Player::give(const Goods& goods)
{
	const int refusal = trade({}, goods);
	return refusal ? Reply(refusal) : Reply{{"rewards", bytesOf(goods)}};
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

/*
 * Lists claims as rows that are filled one by one, where the row with key k shows claims[k - 1].
 * Changes of the player's record and a timer of one second both lead to showStates, which
 * refreshes the buttons of the rows that exist. A tap goes through take, which sends the claim's
 * request and, on success, floats the rewards and calls onTaken.
 */
#include "kq/component/claim/ClaimLayer.h"

#include "kq/component/claim/ClaimButton.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/GuideHandler.h"

using engine::Widget;

void ClaimLayer::showClaims(std::vector<Claim> given, std::string_view name)
{
	// Stored before the filling starts, because the rows read `claims` by key in later frames.
	claims = std::move(given);
	auto& list = control<engine::ListView>(name);
	rows.fill(list,
	          {static_cast<int>(claims.size()), "ActivityUi_CommonUnit", "Panel_RewrdUnit",
	           [this](Widget& cell, int key) { fillRow(cell, claims[key - 1]); }},
	          [this, &list] { showLastWaiting(list); });
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { showStates(); });
	// Some rewards become due with time.
	every(1, [this] { showStates(); });
}

void ClaimLayer::fillRow(Widget& cell, const Claim& claim)
{
	engine::control(cell, "T_Value_Level").setText(std::to_string(claim.number));
	engine::control(cell, "Text_Level").setText(claim.unit);
	showItems(engine::control(cell, "T_ItemContainer"), claim.items);
	ClaimButton().show(cell, claim.state());
	onRelease(engine::control(cell, "T_Btn_Reward"), {ClickSound::Button, claim.guideKey},
	          [this, claim] { take(claim); });
}

void ClaimLayer::showStates()
{
	for (std::size_t place = 0; place < claims.size(); ++place) {
		// Null for rows that the filling hasn't reached; fillRow gives them their current state
		// when they come.
		if (Widget* const cell = rows.unit(static_cast<int>(place) + 1)) {
			ClaimButton().show(*cell, claims[place].state());
		}
	}
}

// Searches from the end: if rows 1 and 3 of 4 are waiting, it scrolls to row 3. It must run after
// the filling, since it uses the row without a test for null.
void ClaimLayer::showLastWaiting(engine::ScrollView& list) const
{
	// The list must not move away from below the guide's hand.
	if (GuideHandler::getInstance().isInGuide()) {
		return;
	}
	for (int key = static_cast<int>(claims.size()); key >= 1; --key) {
		if (claims[key - 1].state() == PlayerClaims::WAITING) {
			constexpr double duration = 0.5;
			return list.scrollToChild(*rows.unit(key), duration);
		}
	}
}

void ClaimLayer::take(const Claim& claim)
{
	// Zero means that the claim needs no feature, and the check is skipped.
	if (claim.em_function && FunctionManager::getInstance().FunctionOpenTips(claim.em_function)) {
		return;
	}
	const auto tell = [this, items = claim.items](const Event& reply) {
		floatRewards(reply["rewards"], items);
		onTaken();
	};
	// The predicate ignores the record it is given, as `state` reads the player's record itself.
	ask(claim.take,
	    {.onSuccess = tell, .changes = [state = claim.state](const User&) { return state() == PlayerClaims::TAKEN; }});
}

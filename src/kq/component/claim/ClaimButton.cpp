/*
 * Sets the button, the labels and the red dot of a reward's cell from its state. Each call sets
 * them all, so it can be repeated on the same cell.
 */
#include "kq/component/claim/ClaimButton.h"

#include "kq/interact/player/PlayerClaims.h"
#include "kq/model/reddots/Marks.h"
#include "kq/util/Effects.h"

#include "engine/Widget.h"

void ClaimButton::show(engine::Node& cell, int state) const
{
	engine::Widget& tapped = engine::control(cell, button);
	const bool isTaken = state == PlayerClaims::TAKEN;
	// A taken reward's button stays bright but can't be tapped.
	tapped.setBright(isTaken || state == PlayerClaims::WAITING);
	tapped.setEnabled(state == PlayerClaims::WAITING);
	Utils::setReddot(tapped, state == PlayerClaims::WAITING);
	engine::control(cell, reward).setVisible(!isTaken);
	Utils::setDimmed(engine::control(cell, reward), state != PlayerClaims::WAITING);
	engine::control(cell, taken).setVisible(isTaken);
}

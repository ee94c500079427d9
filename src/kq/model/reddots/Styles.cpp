/*
 * Decides whether styles show a red dot. While the function is closed they don't. Otherwise either
 * the turntable's flag is set, or some style within the player's level has a ticket waiting or a
 * relation ready to awaken.
 */
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Rules.h"
#include "kq/util/Time.h"

#include "engine/Store.h"

#include <algorithm>

namespace {

bool hasTicket()
{
	// Set by the fights of the hero temple.
	const std::int64_t nextTicket = engine::store().integer("RefreshTime");
	// A stored time of 0 means that no ticket is on its way. Without the first check it could pass
	// for a time that is over.
	return dots::record().styleTicket > 0 || (nextTicket > 0 && Utils::getLeftTime(nextTicket) == 0);
}

bool canAwaken(const StyleDM& style)
{
	return std::ranges::any_of(style.relations, [](const auto& relation) {
		return dots::player().checkCanAwake(*relation) && !dots::player().isRelationAwake(*relation);
	});
}

} // namespace

bool dots::styles()
{
	if (!isOpen(EMFunction::style)) {
		return false;
	}
	return player().isShowStyleTurnTableRedPot ||
	       std::ranges::any_of(PubModel::getInstance().getAllStyles(), [](const auto& style) {
		       // The ticket isn't tied to a style, so one ticket lights the dot as soon as the
		       // level suffices for a single style.
		       return style->levelRequire <= record().level && (hasTicket() || canAwaken(*style));
	       });
}

/*
 * Asks for a player's details and opens RoleRankInfo with the "rankUserVO" of the reply once the
 * request succeeds.
 */
#include "kq/component/hero/ShowPlayer.h"

#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractRank.h"
#include "kq/layer/AskFor.h"

void showPlayer(engine::Node& screen, const engine::Value& user_id)
{
	askFor(screen, InteractRank::getInstance().getUserDetailedMessage(user_id),
	       {.onSuccess = [](const Event& reply) { openWindow("RoleRankInfo", reply["rankUserVO"]); }});
}

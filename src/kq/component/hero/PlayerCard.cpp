/*
 * Requests the details of a player or a guild through askFor() and opens the matching window from
 * the success callback, so nothing opens before the reply has come.
 */
#include "kq/component/hero/PlayerCard.h"

#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/interact/InteractRank.h"
#include "kq/layer/AskFor.h"

void showPlayerCard(engine::Node& screen, const engine::Value& user_id)
{
	askFor(screen, InteractRank::getInstance().getUserDetailedMessage(user_id),
	       {.onSuccess = [](const Event& reply) { openWindow("RoleRankInfo", reply["rankUserVO"]); }});
}

void showGuildCard(engine::Node& screen, const engine::Value& guild_id)
{
	askFor(screen, InteractGuildBattle::getInstance().queryOneGuildInRankInfo(guild_id),
	       {.onSuccess = [](const Event& reply) {
		       // The window takes guild, members and rank in this order.
		       openWindow("GuildRankInfo", reply["guild"], reply["guildMemberVOs"], reply["rank"]);
	       }});
}

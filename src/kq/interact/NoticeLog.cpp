/*
 * Turns a pushed alert into a text and delivers it twice: into a queue that next() empties one by
 * one, and into the chat through the same method that takes chat messages pushed by the server.
 * Alerts whose text is empty reach neither of them.
 */
#include "kq/interact/NoticeLog.h"

#include "api/EventProtocol.h"
#include "kq/dm/AlertDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMChatType.h"

#include "engine/Drawing.h"
#include "engine/Log.h"

#include <algorithm>

using engine::Value;

namespace {

// News that only concern the player's guild.
constexpr int guildNews[] = {
    EMAlertType::BUY_GUILD_PROMOTE, EMAlertType::BUY_GUILD_FIGHT_FEE, EMAlertType::GUILDFIGHT_HUANGCHENG_TURNX_START,
    EMAlertType::GUILDFIGHT_HUANGCHENG_TURNFINAL_START, EMAlertType::FRIENDINVITATE_SEARCHTEAM};

Value chatMessage(const LevelAlertDM& alert)
{
	const bool invites = alert.em_alertType == EMAlertType::FRIENDINVITATE_SEARCHTEAM;
	const bool isForGuild = std::ranges::find(guildNews, alert.em_alertType) != std::end(guildNews);
	Value parts = Value::list();
	for (const Utils::ChatElement& part : alert.text) {
		parts.append(Value::record({{"text", part.text}, {"fontColor", engine::colorCode(*part.fontColor)}}));
	}
	// The alert's value serves as sender only for team invitations; all other news carry sender 0.
	return Value::record({{"send_user_id", invites ? alert.value : 0},
	                      {"send_user_name", ""},
	                      {"em_chatType", isForGuild ? EMChatType::GUILD : EMChatType::SYSTEM},
	                      {"receive_user_id", 0},
	                      {"msg", parts},
	                      {"vip", alert.chatButton()},
	                      {"toMyself", false}});
}

} // namespace

void NoticeLog::add(const Event& push)
{
	const auto row = PubModel::getInstance().getAlert(push["em_alertType"]);
	if (!row) {
		return engine::log("[ERROR]未知的通知类型" + Utils::textOf(push["em_alertType"]));
	}
	const LevelAlertDM alert(*row, push);
	if (!alert.text.empty()) {
		// Important news jump the queue, also ahead of earlier important ones: if A and then B
		// arrive, both important, B is shown first.
		waiting.insert(alert.is_important == 1 ? waiting.begin() : waiting.end(), alert);
		InteractUser::getInstance().pushChatMessage(chatMessage(alert));
	}
}

std::optional<LevelAlertDM> NoticeLog::next()
{
	if (waiting.empty()) {
		return std::nullopt;
	}
	const LevelAlertDM alert = waiting.front();
	// This must be a copy, because pop_front() destroys the element that front() refers to.
	waiting.pop_front();
	return alert;
}

/*
 * Runs the chat window with its three channels. Messages enter through `appendMsg` into a queue
 * for their channel, and `showNewRows` turns the queue of the visible channel into rows; the other
 * queues wait until `setChatType` selects them. Sending goes from `refusal`, which checks the text
 * and the player's state, through `requestFor` to the server. The time of the last message is
 * shared by all chat windows, so closing and reopening one doesn't shorten the pause.
 */
#include "kq/layer/chat/ChatLayer.h"
#include "vtk/vo/ChatVO.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/TextForm.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/LevelAlertDM.h"
#include "kq/interact/InteractChat.h"
#include "kq/interact/InteractSearch.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/layer/chat/ChatRow.h"
#include "kq/util/Labels.h"
#include "vtk/em/EMChatType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Clock.h"
#include "engine/Controls.h"
#include "engine/EditBox.h"
#include "engine/Lists.h"
#include "engine/Single.h"

#include <optional>

using engine::Value;

namespace {

// Limits both a waiting queue and the rows of a list, each on its own.
constexpr std::size_t mostRows = 50;
constexpr std::size_t longestText = 100;
// Between two messages of the player, on all channels together.
constexpr int pause = 11;

struct Channel {
	int em_chatType;
	const char* tab;
	const char* list;
	const char* input;
};

constexpr Channel channels[] = {
    {EMChatType::WORLD, "T_Btn_ChannelWorld", "T_ChatListContainer_World", "T_ChatEditContainer_1"},
    {EMChatType::GUILD, "T_Btn_ChannelGuild", "T_ChatListContainer_Guild", "T_ChatEditContainer_1"},
    {EMChatType::USER, "T_Btn_ChannelFrivend", "T_ChatListContainer_Friend", "T_ChatEditContainer"},
};

const Channel& channelOf(int em_chatType)
{
	// The type must be one of the table's three, as the result of the search is used without a
	// test. `setChatType` gets only such types from the constructor, the tabs and `talkTo`.
	return *std::ranges::find(channels, em_chatType, &Channel::em_chatType);
}

// When the player has written something, whatever windows have come and gone since.
struct LastMessage {
	std::optional<std::int64_t> sentAt;

	std::int64_t secondsToWait() const
	{
		// A message sent at 100 leaves 7 seconds to wait at 104 and 0 from 111 on. Without a
		// message there is nothing to wait for.
		return sentAt ? std::max<std::int64_t>(*sentAt + pause - engine::deviceClock().now(), 0) : 0;
	}
};

} // namespace

ChatLayer::ChatLayer(int em_chatType, bool stays)
{
	addLayout("MainScene_Chat");
	for (const Channel& channel : channels) {
		// Capturing the channel by reference is fine, since the table lives as long as the
		// program.
		onRelease(channel.tab, ClickSound::Tab, [this, &channel] { setChatType(channel.em_chatType); });
		control<engine::ListView>(channel.list).setMargin(4);
		control<engine::ListView>(channel.list).bounces = true;
		control<engine::EditBox>(channel.input).setMaxLength(longestText);
		TextForm::tapOnReturn(control<engine::EditBox>(channel.input), control("Btn_Send"));
	}
	onRelease("Btn_Send", [this] { send(); });
	onRelease("T_Btn_Cancel", ClickSound::Close, [this, stays] { close(stays); });

	InteractUser& player = InteractUser::getInstance();
	// The logs must be queued before `setChatType` at the end, which makes rows of the first
	// channel's queue.
	waiting[EMChatType::WORLD].assign(player.worldChatLog.begin(), player.worldChatLog.end());
	waiting[EMChatType::GUILD].assign(player.guildChatLog.begin(), player.guildChatLog.end());
	waiting[EMChatType::USER].assign(player.privateChatLog.begin(), player.privateChatLog.end());
	listen(player, InteractUser::USER_PUSHCHATMESSAGE,
	       [this](const Event& push) { appendMsg(ChatVO(push["chatVO"])); });
	// The private channel can't be opened from here, because no partner is known yet; `talkTo`
	// sets one first.
	setChatType(em_chatType == EMChatType::GUILD ? EMChatType::GUILD : EMChatType::WORLD);
}

void ChatLayer::talkTo(const Value& userId, const Value& name)
{
	// Serves as a template for the player's own lines: `send` copies it and adds the text. The
	// sender's fields therefore hold the receiver.
	partner.em_chatType = EMChatType::USER;
	partner.toMyself = true;
	partner.send_user_id = userId;
	partner.send_user_name = name;
	control("T_Channel").setText(name.text());
	setVisible(true);
	setChatType(EMChatType::USER);
}

void ChatLayer::setChatType(int type)
{
	em_chatType = type;
	for (const Channel& channel : channels) {
		const bool isShown = channel.em_chatType == em_chatType;
		control(channel.tab).setSelected(isShown);
		control(channel.tab).setTouchEnabled(!isShown);
		control(channel.list).setVisible(isShown);
		// World and guild share one input box, so the widgets are compared and not the types. By
		// type, the guild's turn in the loop would hide the box that the world's turn has just
		// shown.
		control(channel.input).setVisible(&control(channel.input) == &input());
	}
	control("Panel_ChannelCurrent").setVisible(em_chatType == EMChatType::USER);
	showNewRows();
}

engine::ListView& ChatLayer::list()
{
	return control<engine::ListView>(channelOf(em_chatType).list);
}

engine::EditBox& ChatLayer::input()
{
	return control<engine::EditBox>(channelOf(em_chatType).input);
}

void ChatLayer::appendMsg(const ChatVO& message)
{
	const int type = message.em_chatType.toInt();
	// Messages of type FRIEND get no row. Those of the system appear in the world's list but keep
	// their own type, by which the row is labelled.
	if (type != EMChatType::FRIEND) {
		appendMsgBytype(type == EMChatType::SYSTEM ? EMChatType::WORLD : type, message);
	}
}

void ChatLayer::appendMsgBytype(int type, const ChatVO& message)
{
	std::deque<ChatVO>& messages = waiting[type];
	messages.push_back(message);
	// The oldest message gives way, so a hidden channel holds no more than the latest 50.
	if (messages.size() > mostRows) {
		messages.pop_front();
	}
	if (type == em_chatType) {
		showNewRows();
	}
}

void ChatLayer::showNewRows()
{
	// The exchange empties the queue and hands its messages to the loop, so none becomes a row
	// twice.
	for (const ChatVO& message : std::exchange(waiting[em_chatType], {})) {
		list().addChild(rowOf(message));
	}
	// Rows are dropped from the front, where the oldest are: 48 rows and 5 new ones make 53, of
	// which 3 go.
	while (list().children().size() > mostRows) {
		list().children().front()->removeFromParent();
	}
	control("Text_Nothing").setVisible(list().children().empty());
	constexpr double scrollTime = 0.1;
	list().scrollToPercent(100, scrollTime, false);
}

std::shared_ptr<engine::Widget> ChatLayer::rowOf(const ChatVO& message)
{
	const auto row = chat::rowOf(message, list().contentSize().width, actionOf(message));
	if (chat::isFromPlayer(message)) {
		// The handler needs its own copy of the message, since the queue that held it is gone
		// after the loop in `showNewRows`.
		onRelease(*row, ClickSound::None, [this, message] {
			const Value& id = message.send_user_id;
			const Value& name = message.send_user_name;
			addChild(createScreen("ChatInfoSelectLayer", id, name, [this, id, name] { talkTo(id, name); }));
		});
	}
	return row;
}

// Some news have a button: a red packet for a congratulation, or a link to the tour of somebody who asks for help.
std::shared_ptr<engine::Widget> ChatLayer::actionOf(const ChatVO& message)
{
	const int id = message.vip.toInt(); // LevelAlertDM::chatButton
	if (id == LevelAlertDM::joinTour) {
		const auto join = Utils::createFuncBtn(LocaleGlobal::JOINTEAMTOUR,
		                                       [this, userId = message.send_user_id] { joinTour(userId); });
		join->name = "Btn_Join";
		return join;
	}
	// Lower ids bring no red packet, and neither does one that the player has already
	// congratulated, so the button doesn't return when rows are built again.
	if (id < LevelAlertDM::firstCongratulation || InteractUser::getInstance().congratulateId.contains(id)) {
		return nullptr;
	}
	const auto packet = engine::make<engine::Image>("texture/icon/CommonItems/Icon_hongbao.png", engine::Size{36, 36});
	packet->name = "Btn_Congratulate";
	// The handler takes a plain pointer, so that it doesn't share ownership of the picture to
	// which it belongs.
	onRelease(*packet, ClickSound::None, [this, id, packet = packet.get()] {
		if (congratulate(id)) {
			packet->removeFromParent();
		}
	});
	return packet;
}

void ChatLayer::joinTour(const Value& userId)
{
	// The daily or other count of helps is compared here first, so a player at the limit gets a
	// tip and no request is made.
	if (InteractUser::getInstance().record().helpSearchNum >= PubDesignGlobal::SEARCH_TOUR_HELP_MAX_NUM) {
		return showCommonTip(LocaleGlobal::NOSEARCHTOURHELPTIMES);
	}
	// The reply doesn't name the coins that the server pays for the help.
	const auto onJoined = [](const Event&) {
		TipsWndSingle::show({.text = LocaleGlobal::JOINTEAMTOURSUCCESS});
		floatRewards({ItemVO({.em_properties = EMProperties::COIN, .count = PubDesignGlobal::SEARCH_FRIEND_GET_COIN})});
	};
	ask(InteractSearch::getInstance().friendAskHelpUserToSearch(userId),
	    {.onSuccess = onJoined, .changes = &User::helpSearchNum});
}

std::string ChatLayer::refusal(const std::string& text) const
{
	const User& user = InteractUser::getInstance().record();
	const bool isPrivate = em_chatType == EMChatType::USER;
	const std::int64_t seconds = engine::single<LastMessage>().secondsToWait();
	// The first reason that applies is the one reported. The pause comes last, so an empty text is
	// reported as such even while the player still has to wait.
	return text.empty()                                             ? LocaleGlobal::noContent
	       : em_chatType == EMChatType::GUILD && user.guild_id == 0 ? LocaleGlobal::hasNoGuild
	       : isPrivate && partner.send_user_id.isNone()             ? LocaleGlobal::noSayObj
	       : isPrivate && partner.send_user_id == user.id           ? LocaleGlobal::notIsMe
	       : seconds > 0                                            ? LocaleGlobal::waitToSend(seconds)
	                                                                : "";
}

Request ChatLayer::requestFor(const std::string& text) const
{
	InteractChat& server = InteractChat::getInstance();
	switch (em_chatType) {
	case EMChatType::GUILD: return server.sayToGuild(text);
	case EMChatType::USER: return server.sayToUser(partner.send_user_id, text);
	default: return server.sayToWorld(text);
	}
}

// The text stays in its box until the server has taken it.
void ChatLayer::send()
{
	const std::string text = input().text();
	if (const std::string why = refusal(text); !why.empty()) {
		return showCommonTip(why);
	}
	LastMessage& last = engine::single<LastMessage>();
	// Set before the request goes out, so that a second tap during the wait for the reply is
	// refused.
	last.sentAt = engine::deviceClock().now();
	// The player can try again at once if the server doesn't take the message. If it does, `finish` follows.
	const auto allowNext = [&last] { last.sentAt = std::nullopt; };
	// Text, box, channel and partner are fixed now, because the player may change any of them
	// before the reply. `sent` is a copy of the time just set.
	const auto finish = [this, text, &last, &box = input(), sent = last, type = em_chatType, to = partner] {
		// Brings back the time that `allowNext` has cleared. The pause thus counts from the tap
		// and not from the reply.
		last = sent;
		// If the player has typed something else meanwhile, it is kept.
		if (box.text() == text) {
			box.setText("");
		}
		// The server sends private messages only to their receiver.
		if (type == EMChatType::USER) {
			ChatVO own = to;
			own.msg = text;
			// Takes the same way as a received message, so it waits in the queue if another
			// channel is shown by now.
			appendMsg(own);
		}
	};
	if (!ask(requestFor(text),
	         {.onSuccess = [finish](const Event&) { finish(); }, .onEnd = allowNext, .showsSpinner = false})) {
		allowNext();
	}
}

void ChatLayer::close(bool stays)
{
	InteractUser::getInstance().resetChatTip();
	if (stays) {
		setVisible(false);
	} else {
		removeFromParent();
	}
}

static const ScreenEntry<ChatLayer, int, bool> entry("ChatLayer", EMChatType::WORLD, false);

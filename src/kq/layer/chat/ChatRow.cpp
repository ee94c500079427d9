/*
 * Turns a chat message into a row for the list. `makeMsg` splits it into coloured runs: channel,
 * then sender if a player wrote it, then text. `rowOf` lays these out beside an optional button,
 * and the row grows with the wrapped text. `textOf` gives the same words without channel and
 * sender.
 */
#include "kq/layer/chat/ChatRow.h"

#include "kq/component/frame/RichLabel.h"
#include "kq/sdk/Editions.h"
#include "kq/util/Constants.h"
#include "vtk/em/EMChatType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/vo/ChatVO.h"

#include "engine/Controls.h"

#include <algorithm>
#include <string>
#include <vector>

namespace {

constexpr double fontSize = 20;
constexpr double lineSpacing = 5;
constexpr double gap = 8;
constexpr double margin = 8; // on both sides of the list

constexpr engine::Color ColorWhite = Constants::COLOR_WHITE;
constexpr engine::Color ColorOrange = Constants::COLOR_ORANGE;
constexpr engine::Color ColorGreen = Constants::COLOR_GREEN;
constexpr engine::Color ColorVip{255, 252, 4};
constexpr engine::Color ColorName{150, 255, 0};

using Parts = std::vector<engine::RichText::Run>;

engine::RichText::Run channelOf(int em_chatType)
{
	switch (em_chatType) {
	case EMChatType::GUILD:
		return {.text = "【" + std::string(LocaleGlobal::guild_channel) + "】", .color = ColorOrange};
	case EMChatType::USER:
		return {.text = "【" + std::string(LocaleGlobal::private_channel) + "】", .color = ColorGreen};
	case EMChatType::SYSTEM: return {.text = "[" + std::string(LocaleGlobal::systemNotice) + "]", .color = ColorName};
	default: return {.text = "【" + std::string(LocaleGlobal::world_channel) + "】", .color = ColorWhite};
	}
}

void addSender(Parts& parts, const ChatVO& message)
{
	// In the private channel the name may be that of the receiver: `toMyself` marks the player's
	// own lines and selects the heading "to" instead of "from".
	const std::string name = "[" + message.send_user_name.text() + "]";
	if (message.em_chatType == EMChatType::USER) {
		const std::string heading = message.toMyself.flag() ? LocaleGlobal::SayTo(name) : LocaleGlobal::SayFrom(name);
		parts.push_back({.text = heading + ":", .color = ColorName});
		return;
	}
	if (!isZh_TW()) {
		parts.push_back({.text = "VIP" + Utils::textOf(message.vip), .color = ColorVip});
	}
	parts.push_back({.text = name + ":", .color = ColorName});
}

// The chat's input has one line. Line breaks of other clients could imitate the rows of other players.
std::string inOneLine(std::string_view text)
{
	std::string line(Utils::DelS(text));
	// Each control character becomes one space, so "a", line break, "b" reads "a b". The letter
	// must be unsigned: as a signed char, the bytes of Chinese text in UTF-8 would be negative and
	// become spaces too.
	std::ranges::replace_if(
	    line, [](unsigned char letter) { return letter < ' '; }, ' ');
	return line;
}

Parts makeMsg(const ChatVO& message)
{
	Parts parts{channelOf(message.em_chatType.toInt())};
	if (chat::isFromPlayer(message)) {
		addSender(parts, message);
	}
	parts.push_back({.text = inOneLine(message.msg.text()), .color = ColorWhite});
	for (const engine::Value& part : message.msg.items()) {
		parts.push_back(
		    {.text = part["text"].text(), .color = Utils::convertColor(part["fontColor"].text(), ColorWhite)});
	}
	// Plain text and coloured parts are both added above, whichever the message has; runs that
	// stayed empty are dropped here.
	std::erase_if(parts, [](const auto& part) { return part.text.empty(); });
	return parts;
}

} // namespace

std::string chat::textOf(const ChatVO& message)
{
	std::string text = inOneLine(message.msg.text());
	for (const engine::Value& part : message.msg.items()) {
		text += part["text"].text();
	}
	return text;
}

bool chat::isFromPlayer(const ChatVO& message)
{
	// A message made of parts counts as news even in the world or guild channel, so it gets no
	// sender and its row can't be tapped.
	return message.em_chatType != EMChatType::SYSTEM && message.msg.items().empty();
}

std::shared_ptr<engine::Widget> chat::rowOf(const ChatVO& message, double width,
                                            const std::shared_ptr<engine::Widget>& button)
{
	const engine::Size buttonSize = button ? button->contentSize() : engine::Size();
	// In a list 400 wide, a button of 36 leaves 400 - 16 - 44 = 340 for the text; without a button
	// it is 384.
	const double room = width - 2 * margin - (button ? buttonSize.width + gap : 0);
	const auto label = RichLabel::create({.fontSize = fontSize, .dimensions = {room, 0}});
	label->name = "Text_Message";
	label->setLineSpacing(lineSpacing);
	for (engine::RichText::Run& part : makeMsg(message)) {
		label->append(std::move(part));
	}
	// The size is known only after all runs are in, since the wrapping decides the height.
	const engine::Size text = label->textSize();
	label->setContentSize({room, text.height});
	const double height = std::max(text.height, buttonSize.height);
	const auto row = engine::make<engine::Panel>();
	row->name = "Panel_Message";
	row->setContentSize({width, height});
	// The label is placed by its upper edge. In a row 36 high, a text of 20 goes to 28, which
	// leaves 8 above and below.
	label->setPosition({margin, (height + text.height) / 2});
	row->addChild(label);
	if (button) {
		// The button is placed by its centre: behind a text 100 wide, a button of 36 stands at 8 +
		// 100 + 8 + 18 = 134.
		button->setPosition({margin + text.width + gap + buttonSize.width / 2, height / 2});
		row->addChild(button);
	}
	return row;
}

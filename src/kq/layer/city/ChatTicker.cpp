/*
 * Updates the unread number at the chat button and lets a message rise through a small box. show()
 * always lights the mark, but starts a new line only if the container is empty. The line itself is
 * thus the sign that the ticker is busy, and its own last action clears that sign.
 */
#include "kq/layer/city/ChatTicker.h"

#include "kq/interact/InteractUser.h"
#include "kq/layer/chat/ChatRow.h"
#include "kq/util/Constants.h"
#include "kq/util/Text.h"
#include "vtk/em/EMChatType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/vo/ChatVO.h"

#include "engine/Actions.h"
#include "engine/Controls.h"

using engine::control;

namespace {

constexpr double fontSize = 20;
// The container has room for this many lines.
constexpr double lines = 2.7;

struct Line {
	std::string sender;
	engine::Color color;
};

// Guild and system messages carry the name of their channel in place of the sender, each in its
// own colour.
Line lineOf(const ChatVO& message)
{
	switch (message.em_chatType.integer()) {
	case EMChatType::GUILD: return {LocaleGlobal::guild_channel, Constants::COLOR_GREEN};
	case EMChatType::SYSTEM: return {LocaleGlobal::systemNotice, Constants::COLOR_YELLOW};
	default: return {message.send_user_name.text(), Constants::COLOR_WHITE};
	}
}

void pass(engine::Node& panel, const ChatVO& message)
{
	constexpr double readingTime = 1.7;
	engine::Node& container = control(panel, "T_Panel_ChatSimpleContainer");
	const engine::Size size = container.contentSize();
	const auto [sender, color] = lineOf(message);
	const std::string text = "[" + sender + "]:" + chat::textOf(message);
	// The text is cut to the width of all lines together: in a container 200 wide, that is 2.7 *
	// 200 = 540.
	const auto line =
	    engine::make<engine::Text>(Utils::getStringByWidth(text, lines * size.width, fontSize), fontSize, color);
	line->setContentSize(size);
	line->setPosition({size.width / 2, size.height / 2});
	container.addChild(line);
	engine::Node& box = control(panel, "ChatSimpleBox");
	box.setVisible(true);
	// The line rests for 1.7 seconds and rises for 0.3. Removing itself must come last, since the
	// actions run on the line and its absence lets show() start the next one.
	line->run(engine::sequence(engine::wait(readingTime), engine::moveBy(0.3, {0, 60}),
	                           engine::call([&box] { box.setVisible(false); }), engine::removeSelf()));
}

} // namespace

void chatTicker::show(engine::Node& panel, const ChatVO& message)
{
	control(panel, "T_Image_Attenti").setVisible(true);
	engine::Widget& number = control(panel, "T_Text_Number");
	const int em_chatType = message.em_chatType.toInt();
	if (em_chatType == EMChatType::USER) {
		number.setTextColor(Constants::COLOR_GREEN);
	}
	// Messages from friends leave the number as it is.
	if (em_chatType != EMChatType::FRIEND) {
		number.setText(std::to_string(InteractUser::getInstance().getUnread(em_chatType)));
	}
	// A message that comes while a line is passing is not queued: it counts in the number, but
	// never passes by itself.
	if (control(panel, "T_Panel_ChatSimpleContainer").children().empty()) {
		pass(panel, message);
	}
}

// Hides only the mark and the box. A line on its way still runs to its end and removes itself.
void chatTicker::hide(engine::Node& panel)
{
	control(panel, "T_Image_Attenti").setVisible(false);
	control(panel, "ChatSimpleBox").setVisible(false);
}

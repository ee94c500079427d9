/*
 * Checks the chat logs of the player and the alerts that are written into them. A pushed message
 * goes into the world log and, depending on its channel, into the guild or private log, and
 * signing in as another player clears what was personal. An alert is composed by filling the
 * values of a push into the template of its kind, as a list of coloured parts. The last test
 * follows an alert all the way from the push to the chat message.
 */
#include "kq/dm/AlertDM.h"
#include "kq/dm/LevelAlertDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/Colors.h"
#include "kq/model/hub/SharedValues.h"
#include "tests/Screen.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMChatType.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMProperties.h"
#include "vtk/vo/ChatVO.h"

#include "engine/Files.h"

using engine::Value;

namespace {

// Chat messages, and news about other players.
class News : public Screen {
protected:
	News() : Screen({.application = "app"})
	{
		engine::files().addSearchPath("res");
		for (const char* table : {"creature", "equip_stone", "alerts"}) {
			EXPECT_EQ(PubModel::getInstance().load(table), "");
		}
		// Signs in player 1, so that a later update with the same id counts as the same player.
		player.updateUser(Value::record({{"id", 1}}));
	}

	void say(int em_chatType, const std::string& text)
	{
		player.pushChatMessage(Value::record({{"em_chatType", em_chatType}, {"msg", text}}));
	}

	// Joins the messages in log order, so one comparison shows both which are there and how they
	// are ordered.
	static std::string textOf(const PlayerChat::ChatLog& log)
	{
		std::string text;
		for (const ChatVO& message : log) {
			text += message.msg.text();
		}
		return text;
	}

	InteractUser& player = InteractUser::getInstance();
};

} // namespace

TEST_F(News, ChatMessagesAreLoggedByChannel)
{
	say(EMChatType::SYSTEM, "s");
	say(EMChatType::GUILD, "g");
	say(EMChatType::USER, "u");
	say(EMChatType::FRIEND, "f");
	say(EMChatType::WORLD, "w");
	// The world log also takes system, guild and private messages. The one of the friend channel
	// is in none of the three logs.
	EXPECT_EQ(textOf(player.worldChatLog), "sguw");
	EXPECT_EQ(textOf(player.guildChatLog), "g");
	EXPECT_EQ(textOf(player.privateChatLog), "u");

	// The same player signs in again, then another one.
	SharedValues::getInstance().showFightAdvance = true;
	player.updateUser(Value::record({{"id", 1}}));
	EXPECT_EQ(textOf(player.worldChatLog), "sguw");
	EXPECT_TRUE(SharedValues::getInstance().showFightAdvance);
	player.updateUser(Value::record({{"id", 2}}));
	EXPECT_FALSE(SharedValues::getInstance().showFightAdvance);
	// For the new player the guild and private messages are gone from the world log too, not just
	// from their own logs.
	EXPECT_EQ(textOf(player.worldChatLog), "sw");
	EXPECT_TRUE(player.guildChatLog.empty());
	EXPECT_TRUE(player.privateChatLog.empty());

	for (int i = 0; i < 50; ++i) {
		say(EMChatType::WORLD, std::to_string(i));
	}
	// With the two kept messages there would be 52, but the log holds 50 and drops the oldest, so
	// the first is now "0".
	EXPECT_EQ(player.worldChatLog.size(), 50);
	EXPECT_EQ(player.worldChatLog.front().msg, "0");
}

namespace {

// The text of an alert with the first letter of each colour: "w恭喜 y曹操".
std::string compose(const AlertDM& row, std::initializer_list<Value::Field> values)
{
	std::string text;
	for (const auto& [part, color, size] : LevelAlertDM(row, {InteractUser::USER_PUSHALERTS, values}).text) {
		const std::pair<engine::Color, char> letters[] = {{Colors::ColorWhite, 'w'},
		                                                  {Colors::ColorYellow, 'y'},
		                                                  {Colors::ColorGreen, 'g'},
		                                                  {Colors::ColorPurple, 'p'}};
		// A text in a colour other than these four needs its own entry in the list, as the letter
		// is taken from what is found here. Empty parts never look at it.
		const auto* const letter = std::ranges::find(letters, *color, &std::pair<engine::Color, char>::first);
		text += part.empty() ? "" : letter->second + part + " ";
	}
	return text;
}

} // namespace

TEST_F(News, AlertsAreComposedFromTheirTemplates)
{
	// The same values go into every row, so the differences come from the kind alone. The rare
	// hero alert drops the text before the name, while the gem alert keeps it. Composing a hero
	// has no use for $2, which stays as it is, and for equipment only the first $3 is filled. A
	// guild promotion turns the value 3 into 60, and an unknown kind gives no text.
	const struct {
		int em_alertType;
		const char* text;
		const char* composed;
	} cases[] = {
	    {EMAlertType::GET_RARE_HERO, "a$1b$2c$3d", "y曹操 wb y酒馆 wc p关羽 "},
	    {EMAlertType::GET_GEM, "a$1b$2c$3d", "wa y曹操 wb y酒馆 wc p关羽 "},
	    {EMAlertType::COMPOSE_RARE_HERO, "a$1b$2c$3d", "wa y曹操 wb$2c p关羽 wd "},
	    {EMAlertType::GET_EQUIP, "$1b$2c$3$3", "y曹操 wb p关羽 wc p紫色 w$3 "},
	    {EMAlertType::NOTICE, "公告", "y曹操 "},
	    {EMAlertType::GCLD, "a$1", "ya$1 "},
	    {EMAlertType::BUY_GUILD_PROMOTE, "$1b$2%", "y曹操 wb y60 w% "},
	    {EMAlertType::FRIENDINVITATE_SEARCHTEAM, "a$1b$2c", "ya y4 yb g【曹操】 yc "},
	    {99, "a$1", ""},
	};
	for (const auto& [em_alertType, text, composed] : cases) {
		AlertDM row;
		row.em_alertType = em_alertType;
		row.text = text;
		EXPECT_EQ(compose(row, {{"user_name", "曹操"},
		                        {"em_dropLocation", EMDropLocation::BAR},
		                        {"item_em_properties", EMProperties::HERO},
		                        {"item_id", 101},
		                        {"item_quality", 4},
		                        {"value", 3}}),
		          composed)
		    << em_alertType;
	}
}

TEST_F(News, NoPlaceholderIsLeftInAnAlert)
{
	for (const auto& row : PubModel::getInstance().alerts) {
		// The name contains bracketed markup and a comma, since some templates split it into
		// several names.
		const std::string text = compose(*row, {{"user_name", "[fontColor=000000]诸葛亮,刘备"}, {"value", 7}});
		EXPECT_NE(text, "");
		EXPECT_EQ(text.find('$'), text.npos) << text;
	}
	const auto champion = PubModel::getInstance().getAlert(EMAlertType::GUILD_FIGHT_BE_CHAMPION);
	// The commas separate the guild, its leader and another member; this template uses only the
	// first two.
	EXPECT_EQ(compose(*champion, {{"user_name", "桃园,刘备,张飞"}}),
	          "w恭喜 y桃园 w的会长 y刘备 w率众夺冠，称霸天下！ ");
}

TEST_F(News, AlertsAreAddedToTheChat)
{
	const struct {
		int em_alertType;
		int is_important;
		int em_chatType;
		int sender;
		int vip;
	} cases[] = {
	    {EMAlertType::GET_RARE_HERO, 0, EMChatType::SYSTEM, 0, 0},
	    {EMAlertType::GET_RARE_HERO, 1, EMChatType::SYSTEM, 0, 0},
	    {EMAlertType::GET_RARE_HERO, 1234, EMChatType::SYSTEM, 0, 1234},
	    {EMAlertType::BUY_GUILD_FIGHT_FEE, 0, EMChatType::GUILD, 0, 0},
	    {EMAlertType::FRIENDINVITATE_SEARCHTEAM, 0, EMChatType::GUILD, 77, 999},
	};
	for (const auto& [em_alertType, is_important, em_chatType, sender, vip] : cases) {
		player.pushAlerts(em_alertType, "@5[曹操]", EMDropLocation::BAR, EMProperties::HERO, 101, 4, 77, is_important);
		const ChatVO& message = player.worldChatLog.back();
		EXPECT_EQ(message.em_chatType, em_chatType) << em_alertType;
		EXPECT_EQ(message.send_user_id, sender) << em_alertType;
		EXPECT_EQ(message.vip, vip) << em_alertType;
	}
	player.pushAlerts(EMAlertType::GET_RARE_HERO, "@5[曹操]", EMDropLocation::BAR, EMProperties::HERO, 101, 4, 0, 0);
	// Refers to the message inside the log, so it is read before anything else is pushed.
	const Value& parts = player.worldChatLog.back().msg;
	// The name must arrive unchanged, with its prefix and brackets, as a part of its own with its
	// own colour.
	EXPECT_EQ(parts[1]["text"], "@5[曹操]");
	EXPECT_EQ(parts[1]["fontColor"], "#ffe92a");

	const std::size_t count = player.worldChatLog.size();
	// Neither 9999 nor the kind 0 of the next line has a template, so no message may be added, not
	// even an empty one.
	player.pushAlerts(9999, "", {}, {}, {}, {}, {}, {});
	player.pushAlerts({}, {}, {}, {}, {}, {}, {}, {});
	EXPECT_EQ(player.worldChatLog.size(), count) << "unknown kinds are left out";
}

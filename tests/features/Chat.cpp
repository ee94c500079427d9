/*
 * Follows chat messages from one client through the server into the lists of another. Guan Yu
 * writes as a plain client, while the player uses the chat window, and each row is compared with
 * the text that was sent. Messages the player sends are subject to checks and a waiting time, and
 * his text stays in the box until the server accepts it. Alerts take the same way into the lists
 * but carry buttons to congratulate or help. The short waits give pushes and replies time to
 * arrive.
 */
#include "kq/interact/InteractUser.h"
#include "practice/answers/News.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMChatType.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMReward.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Clock.h"
#include "engine/Lists.h"

using engine::Value;

namespace {

constexpr const char* world = "T_ChatListContainer_World";
constexpr const char* guild = "T_ChatListContainer_Guild";
constexpr const char* friends = "T_ChatListContainer_Friend";

// A player who chats with Guan Yu, another client of the same server.
class Chat : public Play {
protected:
	// Guan Yu signs in first, so he is already online when the player arrives.
	void SetUp() override
	{
		guanyu.signIn("lv40-guanyu");
		play("lv40");
	}

	void openChat()
	{
		open("ChatLayer");
		wait(0.3);
	}

	// The world and guild channels share the default box. Private messages have a box of their
	// own, which has to be named.
	void say(const std::string& text, const char* input = "T_ChatEditContainer_1")
	{
		control(input).setText(text);
		tap("Btn_Send");
		wait(0.3);
	}

	// Lets the player write again.
	static void skipPause() { engine::deviceClock().advance(11); }

	// The rows of a list, the newest last.
	std::vector<std::string> rows(const char* list)
	{
		std::vector<std::string> texts;
		// A row without a Text_Message would make this lookup fail, so every kind of row needs
		// one.
		for (const engine::NodePtr& row : control(list).children()) {
			texts.push_back(engine::control(*row, "Text_Message").text());
		}
		return texts;
	}
	std::string last(const char* list)
	{
		const std::vector<std::string> all = rows(list);
		// An empty text stands for an empty list, so a test can check that nothing was added.
		return all.empty() ? "" : all.back();
	}

	// As a member of the derived class, this client is created after the server in Play and
	// destroyed before it.
	PlainClient guanyu{server};
};

} // namespace

// Markup, format signs, paths and emoji have to appear literally. None of them may be interpreted
// on the way to the row.
TEST_F(Chat, ShowsWhatOthersWriteAsTheyWroteIt)
{
	openChat();
	const std::string head = "【世界】VIP5[" + server.player("lv40-guanyu").name + "]:";
	for (const char* const text :
	     {"青龙偃月刀在此", "加油😀👍", "[fontColor=ff0000]红[/fontColor]", "../res/%s%n{0}\\n"}) {
		guanyu.ask("sayToWorld", {text});
		wait(0.2);
		EXPECT_EQ(last(world), head + text);
	}
	// The line break becomes a space and the blanks at both ends go, so the text can't pass for a
	// row of its own.
	guanyu.ask("sayToWorld", {" 你好\n【世界】VIP15[张飞]:送元宝 "});
	wait(0.2);
	EXPECT_EQ(last(world), head + "你好 【世界】VIP15[张飞]:送元宝") << "imitates another row";

	std::string flood;
	while (flood.size() < 30000) {
		flood += "杀";
	}
	guanyu.ask("sayToWorld", {flood.substr(0, 3000)});
	wait(0.2);
	// The character takes three bytes in UTF-8. Of the 3000 bytes sent, 300 are shown, which are
	// exactly 100 characters and none cut in half.
	EXPECT_EQ(last(world), head + flood.substr(0, 300));

	// Another server may let it through.
	server.push("pushChatMessage", {Value::record({{"em_chatType", EMChatType::WORLD}, {"msg", flood}})});
	guanyu.ask("sayToWorld", {"完了"});
	wait(0.3);
	EXPECT_EQ(last(world), head + "完了");
	const auto& list = dynamic_cast<const engine::ListView&>(control(world));
	EXPECT_GT(list.innerSize().height, 5000);
	EXPECT_LT(list.innerSize().height, 9000);
	EXPECT_DOUBLE_EQ(list.scrolledPercent(), 100);
}

TEST_F(Chat, KeepsATextUntilTheServerHasTakenIt)
{
	openChat();
	const auto box = [this] { return text("T_ChatEditContainer_1"); };
	say("");
	EXPECT_EQ(toast(), LocaleGlobal::noContent);
	// The refusal holds for one request. The same text goes through at the next tap, without being
	// typed again.
	server.refuse("sayToWorld", EMError::STRING_ILLEGAL);
	say("燕人张翼德在此");
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::STRING_ILLEGAL));
	EXPECT_EQ(box(), "燕人张翼德在此");
	EXPECT_EQ(last(world), "");
	tap("Btn_Send");
	wait(0.2);
	EXPECT_EQ(box(), "");
	EXPECT_TRUE(last(world).ends_with(":燕人张翼德在此"));
	tapAtOnce("Btn_Send");
	EXPECT_NE(toast(), LocaleGlobal::noContent) << "a double tap sends one message and has nothing to complain about";

	server.setAhead(3600);
	say("谁敢来战");
	EXPECT_TRUE(toast().starts_with("请于1")) << "10 or 11 seconds, also if the server's clock jumps";
	EXPECT_EQ(box(), "谁敢来战");
	tap("T_Btn_ChannelGuild");
	tap("Btn_Send");
	// The missing guild is reported before the waiting time. Once he has a guild, the same tap
	// complains about the time instead.
	EXPECT_EQ(toast(), LocaleGlobal::hasNoGuild);
	server.player("lv40").guild_id = 7;
	wait(0.3);
	tap("Btn_Send");
	EXPECT_TRUE(toast().starts_with("请于")) << "all channels share the waiting time";
	skipPause();
	tap("Btn_Send");
	wait(0.3);
	EXPECT_TRUE(last(guild).ends_with(":谁敢来战"));
	EXPECT_EQ(box(), "");
}

TEST_F(Chat, SortsMessagesIntoItsLists)
{
	practice::Player& player = server.player("lv40");
	// Both need the same guild, or the player would not receive what Guan Yu says there.
	player.guild_id = server.player("lv40-guanyu").guild_id = 7;
	guanyu.ask("sayToGuild", {"旧的"});
	guanyu.ask("sayToUser", {player.id, "悄悄话"});
	wait(0.3);
	openChat();
	EXPECT_EQ(rows(world).size(), 2) << "the latest messages of all channels";
	EXPECT_TRUE(rows(guild).empty()) << "filled when it is shown";
	guanyu.ask("sayToGuild", {"新的"});
	server.push("pushChatMessage", {Value::record({{"em_chatType", EMChatType::FRIEND}, {"msg", "友"}})});
	wait(0.3);
	// The list of the world takes messages of all channels only when the window opens. Later ones
	// for the guild or friends don't join it.
	EXPECT_EQ(rows(world).size(), 2);
	tap("T_Btn_ChannelGuild");
	EXPECT_EQ(rows(guild).size(), 2);
	EXPECT_TRUE(last(guild).ends_with("]:新的"));
	for (int i = 0; i < 60; ++i) {
		guanyu.ask("sayToGuild", {std::to_string(i)});
	}
	wait(0.3);
	// 62 messages have been sent to the guild by now. The list keeps the latest 50 and drops the
	// oldest.
	EXPECT_EQ(rows(guild).size(), 50);
	EXPECT_TRUE(last(guild).ends_with("]:59"));
	tap("T_Btn_ChannelFrivend");
	EXPECT_EQ(rows(friends).size(), 1);
	say("谁在", "T_ChatEditContainer");
	EXPECT_EQ(toast(), LocaleGlobal::noSayObj);
}

TEST_F(Chat, OffersToCongratulateOthersOnce)
{
	practice::Player& player = server.player("lv40");
	practice::Player& rival = server.player("lv40-guanyu");
	const int coin = player.coin;
	practice::celebrate(rival, {.em_alertType = EMAlertType::PVP_WIN_TOP10, .value = 3});
	wait(0.3);
	openChat();
	EXPECT_EQ(last(world), "[系统通知]" + rival.name + "在竞技场大获全胜，名次升至第3");
	tap("Panel_Chat/Btn_Congratulate");
	wait(0.3);
	EXPECT_EQ(player.coin, coin + 1000);
	EXPECT_FALSE(exists("Panel_Chat/Btn_Congratulate"));
	ASSERT_FALSE(rival.mails.empty());
	EXPECT_EQ(rival.mails.back().em_reward, EMReward::BE_CONGRATULATE);
	EXPECT_EQ(rival.mails.back().description, player.name);

	// Other clients could send any number.
	practice::celebrate(player, {.em_alertType = EMAlertType::PVP_WIN_TOP10, .value = 2});
	// Notices are numbered from 1000. That one is about Guan Yu himself, 1001 is about the player,
	// and 1002 doesn't exist yet.
	const auto congratulate = [this](int id) { return guanyu.ask("congratulateNotice", {id})["em_error"]; };
	EXPECT_EQ(congratulate(1000), EMError::CONGRATULATE_NOT_TO_MYSELF);
	EXPECT_EQ(congratulate(1001), EMError::SUCCESS);
	EXPECT_EQ(congratulate(1001), EMError::CONGRATULATE_IN_SAME);
	EXPECT_EQ(congratulate(1002), EMError::CONGRATULATE_NOT_EXIST);
}

TEST_F(Chat, BringsNewsOfTheLuckOfOthers)
{
	openChat();
	wait(1);
	// No client does anything here. Ten minutes on the clock are enough for the server to come up
	// with news.
	engine::deviceClock().advance(10 * 60);
	wait(1.5);
	EXPECT_NE(last(world).find("获得了武将"), std::string::npos) << last(world);
	EXPECT_TRUE(exists("Panel_Chat/Btn_Congratulate"));
}

TEST_F(Chat, OffersToHelp)
{
	practice::Player& player = server.player("lv40");
	openChat();
	server.push("pushAlerts",
	            {EMAlertType::FRIENDINVITATE_SEARCHTEAM, "关羽", 0, 0, 0, 0, server.player("lv40-guanyu").id, 0});
	wait(0.3);
	tap("T_Btn_ChannelGuild");
	// Twenty is the limit. At 20 the client refuses by itself, so the server is asked only once,
	// after the number has dropped to 19.
	player.helpSearchNum = 20;
	wait(0.3);
	tap("Btn_Join");
	EXPECT_EQ(toast(), LocaleGlobal::NOSEARCHTOURHELPTIMES);
	player.helpSearchNum = 19;
	wait(0.3);
	tap("Btn_Join");
	wait(0.3);
	EXPECT_EQ(server.asked("friendAskHelpUserToSearch"), 1);
}

TEST_F(Chat, LeadsToWhoeverHasWritten)
{
	openChat();
	guanyu.ask("sayToWorld", {"谁来一战"});
	wait(0.3);
	tapText(last(world));
	wait(0.5);
	EXPECT_EQ(text("T_Text_Name"), server.player("lv40-guanyu").name);
	tap("Btn_View");
	wait(0.5);
	ASSERT_TRUE(exists("RoleRankInfo"));
	tap("RoleRankInfo/T_Btn_Cancel");
	wait(0.3);
	// This closes the menu and opens the private channel with the writer already chosen, so nobody
	// has to be picked before writing.
	tap("Btn_private");
	wait(0.5);
	EXPECT_FALSE(exists("ChatInfoSelectLayer"));
	EXPECT_EQ(text("T_Channel"), server.player("lv40-guanyu").name);
	say("我来", "T_ChatEditContainer");
	EXPECT_EQ(last(friends), "【私聊】您对[" + server.player("lv40-guanyu").name + "]说:我来");
	// Pushes to a plain client have to be collected before they can be looked up in heard. He gets
	// the bare text, without the words that the sender's own row puts around it.
	guanyu.listen();
	ASSERT_FALSE(guanyu.heard.empty());
	EXPECT_EQ(guanyu.heard.back().values["chatVO"]["msg"], "我来");

	// The message before has started the waiting time. Without this the client would complain
	// about that and never meet the server's refusal.
	skipPause();
	server.refuse("sayToUser", EMError::CHAT_USER_OFF_LINE);
	say("人呢", "T_ChatEditContainer");
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::CHAT_USER_OFF_LINE));
	EXPECT_EQ(rows(friends).size(), 1) << "it was not sent";
	EXPECT_EQ(text("T_ChatEditContainer"), "人呢");
}

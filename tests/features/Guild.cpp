/*
 * Taps through the guild screens of one played client while two plain clients talk to the same
 * practice server, and checks that the screen, the client's records and the server's data agree.
 * The fixture signs the three players in and keeps pointers into the server's world, so a test can
 * prepare a state there directly or reach it by taps. Pauses between a change and a check let the
 * client catch up, and a plain client must listen before its pushes are examined. Request counts
 * tell whether the client stopped by itself or left the decision to the server. Helpers that use
 * the lord's guild need him to be in one.
 */
#include "vtk/dp/Guild.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/reddots/Dots.h"
#include "practice/Guilds.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/dp/UserGuild.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesign.h"

#include "engine/Clock.h"
#include "engine/Lists.h"
#include "engine/Text.h"

#include <algorithm>

using engine::Value;
using practice::Player;
using Post = EMGuildMemberJob;

namespace {

// The player is a lord without a guild. Guan Yu and Zhang Fei are other clients of the same server.
class GuildLife : public Play {
protected:
	// The player pointers are null until this has run. play() comes first, because the lord is
	// looked up by the account it starts.
	void SetUp() override
	{
		play("lv40");
		lord = &server.player("lv40");
		// With three prices in hand, one founding leaves two, so a founding that was charged twice
		// would show in the balance.
		lord->coin = 3 * PubDesign::COIN_NEED_CREATE_GUILD;
		// Spelling out the first pair gives the list its element type; the braces after it are
		// converted to the same type.
		for (const auto& [client, account] : {std::pair(&guanyu, "lv40-guanyu"), {&zhangfei, "lv40-zhangfei"}}) {
			client->signIn(account);
		}
		hisGuanyu = &server.player("lv40-guanyu");
		hisZhangfei = &server.player("lv40-zhangfei");
	}

	// Looked up anew at each call, so it follows the lord into another guild. The result is
	// dereferenced unchecked: the lord must be a member somewhere. Tests that go on after he has
	// left keep the guild's id instead.
	practice::Guild& guild() const { return *guildOf(*lord); }

	void openGuild()
	{
		open("GuildLayer");
		wait(1);
	}
	// 43 guilds are five pages.
	void fillFivePages()
	{
		// The size is read once, before the loop founds anything. With 10 guilds there, the
		// numbers run from 11 to 43 and 33 are founded; with 43 or more, none. Each guild gets a
		// president of its own.
		const practice::Guilds& guilds = lord->world.of<practice::Guilds>();
		for (int number = static_cast<int>(guilds.all.size()) + 1; number <= 43; ++number) {
			Player& president = server.players.create({}, lord->server_id, "会长" + std::to_string(number), 1);
			foundGuild(president, "公会" + std::to_string(number));
		}
	}
	// Founds a guild without the way through the screens.
	void lead(std::initializer_list<Player*> members = {})
	{
		// The founding must come first, since guild() below needs the lord's membership. The pause
		// then gives the client time to learn of a change that was made behind its back, before
		// the layer opens.
		foundGuild(*lord, "桃园");
		for (Player* const member : members) {
			enterGuild(*member, guild());
		}
		wait(0.5);
		openGuild();
	}

	// Taps a button in the row of a member, an applicant or a guild.
	void tapIn(const std::string& list, const std::string& name, const char* button)
	{
		// A row is found by the first label that carries the name, so names must be unique within
		// a list. Both labels are tried because the lists differ; applicants, for example, stand
		// under T_Text_GuildName. The tap goes to the centre of the button as a point on the
		// screen. If no row matches, the test is marked as failed but runs on.
		for (const engine::NodePtr& row : control(list).children()) {
			for (const char* const label : {"T_Text_GuildName", "T_Text_MemberName"}) {
				const auto* const text = engine::findControl(*row, label);
				if (text && text->text() == name) {
					tapAt(engine::control(*row, button).worldBounds().centre());
					return wait(0.5);
				}
			}
		}
		ADD_FAILURE() << "no row of " << name << " in " << list;
	}
	// The cast to a reference throws if the control is of another type, so no caller has to check
	// for null.
	engine::ScrollView& scrollView(const char* list) { return dynamic_cast<engine::ScrollView&>(control(list)); }
	void commit(const char* name)
	{
		// Returns without waiting, so that callers can look at a toast at once or act while the
		// request is still under way.
		type("GuildNameContainer", name);
		tap("GuildCreatLayer/T_Btn_Commit");
	}

	// Collects one text per row in the order of the rows, so comparing the result checks the order
	// of the list as well as its content.
	std::vector<std::string> texts(const std::string& list, const char* label)
	{
		std::vector<std::string> all;
		for (const engine::NodePtr& row : control(list).children()) {
			all.push_back(engine::control(*row, label).text());
		}
		return all;
	}
	std::vector<std::string> membersShown() { return texts("T_MemberListContainer", "T_Text_MemberName"); }

	// All clients must know of the guild what the server keeps.
	void expectSameGuild()
	{
		// The server's records are the measure: the loop below goes over the fields kept there, so
		// a field that exists just in the client isn't compared. The other two are checked by what
		// the server answers them, which adds a loadMyGuild request for each.
		expectSameRecords();
		const Value kept = guildRecord(lord->world, guild());
		const InteractGuild& known = InteractGuild::getInstance();
		for (const auto& [name, value] : kept.fields()) {
			EXPECT_EQ(known.guild->field(name), value) << name;
		}
		EXPECT_EQ(known.userGuild->guildJob, lord->membership.guildJob);
		EXPECT_EQ(known.members.size(), membersOf(lord->world, lord->guild_id).size());
		for (const auto& [client, player] : {std::pair(&guanyu, hisGuanyu), {&zhangfei, hisZhangfei}}) {
			const Value mine = client->ask("loadMyGuild");
			// Somebody who isn't in the lord's guild is expected to be in none at all, so this
			// doesn't suit a test in which the others have a guild of their own.
			if (player->guild_id == lord->guild_id) {
				EXPECT_TRUE(sameContent(mine["guild"], kept));
				EXPECT_EQ(mine["userGuild"]["guildJob"], player->membership.guildJob);
			} else {
				EXPECT_EQ(mine["em_error"], EMError::GUILD_NOT_MEMBER);
			}
		}
	}

	// Searches what the client has already taken in, hence the listen() before it in the tests. It
	// tells that a push has come, not when or how often.
	static bool hasHeard(const PlainClient& client, std::string_view push)
	{
		return std::ranges::count(client.heard, push, &PlainClient::Heard::name) > 0;
	}

	// Play is constructed before these members, so the server they are given already exists.
	PlainClient guanyu{server};
	PlainClient zhangfei{server};
	// The players belong to the server; these pointers just refer to them.
	Player* lord = nullptr;
	Player* hisGuanyu = nullptr;
	Player* hisZhangfei = nullptr;
};

} // namespace

// One continuous story: each part starts from what the part before has left, and the request
// counts add up from the beginning. Moving or dropping a step changes the numbers further down.
TEST_F(GuildLife, OfThreeClientsGoesFromTheFoundingToTheEnd)
{
	openGuild();
	tap("T_Btn_CreatGuild");
	wait(0.5);
	commit("桃园结义");
	waitFor("GuildMainLayer");
	wait(1);
	// Three prices at the start, less one for the founding.
	EXPECT_EQ(lord->coin, 2 * PubDesign::COIN_NEED_CREATE_GUILD);
	EXPECT_EQ(text("T_Text_GuildName"), "桃园结义");
	EXPECT_EQ(text("T_ChairmanName"), lord->name);
	EXPECT_EQ(text("T_MemberAmount"), "1/22");
	EXPECT_FALSE(exists("GuildApplyLayer"));

	// Both apply. One is accepted, the other one only the second time.
	const int id = guild().id;
	// The guild's id is kept because it is still needed after the lord has left and guild() can no
	// longer be called.
	EXPECT_EQ(guanyu.ask("applyGuild", {id})["em_error"], EMError::SUCCESS);
	EXPECT_EQ(zhangfei.ask("applyGuild", {id})["em_error"], EMError::SUCCESS);
	// A second application is refused while the first is pending. Once it has been answered with a
	// refusal, he can apply again, as he does further down.
	EXPECT_EQ(zhangfei.ask("applyGuild", {id})["em_error"], EMError::GUILD_USER_ALREADY_HAVE_APPLY_THIS_GUILD);
	tap("T_Btn_ApplyAdministrat");
	wait(1);
	EXPECT_EQ(texts("GuildApplyAdministratLayer/Container", "T_Text_GuildName"),
	          (std::vector{hisGuanyu->name, hisZhangfei->name}));
	tapIn("GuildApplyAdministratLayer/Container", hisGuanyu->name, "T_Btn_Agree");
	guanyu.listen();
	EXPECT_TRUE(hasHeard(guanyu, "pushUpdateNewMemberApplyAgree"));
	tapIn("GuildApplyAdministratLayer/Container", hisZhangfei->name, "T_Btn_Refuse");
	zhangfei.listen();
	EXPECT_TRUE(hasHeard(zhangfei, "pushUpdateNewMemberApplyRefuse"));
	EXPECT_TRUE(shown("GuildApplyAdministratLayer/Text_Nothing"));
	EXPECT_EQ(membersShown().size(), 2);

	// Guan Yu becomes a governor.
	tap("GuildApplyAdministratLayer/T_Btn_Cancel");
	wait(0.5);
	tap("T_Btn_GuildAdministrat");
	wait(0.5);
	// This button opens the member list for giving out posts. T_Btn_Administrat, used later, opens
	// the same list for handing over the guild, so T_Btn_ShotOff in a row leads to a different
	// dialog each time.
	tap("GuildAdministratLayer/T_Btn_Transfer");
	wait(0.5);
	tapIn("GuildMemberList/Container", hisGuanyu->name, "T_Btn_ShotOff");
	EXPECT_EQ(text("T_Label_Number_1"), "(0/2)");
	// Two boxes are ticked one after the other, and the question must name the post of the second:
	// a new tick replaces the old one.
	tap("T_Panel_Duties_3/T_Draw_5");
	tap("T_Panel_Duties_1/T_Draw_5");
	tap("GuildAllocateBox/T_Btn_Commit");
	EXPECT_EQ(question(), LocaleGlobal::AllotGuildJob(hisGuanyu->name, LocaleGlobal::GuildJobName(Post::governor)));
	agree();
	wait(1);
	EXPECT_FALSE(exists("GuildAllocateBox"));
	EXPECT_EQ(hisGuanyu->membership.guildJob, Post::governor);
	// Index 1 is Guan Yu's row, as the president stands at index 0.
	EXPECT_EQ(texts("GuildMemberList/Container", "T_Text_Duties")[1], LocaleGlobal::GuildJobName(Post::governor));
	tap("GuildMemberList/T_Btn_Cancel");
	wait(0.5);
	tap("GuildAdministratLayer/T_Btn_Cancel");
	wait(0.5);

	// Both accept Zhang Fei at once, and he enters once.
	zhangfei.ask("applyGuild", {id});
	tap("T_Btn_ApplyAdministrat");
	wait(1);
	const Value application = guanyu.ask("loadGuildApplyList", {1})["guildApplys"][1]["id"];
	// send() leaves the answer for later, and the lord's list still has the row from when it was
	// loaded. So his tap below is a second approval of the same application.
	guanyu.send("agreeGuildApply", {application});
	tapIn("GuildApplyAdministratLayer/Container", hisZhangfei->name, "T_Btn_Agree");
	// Guan Yu's admission was the first of these requests, the other two are both for Zhang Fei.
	// Although he was approved twice, there are three members and not four.
	EXPECT_EQ(server.asked("agreeGuildApply"), 3);
	EXPECT_EQ(membersOf(lord->world, id).size(), 3);
	EXPECT_EQ(guild().log.size(), 3) << "each has joined once";
	EXPECT_TRUE(shown("GuildApplyAdministratLayer/Text_Nothing"));
	tap("GuildApplyAdministratLayer/T_Btn_Cancel");
	wait(0.5);
	EXPECT_EQ(membersShown().size(), 3);
	expectSameGuild();

	// The governor expels him, and he comes back.
	EXPECT_EQ(guanyu.ask("kickMember", {hisZhangfei->id})["em_error"], EMError::SUCCESS);
	zhangfei.listen();
	EXPECT_TRUE(hasHeard(zhangfei, "pushUpdateKickMember"));
	EXPECT_EQ(zhangfei.ask("applyGuild", {id})["em_error"], EMError::SUCCESS);
	// The application has a new id since he applied again, so it is read from the server.
	guanyu.ask("agreeGuildApply", {guild().applications.front().id});
	EXPECT_EQ(hisZhangfei->guild_id, id);

	// The president hands over the guild and leaves it.
	tap("T_Btn_GuildAdministrat");
	wait(0.5);
	tap("GuildAdministratLayer/T_Btn_Quit");
	wait(0.5);
	EXPECT_EQ(lord->guild_id, id) << "a president can't leave";
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::GUILD_ADMIN_CANT_QUIT));
	tap("GuildAdministratLayer/T_Btn_Administrat");
	wait(0.5);
	tapIn("GuildMemberList/Container", hisGuanyu->name, "T_Btn_ShotOff");
	EXPECT_EQ(question(), LocaleGlobal::SURETOTRANFER);
	agree();
	wait(1);
	guanyu.listen();
	EXPECT_TRUE(hasHeard(guanyu, "pushUpdateTransferGuild"));
	EXPECT_FALSE(exists("GuildAdministratLayer"));
	EXPECT_TRUE(shown("T_Panel_Member"));
	EXPECT_FALSE(shown("T_Panel_Chairman"));
	EXPECT_EQ(text("T_ChairmanName"), hisGuanyu->name);
	expectSameGuild();
	tap("T_Btn_Quit");
	EXPECT_EQ(question(), LocaleGlobal::SURETOQUIT);
	agree();
	wait(1);
	EXPECT_EQ(lord->guild_id, 0);
	EXPECT_FALSE(exists("GuildLayer"));
	zhangfei.listen();
	EXPECT_TRUE(hasHeard(zhangfei, "pushUpdateQuitGuild"));

	// The last one puts out the light.
	EXPECT_EQ(guanyu.ask("dismissGuild")["em_error"], EMError::GUILD_CAN_NOT_DISMISS);
	zhangfei.ask("quitGuild");
	EXPECT_EQ(guanyu.ask("dismissGuild")["em_error"], EMError::SUCCESS);
	EXPECT_EQ(hisGuanyu->guild_id, 0);
	EXPECT_EQ(lord->world.of<practice::Guilds>().withId(id), nullptr);
	// Having just dismissed his guild, he can't found another at once, whereas the expelled Zhang
	// Fei could apply again immediately.
	EXPECT_EQ(guanyu.ask("createGuild", {"又一个"})["em_error"], EMError::GUILD_CAN_NOT_APPLY);
	expectSameRecords();
}

// What the holders of each post may ask of the server.
TEST_F(GuildLife, GivesEachPostItsRights)
{
	lead({hisGuanyu, hisZhangfei});
	constexpr int refused = EMError::GUILD_PERMISSION_NOT_ENOUGH;
	constexpr int notPresident = EMError::GUILD_NOT_ADMIN;
	// All requests go out as Guan Yu, whatever post he holds at the time. A reply without em_error
	// is judged by its error field, so that both kinds can be compared with the same constants.
	const auto resultOf = [this](const char* request, std::vector<Value> arguments) {
		const Value reply = guanyu.ask(request, std::move(arguments));
		return reply["em_error"].isNone() ? reply["error"].integer() : reply["em_error"].integer();
	};
	// The post is written straight into the server's record, without a request. Governor has to be
	// the last one: the checks after the loop rely on Guan Yu still holding it.
	for (const int post : {Post::no_job, Post::xianfeng, Post::zhongjun, Post::governor}) {
		hisGuanyu->membership.guildJob = post;
		const bool isLeader = post == Post::governor;
		const int forLeaders = isLeader ? static_cast<int>(EMError::SUCCESS) : refused;
		SCOPED_TRACE(LocaleGlobal::GuildJobName(post));
		EXPECT_EQ(resultOf("loadGuildApplyList", {1}), forLeaders);
		EXPECT_EQ(resultOf("setNotice", {"努力"}), forLeaders);
		EXPECT_EQ(resultOf("updateGuildApplyConditon", {10, 20}), forLeaders);
		// There is no application 99. A governor gets past the check of his rights and fails at
		// the search, while the others are turned away before it, so the two errors show which
		// check came first.
		EXPECT_EQ(resultOf("agreeGuildApply", {99}), isLeader ? EMError::GUILD_APPLY_NOT_EXIST : refused);
		EXPECT_EQ(resultOf("refuseGuildApply", {99}), isLeader ? EMError::GUILD_APPLY_NOT_EXIST : refused);
		EXPECT_EQ(resultOf("kickMember", {lord->id}), refused);
		// Expelling oneself gives the same error for each post, even for those who may not expel
		// anybody.
		EXPECT_EQ(resultOf("kickMember", {hisGuanyu->id}), EMError::GUILD_USER_NOT_EXIST);
		EXPECT_EQ(resultOf("allotGuildJob", {hisZhangfei->id, Post::xianfeng}), notPresident);
		EXPECT_EQ(resultOf("transferGuild", {hisGuanyu->id}), notPresident);
		EXPECT_EQ(resultOf("dismissGuild", {}), notPresident);
		// A governor isn't tried here because he would succeed, and Zhang Fei is needed as a
		// member after the loop.
		if (!isLeader) {
			EXPECT_EQ(resultOf("kickMember", {hisZhangfei->id}), refused);
		}
	}
	hisZhangfei->membership.guildJob = Post::governor;
	EXPECT_EQ(resultOf("kickMember", {hisZhangfei->id}), refused) << "governors can't expel each other";

	// The president gives posts as long as there are seats.
	std::swap(lord->membership.guildJob, hisGuanyu->membership.guildJob);
	EXPECT_EQ(resultOf("allotGuildJob", {lord->id, Post::president}), EMError::GUILD_JOB_ENOUGH);
	for (int member = 0; member < 2; ++member) {
		Player& other = *lord->world.players()[member];
		leaveGuild(other);
		enterGuild(other, guild());
		EXPECT_EQ(resultOf("allotGuildJob", {other.id, Post::governor}), EMError::GUILD_JOB_ENOUGH);
		EXPECT_EQ(resultOf("allotGuildJob", {other.id, Post::zhongjun}), EMError::SUCCESS);
	}
	EXPECT_EQ(resultOf("allotGuildJob", {lord->id, Post::no_job}), EMError::SUCCESS);
	wait(1);
	EXPECT_TRUE(shown("T_Panel_Member")) << "the screen of the former governor follows";
	EXPECT_FALSE(shown("T_Btn_Edit"));
}

// The applicants move up as soon as one of them has his answer.
TEST_F(GuildLife, AnswersOneApplicantWithADoubleTap)
{
	lead();
	applyTo(guild(), *hisGuanyu);
	applyTo(guild(), *hisZhangfei);
	tap("T_Btn_ApplyAdministrat");
	wait(1);
	// The point is taken once, before the first tap. When the first row goes, the second
	// applicant's button moves to this very place, and a late tap would hit the wrong man.
	const engine::Point button = control("GuildApplyAdministratLayer/Container/T_Btn_Refuse").worldBounds().centre();
	// The taps fall at about 0, 0.02, 0.08 and 0.2 seconds, before and around the time the list
	// changes. Of the four, one may reach the server.
	for (const double pause : {0.02, 0.06, 0.12, 1.0}) {
		tapAtOnce(button);
		wait(pause);
	}
	EXPECT_EQ(server.asked("refuseGuildApply"), 1);
	// Stops the test here if the count is wrong, since the next line reads the first element.
	ASSERT_EQ(guild().applications.size(), 1);
	EXPECT_EQ(guild().applications[0].user_id, hisZhangfei->id);
	// After a pause, the same point works again and now refuses the second applicant.
	tapAt(button);
	wait(0.5);
	EXPECT_TRUE(guild().applications.empty());
}

// The roles are turned round: Guan Yu is president, because the mark under test belongs to the
// client that is played, and its post has to change. The application stays pending throughout, so
// the post alone decides.
TEST_F(GuildLife, MarksApplicationsForItsLeadersOnly)
{
	const int id = foundGuild(*hisGuanyu, "桃园").id;
	enterGuild(*lord, *lord->world.of<practice::Guilds>().withId(id));
	applyTo(guild(), *hisZhangfei);
	const auto isMarked = [&](int job) {
		guanyu.ask("allotGuildJob", {lord->id, job});
		wait(0.5);
		return dots::guildApplications();
	};
	EXPECT_TRUE(isMarked(Post::governor));
	EXPECT_FALSE(isMarked(Post::no_job));
	EXPECT_TRUE(isMarked(Post::governor));

	// He is expelled while he is away.
	server.disconnectClients();
	// The mark was on when the line broke. Nobody can tell the client about the expulsion now, so
	// it has to drop the mark by what it learns when it reconnects.
	leaveGuild(*lord);
	reconnect();
	EXPECT_FALSE(dots::guildApplications());
}

TEST_F(GuildLife, BeginsWithAnApplication)
{
	fillFivePages();
	practice::Guilds& guilds = lord->world.of<practice::Guilds>();
	const auto ranked = guilds.ranked();
	// Places count from 1 and refer to the ranking at the start of the test. The way through the
	// id leads to the guild itself, which can be changed.
	const auto atPlace = [&](int place) -> practice::Guild& { return *guilds.withId(ranked[place - 1]->id); };
	practice::Guild& demanding = atPlace(2);
	// The lord meets the level but not the fight value, so just the second one is shown in red.
	demanding.levelLimit = 40;
	demanding.fightLimit = 100000000;
	openGuild();
	EXPECT_EQ(text("T_PageTotal"), "5");
	tap("T_Btn_Pre");
	EXPECT_EQ(toast(), LocaleGlobal::REACHEND);
	tapIn("GuildApplyLayer/Container", demanding.name, "T_Btn_Apply");
	EXPECT_EQ(text("T_Text_Lv"), "40");
	EXPECT_EQ(control("T_Text_Power").textColor(), engine::Color(255, 0, 0));
	EXPECT_NE(control("T_Text_Lv").textColor(), engine::Color(255, 0, 0));
	tap("ShowGuildConditionLayer/T_Btn_Commit");
	wait(0.5);

	// A refused page leaves the old one with its ranks.
	server.refuse("loadGuildInfoList", EMError::FAILED);
	tap("T_Btn_Next");
	wait(0.5);
	EXPECT_EQ(text("T_PageCurrent"), "1");
	tap("T_Btn_Next");
	wait(0.5);
	tap("T_Btn_Next");
	wait(0.5);
	EXPECT_EQ(texts("GuildApplyLayer/Container", "T_Value_Ranker").front(), "21");

	// Three guilds can be asked at a time.
	for (const int place : {21, 22, 23, 24}) {
		tapIn("GuildApplyLayer/Container", atPlace(place).name, "T_Btn_Apply");
	}
	EXPECT_EQ(toast(), LocaleGlobal::THREEAPPLAY);
	EXPECT_EQ(server.asked("applyGuild"), 3);
	tapIn("GuildApplyLayer/Container", atPlace(21).name, "T_Btn_Apply");
	EXPECT_EQ(toast(), LocaleGlobal::APPLAYCANCLE);
	EXPECT_FALSE(control("GuildApplyLayer/Container/T_Btn_Apply").isSelected());
	EXPECT_EQ(guanyu.ask("agreeGuildApply", {1})["em_error"], EMError::GUILD_PERMISSION_NOT_ENOUGH);

	// The leaders of these guilds have no clients. They answer after a while.
	pass(25);
	wait(1);
	// 21 was withdrawn and 24 never sent, so 22 is the oldest application left.
	EXPECT_EQ(lord->guild_id, atPlace(22).id);
	EXPECT_FALSE(exists("GuildLayer"));
	EXPECT_EQ(question(), LocaleGlobal::JoinGuildSuccess);
	agree();
	waitFor("GuildMainLayer");
	expectSameRecords();
}

TEST_F(GuildLife, TurnsThePagesOfTheListAsFastAsThePlayerTaps)
{
	fillFivePages();
	openGuild();
	// Four turns are enough to get from page 1 to page 5. The surplus taps must neither run past
	// the end nor leave rows of an earlier page among the three of the last one.
	for (int tap = 0; tap < 15; ++tap) {
		tapAtOnce("T_Btn_Next");
		wait(0.2);
	}
	wait(0.5);
	EXPECT_EQ(text("T_PageCurrent"), "5");
	EXPECT_EQ(texts("GuildApplyLayer/Container", "T_Value_Ranker"), (std::vector<std::string>{"41", "42", "43"}));
}

TEST_F(GuildLife, KeepsTheApplicationOfADoubleTap)
{
	openGuild();
	const engine::Point box = control("GuildApplyLayer/Container/T_Btn_Apply").worldBounds().centre();
	// A tap on a ticked box withdraws the application. The second tap, 0.15 seconds after the
	// first, must therefore be ignored and not sent as a cancellation.
	for (const double pause : {0.15, 1.0}) {
		tapAtOnce(box);
		wait(pause);
	}
	EXPECT_EQ(server.asked("applyGuild"), 1);
	EXPECT_EQ(server.asked("cancel_apply"), 0);
	EXPECT_TRUE(control("GuildApplyLayer/Container/T_Btn_Apply").isSelected());
}

TEST_F(GuildLife, CanLowerItsConditionsForSomebodyWhoSeesTheList)
{
	practice::Guilds& guilds = lord->world.of<practice::Guilds>();
	practice::Guild& demanding = *guilds.withId(guilds.ranked().front()->id);
	demanding.levelLimit = 100;
	openGuild();
	// Changed after the list has been loaded, so the client still judges by level 100 and shows
	// the conditions. After that dialog, the same tap must work with the new level.
	demanding.levelLimit = 1;
	tapIn("GuildApplyLayer/Container", demanding.name, "T_Btn_Apply");
	EXPECT_EQ(text("T_Text_Lv"), "100");
	tap("ShowGuildConditionLayer/T_Btn_Commit");
	wait(0.5);
	tapIn("GuildApplyLayer/Container", demanding.name, "T_Btn_Apply");
	EXPECT_EQ(toast(), LocaleGlobal::APPLAYSUCCESS);
}

TEST_F(GuildLife, FoundsOnlyWhatWasChecked)
{
	openGuild();
	tap("T_Btn_CreatGuild");
	wait(0.5);
	tap("GuildCreatLayer/T_Btn_Commit");
	EXPECT_EQ(toast(), LocaleGlobal::NOGUILDNAME);
	// Eight characters are one too many, and seven pass below. Both this name and the empty one
	// are rejected before the server is asked.
	commit("一二三四五六七八");
	EXPECT_EQ(toast(), LocaleGlobal::TextLenLong);
	EXPECT_EQ(server.asked("checkGuildName"), 0);
	commit(lord->world.of<practice::Guilds>().all.front().name.c_str());
	wait(0.3);
	EXPECT_TRUE(shown("T_Text_Error"));
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::GUILD_NAME_EXIST));
	// One coin short. The pause lets the client learn of the new balance before it decides.
	lord->coin = PubDesign::COIN_NEED_CREATE_GUILD - 1;
	wait(0.3);
	commit("一二三四五六七");
	EXPECT_TRUE(exists("ItemUnEnough"));
	wait(0.5);
	tap("ItemUnEnough/T_Btn_Commit");
	wait(0.5);

	// Another name is typed while the server checks the first one, and the line breaks when the guild is founded.
	lord->coin = 2 * PubDesign::COIN_NEED_CREATE_GUILD;
	wait(0.3);
	// Has to be arranged before the commit: the server founds the guild, but the client doesn't
	// hear of it and finds it after signing in again.
	loseAnswerTo("createGuild");
	commit("一二三四五六七");
	type("GuildNameContainer", "别的");
	tap("GuildCreatLayer/T_Btn_Commit");
	wait(1);
	goOn("lv40");
	waitFor("GuildMainLayer");
	wait(1);
	EXPECT_EQ(guild().name, "一二三四五六七");
	EXPECT_EQ(lord->coin, PubDesign::COIN_NEED_CREATE_GUILD);
	EXPECT_EQ(server.asked("createGuild"), 1);
}

// Closed before, the dialog would leave him without the money and in front of the list of guilds.
TEST_F(GuildLife, KeepsItsFounderUntilItExists)
{
	openGuild();
	tap("T_Btn_CreatGuild");
	wait(0.5);
	// The check of the name stays unanswered, so cancelling must still be possible. When the
	// answer arrives after all, the closed dialog must not go on to found anything.
	server.setSilent(true);
	commit("桃园");
	tap("GuildCreatLayer/T_Btn_Cancel");
	wait(0.5);
	EXPECT_FALSE(exists("GuildCreatLayer")) << "only the name is being checked";
	server.setSilent(false);
	wait(0.5);
	EXPECT_EQ(server.asked("createGuild"), 0);

	tap("T_Btn_CreatGuild");
	wait(0.5);
	// The server falls silent as soon as it has answered the check of the name, which leaves the
	// founding itself without an answer. From then on the dialog must ignore the cancel button.
	server.onAnswer = [this](const Message& request, const Value&) {
		server.setSilent(request.name == "checkGuildName");
	};
	commit("桃园");
	wait(0.5);
	tap("GuildCreatLayer/T_Btn_Cancel");
	wait(0.5);
	EXPECT_TRUE(exists("GuildCreatLayer"));
	server.setSilent(false);
	waitFor("GuildMainLayer");
	EXPECT_EQ(guild().name, "桃园");
}

TEST_F(GuildLife, FollowsDonationsAndANewPresidentWithoutAPush)
{
	// Set before anything happens in the guild. Without this push, the client has to take the new
	// fund and the new president from other messages.
	server.missingPushes = {"pushUpdateUserGuild"};
	lead({hisGuanyu});
	lord->coin = 10000;
	wait(0.5);
	tap("T_Btn_Contribute");
	wait(0.5);
	tap("T_Btn_MoneyContribute_1");
	wait(1);
	EXPECT_EQ(text("GuildContributionLayer/T_Value_Fund"), "10");
	tap("GuildContributionLayer/T_Btn_Cancel");
	wait(0.5);
	EXPECT_EQ(text("T_ValueFund"), "10");
	tap("T_Btn_GuildAdministrat");
	wait(0.5);
	tap("GuildAdministratLayer/T_Btn_Administrat");
	wait(0.5);
	tapIn("GuildMemberList/Container", hisGuanyu->name, "T_Btn_ShotOff");
	agree();
	wait(1);
	EXPECT_FALSE(exists("GuildAdministratLayer"));
	EXPECT_EQ(text("T_ChairmanName"), hisGuanyu->name);
	EXPECT_TRUE(shown("T_Panel_Member"));
}

TEST_F(GuildLife, KeepsListsWhereTheyAre)
{
	const auto scrollDown = [this](const char* list) {
		auto& view = scrollView(list);
		view.scrollToPercent(100);
		frames();
		// Makes sure the list is long enough to scroll at all; otherwise comparing places
		// afterwards would prove nothing.
		EXPECT_GT(view.passed().y, 0);
		return view.passed().y;
	};
	practice::Guilds& guilds = lord->world.of<practice::Guilds>();
	// Fills the first page and no more, so the guild ranked last is also the bottom row in view
	// after scrolling.
	while (guilds.all.size() < PubDesign::DEAFAULT_GUILD_PAGE_COUNT) {
		const std::string number = std::to_string(guilds.all.size());
		foundGuild(server.players.create({}, lord->server_id, "会长" + number, 1), "公会" + number);
	}
	openGuild();
	const char* const list = "GuildApplyLayer/Container";
	const double place = scrollDown(list);
	tapIn(list, guilds.ranked().back()->name, "T_Btn_Apply");
	EXPECT_EQ(toast(), LocaleGlobal::APPLAYSUCCESS);
	// An application removes no row, so the place must be exactly the same. The refusal at the end
	// of this test does remove one; there it is enough that the list doesn't jump back to the top.
	EXPECT_EQ(scrollView(list).passed().y, place);
	tap("GuildApplyLayer/T_Btn_Cancel");
	wait(0.5);

	lead();
	for (const Player* applicant : lord->world.players()) {
		if (applicant != lord) {
			applyTo(guild(), *applicant);
		}
	}
	tap("T_Btn_ApplyAdministrat");
	wait(1);
	const char* const applicants = "GuildApplyAdministratLayer/Container";
	scrollDown(applicants);
	const auto last = server.players.withId(guild().applications.back().user_id);
	tapIn(applicants, last->name, "T_Btn_Refuse");
	EXPECT_GT(scrollView(applicants).passed().y, 0);
}

TEST_F(GuildLife, ShowsTheMembersByTheirContribution)
{
	lead({hisGuanyu, hisZhangfei});
	std::vector<std::string> names{lord->name};
	const std::vector<int> contributions{1, 2, 2, 3};
	const std::vector<int> posts{Post::governor, Post::zhongjun, Post::xianfeng, Post::no_job};
	Player* const members[] = {hisGuanyu, hisZhangfei, lord->world.players()[0], lord->world.players()[1]};
	for (std::size_t place = 0; place < std::size(members); ++place) {
		if (members[place]->guild_id != lord->guild_id) {
			leaveGuild(*members[place]);
			enterGuild(*members[place], guild());
		}
		members[place]->membership.guildJob = posts[place];
		members[place]->membership.totalContribution = contributions[place];
	}
	lord->membership.totalContribution = 1;
	wait(1);
	// The president comes first in spite of his 1. Then follow 3, the two with 2, where xianfeng
	// stands before zhongjun, and Guan Yu the governor with 1.
	EXPECT_EQ(membersShown(),
	          (std::vector{lord->name, members[3]->name, members[2]->name, members[1]->name, members[0]->name}))
	    << "those with equal contributions stand in the reverse order of their posts";
	EXPECT_EQ(text("T_Value_Combat"), engine::numberText(RoleProp::getRoleProperties().fightValue));
	guild().exp = 100000;
	lord->membership.contribution = 5;
	wait(1);
	// The levels before have used up 88000 of the 100000, which leaves 12000 towards the next. A
	// new guild has 22 places, this one 28.
	EXPECT_EQ(text("T_ValueGuildLevel"), "4");
	EXPECT_EQ(text("T_EXP_Current"), "12000");
	EXPECT_EQ(text("T_Exp_Total"), "120000");
	EXPECT_EQ(text("T_MemberAmount"), "5/28");

	tap("T_Btn_Edit");
	wait(0.5);
	std::string notice;
	// The notice has exactly the permitted number of characters, so the added exclamation mark
	// makes it one too long. Each character takes several bytes, so a limit counted in bytes would
	// fail here.
	for (int character = 0; character < PubDesign::GUILD_MESSAGEMAXLEN; ++character) {
		notice += "战";
	}
	type("Panel_EditContainer", notice + "!");
	tap("GuildNoticeEdit/T_Btn_Commit");
	EXPECT_EQ(toast(), LocaleGlobal::TextLenLong);
	type("Panel_EditContainer", notice);
	tap("GuildNoticeEdit/T_Btn_Commit");
	wait(1);
	EXPECT_FALSE(exists("GuildNoticeEdit"));
	EXPECT_EQ(text("Panel_Notice/T_Text"), notice);
	expectSameGuild();
}

TEST_F(GuildLife, LetsTheLeadersChooseWhoCanApply)
{
	lead();
	tap("T_Btn_ApplyAdministrat");
	wait(0.5);
	tap("Button_Conditions");
	wait(0.5);
	// The level is checked before the fight value: in the first row both are wrong, and the toast
	// names the level. The first three rows never leave the client. 3000 is a number, so it is
	// sent and the server refuses it, which makes two requests with the last row.
	for (const auto& [level, fightValue, result] : {std::tuple("1x", "nan", LocaleGlobal::inputLvError),
	                                                {"", "1", LocaleGlobal::inputLvError},
	                                                {"30", "nan", LocaleGlobal::inputFValError},
	                                                {"3000", "1", LocaleGlobal::resetConditionFail},
	                                                {"41", "500", LocaleGlobal::resetConditionSucc}}) {
		type("Panel_Container_1", level);
		type("Panel_Container_2", fightValue);
		tap("GuildSetConditionLayer/T_Btn_Commit");
		wait(0.3);
		EXPECT_EQ(toast(), result) << level;
	}
	EXPECT_EQ(server.asked("updateGuildApplyConditon"), 2);
	EXPECT_EQ(guild().levelLimit, 41);
	EXPECT_EQ(guanyu.ask("applyGuild", {guild().id})["em_error"], EMError::NOT_ENOUGH_LEVEL);
}

TEST_F(GuildLife, KeepsEverybodyDuringTheWarForTheImperialCity)
{
	lead({hisGuanyu});
	// Tells just the client about the war. The refusals below are therefore the client's own, and
	// no request to expel anybody reaches the server.
	const auto setWar = [](int stage) {
		InteractActivity::getInstance().pushSynActivityStatus(EMActivity::ACTIVITY_BATTLE_STRIVE, stage, 600);
	};
	setWar(EMActivitystage::RUNNING);
	tap("T_Btn_GuildAdministrat");
	wait(0.5);
	tap("GuildAdministratLayer/T_Btn_Quit");
	EXPECT_EQ(toast(), LocaleGlobal::CANNT_QUITE_GUILD_DURING_HCZB);
	tap("GuildAdministratLayer/T_Btn_Transfer");
	wait(0.5);
	tapIn("GuildMemberList/Container", hisGuanyu->name, "T_Btn_ShotOff");
	tap("T_Panel_Duties_5/T_Draw_5");
	tap("GuildAllocateBox/T_Btn_Commit");
	EXPECT_EQ(question(), LocaleGlobal::KickGuildMember(hisGuanyu->name));
	agree();
	EXPECT_EQ(toast(), LocaleGlobal::CANNT_KICK_MEMBER_DURING_HCZB);
	EXPECT_EQ(server.asked("kickMember"), 0);

	// Without a ticked box, the dialog just closes.
	tap("T_Panel_Duties_5/T_Draw_5");
	tap("GuildAllocateBox/T_Btn_Commit");
	wait(0.5);
	EXPECT_FALSE(exists("GuildAllocateBox"));
	tap("GuildMemberList/T_Btn_Cancel");
	wait(0.5);
	// Refused because Guan Yu is still a member, so he has to be expelled before the dismissal
	// below can succeed.
	tap("GuildAdministratLayer/T_Btn_Dismiss");
	agree();
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::GUILD_CAN_NOT_DISMISS));

	// He who has just expelled the last member can dismiss the guild.
	setWar(EMActivitystage::ENDING);
	tap("GuildAdministratLayer/T_Btn_Transfer");
	wait(0.5);
	tapIn("GuildMemberList/Container", hisGuanyu->name, "T_Btn_ShotOff");
	tap("T_Panel_Duties_5/T_Draw_5");
	tap("GuildAllocateBox/T_Btn_Commit");
	agree();
	wait(1);
	EXPECT_EQ(hisGuanyu->guild_id, 0);
	tap("GuildMemberList/T_Btn_Cancel");
	wait(0.5);
	tap("GuildAdministratLayer/T_Btn_Dismiss");
	agree();
	wait(1);
	EXPECT_EQ(lord->guild_id, 0);
	EXPECT_FALSE(exists("GuildLayer"));
}

using NewGuild = Play;

// Works on the bare fixture, because the number of neighbours has to be set before play(), which
// the other fixture calls in its SetUp.
TEST_F(NewGuild, HasApplicantsOfAllLevels)
{
	server.neighbours = 100; // as in the game
	play("lv40");
	const Player& lord = server.player("lv40");
	foundGuild(server.player("lv40"), "桃园");
	for (int days = 0; days < 4; ++days) {
		// The clock goes on a day at a time, with a pause after each, so that the game runs
		// between the days. Nobody answers the applications, and they pile up.
		engine::deviceClock().advance(24 * 60 * 60);
		wait(2);
	}
	std::vector<int> levels;
	for (const practice::GuildApplication& application : guildOf(lord)->applications) {
		levels.push_back(server.players.withId(application.user_id)->level);
	}
	// Must stop the test on failure: the minimum and maximum of an empty list are undefined.
	ASSERT_EQ(levels.size(), 12);
	EXPECT_LT(std::ranges::min(levels), 25);
	EXPECT_GT(std::ranges::max(levels), 45);
}

/*
 * Leads a new account through the choice of a man or a woman, the first fight and the naming, up
 * to the city. The steps must come in this order, and the server has no player until a name is
 * confirmed. The fixture brings the client to a step and collects the replies to a name, and the
 * tests check the choice, the skipping of the fight, refused names and broken connections.
 */
#include "kq/interact/InteractUser.h"
#include "kq/util/Globals.h"
#include "tests/Play.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

// An account without a player creates one.
class NewLord : public Play {
protected:
	// Leaves the client in SceneRole, signed in but without a player.
	void reachCreation()
	{
		reachLogin();
		signIn(account);
		waitFor("T_Btn_login");
		tap("T_Btn_login");
		waitForScene("SceneRole");
	}

	void reachNaming()
	{
		reachCreation();
		tap("T_Btn_CreateRole");
		winFirstFight();
	}

	// Confirms the name and returns what the player is told.
	std::string answerTo(const std::string& name)
	{
		type("T_Lo_accountContainer", name);
		tap("T_Btn_longin");
		wait(0.3);
		// Read before agree(), which closes the question.
		const std::string asked = question();
		if (!asked.empty()) {
			agree();
		}
		// A refusal is shown beside the name, as a question or as a toast. The error text goes
		// first, and otherwise the other two are joined, of which one is normally empty.
		return shown("T_Text_Error") ? text("T_Text_Error") : asked + toast();
	}

	// Expects the client to ask whether to connect again, and agrees.
	void loseConnection()
	{
		server.disconnectClients();
		wait(0.5);
		EXPECT_EQ(question(), LocaleGlobal::ConnectFail);
		agree();
		wait(1);
	}

	// Whether this lord stands in front and the other one in the shade.
	bool isChosen(const std::string& sex)
	{
		return shown("Panel_Role" + sex + "Container") && !shown("T_Panel_Role" + sex + "Container/RoleMale");
	}

	const std::string account = "xiaoqiao";
};

} // namespace

TEST_F(NewLord, IsAManOrAWoman)
{
	reachCreation();
	EXPECT_TRUE(isChosen("Male"));
	EXPECT_FALSE(isChosen("Female"));
	tap("T_Btn_rolemale");
	tap("T_Btn_rolefemale");
	// Without a wait in between, this tap comes while the figures still move and must be ignored.
	tap("T_Btn_rolemale");
	wait(0.6);
	EXPECT_TRUE(isChosen("Female")) << "while they change places, nothing can be chosen";
	EXPECT_FALSE(isChosen("Male"));
	tap("T_Panel_RoleMaleContainer");
	wait(0.6);
	EXPECT_TRUE(isChosen("Male"));
}

TEST_F(NewLord, CanSkipTheFirstFight)
{
	reachCreation();
	// Waits after each tap until the figures stand still, or the next tap would be lost.
	const auto tapAll = [this](std::initializer_list<const char*> controls) {
		for (const char* const name : controls) {
			tap(name);
			wait(0.6);
		}
	};
	tapAll({"T_Btn_rolefemale", "T_Btn_rolemale", "T_Panel_RoleMaleContainer", "T_Panel_RoleMaleContainer"});
	tapAll({"T_Btn_rolefemale"});
	EXPECT_FALSE(globals().SKIP_NEWBIE) << "taps on the figures don't count, and the order is wrong";
	tapAll({"T_Btn_rolemale", "T_Btn_rolefemale", "T_Btn_rolemale", "T_Panel_RoleMaleContainer"});
	tapAll({"T_Btn_rolemale", "T_Btn_rolefemale"});
	EXPECT_TRUE(globals().SKIP_NEWBIE);
	// The larger button is what the player sees of it.
	EXPECT_EQ(control("T_Btn_CreateRole").scaleX(), 1.2);
}

TEST_F(NewLord, FightsBeforeHeHasAName)
{
	reachCreation();
	tap("T_Btn_CreateRole");
	waitForScene("SceneNewbieFight");
	EXPECT_FALSE(shown("Panel_Quit"));
	winFirstFight();
	EXPECT_TRUE(shown("T_Btn_longin"));
	// Neither request may be sent, so the sum of both counts is 0.
	EXPECT_EQ(server.asked("logBeforeFight") + server.asked("finishScript"), 0) << "there is no player yet";
}

TEST_F(NewLord, GetsANameThatNobodyElseHas)
{
	server.accounts().signIn("lv1", "secret");
	// Gives the name to a lord of another account, so that it is taken.
	const std::string taken = server.players.create(*server.accounts().find("lv1"), 127, "周瑜", EMRoleType::MALE).name;
	reachCreation();
	tap("T_Btn_rolefemale");
	wait(0.6);
	tap("T_Btn_CreateRole");
	winFirstFight();
	EXPECT_NE(text("T_Lo_accountContainer"), "") << "no name is proposed";

	EXPECT_EQ(answerTo(""), LocaleGlobal::NOACCOUNT);
	// Eight characters are too many, which the client says without a name being created.
	EXPECT_EQ(answerTo("一二三四五六七八"), LocaleGlobal::TextLenLong);
	EXPECT_EQ(answerTo("   "), LocaleEMError::label(EMError::NAME_INVAID)) << "nobody could read it";
	EXPECT_EQ(answerTo(taken), "这个名字已经有人用了");
	tap("T_Btn_Random");
	wait(0.3);
	EXPECT_FALSE(shown("T_Text_Error"));
	server.refuse("createUserMethodThree", EMError::STRING_ILLEGAL);
	// Only this attempt is refused: the same name is accepted right after it.
	EXPECT_EQ(answerTo("小乔"), LocaleEMError::label(EMError::STRING_ILLEGAL));
	type("T_Lo_accountContainer", "小乔");
	tap("T_Btn_longin");
	waitForScene("SceneMain");
	EXPECT_EQ(server.player(account).name, "小乔");
	// The choice made before the fight must have reached the server with the name.
	EXPECT_EQ(InteractUser::getInstance().record().em_roleType, EMRoleType::FEMALE);
}

TEST_F(NewLord, SurvivesALostConnection)
{
	reachCreation();
	loseConnection();
	tap("T_Btn_CreateRole");
	waitForScene("SceneNewbieFight");
	loseConnection();
	winFirstFight();
	tap("T_Btn_Random");
	wait(0.3);
	// The server creates the lord, but the client doesn't hear of it.
	server.disconnectClients(20);
	tap("T_Btn_longin");
	wait(0.5);
	EXPECT_EQ(question(), LocaleGlobal::ConnectFail);
	// The lord exists although no reply came. The new connection must therefore lead to the city
	// and not to a second creation.
	EXPECT_NE(server.player(account).name, "");
	agree();
	waitForScene("SceneMain");
}

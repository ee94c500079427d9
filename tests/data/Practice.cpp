/*
 * Runs a practice server within the test and plays against it. Most tests use PlainClient: ask()
 * returns the reply and leaves the pushes that came with it in heard, while after send() and
 * listen() the replies are in heard, too. The tests also reach into the server's own Player
 * objects, either to prepare a situation or to compare them with what the client was told.
 * PracticeOverNetwork goes through the Interact classes instead, where answers arrive as events
 * while frames pass.
 */
#include "engine/Amf3.h"
#include "engine/Clock.h"
#include "engine/Engine.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/dm/SkillLevelDM.h"
#include "kq/interact/InteractLogin.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/ConnectModel.h"
#include "kq/model/PubModel.h"
#include "kq/model/TimeManager.h"
#include "practice/Levels.h"
#include "practice/Messages.h"
#include "practice/SamplePlayer.h"
#include "practice/Server.h"
#include "tests/PlainClient.h"
#include "vtk/PlayerField.h"
#include "vtk/constant/SocketType.h"
#include "vtk/dp/User.h"
#include "vtk/em/EMAccount.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMQuality.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/em/EMSkill.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Chapter.h"
#include "vtk/packed/Charge.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/DailyMission.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/FundDay.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/HeroStars.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/LevelPack.h"
#include "vtk/packed/MysteryOffer.h"
#include "vtk/packed/Purchases.h"
#include "vtk/packed/Skill.h"
#include "vtk/packed/SlimRoom.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/Stage.h"
#include "vtk/packed/StarSpirit.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/packed/StyleLevel.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <tuple>
#include <type_traits>

using engine::Value;

namespace {

// Gives each test a server of its own, so players and accounts that one test changes don't reach
// the next.
class Practice : public testing::Test {
protected:
	explicit Practice(std::string address = std::string(engine::Network::memory)) : server(std::move(address)) {}

	PlainClient client() { return PlainClient(server); }

	// A client that has logged in.
	std::unique_ptr<PlainClient> player(const std::string& account, int server_id = openServer)
	{
		auto client = std::make_unique<PlainClient>(server);
		client->signIn(account, server_id);
		return client;
	}

	// Builds the arguments of loginMethodTwo from an account, a password and a server id.
	static constexpr auto game = PlainClient::entry;
	static constexpr int openServer = PlainClient::newestServer;
	static constexpr int closedServer = 103;
	// Of the accounts tried below, white alone gets in here. The closed server refuses both white
	// and lv1.
	static constexpr int repairedServer = 106;

	// Must stay above the server: members are built in this order and destroyed in reverse, so the
	// engine exists for the server's whole life.
	engine::Engine running{{.application = "app"}};
	practice::Server server;
};

// Runs over both kinds of connections.
class PracticeOverNetwork : public Practice, public testing::WithParamInterface<const char*> {
protected:
	// The parameter is the address on which the server listens, and it is already set when the
	// fixture is built.
	PracticeOverNetwork() : Practice(GetParam()) {}

	void connect(std::string_view name, const std::string& host, int port)
	{
		// The callbacks count in this fixture, so they must not be called after the test has
		// ended. The frames that follow give the connection time to be made, before a test sends
		// its first request.
		ConnectModel::getInstance().initConnect(
		    name, "", host, port, false, [this] { ++successes; }, [this] { ++failures; });
		frames(3);
	}

	// Lets the engine run, because the events for the Interact classes arrive during frames. A
	// test that checks a reply right after send() would still see the old one.
	void frames(int count)
	{
		while (count-- > 0) {
			running.frame(0.1);
		}
	}

	int successes = 0;
	int failures = 0;
};

} // namespace

// Every TEST_P runs once for each of these addresses.
INSTANTIATE_TEST_SUITE_P(Networks, PracticeOverNetwork, testing::Values("memory", "127.0.0.1"));

TEST_P(PracticeOverNetwork, TheClientSignsInChoosesAServerAndPlays)
{
	auto& login = InteractLogin::getInstance();
	auto& user = InteractUser::getInstance();
	Event reply("");
	std::vector<std::string> heard;
	// Keeps the latest event for its values and the names of all of them, so that an unexpected
	// second reply is noticed.
	const auto listen = [&](const Event& event) {
		reply = event;
		heard.push_back(event.name());
	};
	login.addEventListener(InteractLogin::LOGIN_LOGINACCOUNTRESPONSE, listen);
	user.addEventListener(InteractUser::USER_LOGINMETHODTWORESPONSE, listen);

	connect(SOCKETTYPE_LOGIN, server.address, server.port());
	login.loginAccount(EMAccount::VELMIC, "lv1", "secret").send();
	frames(2);
	EXPECT_EQ(reply["em_error"], EMError::SUCCESS);
	EXPECT_EQ(reply["account"], "lv1");
	EXPECT_EQ(reply["pwd"], "secret");
	EXPECT_EQ(reply["account_type"], 1);
	ASSERT_EQ(reply["servers"].size(), 25u);
	// Lists in a Value are counted from 1, so this is the last of the 25 servers.
	const Value chosen = reply["servers"][25];
	EXPECT_EQ(chosen["is_newest"], 1);
	EXPECT_EQ(chosen["serverStatus"], 1);

	login.loginAccount(EMAccount::VELMIC, "lv1", "guess").send();
	frames(2);
	EXPECT_EQ(reply["em_error"], EMError::ACCOUNT_PWD_FAILED);
	EXPECT_TRUE(reply["servers"].isNone());

	// The list of servers says where to connect next, so the second connection uses the address
	// and port from the reply and not those of the server object.
	connect(SOCKETTYPE_APP, chosen["ip"].text(), chosen["port"].toInt());
	// The names are cleared first, so heard holds what this one attempt has brought. A copy of the
	// event is returned, which the next attempt can't change.
	const auto play = [&](const std::string& password) {
		heard.clear();
		user.loginMethodTwo(EMAccount::VELMIC, "lv1", password, "1.0", "device", "1", "960x640", chosen["server_id"])
		    .send();
		frames(2);
		return reply;
	};
	EXPECT_EQ(play("guess")["em_error"], EMError::ACCOUNT_PWD_FAILED);
	EXPECT_EQ(heard.size(), 1u);
	const Value player = play("secret")["user"];
	EXPECT_EQ(player["level"], 1);
	EXPECT_EQ(heard, std::vector<std::string>{"USER_LOGINMETHODTWORESPONSE"});
	// The login also sets the client's idea of the server's time. One second of tolerance covers
	// the time that has passed and any rounding.
	EXPECT_GE(TimeManager::getInstance().timeServer, engine::deviceClock().now() - 1);
	EXPECT_EQ(failures, 0);
}

TEST_P(PracticeOverNetwork, HalfAMessageBeforeADisconnectionIsIgnored)
{
	auto& login = InteractLogin::getInstance();
	int replies = 0;
	login.addEventListener(InteractLogin::LOGIN_OBTAINSERVERINFOSONTIMERESPONSE, [&] { ++replies; });
	connect(SOCKETTYPE_LOGIN, server.address, server.port());
	login.ObtainServerInfosOnTime().send();
	frames(2);
	EXPECT_EQ(replies, 1);
	server.disconnectClients(1000);
	// This request goes out after the disconnection. Its reply must not reach the listener, and
	// the loss has to show in the failure callback given to connect().
	login.ObtainServerInfosOnTime().send();
	frames(3);
	EXPECT_EQ(replies, 1);
	EXPECT_GT(failures, 0);
}

TEST_F(Practice, OnlyRequestsWithAReplyAreAnswered)
{
	const auto client = player("lv80");
	for (const Message& message : Message::all()) {
		if (message.isPush()) {
			continue;
		}
		SCOPED_TRACE(message.name);
		// The family is part of the name, because two families can have a message of the same
		// name, as loadShopItems does.
		const std::string name = std::string(message.family) + "." + std::string(message.name);
		client->heard.clear();
		// A message without values has no reply. It is sent with send(), as there is nothing for
		// ask() to return.
		if (message.values.empty()) {
			client->send(name);
			client->listen();
			EXPECT_TRUE(
			    std::ranges::none_of(client->heard, [&](const auto& each) { return each.name == message.name; }));
		} else {
			// The requests carry no arguments, so the server has to answer incomplete ones, too.
			// Where the reply begins with an error code, that code must be there; other replies
			// may begin with an empty value.
			const Value reply = client->ask(name);
			const bool hasCode = message.values.front() == "em_error" || message.values.front() == "error";
			EXPECT_EQ(reply[message.values.front()].isNone() && hasCode, false);
		}
	}
}

TEST_F(Practice, OneWayRequestsBringPushes)
{
	const auto client = player("lv1");
	// For finishGuide: no guide has this id, so he hasn't finished it yet.
	constexpr int unknownGuide = 99;
	for (const auto& [request, push] : {std::pair("updateLife", "pushUpdateLife"),
	                                    {"updateEnergy", "pushUpdateEnergy"},
	                                    {"updateStyleTicket", "pushUpdateStyleTicket"},
	                                    {"finishGuide", "pushUpdateGuide"},
	                                    {"queryMeleeStatus", "pushUpdateMeleeStatus"},
	                                    {"queryBattleChanganStatus", "pushSynActivityStatus"},
	                                    {"queryStriveBattleStatus", "pushSynActivityStatus"}}) {
		// Clears what the login or the previous request has left, so the one push expected below
		// belongs to this request.
		client->heard.clear();
		client->send(request, {unknownGuide});
		client->listen();
		// ASSERT stops the test here, because the next line needs a first element.
		ASSERT_EQ(client->heard.size(), 1u) << request;
		EXPECT_EQ(client->heard[0].name, push);
	}
}

TEST_F(Practice, SomeAccountNamesHaveSpecialProperties)
{
	// SUCCESS without a player is an account that may enter but has no character yet. The next
	// test creates one for zhangfei.
	const struct {
		std::string account;
		int server_id;
		int code;
		bool hasPlayer;
	} cases[] = {
	    {"lv1", openServer, EMError::SUCCESS, true},        {"lv1", closedServer, EMError::FAILED, false},
	    {"lv1", repairedServer, EMError::FAILED, false},    {"lv1", 1, EMError::FAILED, false},
	    {"white", repairedServer, EMError::SUCCESS, false}, {"white", closedServer, EMError::FAILED, false},
	    {"black", openServer, EMError::BLACK_USER, false},  {"banned", openServer, EMError::BLACK_USER, false},
	    {"zhangfei", openServer, EMError::SUCCESS, false},
	};
	for (const auto& [account, server_id, code, hasPlayer] : cases) {
		SCOPED_TRACE(account + " " + std::to_string(server_id));
		PlainClient guest = client();
		const Value reply = guest.ask("loginMethodTwo", game(account, "secret", server_id));
		EXPECT_EQ(reply["em_error"], code);
		EXPECT_EQ(!reply["user"].isNone(), hasPlayer);
		// The client shows the push in place of this code.
		EXPECT_EQ(guest.heard.size(), code == EMError::BLACK_USER ? 1u : 0u);
	}
	// The condition logs the player in before the server is asked for him, an order that two
	// separate arguments of a call wouldn't guarantee.
	EXPECT_EQ(player("lv10") ? server.player("lv10").level : 0, 10);
	EXPECT_EQ(client().ask("loginAccount", {EMAccount::VELMIC, "banned", "secret", 1, 2})["em_error"],
	          EMError::BLACK_USER);
}

TEST_F(Practice, APlayerIsCreated)
{
	PlainClient newcomer = client();
	const auto create = [&](const Value& name, int em_roleType = EMRoleType::FEMALE) {
		return newcomer.ask("createUserMethodThree",
		                    {name, EMAccount::VELMIC, em_roleType, "", "", "", "", 0, openServer});
	};
	// Nobody has logged in over this connection, so there is no account to which the player could
	// belong.
	EXPECT_EQ(create("貂蝉")["em_error"], EMError::ACCOUNT_ERROR);
	newcomer.ask("loginMethodTwo", game("zhangfei", "secret", openServer));
	EXPECT_EQ(newcomer.ask("syncStatus")["em_error"], EMError::SUCCESS);
	// The first player brings neighbours, who have names of their own.
	player("lv1");
	const Value offered = newcomer.ask("loadName", {EMRoleType::FEMALE})["random_name"];
	EXPECT_NE(offered, "");
	// The client of lv1 is gone by now, but his player stays on the server and keeps his name
	// taken.
	EXPECT_EQ(create(server.player("lv1").name)["em_error"], EMError::USER_NAME_EXISTS);
	EXPECT_EQ(create("")["em_error"], EMError::NAME_INVAID);
	EXPECT_EQ(create("一二三四五六七八")["em_error"], EMError::NAME_INVAID);
	// The name is a good one here. An unknown role type gets the same code as a bad name.
	EXPECT_EQ(create(offered, 7)["em_error"], EMError::NAME_INVAID);
	// The refused attempt with this name hasn't reserved it, so it can still be used.
	const Value player = create(offered)["user"];
	EXPECT_EQ(player["name"], offered);
	EXPECT_EQ(player["em_roleType"], EMRoleType::FEMALE);
	// The account has its player now, and a second one is refused whatever his name is.
	EXPECT_EQ(create("二乔")["em_error"], EMError::ACCOUNT_ERROR);
}

TEST_F(Practice, GuestsKeepTheirAccountWithAnotherCompany)
{
	PlainClient guest = client();
	const Value account = guest.ask("loginGuest")["account"];
	const std::vector<Value> me = {account, "me", "token"};
	// The first binding keeps the guest's account, so his progress stays with him. Binding again
	// is an error, and a login with the same identity must lead back to that account.
	EXPECT_EQ(guest.ask("bindingAccountFacebook", me)["account"], account);
	EXPECT_EQ(guest.ask("bindingAccountFacebook", me)["em_error"], EMError::FACEBOOK_ACCOUNT_ALREADY_BINDING);
	EXPECT_EQ(guest.ask("loginAccountFacebook", {"me", "token"})["account"], account);
	// An account that is already bound doesn't take a second identity.
	EXPECT_NE(guest.ask("bindingAccountFacebook", {account, "you", "token"})["account"], account);
	// The same name at another company is a different identity and gets a different account.
	EXPECT_NE(guest.ask("loginAccountGoogle", {"me", "token"})["account"], account);
	const Value onPlatform = guest.ask("loginAccountCeneral", {EMAccount::Gavrel, "12", "me", "#NULL", "#NULL"});
	// The account and password from the platform login must also work in an ordinary login.
	EXPECT_EQ(
	    guest.ask("loginAccount", {EMAccount::Gavrel, onPlatform["account"], onPlatform["pwd"], 1, 2})["em_error"],
	    EMError::SUCCESS);
	EXPECT_EQ(guest.ask("regist", {EMAccount::VELMIC, account, "mine", 7})["em_error"], EMError::USER_NAME_EXISTS);
	// The last argument of the request comes back under this key.
	EXPECT_EQ(guest.ask("regist", {EMAccount::VELMIC, "mine", "mine", 7})["@pwd"], 7);
	EXPECT_EQ(guest.ask("updatePassword", {"mine", "guess", "new", 1, 2})["em_error"], EMError::ACCOUNT_PWD_FAILED);
	EXPECT_EQ(guest.ask("updatePassword", {"mine", "mine", "new", 1, 2})["em_error"], EMError::SUCCESS);
	EXPECT_EQ(guest.ask("loginAccount", {EMAccount::VELMIC, "mine", "new", 1, 2})["em_error"], EMError::SUCCESS);
}

TEST_F(Practice, ChangesAreSentBeforeTheReply)
{
	const auto client = player("lv80");
	// From here on this name hides the fixture's player(), so the login has to come first. The
	// reference is the server's own object: changes to it are changes on the server.
	practice::Player& player = server.player("lv80");
	player.coin += 5;
	*player.items[2] = {{.em_properties = EMProperties::PROP, .id = 3, .count = 258}};
	player.life.amount = 20;
	// The request itself is of no interest. It makes the server send what has changed, and ask()
	// leaves those pushes in heard.
	client->ask("syncStatus");
	std::vector<std::string> pushes;
	for (const auto& [id, name, values, list] : client->heard) {
		pushes.push_back(std::string(name) + " " + engine::describe(values));
	}
	EXPECT_EQ(pushes,
	          (std::vector<std::string>{"pushUpdateCoin {coin: 800005}", "pushUpdateLife {leftTime: 360, life: 20}",
	                                    "pushUpdateItemByPackIndex {item: 11 bytes, item_index: 2}"}));
	// The kind 9 and the id 3 take one byte each and the count four: 0, 0, 1, 2 is 256 + 2 = 258.
	// The length is given because the literal contains zeros.
	EXPECT_EQ(client->heard[2].values["item"].text(), std::string("\x09\3\0\0\1\2\0\0\0\0\0", 11));
}

namespace {

// Changes the fields of a record that lie behind an offset.
struct RandomFields {
	engine::Random& dice;
	int offset = 0;

	void operator()(auto& number, int length)
	{
		// For a gem with offset 1, the id of one byte is kept and the offset falls to 0, so the
		// count behind it is drawn. A field of one byte gets its full range; longer ones stop at
		// 30000, which still fits into two signed bytes.
		number = offset > 0 ? number : static_cast<int>(dice.whole(0, length == 1 ? 255 : 30000));
		offset -= length;
	}
	void skip(int) {}
};

template <class Record>
void change(practice::Numbered<Record>& records, const PlayerField& field, engine::Random& dice)
{
	const auto draw = [&](int lowest, int highest) { return static_cast<int>(dice.whole(lowest, highest)); };
	// A list may shrink by one or grow by up to two, within its limit. If the field has no push
	// for the whole list, it can't shrink, because a push for a single record can't say that
	// records are gone.
	records.resize(std::clamp(records.size() + draw(field.push.empty() ? 0 : -1, 2), 0, field.most));
	if (records.size() > 0) {
		Record& record = *records[draw(1, records.size())];
		// The field's offset is passed on, since a push for one record doesn't change the bytes
		// before it on the client.
		Record::visit(record, RandomFields{dice, field.offset});
	}
}

// Handles whatever is not a Numbered list, for which the overload above is the closer match. A
// record gets new values in its fields, a Refill a new amount and a plain number a new value.
// Members of other types stay as they are.
template <class Member>
void change(Member& member, const PlayerField&, engine::Random& dice)
{
	if constexpr (requires { Member::length; }) {
		Member::visit(member, RandomFields{dice});
	} else if constexpr (std::is_same_v<Member, practice::Refill>) {
		member.amount = dice.whole(0, 100);
	} else if constexpr (std::is_arithmetic_v<Member>) {
		// These numbers are in the range of each field.
		member = static_cast<Member>(dice.whole(1, 15));
	}
}

} // namespace

// The client's record stays equal to the server's, whatever changes there.
TEST_F(Practice, PushesKeepTheClientsRecordUpToDate)
{
	PlainClient client(server);
	// The client's copy starts from the login reply, which is why this test doesn't use player():
	// that would throw the reply away.
	User user(client.ask("loginMethodTwo", game("lv60", "secret", openServer))["user"]);
	practice::Player& player = server.player("lv60");
	engine::Random dice;
	// With a fixed seed, a failure in some round comes back in the next run.
	dice.seed(1);
	for (int round = 0; round < 100; ++round) {
		practice::PlayerData::visit([&](const PlayerField& field, auto member) {
			// About one field in five changes per round. Fields without a push are left alone,
			// because the client could never hear of the change.
			if (dice.whole(1, 5) == 1 && !(field.push.empty() && field.recordPush.empty())) {
				change(player.*member, field, dice);
			}
		});
		client.ask("syncStatus");
		for (const auto& push : client.heard) {
			// A new guild_id also brings these, which are no fields of the record.
			const bool isOfGuild = push.name == "pushUpdateUserGuild" || push.name == "pushUpdateAdminApplyCount";
			// Every other push has to be understood by applyPush(), otherwise the copy would fall
			// behind unnoticed.
			EXPECT_TRUE(isOfGuild || applyPush(user, push.name, push.list)) << push.name;
		}
		const Value record = player.toValue(server.now());
		for (const PlayerField& field : PlayerField::all()) {
			// The client counts the time online by itself.
			if (field.name != "onlineTime_reward") {
				// Stops at the first difference, because the following rounds would only repeat
				// it.
				ASSERT_EQ(user.field(field.name), record[field.name]) << field.name << " in round " << round;
			}
		}
	}
}

TEST_F(Practice, SamplePlayersHaveEveryCollection)
{
	for (const std::string account : {"lv1", "lv10", "lv80", "lv100"}) {
		SCOPED_TRACE(account);
		PlainClient client(server);
		const Value user = client.ask("loginMethodTwo", game(account, "secret", openServer))["user"];
		// The client knows all fields.
		const User record(user);
		// Every field of the reply is read back through User, so a name that it lacks or a value
		// that it converts differently fails.
		for (const auto& [name, value] : user.fields()) {
			EXPECT_EQ(record.field(name), value) << name;
		}
		// The sizes are the same for all four accounts. 55 gems of 3 bytes make 165 bytes even at
		// level 1, so records of things not yet owned must be sent as well.
		const struct {
			const char* name;
			int length;
			int count;
		} collections[] = {{"gems", 3, 55},          {"usedEquips", 11, 5},
		                   {"usedWears", 20, 5},     {"skills", 5, 4},
		                   {"affiliateHeros", 2, 9}, {"usedHeroes", 10, 3},
		                   {"mission", 3, 1},        {"gcldDailyData", 7, 1},
		                   {"moneyFund", 6, 1},      {"beauty", 7, server.design().beauties.size()}};
		for (const auto& [name, length, count] : collections) {
			EXPECT_EQ(std::ssize(user[name].text()), length * count) << name;
		}
		EXPECT_EQ(std::ssize(user["items"].text()), 11 * user["itemPackNum"].integer());
	}
}

TEST_F(Practice, BusyPlayersCanTakeTheNextStepEverywhere)
{
	const PubModel& design = server.design();
	for (int level = 1; level <= design.ROLE_MAX_LEVEL; ++level) {
		EXPECT_EQ(practice::busyPlayer(level, design, server.now()).level, level);
	}
	const auto client = player("lv60-busy");
	practice::Player& player = server.player("lv60-busy");
	// Pays for real, so the player must afford the three costs below one after the other and not
	// just each by itself.
	const auto pay = [&](const Rows<DropDM>& costs) { return player.trade(practice::goodsOf(costs)); };
	// Below this limit, the hero can still gain experience.
	EXPECT_LT(player.heroes[1]->exp, practice::heroExpAtLevel(player.level));
	EXPECT_EQ(player.affiliateHeros[1]->id, 0);
	EXPECT_EQ(pay(design.getequipAdvance(player.usedEquips[2]->id)->costs), EMError::SUCCESS);
	// Found without a check for the end, so the sample player must have a beauty who isn't called
	// yet.
	const packed::Beauty& uncalled = *std::ranges::find(player.beauty, 0, &packed::Beauty::called);
	EXPECT_EQ(pay(design.getBeauty(uncalled.id)->callDrops), EMError::SUCCESS);
	constexpr int part = 3; // the newest one at this level
	const int learned = player.skills[EMSkill::SKILL1]->levels[part];
	// The costs are those of the level after the learned one, so a next level must exist in the
	// design.
	EXPECT_EQ(pay(design.getSkill(EMSkill::SKILL1, part)->levels[learned + 1]->required), EMError::SUCCESS);
	// An end that isn't in the future means that this room is ready.
	EXPECT_LE(player.beauty_slimHouse[1]->end, server.now());
	EXPECT_EQ(player.dailyMission[1]->times, design.dailymissions[1]->maxCount);
}

TEST_F(Practice, MailsAreAcceptedOnce)
{
	const auto client = player("lv60-busy");
	practice::Player& player = server.player("lv60-busy");
	// Logs in once more over the same connection, this time with send() and listen(), so that the
	// pushes of the login can be looked through.
	client->send("loginMethodTwo", game("lv60-busy", "secret", openServer));
	client->listen();
	const auto count = std::ranges::find(client->heard, "pushUpdateRewardCount", &PlainClient::Heard::name);
	ASSERT_NE(count, client->heard.end());
	EXPECT_EQ(count->values["count"], 5) << "three, that of the sign-in and that of his VIP level";
	const Value mails = client->ask("loadRewards")["rewards"];
	ASSERT_EQ(mails.size(), 5u);
	EXPECT_EQ(unpack<packed::Item>(mails[1]["rewards"])[0].em_properties, EMProperties::MONEY);
	const int money = player.money;
	EXPECT_EQ(client->ask("acceptReward", {mails[1]["id"], 1})["em_error"], EMError::SUCCESS);
	EXPECT_EQ(client->heard.back().name, "pushUpdateRewardCount");
	EXPECT_GT(player.money, money);
	EXPECT_EQ(client->ask("acceptReward", {mails[1]["id"], 1})["em_error"], EMError::REWARD_ALREADY_ACCEPT);
	// The four mails that are left hold six items together. Accepting them also removes the mail
	// that was accepted singly, as the list is empty afterwards.
	EXPECT_EQ(unpack<packed::Item>(client->ask("acceptRewardAll")["rewards"]).size(), 6u);
	EXPECT_TRUE(player.mails.empty());
}

TEST_F(Practice, PurchasesAndGiftsFillTheBag)
{
	const auto client = player("lv10");
	practice::Player& player = server.player("lv10");
	// The first place is empty and the second holds 3 pieces. The purchase has to add to the
	// second and not open a new stack in the first.
	player.items = {{}, {{.em_properties = EMProperties::PROP, .id = 89, .count = 3}}};
	player.money = 3;
	const auto buy = [&](int row, int packs) {
		return client->ask("autoBuyItemFromShop", {Value::list({row, packs})})["em_error"];
	};
	// Two packs cost 4, as the fall from 9 to 5 shows below. With 3 nothing may change, neither
	// the money nor the items.
	EXPECT_EQ(buy(2, 2), EMError::NOT_ENOUGH_MONEY);
	EXPECT_EQ(player.items[2]->count, 3);
	player.money = 9;
	EXPECT_EQ(buy(2, 2), EMError::SUCCESS);
	EXPECT_EQ(client->heard.size(), 3u);
	EXPECT_EQ(player.money, 5);
	EXPECT_EQ(player.items[2]->count, 23);
	// A number of packs below 1, a huge one and rows that can't be bought this way are wrong
	// parameters. A thousand million packs of 10 pieces wouldn't fit into a 32-bit count, so the
	// number must be refused before it is multiplied.
	for (const auto& [row, packs] : {std::pair(1, 1), {2, 0}, {2, -1}, {2, 1000000000}, {1000, 1}}) {
		EXPECT_EQ(buy(row, packs), EMError::PARAM_ERROR);
	}

	// Three rewards of 21 bytes each. One of them is money, which rises from 5 to 45.
	EXPECT_EQ(client->ask("acceptLevelPackReward", {10})["rewards"].text().size(), 3 * 21u);
	EXPECT_EQ(player.money, 45);
	EXPECT_EQ(client->ask("acceptLevelPackReward", {10})["em_error"], EMError::REWARD_ALREADY_ACCEPT);
	EXPECT_EQ(client->ask("acceptLevelPackReward", {15})["em_error"], EMError::PARAM_ERROR);
}

TEST_F(Practice, RareDropsFallSometimes)
{
	// The last drop falls in every other fight.
	const auto& drops = server.design().getLevel(2)->drops;
	int rare = 0;
	for (int fight = 0; fight < 400; ++fight) {
		const int count = static_cast<int>(practice::rollDrops(drops, server.dice).size());
		// At most the last drop may be missing; the others are certain.
		ASSERT_GE(count, drops.size() - 1);
		rare += count == drops.size();
	}
	// For 400 fights with an even chance the standard deviation is 10. The tolerance is six times
	// that, so chance alone practically never fails the test.
	EXPECT_NEAR(rare, 200, 60);
}

TEST_F(Practice, HeroesJoinByThemselvesOrByTheirFragments)
{
	const auto client = player("lv1");
	practice::Player& player = server.player("lv1");
	// Without other heroes, the one who gets the fragments is number 1, where the function below
	// looks for him.
	player.heroes = {};
	// A purple hero needs 45 fragments.
	constexpr int huangzhong = 105;
	const auto fragments = [&](int count) {
		// The first argument of trade() is what the player pays and the second what he gets.
		player.trade({}, {{.em_properties = EMProperties::HERO_FRAGMENT, .id = huangzhong, .count = count}});
		return *player.heroes[1];
	};
	EXPECT_EQ(fragments(44).owned, 0);
	// 44 + 3 = 47 fragments: 45 are used up when he joins, and 2 stay.
	const packed::Hero joined = fragments(3);
	EXPECT_EQ(std::tuple(joined.owned, joined.fragments, joined.em_heroQuality), std::tuple(1, 2, EMQuality::PURPLE));

	// Those whom the player has already become props for breakthroughs: 30 for a purple hero, 60 for an orange one.
	constexpr int guanyu = 101;
	const auto countOf = [&player](int prop) {
		const auto props = std::ranges::find(player.items, prop, &packed::Slot::id);
		return props == player.items.end() ? 0 : props->count;
	};
	player.heroes.add({.id = guanyu, .owned = 1});
	for (const auto& [hero, prop, count] : {std::tuple(huangzhong, 75, 30), std::tuple(guanyu, 71, 60)}) {
		player.trade({}, {{.em_properties = EMProperties::HERO, .id = hero}});
		// A hero whom the player already has must not appear a second time in the list.
		EXPECT_EQ(player.heroes.size(), 2);
		EXPECT_EQ(countOf(prop), count);
	}
	// 2 + 90 = 92 fragments are used up in two portions of 45, which leaves 2 again. Each portion
	// brings 30 props, so the 30 from before become 90.
	EXPECT_EQ(fragments(2 * 45).fragments, 2) << "enough for him twice";
	EXPECT_EQ(countOf(75), 30 + 2 * 30);
}

TEST_F(Practice, ChatMessagesReachTheRightPlayers)
{
	const auto one = player("lv1-guanyu");
	const auto two = player("lv1");
	// He plays on another server, so what is said to the world must not reach him.
	const auto far = player("lv1-zhaoyun", 101);
	const auto said = [](PlainClient& client) {
		client.listen();
		std::string lines;
		// Takes the messages out of heard, so the next call sees new ones alone. Other pushes are
		// passed over.
		for (const auto& [id, name, values, list] : std::exchange(client.heard, {})) {
			lines += name == "pushChatMessage" ? values["chatVO"]["msg"].text() + ";" : "";
		}
		return lines;
	};
	one->ask("sayToWorld", {"hello"});
	EXPECT_EQ(said(*one), "hello;");
	EXPECT_EQ(said(*two), "hello;");
	EXPECT_EQ(said(*far), "");
	EXPECT_EQ(one->ask("sayToGuild", {"hello"})["em_error"], EMError::GUILD_NOT_MEMBER);
	EXPECT_EQ(one->ask("sayToUser", {server.player("lv1").id, "psst"})["em_error"], EMError::SUCCESS);
	EXPECT_EQ(said(*one), "");
	EXPECT_EQ(said(*two), "psst;");
	// No player with this id is online, so the sender gets a code instead of silence.
	EXPECT_EQ(one->ask("sayToUser", {7, "psst"})["em_error"], EMError::CHAT_USER_OFF_LINE);
	EXPECT_EQ(two->ask("loadMainSceneUserVOs")["user"].size(), 11u);
}

TEST_F(Practice, TestsCanRefuseStaySilentAndPush)
{
	const auto client = player("lv1-guanyu");
	// Counts for one request: the next sayToWorld gets this code, and the one after it is answered
	// as usual. Both are included in asked().
	server.refuse("sayToWorld", EMError::STRING_ILLEGAL);
	EXPECT_EQ(client->ask("sayToWorld", {"hello"})["em_error"], EMError::STRING_ILLEGAL);
	EXPECT_EQ(client->ask("sayToWorld", {"hello"})["em_error"], EMError::SUCCESS);
	EXPECT_EQ(server.asked("sayToWorld"), 2);
	client->heard.clear();

	// Replies are held back, but pushes still go out. The second listen() gives a reply that was
	// wrongly sent the chance to turn up.
	server.setSilent(true);
	client->send("syncStatus");
	server.push("pushServerCloseAlert", {60});
	client->listen();
	client->listen();
	ASSERT_EQ(client->heard.size(), 1u);
	EXPECT_EQ(client->heard[0].values["close_time"], 60);
	server.setSilent(false);
	client->listen();
	// The request sent during the silence was kept and is answered as soon as the silence ends.
	EXPECT_EQ(client->heard.back().name, "syncStatus");

	const std::size_t usual = server.activities().size();
	server.startActivity(Value::record({{"id", 7}}));
	const auto late = player("lv1");
	late->listen();
	EXPECT_EQ(late->ask("loadPublicActivities")["activities"].size(), usual + 1);
	server.endActivity(7);
	late->listen();
	EXPECT_EQ(late->heard.back().values["publicActivity_id"], 7);
	EXPECT_EQ(late->ask("loadPublicActivities")["activities"].size(), usual);

	// A mistyped or ambiguous name throws, as does a push with the wrong number of values.
	// Otherwise a test could prepare something that never takes effect and still pass.
	EXPECT_ANY_THROW(server.refuse("sayToWord", 1));
	EXPECT_ANY_THROW(server.refuse("loadShopItems", 1)) << "two families have this message";
	EXPECT_ANY_THROW(server.push("pushServerCloseAlert", {1, 2}));
}

TEST_F(Practice, OnlyAClientWithInvalidMessagesIsDisconnected)
{
	const auto witness = player("lv1-guanyu");
	// The first four bytes of a message give its length, high byte first. In the HTTP request, the
	// letters "GET " would thus mean a length of 1195725856.
	const std::string wrongLength("\xFF\xFF\xFF\xFF", 4);
	// This length, 2097151, is still accepted, but the content never comes. The server just has to
	// wait for it.
	const std::string endless("\0\x1F\xFF\xFF", 4);
	// The length of 2 is right here, but the two bytes don't form a value.
	const std::string unreadable("\0\0\0\2\xFF\xFF", 6);
	for (const std::string& nonsense : {wrongLength, unreadable, std::string("GET / HTTP/1.1\r\n")}) {
		PlainClient wrong = client();
		wrong.sendBytes(nonsense);
		wrong.listen();
		EXPECT_TRUE(wrong.isCut());
	}
	PlainClient odd = client();
	// Values that can be decoded but are no proper requests don't end the connection. The endless
	// message must come last, because anything after it would be taken for its content.
	odd.sendBytes(Frames::of(7) + Frames::of(Value::list({"loginAccount", 5})) + Frames::of(Value::list({101, "all"})) +
	              endless);
	odd.listen();
	EXPECT_FALSE(odd.isCut());
	// Another client's connection must survive all this.
	EXPECT_EQ(witness->ask("syncStatus")["em_error"], EMError::SUCCESS);
}

TEST_F(Practice, ASecondLoginReplacesTheFirst)
{
	const auto first = player("lv1-guanyu");
	const auto second = player("lv1-guanyu");
	EXPECT_TRUE(first->isCut());
	EXPECT_EQ(second->ask("syncStatus")["em_error"], EMError::SUCCESS);
	EXPECT_TRUE(server.player("lv1-guanyu").online());

	// The same session can log in again, also as somebody else.
	for (const std::string account : {"lv1-guanyu", "lv1"}) {
		// The first round repeats the login as himself, which must not cut his own connection. The
		// second changes to another player, who then takes his place on it.
		const Value user = second->ask("loginMethodTwo", game(account, "secret", openServer))["user"];
		EXPECT_EQ(user["name"], server.player(account).name);
		EXPECT_TRUE(server.player(account).online());
	}
	// Changing the player on a connection must also sign off the one who used it before.
	EXPECT_FALSE(server.player("lv1-guanyu").online());
}

TEST_F(Practice, AFightIsPaidOnceIfItsStartIsMissed)
{
	auto client = player("lv60-busy");
	practice::Player& lord = server.player("lv60-busy");
	// Enough tickets for the starts of the style fight below.
	lord.styleTicket.amount = 5;
	const std::pair<const char*, std::vector<Value>> starts[] = {
	    {"startPve", {1}},
	    {"startElitePve", {1}},
	    {"startHeroStyleLevelFight", {lord.hero_styleLevel[1]->id, false}},
	};
	// The three starts use up different things, so all of them are compared together.
	const auto paid = [&lord] {
		return std::tuple(lord.life.amount, lord.elitePveTimes[1]->used, lord.styleTicket.amount);
	};
	for (const auto& [request, arguments] : starts) {
		SCOPED_TRACE(request);
		const auto before = paid();
		const std::string drops = client->ask(request, arguments)["rewards"].text();
		const auto after = paid();
		EXPECT_NE(after, before);
		// The new login happens before the old client is destroyed, because the right side is
		// evaluated first. The server therefore sees a player who comes back without ever having
		// seen the fight end.
		client = player("lv60-busy");
		// The repeated start must bring the same drops without a second payment. Otherwise a lost
		// reply would cost the player twice, or let him draw again for better drops.
		EXPECT_EQ(client->ask(request, arguments)["rewards"].text(), drops);
		EXPECT_EQ(paid(), after);
		// The kept start is used up by now, so this is a new fight, and it is paid again.
		client->ask(request, arguments);
		EXPECT_NE(paid(), after) << "only once";
	}
}

/*
 * Checks how the client turns calls into messages and messages into events and stored data. One
 * test goes through the whole message table: it sends each request over a connection in memory,
 * looks at what the plain server received, then answers and compares the event. A request comes
 * before its answer because it yields the tokens that the answer must return. The remaining tests
 * pass messages directly to the client, or call the models' own methods, to cover missing values,
 * unknown ids and the order of storing and notifying.
 */
#include "engine/Engine.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractLogin.h"
#include "kq/interact/InteractShop.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/Cache.h"
#include "kq/model/ConnectModel.h"
#include "kq/rules/Lords.h"
#include "tests/PlainServer.h"
#include "vtk/client/Client.h"
#include "vtk/client/EveryFamily.h"
#include "vtk/constant/SocketType.h"
#include "vtk/dp/UserGuild.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMError.h"

#include <gtest/gtest.h>

using engine::Value;

namespace {

// A client that is connected to a login server and a game server.
class Messages : public testing::Test {
protected:
	Messages()
	{
		connect(SOCKETTYPE_LOGIN, login);
		connect(SOCKETTYPE_APP, app);
		// The requests need open connections, which take a few frames after initConnect.
		frames(2);
	}

	void connect(std::string_view name, const PlainServer& server)
	{
		ConnectModel::getInstance().initConnect(name, "", std::string(engine::Network::memory), server.port(), false,
		                                        {}, {});
	}

	void frames(int count)
	{
		while (count-- > 0) {
			running.frame(0.1);
		}
	}

	PlainServer& serverOf(const Message& message) { return message.family == "Login" ? login : app; }

	// Sends a request and checks what the server receives. Returns the tokens that the server has to send back.
	Value request(const Message& message)
	{
		Value arguments;
		for (const std::string_view name : message.arguments) {
			// Each value contains its own name, such as "my account", so two swapped arguments
			// cannot go unnoticed.
			arguments.set(plain(name), "my " + plain(name));
		}
		EXPECT_EQ(requestFor(message, arguments).send(), Sent::Yes);
		frames(1);
		// Emptying the list makes the next request entry 0 again. If nothing arrived, at() throws
		// here rather than letting the checks below read a missing message.
		const Value sent = std::exchange(serverOf(message).received, {}).at(0);
		EXPECT_EQ(sent[1], message.id);
		EXPECT_EQ(sent[2].size(), message.arguments.size());
		Value tokens;
		std::int64_t position = 0;
		for (const std::string_view name : message.arguments) {
			// Positions in a Value list start at 1, hence the increment before the access; the id
			// is at 1 and the arguments are at 2.
			const Value& value = sent[2][++position];
			// For a name with "@" the server gets a token in place of the text. The token is kept
			// under the marked name, where answer() looks it up.
			if (name.starts_with('@')) {
				tokens.set(name, value);
			} else {
				EXPECT_EQ(value, arguments[name]);
			}
		}
		return tokens;
	}

	// Sends a reply or a push and checks the event that the client raises.
	void answer(const Message& message, const Value& tokens)
	{
		Value values;
		for (const std::string_view name : message.values) {
			values.append(name.starts_with('@') ? tokens[name] : Value("their " + plain(name)));
		}
		int heard = 0;
		familyNamed(message.family)->addEventListener(eventOf(message), [&](const Event& event) {
			++heard;
			for (const std::string_view name : message.values) {
				// A marked value went out as a token and must come back as the client's own text;
				// the others carry what the server wrote.
				EXPECT_EQ(event[plain(name)], (name.starts_with('@') ? "my " : "their ") + plain(name));
			}
			// Two kinds of search share an event, so a listener left from the first would run
			// again for the second and use locals that no longer exist.
			return Event::Remove;
		});
		serverOf(message).send(Value::list({message.id, values}));
		frames(1);
		// The player model handles the server's time without an event.
		EXPECT_EQ(heard, message.name == "pushUpdateServerTime" ? 0 : 1);
		// A heartbeat could slip in ahead of the next request, and request() takes the first
		// message it finds.
		InteractUser::getInstance().stopHeartBeat();
	}

	static std::string eventOf(const Message& message)
	{
		// Both kinds of search raise the same event.
		const std::string name(message.name == "doSearchArea" ? "doSearch" : message.name);
		// For example, family "Login" and name "updatePassword" give
		// "Login_updatePasswordResponse"; a push gets no suffix.
		return std::string(message.family) + "_" + name + (message.isPush() ? "" : "Response");
	}

	// The bool serves as the start position: "@new_pwd" is cut from 1 and gives "new_pwd", while
	// "account" is taken from 0.
	static std::string plain(std::string_view name) { return std::string(name.substr(name.starts_with('@'))); }

	// Members are destroyed in reverse order, so the engine has to come first to outlive both
	// servers.
	engine::Engine running;
	PlainServer login;
	PlainServer app;
};

} // namespace

TEST_F(Messages, KeepTheOrderOfTheirValuesInBothDirections)
{
	for (const Message& message : Message::all()) {
		SCOPED_TRACE(message.name);
		const Value tokens = message.isPush() ? Value() : request(message);
		// Some requests have no reply. A push is answered even without values, because its event
		// is still due.
		if (message.isPush() || !message.values.empty()) {
			answer(message, tokens);
		}
	}
}

TEST_F(Messages, SendAPlaceholderForMissingArguments)
{
	InteractLogin::getInstance().loginAccountCeneral(5, "", false, {}, {}).send();
	InteractLogin::getInstance().loginGuest().send();
	frames(1);
	ASSERT_EQ(login.received.size(), 2u);
	// Only absent values become the placeholder; an empty text and false are sent as they are.
	EXPECT_TRUE(sameContent(login.received[0], Value::list({111, Value::list({5, "", false, "#NULL", "#NULL"})})));
	// Without arguments the message is the id alone, with no empty list behind it.
	EXPECT_TRUE(sameContent(login.received[1], Value::list({102})));
}

TEST_F(Messages, InvalidOnesAreIgnored)
{
	int heard = 0;
	auto& guild = InteractGuild::getInstance();
	guild.addEventListener(InteractGuild::GUILD_QUITGUILDRESPONSE, [&](const Event& event) {
		++heard;
		EXPECT_EQ(event["em_error"], EMError::FAILED) << "the result code is missing";
	});
	// An unknown id, a request without a reply, no id; then a reply without values and one with too many.
	for (const Value& message : {Value::list({999}), Value::list({205, Value::list({0})}), Value(), Value::list({906}),
	                             Value::list({906, Value::list({{}, 1, 2})})}) {
		Client::receivedData(message);
	}
	// Only the two messages with id 906 are heard. Neither has a usable result code, so both
	// report FAILED, and the surplus values do no harm.
	EXPECT_EQ(heard, 2);
}

TEST_F(Messages, ActivitiesAreStoredFromStartToEnd)
{
	auto& activities = InteractActivity::getInstance();
	std::vector<std::string> heard;
	for (const auto event :
	     {InteractActivity::ACTIVITY_PUSHSTARTACTIVITY, InteractActivity::ACTIVITY_PUSHENDACTIVITY}) {
		activities.addEventListener(event, [&](const Event& push) { heard.push_back(push.name()); });
	}
	const auto start = [&](int id, int kind, int level) {
		activities.pushStartActivity(Value::record({{"id", id}, {"em_activity", kind}, {"level", level}}));
	};
	start(7, EMActivity::COPY, 1);
	start(8, EMActivity::SUPER_MYSTERY_SHOP, 1);
	start(7, EMActivity::COPY, 2);
	// The second start of activity 7 replaces the first instead of adding a third entry.
	ASSERT_EQ(activities.activityTemps.size(), 2u);
	EXPECT_EQ(activities.activityTemps[0]["level"], 2);

	// The city moves them to activityDMs.
	activities.activityTemps.clear();
	activities.activityDMs = {{7, nullptr}, {8, nullptr}};
	activities.pushEndActivity(7);
	activities.pushEndActivity(9);
	EXPECT_EQ(activities.activityDMs.size(), 1u);
	// The shop depends on activity 8, whose kind must be remembered elsewhere: activityTemps is
	// empty by now and activityDMs holds a null pointer.
	EXPECT_TRUE(activities.isShowMysteryShop());
	activities.pushEndActivity(8);
	EXPECT_FALSE(activities.isShowMysteryShop());
	// Three starts and three ends: the repeated start and the end of the unknown activity 9 raise
	// events too.
	EXPECT_EQ(heard.size(), 6u);
}

TEST_F(Messages, GuildMembershipIsStored)
{
	using Skills = InteractGuild::GuildSkills;
	auto& guild = InteractGuild::getInstance();
	// The escapes are octal, so \10, \11 and \12 are 8, 9 and 10. The bytes form six pairs, from 1
	// with 5 to 6 with 10, and decoding keeps the first five.
	const Value skills = engine::Bytes{"\1\5\2\6\3\7\4\10\5\11\6\12"};
	EXPECT_TRUE(guild.getGuildProperties().empty());
	EXPECT_EQ(lords::decodeGuildProperties(skills).size(), 5) << "those of other players";
	EXPECT_TRUE(guild.applyCount.isNone());

	const Value record = Value::record({{"feedTimes", 2}, {"attackPetTimes", 3}, {"properties", skills}});
	guild.addEventListener(InteractGuild::GUILD_PUSHUPDATEUSERGUILD, [&](const Event& push) {
		EXPECT_EQ(push["userGuild"], record);
		// The flags are already worked out when the event is raised, so a listener can rely on
		// them.
		EXPECT_EQ(guild.GetUserGuild()->canfeeds, true);
		EXPECT_EQ(guild.GetUserGuild()->canfight, false);
	});
	guild.pushUpdateUserGuild(record);
	EXPECT_EQ(guild.getGuildProperties(), (Skills{{{1, 5}}, {{2, 6}}, {{3, 7}}, {{4, 8}}, {{5, 9}}}));
	guild.SetUserGuild({});
	EXPECT_EQ(guild.GetUserGuild()->canfeeds, false);

	const auto member = [](int guildJob) { return Value::record({{"guildJob", guildJob}}); };
	// Jobs 0 to 4 always get an entry, even with no members; the two members with job 4 are added
	// up and the unknown job 7 is left out.
	EXPECT_EQ(InteractGuild::calGuildMemberInfo(Value::list({member(4), member(1), member(4), member(7)})),
	          (std::map<int, int>{{0, 0}, {1, 1}, {2, 0}, {3, 0}, {4, 2}}));

	guild.pushUpdateAdminApplyCount(1);
	EXPECT_EQ(guild.applyCount, true);
	guild.pushUpdateAdminApplyCount(0);
	EXPECT_EQ(guild.applyCount, false);
}

TEST_F(Messages, MysteryShopGoodsAreStoredBeforeTheEvent)
{
	InteractUser& player = InteractUser::getInstance();
	player.updateUser(Value::record({{"id", 1}}));
	auto& shop = InteractShop::getInstance();
	int heard = 0;
	shop.addEventListener(InteractShop::SHOP_REFRESHMYSTERYSHOPRESPONSE, [&] {
		++heard;
		EXPECT_EQ(player.user->mysteryShop, "goods");
		EXPECT_EQ(player.user->shopRefreshTime, 3600);
	});
	shop.refreshMysteryShopResponse(EMError::SUCCESS, "goods", 3600);
	shop.refreshMysteryShopResponse(EMError::FAILED, {}, {});
	// The listener runs for the failed refresh as well and still finds the old goods and time, so
	// a failure must not overwrite them.
	EXPECT_EQ(heard, 2);
}

TEST_F(Messages, TheCacheHasAHundredPlaces)
{
	Cache& cache = Cache::getInstance();
	for (int i = 1; i <= 100; ++i) {
		EXPECT_EQ(cache.push(i), i);
	}
	// The 101st value wraps round to place 1 and replaces what was stored there.
	EXPECT_EQ(cache.push("new"), 1);
	EXPECT_EQ(cache.pop(1), "new");
	EXPECT_EQ(cache.pop(100), 100);
	// In turn: a place already emptied by pop, one below and one above the range, a text instead
	// of a number, and none.
	for (const Value& place : {Value(1), Value(0), Value(101), Value("2"), Value()}) {
		EXPECT_TRUE(cache.pop(place).isNone());
	}
	// The text "2" was not taken for the number, so this place is still filled.
	EXPECT_EQ(cache.pop(2), 2);

	// If a server sends the same token twice, only the first value has the stored text.
	const int place = cache.push("mine");
	InteractLogin::getInstance().addEventListener(InteractLogin::LOGIN_UPDATEPASSWORDRESPONSE, [](const Event& event) {
		EXPECT_EQ(event["account"], "mine");
		EXPECT_TRUE(event["new_pwd"].isNone());
	});
	// The values are resolved in order. The account takes the text and empties the place, so the
	// same token finds nothing for new_pwd.
	Client::receivedData(Value::list({104, Value::list({0, place, place})}));
}

/*
 * Runs practice servers on a database file in a temporary folder and checks what is still there
 * after a restart, a kill, a full disk or a change of the clock. Most tests start the fixture's
 * server, change a player through a client or directly, start again and compare; some edit the
 * file through Storage while no server runs. The last two let SharedServer decide who runs the
 * server. A restart replaces the server and its players, so values needed later are copied before
 * it.
 */
#include "practice/Storage.h"
#include "engine/Clock.h"
#include "engine/Engine.h"
#include "engine/Log.h"
#include "kq/model/PubModel.h"
#include "practice/Guilds.h"
#include "practice/SharedServer.h"
#include "practice/answers/Activities.h"
#include "practice/answers/Trials.h"
#include "tests/PlainClient.h"
#include "tests/TemporaryFolder.h"
#include "vtk/em/EMActivity.h"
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
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <gtest/gtest.h>

#include <csignal>
#include <optional>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace practice;
using engine::Value;

namespace {

// A server whose worlds last, and which can be started again.
class Worlds : public testing::Test {
protected:
	// Serves as first start and as restart, since it closes what runs before opening the same file
	// again. The engine has to exist before the server, and the clock goes back to the same noon
	// each time, so a test that wants time to pass must call setAhead afterwards.
	void start()
	{
		stop();
		running.emplace(engine::Engine::Settings{.application = "app"});
		engine::deviceClock().set(noon);
		server.emplace(std::string(engine::Network::memory), 0, file);
	}
	void stop()
	{
		// The server goes first, while the engine it was started under still exists.
		server.reset();
		running.reset();
	}

	// Members are destroyed in reverse order: the server, then the engine, and the folder with the
	// database last.
	const TemporaryFolder folder;
	const std::filesystem::path file = folder / "worlds.db";
	static constexpr double noon = 1'800'000'000;
	std::optional<engine::Engine> running;
	std::optional<Server> server;
};

// While it lives, files can't grow.
class FullDisk {
public:
	FullDisk()
	{
		// Without this, a write beyond the limit would kill the process with SIGXFSZ instead of
		// returning an error.
		std::signal(SIGXFSZ, SIG_IGN);
		getrlimit(RLIMIT_FSIZE, &usual);
		// Only the soft limit drops to one byte. The hard limit stays, so the destructor may raise
		// the soft one again without privileges. The limit holds for the whole process, not just
		// for the database.
		const rlimit full{1, usual.rlim_max};
		setrlimit(RLIMIT_FSIZE, &full);
	}
	~FullDisk() { setrlimit(RLIMIT_FSIZE, &usual); }

private:
	rlimit usual{};
};

// What a player of another feature's kind could keep.
struct Memories {
	std::vector<std::string> all;
};

} // namespace

TEST_F(Worlds, APlayerIsTheSameAfterARestart)
{
	start();
	std::optional<PlainClient> client(*server);
	client->signIn("lv60-busy");
	Player* player = &server->player("lv60-busy");
	EXPECT_EQ(client->ask("acceptReward", {1, 1})["em_error"], EMError::SUCCESS);
	EXPECT_EQ(client->ask("autoBuyItemFromShop", {Value::list({2, 1})})["em_error"], EMError::SUCCESS);
	EXPECT_EQ(client->ask("startGCLDfight", {4})["em_error"], EMError::SUCCESS);
	player->of<TrialRecord>().days[9001] = {.won = 3, .fights = 1, .readyAt = server->now() + 300};
	player->of<Memories>().all = {"桃园"};
	// A copy of the record, because the restart destroys the player it comes from. For the same
	// reason the player is looked up again afterwards.
	const PlayerRecord before = *player;
	const int fightValue = player->fightValue();
	client.reset();

	start();
	player = &server->player("lv60-busy");
	const PlayerRecord& after = *player;
	// The visitor gets a member pointer for each field, so one comparison serves them all, and the
	// message names the field that differs.
	PlayerData::visit(
	    [&](const PlayerField& field, auto member) { EXPECT_TRUE(after.*member == before.*member) << field.name; });
	ASSERT_EQ(after.mails.size(), 4u);
	EXPECT_EQ(after.mails[1].id, 3);
	EXPECT_EQ(pack(after.mails[1].goods), pack(before.mails[1].goods));
	EXPECT_EQ(after.fight.key, before.fight.key);
	EXPECT_EQ(pack(after.fight.drops), pack(before.fight.drops));
	EXPECT_EQ(player->of<TrialRecord>().days.at(9001).won, 3);
	EXPECT_EQ(player->of<Memories>().all, std::vector<std::string>{"桃园"});
	EXPECT_EQ(player->fightValue(), fightValue);
	// The whole world comes back, not just the player who had signed in.
	EXPECT_EQ(player->world.players().size(), 11u);

	PlainClient again(*server);
	// A wrong password is still refused, so the account was restored along with its password.
	EXPECT_EQ(again.ask("loginMethodTwo", PlainClient::entry("lv60-busy", "guess"))["em_error"],
	          EMError::ACCOUNT_PWD_FAILED);
	EXPECT_EQ(again.signIn("lv60-busy")["id"], before.id);
	// The reward was accepted before the restart, and a second attempt has to fail.
	EXPECT_EQ(again.ask("acceptReward", {1, 1})["em_error"], EMError::REWARD_ALREADY_ACCEPT);
}

TEST_F(Worlds, ActivitiesGoOnAfterARestart)
{
	start();
	server->of<Calendar>().begin(*server, EMActivity::BUY_TOTAL_MONEY, 2);
	std::optional<PlainClient> client(*server);
	client->signIn("lv30");
	client->ask("enterCouponCode", {"charge 4"});
	const Value progress = client->ask("loadActivityData", {server->of<Calendar>().running.front().id});
	EXPECT_EQ(progress["activityDataVO"]["totalMoney"], 300);
	client.reset();

	start();
	EXPECT_TRUE(isRunning(*server, EMActivity::BUY_TOTAL_MONEY));
	client.emplace(*server);
	client->signIn("lv30");
	EXPECT_EQ(
	    client->ask("loadActivityData", {server->of<Calendar>().running.front().id})["activityDataVO"]["totalMoney"],
	    300);
	server->of<Calendar>().end(*server, EMActivity::BUY_TOTAL_MONEY);
	EXPECT_FALSE(isRunning(*server, EMActivity::BUY_TOTAL_MONEY));
	client.reset();
}

TEST_F(Worlds, DaysPassWhileTheServerIsClosed)
{
	start();
	PlainClient(*server).signIn("lv20");
	server->player("lv20").lifeAddedTimes = 2;
	start();
	// No time has passed, as the clock is at noon again, so the restart alone must not reset the
	// count. It falls to 0 once the server is a day ahead and a frame has run.
	EXPECT_EQ(server->player("lv20").lifeAddedTimes, 2);
	server->setAhead(24 * 60 * 60);
	running->frame(0.1);
	EXPECT_EQ(server->player("lv20").lifeAddedTimes, 0);
}

TEST_F(Worlds, GoOnAfterTheClockWasWrong)
{
	constexpr int day = 24 * 60 * 60;
	start();
	server->setAhead(10 * day);
	PlainClient(*server).signIn("lv20");
	server->player("lv20").life.amount = 10;
	running->frame(0.1);
	// The first run was ten days ahead, and this start returns to noon, so times stored by then
	// may lie in the future.
	start();
	server->player("lv20").lifeAddedTimes = 2;
	TrialDay& trial = server->player("lv20").of<TrialRecord>().days[9001];
	trial.readyAt = server->now() + day;
	PlainClient(*server).signIn("lv20");
	// Signing in cuts a waiting time of a whole day down to the longest one that a fight can
	// cause.
	EXPECT_EQ(trial.readyAt, server->now() + PubDesignGlobal::ACTIVITY_COPY_FIGHT_COOLING_TIME);
	server->setAhead(PubDesign::USER_LIFE_UPDATE_INTERVAL);
	PlainClient(*server).signIn("lv20");
	// One interval after noon brings one life, from 10 to 11, although the amount was stored ten
	// days ahead.
	EXPECT_EQ(server->player("lv20").life.amount, 11);
	server->setAhead(day);
	running->frame(0.1);
	EXPECT_EQ(server->player("lv20").lifeAddedTimes, 0);

	// A reference, so that it follows the world when a day ends; next below is a copy to compare
	// with.
	const std::int64_t& dayEnds = server->world(PlainClient::newestServer).dayEnds();
	// setAhead counts from the device clock and replaces the earlier offset, so the distance is
	// measured from that clock and not from the server's time.
	const int untilFive = static_cast<int>(dayEnds - engine::deviceClock().now());
	server->setAhead(untilFive);
	running->frame(0.1);
	const std::int64_t next = dayEnds;
	// Five minutes before the end that has just been handled. The frame must leave dayEnds alone.
	server->setAhead(untilFive - 300);
	running->frame(0.1);
	EXPECT_EQ(dayEnds, next) << "the same day doesn't end again";
}

TEST_F(Worlds, DismissGuildsWhoseMembersAreLost)
{
	start();
	PlainClient(*server).signIn("lv20");
	EXPECT_FALSE(server->world(PlainClient::newestServer).of<Guilds>().all.empty());
	// The server is closed while the file is edited, and the inner block closes the Storage before
	// the next start.
	stop();
	{
		Storage storage(file);
		for (const auto& [id, values] : storage.all("player")) {
			// Afterwards no player belongs to a guild, but the guild itself is still stored. It is
			// dismissed when the day ends.
			storage.set({"player", id}, "guild_id", 0);
		}
		storage.commit();
	}
	start();
	server->setAhead(24 * 60 * 60);
	running->frame(0.1);
	EXPECT_TRUE(server->world(PlainClient::newestServer).of<Guilds>().all.empty());
}

TEST_F(Worlds, OlderWorldsGetWhatHasBeenAddedSince)
{
	start();
	PlainClient(*server).signIn("lv20");
	const PlayerRecord before = server->player("lv20");
	stop();
	{
		// Then there was no guild, there were two beauties, and the records of gems were longer.
		Storage storage(file);
		Storage::Values values = storage.all("player").at(before.id);
		storage.set({"player", before.id}, "guild_id", {});
		// Keeps the first two records, each of the packed length. The missing beauties have to be
		// added on loading, which the size check below shows.
		const std::string beauties = values["beauty"]["records"].text().substr(0, 2 * packed::Beauty::length);
		storage.set({"player", before.id}, "beauty",
		            Value::record({{"length", packed::Beauty::length}, {"records", engine::Bytes{beauties}}}));
		// Two records of five bytes: 7, 0, 3 and two unknown bytes, then 6, 0, 4 and two more. The
		// stored length tells where the next record begins, so the first is read as gem 7 with 3
		// and its tail is ignored.
		storage.set({"player", before.id}, "gems",
		            Value::record({{"length", 5}, {"records", engine::Bytes{{"\7\0\3??\6\0\4??", 10}}}}));
		// A field that the player doesn't have must not keep the world from loading.
		storage.set({"player", before.id}, "forgotten", 7);
		// All accounts were one value.
		Value account = storage.all("account").at(0).at("lv20");
		account.set("name", "lv10");
		// The old form is a flat list in which each name is followed by its account. Here lv20's
		// account is reused under the name lv10.
		storage.set({"server"}, "Accounts", Value::record({{"all", Value::list({"lv10", account})}}));
		storage.commit();
	}
	start();
	const PlayerRecord& after = server->player("lv20");
	EXPECT_EQ(after.guild_id, 0);
	ASSERT_EQ(after.beauty.size(), before.beauty.size());
	EXPECT_EQ(*after.beauty[2], *before.beauty[2]);
	EXPECT_EQ(after.beauty[3]->id, before.beauty[3]->id);
	EXPECT_EQ(after.gems.size(), before.gems.size());
	EXPECT_EQ(*after.gems[1], (packed::Gem{7, 3}));
	// A stored gem takes the place of the one a player has anyway, rather than being added beside
	// it.
	EXPECT_EQ(std::ranges::count(after.gems, 6, &packed::Gem::id), 1);
	// The first run reads the account from the old form, the second after one more start, so it
	// must also survive being taken over.
	for (int run = 0; run < 2; ++run) {
		PlainClient client(*server);
		EXPECT_EQ(client.ask("loginMethodTwo", PlainClient::entry("lv10", "guess"))["em_error"],
		          EMError::ACCOUNT_PWD_FAILED);
		client.signIn("lv10");
		start();
	}
}

// What has been answered is stored, even if the program is killed right after it, and also if it concerns others.
TEST_F(Worlds, SurviveTheEndOfTheProgram)
{
	start();
	PlainClient(*server).signIn("lv60-busy");
	const Player& president = server->player("lv60-busy");
	// The id is copied, since stop() destroys the president and the members.
	const int member = membersOf(president.world, president.guild_id).at(1)->id;
	// Closed before the fork, so that the child opens the file itself and shares no open server
	// with its parent.
	stop();
	const pid_t child = fork();
	if (child == 0) {
		start();
		PlainClient client(*server);
		client.signIn("lv20");
		server->player("lv20").money = 1000;
		client.ask("autoBuyItemFromShop", {Value::list({2, 1})});
		client.signIn("lv60-busy");
		// Changes a player who isn't signed in, which must be stored with the answer too.
		client.ask("kickMember", {member});
		// SIGKILL can't be caught and runs no destructors, so nothing can be saved on the way out.
		raise(SIGKILL);
	}
	int status = 0;
	waitpid(child, &status, 0);
	ASSERT_TRUE(WIFSIGNALED(status));
	start();
	// Below the 1000 set in the child, so the purchase was paid for in the stored world.
	EXPECT_LT(server->player("lv20").money, 1000);
	EXPECT_EQ(server->players.withId(member)->guild_id, 0);
}

// A client hears nothing that isn't stored.
TEST_F(Worlds, ClosesAllConnectionsWhenTheDiskIsFull)
{
	start();
	PlainClient client(*server);
	client.signIn("lv20");
	const int money = server->player("lv20").money;

	{
		const FullDisk full;
		// Only sent, because no answer will come. After listening, the connection must be cut with
		// nothing heard.
		client.send("autoBuyItemFromShop", {Value::list({2, 1})});
		client.listen();
		client.listen();
	}
	EXPECT_TRUE(client.isCut());
	EXPECT_TRUE(client.heard.empty());
	PlainClient next(*server);
	next.listen();
	// New connections are refused as well, even though the disk has room again.
	EXPECT_TRUE(next.isCut());

	start();
	// The purchase that couldn't be stored has left no trace.
	EXPECT_EQ(server->player("lv20").money, money);
}

TEST_F(Worlds, OneClientOfAMachineRunsTheServerAndAnotherOneGoesOn)
{
	// Only the engine is started here, as the SharedServer objects bring their own server. The
	// first one gets it, and the second just knows its port.
	running.emplace(engine::Engine::Settings{.application = "app", .realTime = true});
	std::optional<SharedServer> first(folder);
	SharedServer second(folder);
	ASSERT_TRUE(first->server);
	first->server->neighbours = 3;
	EXPECT_FALSE(second.server);
	EXPECT_EQ(second.port(), first->port());
	first->server->players.create({.name = "liubei"}, 127, "刘备", 1);

	first.reset();
	// With the first gone, this frame lets the second open the server on the same port and load
	// the player from the folder.
	running->frame(1.1);
	ASSERT_TRUE(second.server);
	EXPECT_EQ(second.server->port(), second.port());
	EXPECT_EQ(second.server->player("liubei").name, "刘备");
}

TEST_F(Worlds, GoOnWhenTheDiskHasRoomAgain)
{
	running.emplace(engine::Engine::Settings{.application = "app", .realTime = true});
	SharedServer shared(folder);
	const int port = shared.port();
	shared.server->neighbours = 3;
	shared.server->players.create({.name = "liubei"}, 127, "刘备", 1);
	shared.server->setAhead(2);
	running->frame(0.1);
	// Copied, because the server and its player are replaced below.
	const int money = shared.server->player("liubei").money;
	{
		const FullDisk full;
		// This gain can't be written, so the server is given up during the next frames.
		shared.server->player("liubei").money += 1000;
		shared.server->setAhead(4);
		running->frame(1.1);
		running->frame(1.1);
		EXPECT_FALSE(shared.server);
	}
	running->frame(1.1);
	ASSERT_TRUE(shared.server);
	EXPECT_EQ(shared.server->port(), port);
	// The new server reads the file, so the 1000 gained on the full disk are gone while the
	// earlier money is kept.
	EXPECT_EQ(shared.server->player("liubei").money, money);
}

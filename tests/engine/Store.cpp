/*
 * Checks that settings survive from one run to the next in a JSON file, whatever happens to this
 * file, and that passwords stay out of it. start() ends the current engine and begins another one
 * on the same folder, so what the store returns after it must come from the disk. Changes are
 * written a moment after they are made or when the engine ends, and tests choose between the two
 * by calling frame() or start().
 */
#include "engine/Store.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Keyring.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/un.h>

#include <chrono>
#include <cstdlib>
#include <fstream>

using namespace engine;

namespace {

class StoreTest : public testing::Test {
protected:
	StoreTest() { start(); }

	void start(bool realTime = false)
	{
		running.reset();
		running.emplace(Engine::Settings{.writable = folder, .realTime = realTime});
	}

	// The order of these members matters: `file` is made from `folder`, and the engine is
	// destroyed first, while its folder still exists for the last write.
	const TemporaryFolder folder;
	const std::filesystem::path file = folder / "store.json";
	std::optional<Engine> running;
};

} // namespace

TEST_F(StoreTest, KeepsTextsAndNumbersForTheNextRun)
{
	EXPECT_EQ(store().text("MusicEnable"), "");
	EXPECT_EQ(store().integer("curUnzipVersion"), 0);
	store().set("MusicEnable", "1");
	store().set("curUnzipVersion", 10101);
	store().set("RememberAccout", "关羽 \"2\"");
	store().set("VisitAccout", "guest");
	store().remove("VisitAccout");
	start();
	// Values are kept as text and converted when read: "1" is also the number 1, 10101 also a
	// text, and a text that is no number reads as 0.
	EXPECT_EQ(store().integer("MusicEnable"), 1);
	EXPECT_EQ(store().text("curUnzipVersion"), "10101");
	EXPECT_EQ(store().text("RememberAccout"), "关羽 \"2\"");
	EXPECT_EQ(store().integer("RememberAccout"), 0);
	EXPECT_EQ(store().text("VisitAccout"), "");
}

TEST_F(StoreTest, WritesOnlyAfterChanges)
{
	store().set("RefreshTime", 5);
	running->frame(0.1);
	// The change waits for more than a tenth of a second before it is written.
	EXPECT_FALSE(std::filesystem::exists(file));
	running->frame(0.1);
	EXPECT_EQ(readFile(file), R"({"RefreshTime":"5"})");
	std::filesystem::remove(file);
	// The value is the same as before, so nothing is written, not even at the end of the run, and
	// the deleted file stays away.
	store().set("RefreshTime", 5);
	running->frame(1);
	start();
	EXPECT_FALSE(std::filesystem::exists(file));
}

TEST_F(StoreTest, KeepsWhatAnotherClientHasStoredMeanwhile)
{
	store().set("MusicEnable", "1");
	store().set("RefreshTime", 5);
	running->frame(1);
	ASSERT_TRUE(files().write(file, R"({"MusicEnable":"0","RefreshTime":"5","deviceCode":"7"})"));
	store().set("RefreshTime", 6);
	start();
	// Only the key changed since the last write is merged into the file. MusicEnable was written
	// earlier, so the other client's value wins.
	EXPECT_EQ(store().text("MusicEnable"), "0");
	EXPECT_EQ(store().integer("RefreshTime"), 6);
	EXPECT_EQ(store().text("deviceCode"), "7");
}

TEST_F(StoreTest, KeepsDamagedFiles)
{
	int number = 0;
	// Cut off, unfinished, valid JSON but no table, and empty.
	for (const char* content : {"{\"a\":", "[", "7", ""}) {
		ASSERT_TRUE(files().write(file, content));
		start();
		EXPECT_EQ(store().text("a"), "");
		EXPECT_EQ(single<Log>().lines.size(), 1u) << content;
		store().set("a", "b");
		start();
		EXPECT_EQ(store().text("a"), "b");
		// Each damaged file is kept under the next free number, from store.json.damaged1 to
		// store.json.damaged4.
		EXPECT_EQ(readFile(folder / ("store.json.damaged" + std::to_string(++number))), content);
	}
	std::filesystem::remove(file);
	// A folder that isn't empty stands where the file should be.
	std::filesystem::create_directories(file / "folder");
	start();
	store().set("a", "b");
	start();
	EXPECT_EQ(store().text("a"), "b");
}

TEST_F(StoreTest, RetriesAfterAFailedWriteAndAtTheEndOfTheRun)
{
	// A file where the folder should be makes every write fail.
	const auto block = [this] {
		std::filesystem::remove_all(folder);
		std::ofstream(folder) << "in the way";
	};
	block();
	store().set("a", "1");
	running->frame(1);
	std::filesystem::remove(folder);
	// Nothing is set again here; the store itself repeats the write within this minute and creates
	// the folder anew.
	running->frame(60);
	EXPECT_EQ(readFile(file), R"({"a":"1"})");

	block();
	store().set("a", "2");
	running->frame(1);
	std::filesystem::remove(folder);
	// No frame runs after the obstacle is gone, so only the end of the old engine can have written
	// the value.
	start();
	EXPECT_EQ(store().text("a"), "2");
}

TEST_F(StoreTest, WritesNoPasswords)
{
	keyring().set("RememberPassWords", "secret");
	EXPECT_EQ(keyring().text("RememberPassWords"), "secret");
	// Taken out by hand, since the next engine begins without them.
	const auto secrets = keyring().secrets();
	start();
	EXPECT_TRUE(!std::filesystem::exists(folder) || std::filesystem::is_empty(folder));
	EXPECT_EQ(keyring().text("RememberPassWords"), "");
	keyring().setSecrets(secrets);
	EXPECT_EQ(keyring().text("RememberPassWords"), "secret");
	keyring().remove("RememberPassWords");
	EXPECT_EQ(keyring().text("RememberPassWords"), "");
}

// The session bus accepts connections but never answers.
TEST_F(StoreTest, DoesNotWaitForAnUnresponsiveSecretService)
{
	sockaddr_un address{AF_UNIX, {}};
	const std::string path = (folder / "bus").string();
	// Strictly less, so that at least one zero from the initialization remains behind the path.
	ASSERT_LT(path.size(), sizeof address.sun_path);
	path.copy(address.sun_path, path.size());
	const int silent = socket(AF_UNIX, SOCK_STREAM, 0);
	ASSERT_EQ(bind(silent, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
	// The system completes connections to a listening socket even if accept() is never called, so
	// the client gets through and then waits for an answer.
	ASSERT_EQ(listen(silent, 1), 0);
	setenv("DBUS_SESSION_BUS_ADDRESS", ("unix:path=" + path).c_str(), 1);

	const auto begin = std::chrono::steady_clock::now();
	start(true);
	EXPECT_EQ(keyring().text("RememberPassWords"), "");
	keyring().set("RememberPassWords", "secret");
	// The password is available in this run although the service has confirmed nothing.
	EXPECT_EQ(keyring().text("RememberPassWords"), "secret");
	running.reset();
	// Includes the end of the engine, which must not wait for the service either.
	EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(5));
	close(silent);
}

/*
 * Starts an installed client from a temporary copy of its files and follows it through version
 * check, update and unpacking up to the login or an error message. A test prepares files with
 * put() and answers with web(), calls start() and waits for a screen. run() closes the client and
 * opens it again on the same folder, which shows what was kept. The servers are new after each
 * run(), so addresses and offers have to be set again.
 */
#include "tests/TemporaryFolder.h"
#include "tests/UpdateServer.h"

#include "kq/Start.h"
#include "kq/model/HotConfig.h"
#include "kq/util/Globals.h"
#include "kq/util/Trace.h"
#include "practice/Server.h"
#include "vtk/em/EMPlatformChannel.h"
#include "vtk/locale/LocaleUpdate.h"

#include "host/Device.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Process.h"
#include "engine/Store.h"
#include "engine/Visitor.h"
#include "engine/Widget.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <memory>
#include <regex>
#include <stdexcept>
#include <thread>

using engine::Value;

namespace {

const std::string package = "com.velmic.kq";

// An installed client from the splash screen to the login, with a web server for updates. Its files outlive each run.
class Launch : public testing::Test, protected engine::Visitor {
protected:
	Launch()
	{
		// Tests damage and replace these files, so they work on a copy.
		std::filesystem::copy("app", folder / "app", std::filesystem::copy_options::recursive);
		run();
	}

	void complain(const std::string& what) override { ADD_FAILURE() << what; }

	// Closes the client and opens it again.
	void run()
	{
		// Destroys the old client before the new one is built. With the assignment below alone,
		// two engines would exist for a moment.
		running = nullptr;
		running = std::make_unique<Running>(folder);
	}

	void put(const std::string& file, const std::string& content)
	{
		std::filesystem::create_directories((folder / "app" / file).parent_path());
		// The temporary stream is closed at the end of the statement, so the content is in the
		// file before the client starts. Binary mode keeps line ends as they are.
		std::ofstream(folder / "app" / file, std::ios::binary) << content;
	}

	void remove(const std::string& file) { std::filesystem::remove(folder / "app" / file); }

	UpdateServer& web() { return running->web; }

	// Offers the remote version file for the players of a channel.
	void tellVersions(int channel, const std::string& file)
	{
		web().answers["/version.json"] = {file};
		// The first entry belongs to another channel and has a useless address, so the client must
		// choose by channel and not by position.
		put("src/config/conf.json",
		    engine::writeJson(Value::record(
		        {{"version_up_info",
		          Value::list({Value::record({{"eMPlatformChannel", channel + 1}, {"remote_config_url", "wrong"}}),
		                       Value::record({{"eMPlatformChannel", channel},
		                                      {"remote_config_url", web().address("/version.json")}})})}})));
	}

	void offerExpansionFile()
	{
		// The installed manifest says version 1 and the server offers 2, so there is something to
		// fetch.
		put("Manifests/" + package + "/main.manifest", web().manifest("1", {}, "/obb"));
		web().offer("2", {{"main.obb", "content"}}, "/obb");
	}

	void start(int edition) { startGame({edition, running->game.address, running->game.port()}); }
	void reachLogin() { waitFor("LoginUI_MainNew"); }
	std::string status() { return text("T_Text_LoadingDeataile") + " " + text("T_Value_progress"); }
	// Counts since the last run() only, as the phone's calls begin anew with it.
	static long timesUnpacked() { return std::ranges::count(device().calls, "obbUnZipFolder"); }
	static std::string version() { return HotConfig::getInstance().values()["version"].text(); }
	static std::string config(const std::string& version)
	{
		return R"({"host_name": "a", "version": ")" + version + R"("})";
	}

private:
	// The client is declared first, so both servers are built after the engine and destroyed
	// before it.
	struct Running {
		explicit Running(const std::filesystem::path& folder) : client({folder / "app", folder / "keep"}) {}
		engine::Engine client;
		practice::Server game;
		UpdateServer web;
	};

	// Declared before running, so the folder is still there when the client is closed at the end.
	const TemporaryFolder folder;
	std::unique_ptr<Running> running;
};

} // namespace

TEST_F(Launch, TheGamesOwnEditionMakesNoRequests)
{
	tellVersions(EMPlatformChannel::VELMIC, "{}");
	start(2);
	// The splash screen lasts about four seconds: at 3.9 the loading screen is absent, at 4.1 it
	// is there.
	wait(3.9);
	EXPECT_FALSE(exists("LoadingUI"));
	wait(0.2);
	EXPECT_TRUE(exists("LoadingUI"));
	reachLogin();
	// A version file was on offer, so the empty list shows that this edition does not even ask.
	EXPECT_TRUE(web().asked.empty());
}

namespace {

struct Versions {
	const char* file;
	bool mayPlay;
	bool inReview;
};

class EveryVersionFile : public Launch, public testing::WithParamInterface<Versions> {};

} // namespace

// The installed version is 1.1.1.
TEST_P(EveryVersionFile, DecidesWhoMayPlay)
{
	tellVersions(EMPlatformChannel::Gavrel_IOS, GetParam().file);
	start(4);
	waitFor("LoginUI_Loading");
	wait(2);
	EXPECT_EQ(exists("LoadingUI"), GetParam().mayPlay);
	EXPECT_EQ(exists("TipsUi_Highest"), !GetParam().mayPlay);
	EXPECT_EQ(globals().IS_IN_REVIEW, GetParam().inReview);
}

INSTANTIATE_TEST_SUITE_P(All, EveryVersionFile,
                         testing::Values(Versions{R"({"minVer": "V 1.1.1", "reviewVer": "V 1.1.2"})", true, false},
                                         Versions{R"({"minVer": "V 1.1.2", "reviewVer": "V 1.1.1"})", false, true},
                                         Versions{R"({"minVer": "V 1,1-2_beta"})", false, false},
                                         Versions{R"({"minVer": "V 1.0.99.9", "reviewVer": "V 0.9.0"})", true, true},
                                         Versions{R"({"minVer": "soon", "reviewVer": 5})", true, false},
                                         Versions{R"({"minVer": "V 2.0x.0", "reviewVer": "V 1"})", true, false},
                                         // Not a version file.
                                         Versions{R"({"minVer": "V 9.9.9")", true, false},
                                         Versions{"<html>", true, false}));

TEST_F(Launch, AnOldVersionCanOnlyBeReplaced)
{
	tellVersions(EMPlatformChannel::Gavrel_IOS, R"({"minVer": "V 1.2.0", "packageUrl": "https://game.example/new",
		"noticeUrl": "https://game.example/news"})");
	start(4);
	waitFor("TipsUi_Highest");
	EXPECT_EQ(text("T_Text"), LocaleUpdate::newpackage_download_desc);
	tap("T_Btn_Commit");
	// The second tap works because the message stays open; each tap opens the address once.
	tap("T_Btn_Commit");
	EXPECT_EQ(engine::process().openedAddresses(), std::vector<std::string>(2, "https://game.example/new"));
	wait(10);
	EXPECT_TRUE(exists("TipsUi_Highest"));
	EXPECT_EQ(globals().NOTICE_URL, "https://game.example/news");
	EXPECT_TRUE(globals().HIDE_LOG);
}

TEST_F(Launch, WithoutTheVersionFileTheGameStartsUnchanged)
{
	put("Manifests/" + package + "/project.manifest", web().manifest("1", {}));
	tellVersions(EMPlatformChannel::Gavrel_IOS, "{}");
	// The configuration still names the version file, but the server no longer has it. The update
	// is asked for all the same.
	web().answers.clear();
	start(4);
	reachLogin();
	EXPECT_EQ(web().asked, (std::vector<std::string>{"/version.json", "/version"}));
	EXPECT_FALSE(globals().HIDE_LOG);
	EXPECT_EQ(version(), "1.1.1");

	run();
	// An unreadable configuration must not stop the start either.
	put("src/config/conf.json", "{");
	start(4);
	reachLogin();
}

TEST_F(Launch, AnUpdateIsUsedAtOnceAndAtTheNextStart)
{
	put("Manifests/" + package + "/project.manifest", web().manifest("1", {}));
	tellVersions(EMPlatformChannel::VELMIC, R"({"minVer": "V 1.0.0"})");
	web().offer("2", {{"src/config/conf_hot.json", config("1.1.1.2")}});
	start(12);
	reachLogin();
	EXPECT_EQ(version(), "1.1.1.2");

	// The new web server offers no update, so the version below can only come from the files that
	// were kept.
	run();
	start(12);
	reachLogin();
	EXPECT_EQ(version(), "1.1.1.2");
}

TEST_F(Launch, ADamagedUpdateIsNotInstalled)
{
	put("Manifests/" + package + "/project.manifest", web().manifest("1", {}));
	web().offer("2", {{"src/config/conf_hot.json", config("1.1.1.2")}});
	// Replaces the file after the manifest was made. Both texts have the same length, so a
	// comparison of sizes would not notice it.
	web().answers["/files/src/config/conf_hot.json"] = {config("6.6.6.6")};
	start(4);
	reachLogin();
	EXPECT_EQ(version(), "1.1.1");
}

TEST_F(Launch, TestersGetTheTestUpdate)
{
	tellVersions(EMPlatformChannel::Gavrel_IOS, R"({"whiteList": ["somebody"]})");
	start(4);
	reachLogin();
	// The code is created in the first run and kept, so the second run can be recognised by it.
	const std::string code = engine::store().text("deviceCode");
	EXPECT_TRUE(std::regex_match(code, std::regex("\\d+-[1-3]\\d{3}-[3-6]\\d{3}-[6-9]\\d{3}"))) << code;

	run();
	tellVersions(EMPlatformChannel::Gavrel_IOS, R"({"whiteList": ["somebody", ")" + code + R"("]})");
	// Testers use a separate manifest folder. Without the white list entry this update would not
	// be found.
	put("Manifests_test/" + package + "/project.manifest", web().manifest("1", {}, "/test"));
	web().offer("2", {{"src/config/conf_hot.json", config("2.0")}}, "/test");
	start(4);
	reachLogin();
	EXPECT_EQ(version(), "2.0");
	EXPECT_FALSE(globals().HIDE_LOG);
}

TEST_F(Launch, TheExpansionFileIsFetchedAndUnpackedOnce)
{
	tellVersions(EMPlatformChannel::Gavrel_GooglePlay, R"({"minVer": "V 1.0.0"})");
	offerExpansionFile();
	// The progress that the phone reports, step by step; after -1 the start goes on.
	device().unpacked = {1633, 7000, -1};
	start(5);
	waitFor("LoginUI_Loading");
	// Steps frame by frame to the start of the unpacking, because the waits below are measured
	// from there.
	while (timesUnpacked() == 0) {
		frames();
	}
	EXPECT_EQ(status(), std::string(LocaleUpdate::tip_unziping) + " 0%");
	wait(0.55);
	// 1633 of 6532 is exactly a quarter. The next value, 7000, is more than the total and must be
	// shown as 100%.
	EXPECT_EQ(status(), std::string(LocaleUpdate::tip_unziping) + "1633/6532 25%");
	wait(0.5);
	EXPECT_EQ(status(), std::string(LocaleUpdate::tip_unziping) + "7000/6532 100%");
	reachLogin();
	EXPECT_TRUE(std::filesystem::exists(engine::files().writablePath() / "Android/obb" / package / "10101/main.obb"));

	run();
	start(5);
	reachLogin();
	EXPECT_EQ(timesUnpacked(), 0);

	// A newer application has new content, and missing content is unpacked again.
	run();
	offerExpansionFile();
	device().versionCode = 10102;
	start(5);
	reachLogin();
	EXPECT_EQ(timesUnpacked(), 1);
	run();
	// It names the address that the web server had in an earlier run.
	std::filesystem::remove_all(engine::files().writablePath() / "Android");
	offerExpansionFile();
	// One missing file is enough to unpack again, although this version was unpacked before.
	remove("res/texture/icon/wear/1_wear.png");
	start(5);
	reachLogin();
	EXPECT_EQ(timesUnpacked(), 1);
}

TEST_F(Launch, AnExpansionFileThatCannotBeDownloadedDoesNotCountAsUnpacked)
{
	offerExpansionFile();
	std::pair<const char*, std::string> files[] = {
	    {"/obb/version", "damaged"}, {"/obb/manifest", "damaged"}, {"/obb/files/main.obb", "CONTENT"}};
	for (auto& [file, content] : files) {
		// After the swap the server has the damaged answers, and the table holds the right ones
		// for the repair below.
		std::swap(web().answers[file].body, content);
	}
	start(5);
	// The files are needed in this order. Each round finds the message, repairs one file and tries
	// again, which then fails at the next file until all three are right.
	for (const auto& [file, content] : files) {
		waitFor("TipsUi_Highest");
		EXPECT_EQ(text("T_Text"), LocaleUpdate::tip_error_noObb);
		EXPECT_EQ(timesUnpacked(), 0);
		// A recorded version would make later starts skip the unpacking.
		EXPECT_EQ(engine::store().integer("curUnzipVersion"), 0);
		web().answers[file].body = content;
		tap("T_Btn_Commit");
		wait(1);
	}
	reachLogin();
	EXPECT_EQ(timesUnpacked(), 1);
}

namespace {

struct Damage {
	const char* file;
	const char* content; // null removes the file
	const char* message;
};

class EveryDamage : public Launch, public testing::WithParamInterface<Damage> {};

} // namespace

TEST_P(EveryDamage, StopsTheStartWithAMessageThatNamesTheFile)
{
	GetParam().content ? put(GetParam().file, GetParam().content) : remove(GetParam().file);
	startGame({});
	waitFor("StartFailure");
	// The text holds more than the expected message, so only a part of it is looked for.
	EXPECT_NE(text("T_Text").find(GetParam().message), std::string::npos) << text("T_Text");
	EXPECT_FALSE(exists("LoginUI_MainNew"));
	tap("T_Btn_Commit");
	wait(0.2);
	EXPECT_EQ(engine::process().ended(), 0);
}

// Three kinds of damage: a missing file, JSON that breaks off, and readable JSON without the
// expected content. Each message must name the file or the unknown server.
INSTANTIATE_TEST_SUITE_P(
    All, EveryDamage,
    testing::Values(Damage{"res/datas/level.json", nullptr, "res/datas/level.json: is missing"},
                    Damage{"res/datas/prop.json", "{\"props\": [", "res/datas/prop.json: line 1"},
                    Damage{"res/datas/guide.json", "{\"props\": []}", "res/datas/guide.json/guides"},
                    Damage{"res/UIStudio/UI/TipsUi_Highest.json", nullptr, "UI/TipsUi_Highest.json: is missing"},
                    Damage{"res/UIStudio/UI/Styles.json", "[", "UI/Styles.json: line 1"},
                    Damage{"src/config/conf_hot.json", nullptr, "src/config/conf_hot.json: is missing"},
                    Damage{"src/config/conf_hot.json", "{", "src/config/conf_hot.json: line 1"},
                    Damage{"src/config/conf_hot.json", "{\"host_name\": \"x\"}", "names no login server x"}));

TEST(Trace, AnUncaughtErrorIsLoggedWithItsCallsAndFailsTheProgram)
{
	const auto fail = [] {
		logFatalErrors();
		// An exception that leaves a thread's function ends the program through std::terminate.
		// The "%s" must appear unchanged, so the text may not be used as a format.
		std::thread([] { throw std::runtime_error("100%s wrong"); }).join();
	};
	// The program is ended in a child process, so the other tests go on. The pattern wants the
	// error between two lines of 40 dashes and a call with "Trace" in it, which is part of this
	// test's own name.
	EXPECT_EXIT(fail(), testing::KilledBySignal(SIGABRT),
	            "-{40}\nERROR: 100%s wrong\n\n(.*\n)*.*Trace.*\n(.*\n)*-{40}");
}

/*
 * Checks how file names are resolved, read and written, on a small tree with an application
 * folder, a writable folder and a secret beside them. The fixture writes the tree first, then
 * starts the engine and adds three search paths, so each test begins with the same files in reach.
 */
#include "engine/Files.h"

#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <fstream>

using namespace engine;

namespace {

class FilesTest : public testing::Test {
protected:
	FilesTest()
	{
		put("secret", "outside");
		put("app/src/config/conf.json", "config");
		put("app/res/texture/icon", "icon");
		put("app/res/UIStudio/UI/Login.json", "layout");
		put("keep/update_3/res/texture/icon", "new icon");
		running.emplace(Engine::Settings{.application = folder / "app", .writable = folder / "keep"});
		for (const char* path : {"src", "res", "res/UIStudio/UI/"}) {
			files().addSearchPath(path);
		}
	}

	void put(const std::string& name, const std::string& content)
	{
		std::filesystem::create_directories((folder / name).parent_path());
		std::ofstream(folder / name) << content;
	}

	const TemporaryFolder folder;
	// Optional, so that the engine can start in the constructor's body, after the files are there.
	std::optional<Engine> running;
};

} // namespace

TEST_F(FilesTest, FindsFilesInAllSearchPaths)
{
	// A name counts from the application folder or from a search path: "config/conf.json" is found
	// through "src", "Login.json" through the deepest path.
	const std::pair<const char*, const char*> cases[] = {
	    {"src/config/conf.json", "config"}, {"config/conf.json", "config"}, {"texture/icon", "icon"},
	    {"res/texture/icon", "icon"},       {"Login.json", "layout"},       {"UIStudio/UI/Login.json", "layout"}};
	for (const auto& [name, content] : cases) {
		EXPECT_EQ(files().read(name), content) << name;
	}
	// The download repeats the tree of the application, and its files go first, even through
	// search paths that were added before it.
	files().addDownload(files().writablePath() / "update_3");
	EXPECT_EQ(files().read("res/texture/icon"), "new icon");
	EXPECT_EQ(files().read("texture/icon"), "new icon");
	EXPECT_EQ(files().searchPaths().size(), 8u);
}

TEST_F(FilesTest, RefusesNamesThatLeadOutsideAndLogsMissingFiles)
{
	const std::string outside = (folder / "secret").string();
	// From app/src, the second name climbs three folders up and would really reach the secret. The
	// last name is a folder, which doesn't count as a file.
	for (const std::string& name : {std::string("../secret"), std::string("config/../../../secret"), outside,
	                                std::string(), std::string("config")}) {
		const auto before = single<Log>().lines.size();
		EXPECT_FALSE(files().exists(name)) << name;
		// Asking whether a file exists is silent; a failed read logs exactly one line.
		EXPECT_EQ(single<Log>().lines.size(), before);
		EXPECT_FALSE(files().read(name));
		EXPECT_EQ(single<Log>().lines.size(), before + 1);
	}
}

TEST_F(FilesTest, ReplacesFilesInOneStep)
{
	const auto file = files().writablePath() / "some/where";
	EXPECT_TRUE(files().write(file, "old and long"));
	// The new text is shorter than the old one, so leftovers of the old text would show.
	EXPECT_TRUE(files().write(file, "new"));
	EXPECT_EQ(readFile(file), "new");
	// A folder has the name of the file.
	EXPECT_FALSE(files().write(files().writablePath() / "some", "lost"));
	EXPECT_FALSE(files().write("relative", "lost"));
	EXPECT_EQ(readFile(file), "new");
}

/*
 * Runs whole updates of a client in a temporary folder against a test server and compares the
 * events with an expected story. A test first sets what the server offers and answers, then calls
 * update(), which starts the client afresh and runs three frames. The folder stays the same
 * between these calls, so a later one finds what an earlier one has downloaded. The requests the
 * server was asked show what was fetched again.
 */
#include "engine/Download.h"

#include "engine/Engine.h"
#include "engine/Events.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Single.h"
#include "tests/TemporaryFolder.h"
#include "tests/UpdateServer.h"

#include <archive.h>
#include <archive_entry.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>

using namespace engine;

namespace {

// For a symbolic link the content is the target, not data.
struct Entry {
	std::string name;
	std::string content;
	int kind = AE_IFREG;
};

// Builds the archive in memory. It has to fit into the 100000 bytes of the buffer, which is then
// cut to the part in use.
std::string zip(const std::vector<Entry>& entries)
{
	std::string bytes(100000, '\0');
	std::size_t used = 0;
	archive* writer = archive_write_new();
	archive_write_set_format_zip(writer);
	archive_write_open_memory(writer, bytes.data(), bytes.size(), &used);
	for (const Entry& each : entries) {
		archive_entry* entry = archive_entry_new();
		archive_entry_set_pathname(entry, each.name.c_str());
		archive_entry_set_filetype(entry, each.kind);
		archive_entry_set_perm(entry, 0644);
		if (each.kind == AE_IFLNK) {
			archive_entry_set_symlink(entry, each.content.c_str());
		}
		archive_entry_set_size(entry, each.kind == AE_IFREG ? static_cast<la_int64_t>(each.content.size()) : 0);
		archive_write_header(writer, entry);
		archive_write_data(writer, each.content.data(), each.kind == AE_IFREG ? each.content.size() : 0);
		archive_entry_free(entry);
	}
	// Freeing also closes the archive, which writes the zip's directory at its end. The used size
	// is complete only after this.
	archive_write_free(writer);
	return bytes.substr(0, used);
}

using Story = std::vector<std::string>;

// A client with two files and an update server.
class Updates : public testing::Test {
protected:
	Updates()
	{
		put("app/res/guide", "old");
		put("app/res/kept", "kept");
		put("app/project.manifest", server.manifest("1", {{"res/guide", "old"}, {"res/kept", "kept"}}));
	}

	void put(const std::string& name, const std::string& content)
	{
		std::filesystem::create_directories((folder / name).parent_path());
		// The stream is a temporary, so the file is closed and complete when this returns. An
		// existing file is replaced.
		std::ofstream(folder / name, std::ios::binary) << content;
	}

	// Starts the client again, checks for an update and returns the events, except for the progress of assets.
	Story update()
	{
		// The search paths go with the old Files, so only what is on disk carries over from an
		// earlier update.
		forget<Files>();
		files().addSearchPath("res");
		server.asked.clear();
		Story story;
		Download download("project.manifest", folder / "keep/update_1/");
		events().listen(
		    download.eventName,
		    [&](const Value& data) {
			    // The event number is the index, so the names must stay in the order of Download's
			    // events. The first one just holds its place, as progress is not added to the
			    // story.
			    static const char* const names[] = {"progress",   "no manifest", "not fetched",
			                                        "not parsed", "up to date",  "finished",
			                                        "failed",     "unfinished",  "bad archive"};
			    const auto event = data["event"].integer();
			    if (event != Download::Progress) {
				    const std::string& asset = data["asset"].text();
				    story.push_back(names[event] + (asset.empty() ? "" : " " + asset));
			    } else {
				    // An event without a percentage gives -1 and fails here.
				    EXPECT_GE(data["percent"].number(-1), 0);
				    EXPECT_LE(data["percent"].number(), 100);
			    }
		    },
		    1, download.life());
		download.start();
		// Starting must not send events by itself. They arrive during the frames.
		EXPECT_EQ(story, Story{});
		for (int frame = 0; frame < 3; ++frame) {
			running.frame(0.1);
		}
		return story;
	}

	// The folder comes first because the engine is made with a path in it, and so it also outlives
	// the engine.
	const TemporaryFolder folder;
	Engine running{{.application = folder / "app"}};
	UpdateServer server;
};

} // namespace

TEST_F(Updates, InstallsNewFilesTogetherAndKeepsThem)
{
	server.offer("2", {{"res/guide", "new"},
	                   {"res/kept", "kept"},
	                   {"res/empty", ""},
	                   {"res/关 羽#1", "added"},
	                   {"art.zip", zip({{"res/art/", "", AE_IFDIR}, {"res/art/马", "unpacked"}})}});
	// The client must ask for the escaped name: a space becomes %20 and # becomes %23, or the rest
	// of the name would count as a fragment of the address. Slashes stay.
	server.answers["/files/res/%E5%85%B3%20%E7%BE%BD%231"] = {"added"};
	EXPECT_EQ(update(), Story{"finished"});
	// The first round looks at the files right after the update, the second one after the restart
	// in update().
	for (int start = 0; start < 2; ++start) {
		EXPECT_EQ(files().read("guide"), "new");
		EXPECT_EQ(files().read("res/kept"), "kept");
		EXPECT_EQ(files().read("res/empty"), "");
		EXPECT_EQ(files().read("关 羽#1"), "added");
		EXPECT_EQ(files().read("art/马"), "unpacked");
		EXPECT_FALSE(files().exists("art.zip"));
		EXPECT_EQ(update(), Story{"up to date"});
		EXPECT_EQ(server.asked, Story{"/version"});
	}

	// The version is still the newest, but a lost file must be noticed and fetched again, and no
	// other file with it.
	std::filesystem::remove(folder / "keep/update_1/res/关 羽#1");
	EXPECT_EQ(update(), Story{"finished"});
	EXPECT_EQ(server.asked, (Story{"/version", "/manifest", "/files/res/%E5%85%B3%20%E7%BE%BD%231"}));
}

TEST_F(Updates, ResumesAnIncompleteUpdateWithoutInstallingIt)
{
	server.offer("2", {{"res/guide", "new"}, {"res/bad", "good"}, {"res/long", "long enough"}});
	// Both contents have four bytes, so the size alone does not show that this one is wrong.
	server.answers["/files/res/bad"] = {"evil"};
	// The transfer ends after five bytes. The client then asks for the rest from byte 5, within
	// the same update, so this file is not reported as failed.
	server.answers["/files/res/long"].cutAfter = 5;
	EXPECT_EQ(update(), (Story{"failed res/bad", "unfinished"}));
	EXPECT_EQ(std::ranges::count(server.asked, "/files/res/long 5-"), 1);
	EXPECT_EQ(files().read("guide"), "old");
	// The folder of an unfinished update must not become a search path.
	EXPECT_EQ(files().searchPaths().size(), 2u);

	server.answers["/files/res/bad"] = {"good"};
	EXPECT_EQ(update(), Story{"finished"});
	// The two files that arrived intact the first time are not asked for again.
	EXPECT_EQ(server.asked, (Story{"/version", "/manifest", "/files/res/bad"}));
	EXPECT_EQ(files().read("guide"), "new");
	EXPECT_EQ(files().read("long"), "long enough");
}

TEST_F(Updates, WritesNothingOutsideTheFolder)
{
	// One such name makes the whole manifest invalid, so no download starts from it.
	const std::vector<UpdateServer::Asset> assets[] = {
	    {{"../evil", "evil"}}, {{"/tmp/evil", "evil"}}, {{"res/../../evil", "evil"}}};
	for (const auto& each : assets) {
		server.offer("2", each);
		EXPECT_EQ(update(), Story{"not parsed"});
	}
	// The third archive first makes a link to the parent folder and then writes through it, with a
	// name that looks harmless by itself.
	const std::vector<Entry> archives[] = {
	    {{"../evil", "evil"}}, {{"/tmp/evil", "evil"}}, {{"link", "..", AE_IFLNK}, {"link/evil", "evil"}}};
	for (const auto& each : archives) {
		server.offer("2", {{"a.zip", zip(each)}});
		EXPECT_EQ(update(), (Story{"bad archive a.zip", "unfinished"}));
	}
	server.offer("2", {{"a.zip", "no archive"}});
	EXPECT_EQ(update(), (Story{"bad archive a.zip", "unfinished"}));
	// The update is kept two folders down, so a file that climbs out by one level would still land
	// in this search.
	for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
		EXPECT_NE(entry.path().filename(), "evil");
	}
}

TEST_F(Updates, ReportsMissingAndInvalidManifests)
{
	// Nothing has been offered yet, so there is no version to compare with.
	EXPECT_EQ(update(), Story{"not fetched"});
	server.offer("2", {{"res/guide", "new"}});
	server.answers["/manifest"] = {"<html>"};
	EXPECT_EQ(update(), Story{"not parsed"});
	// A manifest in the client that cannot be parsed counts as none.
	put("app/project.manifest", "{");
	EXPECT_EQ(update(), Story{"no manifest"});
	EXPECT_EQ(files().read("guide"), "old");
}

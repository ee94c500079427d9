#pragma once

#include "engine/Scheduler.h"
#include "engine/Value.h"

#include <cstdint>
#include <filesystem>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Brings a folder of the client's files up to the version that a server offers.
//
// A manifest names a version and its files:
//   {"version": "1.0.2", "versionFile": address, "manifest": address, "package": address of the folder of the assets,
//    "assets": {"res/datas/guide.json": {"sha256": "...", "size": 1234}, "art.zip": {..., "archive": true}}}
// The first one ships with the client. The version file on the server may leave out all but the version.
//
// New files lie aside until all of them have come and every checksum is right. Only then do they take their places
// together, and are found before those that shipped. What was left unfinished goes on at the next start.
class Download : public Living {
public:
	enum Event {
		Progress,
		NoLocalManifest,
		ManifestNotFetched,
		ManifestNotParsed,
		UpToDate,
		Finished,
		AssetFailed,
		FinishedWithFailures,
		ArchiveError
	};
	// What progress is told of, beside the assets.
	static constexpr std::string_view versionFile = "versionFile";
	static constexpr std::string_view manifest = "manifest";

	Download(std::string_view shippedManifest, const std::filesystem::path& folder);

	bool hasLocalManifest() const { return !local.isNone(); }
	// Archives are unpacked unless told otherwise; what is in them is named from the folder on, as assets are.
	void setUnpacks(bool flag) { unpacks = flag; }
	void start();

	// What its events are called. Their data are the `event` and, where they belong to it, the `asset`, the `percent`
	// and a `message`.
	const std::string eventName;

private:
	struct Asset {
		std::string name;
		std::string checksum;
		std::uint64_t size;
		bool archive;
	};
	struct Failure {
		Event event;
		std::string asset;
		std::string message;
	};

	void ask(std::string_view file, void (Download::*read)(const Value& offer));
	void compare(const Value& offer);
	void prepare(const Value& offer);
	std::vector<Asset> missing(const Value& offer) const;
	void collect();
	void fetch();
	void showProgress();
	void examine();
	static std::vector<Failure> damaged(const std::vector<Asset>& assets, const std::filesystem::path& place,
	                                    const std::stop_token& stop);
	static std::vector<Failure> unpack(std::vector<Asset> assets, const std::filesystem::path& place,
	                                   const std::stop_token& stop);
	void finish(const std::vector<Failure>& failures);
	bool open();
	bool tell(Event event, std::string_view asset = {}, const Value& percent = {}, std::string_view message = {});

	const std::filesystem::path folder;
	// Where new files lie aside: in "new" while they come, in "ready" from when they are complete.
	const std::filesystem::path aside;
	Value local;
	bool unpacks = true;

	std::string package;
	std::vector<Asset> assets;
	std::size_t next = 0;
	std::vector<const Asset*> running;
	double arrived = 0;
	double total = 0;
	std::size_t failuresInRow = 0;
	bool secondTry = false;
	Handle progress;
};

} // namespace engine

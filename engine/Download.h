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

// Updates a folder of the client's files to the version that a server offers.
//
// A manifest describes a version:
//   {"version": "1.0.2", "versionFile": address, "manifest": address, "package": address of the folder of the assets,
//    "assets": {"res/datas/guide.json": {"sha256": "...", "size": 1234}, "art.zip": {..., "archive": true}}}
// The first manifest ships with the client. The version file on the server needs only the version. Both files are
// fetched over https, because the checksums come from them; the assets may use plain http.
//
// Downloaded files are installed together, after all checksums have been verified, and replace those that shipped with
// the client. An interrupted download continues at the next start.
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
	// Progress events name one of these or an asset.
	static constexpr std::string_view versionFile = "versionFile";
	static constexpr std::string_view manifest = "manifest";

	Download(std::string_view shippedManifest, const std::filesystem::path& folder);

	bool hasLocalManifest() const { return !local.isNone(); }
	// Whether to unpack archives, which is the default. Their files get names relative to the folder, like assets.
	void setUnpacks(bool flag) { unpacks = flag; }
	void start();

	// The name of the events that this download dispatches. Their data are an `event` and, depending on it, the
	// `asset`, the `percent` and a `message`.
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
	// The folder for unfinished updates: files arrive in "new", which becomes "ready" once it is complete.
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

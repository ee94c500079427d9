/*
 * Compares the checksums of a local manifest with those that a server offers, and brings the
 * differing files into the folder. Control passes through callbacks: start asks for the version
 * file, then for the manifest, and prepare lists what is missing. Then fetch keeps several
 * downloads going, examine checks and unpacks the files in the background, and finish either has
 * them installed by open or starts a second try. Listeners hear of each outcome through tell and
 * may delete the object there, so nothing may touch a member after it unless it returned true.
 */
#include "engine/Download.h"

#include "engine/Archive.h"
#include "engine/Background.h"
#include "engine/Events.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <glib.h>

#include <algorithm>
#include <fstream>
#include <utility>

namespace engine {

namespace fs = std::filesystem;

namespace {

// Number of parallel downloads.
constexpr std::size_t lanes = 4;

// Returns none if any part of the manifest is invalid.
Value readManifest(const std::optional<std::string>& text)
{
	// A missing text and invalid JSON both end as an empty value, which the check for a version
	// then rejects.
	const Value manifest = text ? readJson(*text).value_or(Value()) : Value();
	if (manifest["version"].text().empty()) {
		return {};
	}
	for (const auto& [name, asset] : manifest["assets"].fields()) {
		// The names become paths below the folders used here, so each has to stay inside. A
		// missing size counts as -1 and is rejected, while 0 is valid.
		if (!staysInside(name) || asset["sha256"].text().empty() || asset["size"].integer(-1) < 0) {
			log("ignored a manifest with an invalid asset: " + name);
			return {};
		}
	}
	return manifest;
}

std::string addressOf(std::string address, const fs::path& name)
{
	// Each part of the path is encoded by itself, and the slashes are added between them.
	for (const fs::path& part : name) {
		address += (address.ends_with('/') ? "" : "/") + addressPart(part.string());
	}
	return address;
}

std::string checksumOf(const fs::path& file, const std::stop_token& stop)
{
	const std::unique_ptr<GChecksum, decltype(&g_checksum_free)> sum(g_checksum_new(G_CHECKSUM_SHA256),
	                                                                 g_checksum_free);
	std::ifstream in(file, std::ios::binary);
	char piece[65536];
	while (in && !stop.stop_requested()) {
		// The last read is usually short, so gcount decides how much is added: a file of 70000
		// bytes gives 65536 and then 4464. After a stop the sum covers only a part of the file,
		// and callers have to check for that.
		in.read(piece, sizeof piece);
		g_checksum_update(sum.get(), reinterpret_cast<const guchar*>(piece), in.gcount());
	}
	return g_checksum_get_string(sum.get());
}

// Moves all files, replacing those with the same name.
void moveAll(const fs::path& from, const fs::path& to)
{
	fs::create_directories(to);
	// The entries are listed before the first move, because renaming changes the folder that the
	// iterator would still be reading.
	const std::vector<fs::directory_entry> entries(fs::directory_iterator(from), fs::directory_iterator{});
	for (const fs::directory_entry& entry : entries) {
		const fs::path place = to / entry.path().filename();
		// A file can't be renamed over a folder, nor a folder merged into a file, so whatever is
		// of the other kind goes first.
		if (fs::is_directory(place) != entry.is_directory()) {
			fs::remove_all(place);
		}
		if (entry.is_directory()) {
			moveAll(entry.path(), place);
		} else {
			fs::rename(entry.path(), place);
		}
	}
}

fs::path withoutSlash(const fs::path& folder)
{
	// With "data/" the suffix would give "data/.update" inside the folder; without the slash it
	// gives "data.update" beside it.
	return folder.has_filename() ? folder : folder.parent_path();
}

} // namespace

Download::Download(std::string_view shippedManifest, const fs::path& folder)
    : eventName("download " + folder.string()), folder(withoutSlash(folder)),
      aside(withoutSlash(folder).concat(".update"))
{
	// An installed update takes precedence over the manifest that shipped with the client.
	if (!open()) {
		local = readManifest(files().read(shippedManifest));
	}
}

void Download::start()
{
	if (hasLocalManifest()) {
		ask(versionFile, &Download::compare);
	} else {
		scheduler().once(
		    0, [this] { tell(NoLocalManifest); }, life());
	}
}

// The callback keeps only a view of the file's name, so the name has to outlive the request. Both
// callers pass static constants.
void Download::ask(std::string_view file, void (Download::*read)(const Value& offer))
{
	// The manifest contains the checksums of all other files.
	http().getSecurely(
	    local[file].text(),
	    [this, file, read](bool done, int status, const std::string& body) {
		    if (!done || status != 200) {
			    tell(ManifestNotFetched);
			    return;
		    }
		    const Value offer = readManifest(body);
		    if (offer.isNone()) {
			    tell(ManifestNotParsed);
		    } else if (tell(Progress, file, 100)) {
			    (this->*read)(offer);
		    }
	    },
	    life());
}

void Download::compare(const Value& offer)
{
	// An equal version isn't enough, as files may have been lost since. Comparing the local
	// manifest with itself leaves just the test for existence.
	if (offer["version"] == local["version"] && missing(local).empty()) {
		tell(UpToDate);
	} else {
		ask(manifest, &Download::prepare);
	}
}

void Download::prepare(const Value& offer)
{
	const fs::path coming = aside / "new";
	const std::string text = writeJson(offer);
	// The stored manifest tells which version the files in "new" belong to. If it equals the offer
	// they are kept, and fetch skips those of full size.
	if (readFile(coming / "manifest") != text) {
		// An unfinished download of another version is useless.
		std::error_code failure;
		fs::remove_all(coming, failure);
		fs::create_directories(coming / "assets", failure);
		files().write(coming / "manifest", text);
	}
	package = offer["package"].text();
	// From here on, running and the download callbacks hold pointers into this vector, so it must
	// not change until they are done.
	assets = missing(offer);
	for (const Asset& asset : assets) {
		total += static_cast<double>(asset.size);
	}
	collect();
}

std::vector<Download::Asset> Download::missing(const Value& offer) const
{
	std::vector<Asset> found;
	for (const auto& [name, asset] : offer["assets"].fields()) {
		const bool archive = unpacks && asset["archive"];
		const Value& checksum = asset["sha256"];
		// An unpacked archive is deleted afterwards, so its checksum alone decides; looking for
		// the file would fetch it again each time.
		if (checksum != local["assets"][name]["sha256"] || !(archive || files().exists(name))) {
			found.push_back({name, checksum.text(), static_cast<std::uint64_t>(asset["size"].integer()), archive});
		}
	}
	return found;
}

void Download::collect()
{
	next = 0;
	arrived = 0;
	failuresInRow = 0;
	progress = scheduler().every(
	    0.1, [this] { showProgress(); }, life());
	fetch();
}

void Download::fetch()
{
	// Gives up after several failures in a row.
	while (next < assets.size() && running.size() < lanes && failuresInRow < lanes) {
		const Asset& asset = assets[next++];
		const fs::path file = aside / "new/assets" / asset.name;
		std::error_code failure;
		// A file of full size from an earlier attempt counts as arrived; its checksum is verified
		// later. On an error file_size returns the largest possible value, which doesn't match a
		// real size.
		if (fs::file_size(file, failure) == asset.size) {
			arrived += static_cast<double>(asset.size);
			continue;
		}
		fs::create_directories(file.parent_path(), failure);
		running.push_back(&asset);
		http().download(
		    addressOf(package, asset.name), file, asset.size,
		    [this, &asset](bool done) {
			    std::erase(running, &asset);
			    // A failed file counts in full too, so that the progress goes on. The check in
			    // damaged finds it by its size.
			    arrived += static_cast<double>(asset.size);
			    failuresInRow = done ? 0 : failuresInRow + 1;
			    fetch();
		    },
		    life());
	}
	// This is also reached at once if nothing had to be downloaded. After giving up, it waits for
	// the downloads that are still running.
	if (running.empty()) {
		examine();
	}
}

void Download::showProgress()
{
	if (running.empty()) {
		return;
	}
	double there = arrived;
	for (const Asset* asset : running) {
		std::error_code missing;
		const auto size = fs::file_size(aside / "new/assets" / asset->name, missing);
		there += missing ? 0 : static_cast<double>(size);
	}
	// With 300 bytes arrived, 100 in a running file and a total of 1000, this tells 40. The lower
	// limit of 1 avoids a division by zero if all assets are empty.
	tell(Progress, running.front()->name, 100 * there / std::max(total, 1.0));
}

void Download::examine()
{
	scheduler().cancel(progress);
	// The work uses copies of the list and the path, and static methods, so it doesn't touch this
	// object. Only the function that it returns does.
	background().run(
	    [this, all = assets, place = aside / "new/assets"](const std::stop_token& stop) {
		    std::vector<Failure> failures = damaged(all, place, stop);
		    if (failures.empty()) {
			    failures = unpack(all, place, stop);
		    }
		    return [this, failures] { finish(failures); };
	    },
	    life());
}

std::vector<Download::Failure> Download::damaged(const std::vector<Asset>& assets, const fs::path& place,
                                                 const std::stop_token& stop)
{
	std::vector<Failure> found;
	for (const Asset& asset : assets) {
		const fs::path file = place / asset.name;
		std::error_code missing;
		if (fs::file_size(file, missing) != asset.size) {
			found.push_back({AssetFailed, asset.name, "is incomplete"});
		} else if (checksumOf(file, stop) != asset.checksum && !stop.stop_requested()) {
			// The file has its full size, so the second try would skip it if it stayed.
			fs::remove(file, missing);
			found.push_back({AssetFailed, asset.name, "has a wrong checksum"});
		}
	}
	return found;
}

std::vector<Download::Failure> Download::unpack(std::vector<Asset> assets, const fs::path& place,
                                                const std::stop_token& stop)
{
	std::erase_if(assets, [](const Asset& asset) { return !asset.archive; });
	for (const Asset& asset : assets) {
		const std::string mistake = unpackArchive(place / asset.name, place, stop);
		if (!mistake.empty()) {
			return {{ArchiveError, asset.name, mistake}};
		}
	}
	// Archives go only after all have been unpacked: after a failure the second try still finds
	// them, and after success they aren't installed with their contents.
	for (const Asset& asset : assets) {
		std::error_code failure;
		fs::remove(place / asset.name, failure);
	}
	return {};
}

void Download::finish(const std::vector<Failure>& failures)
{
	if (failures.empty()) {
		std::error_code failure;
		// The rename marks the update as complete in one step, since open installs only what is in
		// "ready".
		fs::rename(aside / "new", aside / "ready", failure);
		tell(!failure && open() ? Finished : FinishedWithFailures);
	} else if (!std::exchange(secondTry, true)) {
		collect();
	} else {
		const auto told = [this](const Failure& each) { return tell(each.event, each.asset, {}, each.message); };
		// Stops at the first event whose listener deleted this download, and then skips the final
		// one as well.
		std::ranges::all_of(failures, told) && tell(FinishedWithFailures);
	}
}

// Installs a complete update, even if an earlier attempt was interrupted, and adds the folder to the search paths.
bool Download::open()
{
	const fs::path ready = aside / "ready";
	try {
		if (fs::exists(ready)) {
			// The manifest moves after the assets. If the move is interrupted, the old manifest
			// still stands and the next start moves the remaining files.
			moveAll(ready / "assets", folder);
			fs::rename(ready / "manifest", aside / "manifest");
			fs::remove_all(ready);
		}
	} catch (const fs::filesystem_error& failure) {
		log(std::string("could not install an update, it has to be downloaded again: ") + failure.what());
		std::error_code ignored;
		fs::remove_all(ready, ignored);
		return false;
	}
	const Value held = readManifest(readFile(aside / "manifest"));
	if (held.isNone()) {
		return false;
	}
	local = held;
	files().addDownload(folder);
	return true;
}

// Returns false if a listener has deleted this download.
bool Download::tell(Event event, std::string_view asset, const Value& percent, std::string_view message)
{
	// Taken before the dispatch, because the object may no longer exist afterwards.
	const Life there = life();
	events().dispatch(
	    eventName,
	    Value::record(
	        {{"event", static_cast<int>(event)}, {"asset", asset}, {"percent", percent}, {"message", message}}));
	return static_cast<bool>(there);
}

} // namespace engine

/*
 * Runs the chain of steps from the start of the application to the login. After the transition it
 * may fetch the remote file, which can stop the chain with a dialog for a new package. Otherwise
 * start chooses between the expansion file, the hot update and the login. Both downloads go
 * through fetch and follow, which call the next or the failure step once the download ends.
 * isWhiteUser has to be settled before hotUpdate, as it selects the manifest and the folder.
 */
#include "kq/scene/SceneLauncher.h"

#include "kq/component/dialog/TipsWnd.h"
#include "kq/layer/Screens.h"
#include "kq/model/Loading.h"
#include "kq/model/VersionManager.h"
#include "kq/sdk/Logo.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/Globals.h"
#include "kq/util/Labels.h"
#include "vtk/locale/LocaleUpdate.h"

#include "host/Sdk.h"

#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Process.h"
#include "engine/Store.h"
#include "engine/Text.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <optional>

using engine::Download;
using engine::files;
using engine::Value;

namespace {

// The setting that stores for which version of the application the expansion file was unpacked last.
constexpr const char* curUnzipVersion = "curUnzipVersion";
// Used just for the progress display. The end of unpacking is reported by the Sdk itself.
constexpr int filesInObb = 6532;

// Converts "V 1.2.3" to 10203, the form of the application's version code. None if the text is no version.
std::optional<std::int64_t> versionOf(std::string_view text)
{
	constexpr std::size_t prefix = 2;
	// The first two characters are dropped unread, and fewer if the text is shorter.
	text.remove_prefix(std::min(prefix, text.size()));
	std::int64_t version = 0;
	for (const int weight : {10000, 100, 1}) {
		// Being unsigned, the part refuses a minus sign.
		std::uint32_t part = 0;
		const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), part);
		text.remove_prefix(static_cast<std::size_t>(end - text.data()));
		// A part has to end at the end of the text or at a punctuation mark, so "V 1.2.3b" is no
		// version.
		const bool isWhole = text.empty() || std::ispunct(static_cast<unsigned char>(text.front()));
		if (failure != std::errc() || !isWhole) {
			return std::nullopt;
		}
		text.remove_prefix(text.empty() ? 0 : 1);
		version += std::int64_t{weight} * part;
	}
	return version;
}

bool isNeedDownLoad(int versionCode, const Value& minVer)
{
	// An unreadable minimum falls back to the application's own version, which isn't less than
	// itself, so no download is demanded.
	return versionCode < versionOf(minVer.text()).value_or(versionCode);
}

bool isReviewVersion(int versionCode, const Value& reviewVer)
{
	const auto version = versionOf(reviewVer.text());
	// Versions from the one under review upwards count: with "V 1.2.3", 10203 and 10204 do, 10202
	// doesn't.
	return version && *version <= versionCode;
}

void logSearchPaths()
{
	engine::log("Update finished.");
	int number = 0;
	for (const auto& path : files().searchPaths()) {
		engine::log(std::to_string(++number) + " " + path.string());
	}
}

} // namespace

SceneLauncher::SceneLauncher()
    : versionCode(SdkManager::getInstance().getVersionCode()), packageName(SdkManager::getInstance().getPackageName())
{
	addLayout("LoginUI_Loading");
	engine::coverWindow(control("Mountains"));
	Utils::changeLogo(control("T_logo"));
	for (const char* label : {"T_Text_LoadingDeataile", "T_Value_progress"}) {
		Utils::addStrokeOrShadow(control(label));
	}
}

void SceneLauncher::showStep(std::string_view text, double percent)
{
	control("T_Text_LoadingDeataile").setText(std::string(text));
	control("T_loading_ProgressBar").setPercent(percent);
	// Rounding down keeps 99.9 at 99%, so that 100% doesn't show too early.
	control("T_Value_progress").setText(engine::numberText(std::floor(percent)) + "%");
}

void SceneLauncher::showProgress(std::string_view asset, double percent)
{
	const auto [text, file] =
	    asset == Download::versionFile ? std::pair(LocaleUpdate::tip_check_version, "Version file: ")
	    : asset == Download::manifest  ? std::pair(LocaleUpdate::tip_load_config, "Manifest file: ")
	                                   : std::pair(LocaleUpdate::tip_download_source, "");
	showStep(text, percent);
	engine::log(file + engine::numberText(std::floor(percent)) + "%");
}

void SceneLauncher::onEnterTransitionFinish()
{
	// The remote check is optional. Both ways lead to start unless a new package is required.
	globals().RMT_VER ? getRemoteFile() : start();
}

void SceneLauncher::getRemoteFile()
{
	const std::string url = remote_config_url();
	if (url.empty()) {
		start();
		return;
	}
	showStep(LocaleUpdate::version_check);
	const auto onAnswer = [this](bool ok, const std::string& text) {
		const auto remoteFile = ok ? engine::readJson(text) : std::nullopt;
		// A failed request, unreadable text or an object without fields must not block the game,
		// so it starts without the version check.
		if (remoteFile && !remoteFile->fields().empty()) {
			checkVersion(*remoteFile);
		} else {
			start();
		}
	};
	VersionManager::getInstance().getRemoteInfoAsync(url, onAnswer, life());
}

// Each channel has its own address.
std::string SceneLauncher::remote_config_url() const
{
	const auto text = files().read("src/config/conf.json");
	const Value config = text ? engine::readJson(*text).value_or(Value()) : Value();
	const auto channels = config["version_up_info"].items();
	const auto ours = std::ranges::find(channels, SdkManager::getInstance().getEMPlatformChannel(),
	                                    [](const Value& channel) { return channel["eMPlatformChannel"]; });
	// The first entry of the channel counts. Without a readable configuration or a matching entry
	// the address is empty, and getRemoteFile skips the check.
	return ours == channels.end() ? "" : (*ours)["remote_config_url"].text();
}

void SceneLauncher::checkVersion(const Value& remoteFile)
{
	const auto testers = remoteFile["whiteList"].items();
	// Must precede start, because the hot update reads it there.
	isWhiteUser = std::ranges::count(testers, VersionManager::getInstance().getDeviceCode()) > 0;
	Globals& all = globals();
	all.NOTICE_URL = remoteFile["noticeUrl"].text();
	all.IS_IN_REVIEW = isReviewVersion(versionCode, remoteFile["reviewVer"]);
	all.HIDE_LOG = !isWhiteUser;
	// In this branch start isn't called, so the chain ends at the dialog.
	if (isNeedDownLoad(versionCode, remoteFile["minVer"])) {
		showPackageDownLoadWarning(remoteFile["packageUrl"].text());
	} else {
		start();
	}
}

// This version can't be played any more, so the dialog stays open after each tap on its button.
void SceneLauncher::showPackageDownLoadWarning(const std::string& packageUrl)
{
	showStep(LocaleUpdate::version_check, 100);
	control("T_Value_progress").setText("");
	addLayout("TipsUi_Highest");
	control("T_Title").setText(LocaleUpdate::newpackage_download_title);
	control("T_Text").setText(LocaleUpdate::newpackage_download_desc);
	onRelease("T_Btn_Commit", ClickSound::None, [packageUrl] { engine::process().openAddress(packageUrl); });
}

void SceneLauncher::start()
{
	// The expansion file takes precedence over HOT_UPDATE, and its path goes on to hotUpdate
	// without asking for that setting.
	if (globals().USE_OBB) {
		obb();
	} else if (globals().HOT_UPDATE) {
		hotUpdate();
	} else {
		toLogin();
	}
}

void SceneLauncher::obb()
{
	isNeedUnzip() ? downLoadObb() : hotUpdate();
}

bool SceneLauncher::isNeedUnzip() const
{
	constexpr const char* unpackedFile = "res/texture/icon/wear/1_wear.png";
	const std::int64_t unpacked = engine::store().integer(curUnzipVersion);
	// Unpacking is due if none is recorded, if the application is newer than the recorded one, or
	// if a sample picture can't be found although the record says that all is done.
	return unpacked == 0 || versionCode > unpacked || !engine::pictures().find(unpackedFile);
}

void SceneLauncher::downLoadObb()
{
	showStep(LocaleUpdate::tip_download_obb);
	// The member keeps the download alive, since it goes on after this method has returned.
	am_obb = std::make_unique<Download>("Manifests/" + packageName + "/main.manifest",
	                                    Sdk::getExternalStorageDirectory() + "/Android/obb/" + packageName + "/" +
	                                        std::to_string(versionCode) + "/");
	// The file stays packed here because obbUnzip has the Sdk unpack it.
	am_obb->setUnpacks(false);
	// Without a manifest, the app store has installed the file together with the application.
	fetch(*am_obb, &SceneLauncher::obbUnzip, &SceneLauncher::showNoObb);
}

void SceneLauncher::showNoObb()
{
	// There is no way around the expansion file: confirming the dialog tries the download again.
	TipsWndSingle::show({.text = LocaleUpdate::tip_error_noObb, .onOk = whileHere([this] { downLoadObb(); })});
}

void SceneLauncher::obbUnzip()
{
	constexpr double interval = 0.5;
	showStep(LocaleUpdate::tip_unziping);
	Sdk::obbUnZipFolder(100, 1);
	// The Sdk's progress is polled twice a second, and pollUnzip needs the handle to stop the
	// timer.
	unzipTimer = every(interval, [this] { pollUnzip(); });
}

void SceneLauncher::pollUnzip()
{
	const int count = Sdk::getFinishCount();
	// -1 reports the end instead of a count of files.
	if (count == -1) {
		// Without this the next poll would start the hot update again.
		engine::scheduler().cancel(unzipTimer);
		// Recorded only now, so that an interrupted unpacking is repeated at the next start.
		engine::store().set(curUnzipVersion, versionCode);
		hotUpdate();
		return;
	}
	showStep(LocaleUpdate::tip_unziping + std::to_string(count) + "/" + std::to_string(filesInObb),
	         std::min(100, 100 * count / filesInObb));
}

void SceneLauncher::hotUpdate()
{
	showStep(LocaleUpdate::tip_check_version);
	// Testers get their own manifest and folder, so their content doesn't mix with the public one.
	const std::string test = isWhiteUser ? "_test" : "";
	// The version code in the folder's name, as in update_10203, keeps the downloads of different
	// application versions apart.
	am_hotUpdate =
	    std::make_unique<Download>("Manifests" + test + "/" + packageName + "/project.manifest",
	                               files().writablePath() / ("update" + test + "_" + std::to_string(versionCode)));
	// After a failure the game starts with the content that it has.
	fetch(*am_hotUpdate, &SceneLauncher::toLogin, &SceneLauncher::toLogin);
}

void SceneLauncher::toLogin()
{
	loadGame();
}

void SceneLauncher::fetch(Download& download, Step next, Step failed)
{
	// A missing local manifest counts as success: the chain goes on with next, not with failed.
	if (!download.hasLocalManifest()) {
		engine::log("Fail to update assets, step skipped.");
		(this->*next)();
		return;
	}
	// Listening begins before the download does, so that no early event is lost.
	engine::events().listen(
	    download.eventName, [this, next, failed](const Value& event) { follow(event, next, failed); }, 1,
	    download.life());
	download.start();
}

// Maps the events of a download to the chain. Progress and errors of single assets return and wait
// for more, failures of the whole download run failed, and what leaves the switch runs next.
void SceneLauncher::follow(const Value& event, Step next, Step failed)
{
	const std::string& asset = event["asset"].text();
	switch (event["event"].integer()) {
	case Download::Progress: showProgress(asset, event["percent"].number()); return;
	case Download::AssetFailed:
	case Download::ArchiveError:
		// The download goes on with the other assets.
		engine::log("Asset " + asset + ", " + event["message"].text());
		return;
	case Download::ManifestNotFetched:
	case Download::ManifestNotParsed:
		engine::log("Fail to download manifest file, update skipped.");
		(this->*failed)();
		return;
	case Download::FinishedWithFailures: (this->*failed)(); return;
	case Download::NoLocalManifest: engine::log("No local manifest file found, skip assets update."); break;
	// All events not named above are taken as a successful end, so a new kind of intermediate
	// event needs its own case.
	default: logSearchPaths();
	}
	(this->*next)();
}

static const ScreenEntry<SceneLauncher> entry("SceneLauncher");

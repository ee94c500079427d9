#pragma once

#include "kq/scene/Scene.h"

#include "engine/Download.h"

#include <memory>
#include <string>
#include <string_view>

// Between the splash and the loading of the game: may this version still be played, and is its content whole and up to
// date? A bar shows how far that is.
class SceneLauncher : public Scene {
public:
	SceneLauncher();

private:
	void onEnterTransitionFinish() override;
	void dtor() override {}

	void getRemoteFile();
	std::string remote_config_url() const;
	void obey(const engine::Value& remoteFile);
	void showPackageDownLoadWarning(const std::string& packageUrl);

	// The content: first that of the expansion file, then what is newer than both.
	void start();
	void obb();
	bool isNeedUnzip() const;
	void downLoadObb();
	void showNoObb();
	void obbUnzip();
	void pollUnzip();
	void hotUpdate();
	void toLogin();

	// Whatever becomes of a download, one of the two steps comes next; `failed` when a part of it could not be had.
	using Step = void (SceneLauncher::*)();
	void fetch(engine::Download& download, Step next, Step failed);
	void follow(const engine::Value& event, Step next, Step failed);
	void showStep(std::string_view text, double percent = 0);
	void showProgress(std::string_view asset, double percent);

	const int versionCode;
	const std::string packageName;
	bool isWhiteUser = false;
	std::unique_ptr<engine::Download> am_obb;
	std::unique_ptr<engine::Download> am_hotUpdate;
	engine::Handle unzipTimer;
};

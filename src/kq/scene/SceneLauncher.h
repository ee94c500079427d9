#pragma once

#include "kq/scene/Scene.h"

#include "engine/Download.h"

#include <memory>
#include <string>
#include <string_view>

// Checks after the splash screen whether this version may still be played, and brings its content up to date. The
// player sees the progress.
class SceneLauncher : public Scene {
public:
	SceneLauncher();

private:
	void onEnterTransitionFinish() override;
	void dtor() override {}

	void getRemoteFile();
	std::string remote_config_url() const;
	void checkVersion(const engine::Value& remoteFile);
	void showPackageDownLoadWarning(const std::string& packageUrl);

	// Unpacks the expansion file if needed, and then updates the content.
	void start();
	void obb();
	bool isNeedUnzip() const;
	void downLoadObb();
	void showNoObb();
	void obbUnzip();
	void pollUnzip();
	void hotUpdate();
	void toLogin();

	// Runs a download and then one of the two steps.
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

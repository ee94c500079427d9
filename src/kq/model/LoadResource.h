#pragma once

#include "engine/Scheduler.h"

#include <functional>
#include <vector>

class LoadingOverlay;

// Spreads the steps of a long set-up over a hundred frames, behind an overlay with a progress bar.
class LoadResource {
public:
	using Step = std::function<void()>;

	static LoadResource& getInstance();

	// The overlay shows a tip and an animation, or only the bar as at the start of the client. `finish` is called when
	// it has gone. A load that begins during another one drops that one's remaining steps and takes over its overlay.
	void CreateLoadResource(std::vector<Step> steps, bool withTip = true, std::function<void()> finish = nullptr);

private:
	void DoFunc();
	void setLoadingPercent(int percent);
	void removeNotificationNode();
	void finish();

	std::vector<Step> func;
	std::vector<std::function<void()>> lastFuncs;
	engine::Handle timer;
	int frame = 0;
};

#pragma once

#include "engine/Scheduler.h"

#include <functional>
#include <vector>

class LoadingOverlay;

// Runs the steps of a long set-up spread over a hundred frames, behind an overlay whose bar moves.
class LoadResource {
public:
	using Step = std::function<void()>;

	static LoadResource& getInstance();

	// With a tip and a moving picture, or plain as at the start of the client. `finish` is called when the overlay has
	// gone. A load that begins while another one goes on drops the rest of its steps and takes over its overlay.
	void CreateLoadResource(std::vector<Step> steps, bool withTip = true, std::function<void()> finish = nullptr);

private:
	void DoFunc();
	void setLoadingPercent(int percent);
	void removeNotificationNode();
	void finish();
	void showSign();

	std::vector<Step> func;
	std::vector<std::function<void()>> lastFuncs;
	engine::Handle timer;
	int frame = 0;
};

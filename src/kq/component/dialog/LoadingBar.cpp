/*
 * Loads pictures and counts their callbacks to move a bar and a label, then calls `cbLoadEnd`
 * after the last one.
 */
#include "kq/component/dialog/LoadingBar.h"

#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Scheduler.h"

Loading::Loading(const std::vector<std::string>& pictures, std::function<void()> cbLoadEnd, engine::Point centre)
    : cbLoadEnd(std::move(cbLoadEnd)), loadNum(pictures.size())
{
	loadLabel->setPosition(centre + engine::Point{0, 30});
	addChild(loadLabel);
	loadProgress->setPosition(centre);
	addChild(loadProgress);
	for (const std::string& picture : pictures) {
		engine::pictures().load(
		    picture, [this] { loadingCallback(); }, life());
	}
	// With no pictures no callback would ever come, so the end is scheduled here instead of being
	// called inside the constructor.
	if (pictures.empty()) {
		engine::scheduler().once(0, this->cbLoadEnd, life());
	}
}

void Loading::loadingCallback()
{
	// The count is raised first: the first of 3 pictures gives 33.3, and the label cuts it to
	// "33%".
	const double percent = 100.0 * static_cast<double>(++loadedNum) / static_cast<double>(loadNum);
	loadLabel->setText("Loading: " + std::to_string(static_cast<int>(percent)) + "%");
	loadProgress->setPercent(percent);
	engine::log(std::to_string(loadedNum) + " loaded");
	if (loadedNum == loadNum) {
		cbLoadEnd();
	}
}

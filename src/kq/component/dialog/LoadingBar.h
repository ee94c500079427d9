#pragma once

#include "engine/Controls.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

// Loads pictures in the background and shows the progress.
class Loading : public engine::Layer {
public:
	// `cbLoadEnd` is called after the last picture. Missing pictures count as loaded.
	Loading(const std::vector<std::string>& pictures, std::function<void()> cbLoadEnd, engine::Point centre);

private:
	void loadingCallback();

	const std::function<void()> cbLoadEnd;
	const std::size_t loadNum;
	std::size_t loadedNum = 0;
	const std::shared_ptr<engine::Text> loadLabel = engine::make<engine::Text>("Loading: 0%", 20);
	const std::shared_ptr<engine::ProgressBar> loadProgress = engine::make<engine::ProgressBar>();
};

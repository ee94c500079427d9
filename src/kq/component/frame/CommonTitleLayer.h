#pragma once

#include "kq/layer/Layer.h"
#include "vtk/em/EMTopBarInfo.h"

#include <functional>
#include <string>

// What a full screen shows at its top.
struct TitleBar {
	std::string title;
	// The new-player guide finds the back button by this key.
	std::string guideKey = "";
	// The value beside coin and yuanbao.
	int emTopBarInfo = EMTopBarInfo::LIFE;
	// Called by the back button. By default, it closes the screen behind the transition fade.
	std::function<void()> onBack = nullptr;
	// The screen's layout fills the whole window, so the bar lies above it.
	bool isAboveLayout = false;
	// Of the back button.
	ClickSound sound = ClickSound::Close;
};

// The background of a full screen, with its title, the player's money and the back button.
class CommonTitleLayer : public Layer {
public:
	explicit CommonTitleLayer(const TitleBar& bar);
	// Adds the title bar, by default behind the screen's own layout.
	static CommonTitleLayer& addTo(engine::Node& screen, TitleBar bar);

	// Screens with tabs change the title.
	void setTitle(const std::string& title);
};

#pragma once

#include "engine/Geometry.h"

// The default font, sizes and colours of labels that are created in code.
struct Constants {
	static constexpr int CHAT_FONT_SIZE = 18;
	static constexpr const char* DEFAULT_FONT = "微软雅黑";
	static constexpr int DEFAULT_WIDTH = 960;
	static constexpr int DEFAULT_HEIGHT = 640;

	static constexpr engine::Color COLOR_WHITE{255, 255, 255};
	static constexpr engine::Color COLOR_YELLOW{243, 232, 142};
	static constexpr engine::Color COLOR_BLUE{10, 160, 255};
	static constexpr engine::Color COLOR_RED{255, 0, 102};
	static constexpr engine::Color COLOR_GREEN{28, 178, 13};
	static constexpr engine::Color COLOR_PURPLE{216, 10, 255};
	static constexpr engine::Color COLOR_ORANGE{255, 131, 10};
};

#pragma once

#include "host/ZKUIDisplayAPI.h"

// The effect "ui_yaoqianshu": a tree on which coins grow. It waves in the wind, or is shaken with "animation2".
class MoneyTree : public UIEffect {
public:
	MoneyTree(std::string_view effect, std::string_view action, bool loops, std::string_view endEvent);
	void draw(engine::Canvas& canvas) const override;

private:
	const bool isShaken;
};

#pragma once

#include "kq/layer/Layout.h"

#include <memory>
#include <string_view>

// The base of cells and pages that consist of one panel of a layout file. When they grow with the window, the panel
// keeps its size and stays in the middle.
class UnitLayout : public Layout {
public:
	void setContentSize(engine::Size size) override;

protected:
	UnitLayout(std::string_view layout, std::string_view panel);

private:
	const std::shared_ptr<engine::Widget> unit;
};

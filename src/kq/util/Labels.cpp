/*
 * Decorates labels and creates underlined text buttons. The underlines are child lines computed
 * once from the size and colour at that moment, so both must be settled beforehand.
 */
#include "kq/util/Labels.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Measure.h"
#include "engine/Sprite.h"

void Utils::addStrokeOrShadow(engine::Widget& label)
{
	if (engine::director().platform == engine::Platform::Android) {
		label.setOutline();
	} else {
		label.setShadow();
	}
}

void Utils::addUnderLine(engine::Widget& label, std::string_view text)
{
	if (!label.parent()) {
		return;
	}
	// The width is measured at this size, so the line fits a label whose font has the same size.
	constexpr double fontSize = 20;
	const double width = engine::textWidth(text, fontSize);
	// Centres the line: in a label 100 wide, a text 60 wide gets a line from 20 to 80.
	const engine::Point start{(label.contentSize().width - width) / 2, label.contentSize().height * 0.1};
	label.addChild(engine::make<engine::Line>(start, start + engine::Point{width, 0}, label.textColor()));
}

std::shared_ptr<engine::Widget> Utils::createFuncBtn(std::string_view title, std::function<void()> onClick,
                                                     double fontSize, std::optional<engine::Size> size,
                                                     engine::Color color)
{
	// A given size also sets the length of the underline, which spans the whole button and not
	// just the title.
	const engine::Size area = size.value_or(engine::Size{engine::textWidth(title, fontSize), 24});
	const auto button = engine::make<engine::Text>(title, fontSize, color);
	button->setContentSize(area);
	button->setAlign(engine::TextStyle::Align::Centre);
	button->setTouchEnabled(true);
	button->onClick(std::move(onClick));
	const double height = area.height * 0.02;
	button->addChild(engine::make<engine::Line>(engine::Point{0, height}, engine::Point{area.width, height}, color));
	return button;
}

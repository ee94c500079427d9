#include "kq/util/Labels.h"

#include "kq/sdk/SdkManager.h"
#include "vtk/em/EMPackage.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Measure.h"
#include "engine/Sprite.h"

#include <string>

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
	constexpr double fontSize = 20;
	const double width = engine::textWidth(text, fontSize);
	const engine::Point start{(label.contentSize().width - width) / 2, label.contentSize().height * 0.1};
	label.addChild(engine::make<engine::Line>(start, start + engine::Point{width, 0}, label.textColor()));
}

std::shared_ptr<engine::Widget> Utils::createFuncBtn(std::string_view title, std::function<void()> onClick,
                                                     double fontSize, std::optional<engine::Size> size,
                                                     engine::Color color)
{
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

void Utils::changeLogo(engine::Widget& image)
{
	const auto logo = [] {
		switch (SdkManager::getInstance().getEMPackage()) {
		case EMPackage::CN_ANDROID_YING_YONG_BAO_TALP:
		case EMPackage::CN_ANDROID_YING_YONG_BAO_TALP2: return "talp";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_QUEN: return "quen";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_BODRI: return "bodri";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_LISK:
		case EMPackage::CN_ANDROID_YING_YONG_BAO_LISK2: return "lisk";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_PUM:
		case EMPackage::CN_ANDROID_YING_YONG_BAO_PUM2: return "pum";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_DERV:
		case EMPackage::CN_ANDROID_YING_YONG_BAO_DERV2: return "derv";
		case EMPackage::CN_ANDROID_YING_YONG_BAO_FENK:
		case EMPackage::CN_ANDROID_YING_YONG_BAO_FENK2: return "fenk";
		default: return "morv";
		}
	};
	image.setPicture(std::string("texture/Logo/") + logo() + ".png");
}

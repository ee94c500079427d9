/*
 * Puts a figure into the stand's layout and shows the one stand that fits the quality. The quality
 * can be changed later without creating the figure again.
 */
#include "kq/component/hero/HeroShowUnit.h"

#include "kq/component/frame/Unit.h"
#include "kq/rules/Quality.h"

#include "host/ZKCreatureDisplayAPI.h"

#include <string>

HeroShowUnit::HeroShowUnit(int quality, std::string_view skeleton)
    : figure(ZKCreatureDisplayAPI::createWithName(skeleton))
{
	constexpr double size = 1.15;
	const auto layout = Unit::create("HeroesUI_HeroProperty", "Panel_HeroesUI_HeroProperty");
	setContentSize(layout->contentSize());
	addChild(layout);
	engine::Widget& place = engine::control(*layout, "Panel_Hero_Mod");
	figure->setScale(size);
	// In the middle of the place, at its lower edge.
	figure->setPosition({place.contentSize().width / 2, 0});
	place.addChild(figure);
	// The stands are looked up below this panel, so the layout has to be added before.
	ChangeToQuality(quality);
}

void HeroShowUnit::ChangeToQuality(int quality)
{
	constexpr const char* stands[] = {"Gray", "Green", "Blue", "Purple", "Orange"};
	int grade = Utils::getMainQuality(quality);
	for (const char* stand : stands) {
		// Counts down to the matching stand: grade 3 becomes 2 at Gray, 1 at Green and 0 at Blue,
		// which is shown. A grade outside 1 to 5 hides them all.
		engine::control(*this, std::string("Panel_HeroProperty_") + stand).setVisible(--grade == 0);
	}
}

#pragma once

#include "kq/component/frame/UnitLayout.h"
#include "kq/dm/LevelBeautyDM.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

// The property that lingering with the beauty raises and by how much it has done so, such as "法攻+57". Before she has
// been summoned, only the name of the property.
std::string bonusOf(const LevelBeautyDM& beauty);

// The base of the panels beside a beauty's figure. Each offers one way to win her or to raise her.
class BeautyPanel : public UnitLayout {
public:
	void show(const BeautyPtr& shown);

protected:
	explicit BeautyPanel(std::string_view panel);

	virtual void refresh() = 0;

	BeautyPtr beauty;
};

// Summons her for fragments and coin.
std::shared_ptr<BeautyPanel> beautySummons();
// Spends time with her: each lingering costs gifts and coin and strengthens the lord. `grown` is called after each
// success.
std::shared_ptr<BeautyPanel> beautyLingering(std::function<void()> grown);
// Raises her quality, which allows more lingerings.
std::shared_ptr<BeautyPanel> beautyBreakthrough(std::function<void()> grown);
